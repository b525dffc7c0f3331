// Draws the sprites with SDL's own renderer, which combines draw calls.
#include <SDL2/SDL.h>
#include <fmt/core.h>

#include "Sprites.h"
#include "platform/Texture.h"

namespace {

class SdlRenderer : public SpriteRenderer {
public:
    // The window and context of the other renderers must be current when this is constructed. They
    // are remembered before SDL creates its own renderer, which makes another context current.
    SdlRenderer() : ourWindow_(SDL_GL_GetCurrentWindow()), ourContext_(SDL_GL_GetCurrentContext()) {
        // SDL reads the batching and driver hints when it creates the renderer, and the scale
        // quality when it creates a texture, so all three must be set first.
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
        SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
        window_ = SDL_CreateWindow("SDL", 0, 0, kWidth, kHeight, SDL_WINDOW_OPENGL);
        renderer_ = SDL_CreateRenderer(window_, -1, SDL_RENDERER_ACCELERATED);
        for (const SheetFile& sheet : kSheets) {
            const Pixels pixels = loadPixels(sheet.image)->pixels;
            // The format names the channels from the highest byte of a 32-bit value down. In the
            // memory of a little-endian machine that is red, green, blue, alpha.
            SDL_Texture* texture = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ABGR8888,
                                                     SDL_TEXTUREACCESS_STATIC, pixels.width, pixels.height);
            SDL_UpdateTexture(texture, nullptr, pixels.rgba.data(), pixels.width * 4);
            SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
            textures_.push_back(texture);
            // SDL wants source rectangles in pixels, while `uv` holds fractions. Both vectors
            // follow the order of `kSheets`, so `sprite.sheet` is an index into either.
            sizes_.push_back({static_cast<double>(pixels.width), static_cast<double>(pixels.height)});
        }
        // Without this, the OpenGL calls of the other renderers would go to SDL's context.
        SDL_GL_MakeCurrent(ourWindow_, ourContext_);
    }
    const char* name() const override { return "SDL's renderer"; }

    void draw() override {
        SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 255);
        SDL_RenderClear(renderer_);
        for (const MovingSprite& sprite : movingSprites) {
            const Size& size = sizes_[sprite.sheet];
            const SDL_Rect source{static_cast<int>(sprite.uv.x * size.width),
                                  static_cast<int>(sprite.uv.y * size.height),
                                  static_cast<int>(sprite.uv.width * size.width),
                                  static_cast<int>(sprite.uv.height * size.height)};
            // The rectangle before rotation, in pixels: with x = 240 and rect.x = -6 its left edge
            // is at 468.
            const SDL_FRect target{static_cast<float>((sprite.x + sprite.rect.x) * kPixelsPerUnit),
                                   static_cast<float>((sprite.y + sprite.rect.y) * kPixelsPerUnit),
                                   static_cast<float>(sprite.rect.width * kPixelsPerUnit),
                                   static_cast<float>(sprite.rect.height * kPixelsPerUnit)};
            // SDL measures the centre of rotation from the upper left corner of the target, hence
            // the minus sign: rect.x = -6 gives 12 pixels.
            const SDL_FPoint center{static_cast<float>(-sprite.rect.x * kPixelsPerUnit),
                                    static_cast<float>(-sprite.rect.y * kPixelsPerUnit)};
            SDL_RenderCopyExF(renderer_, textures_[sprite.sheet], &source, &target, sprite.degrees, &center,
                              SDL_FLIP_NONE);
        }
        // Reading a pixel waits until the whole frame is drawn.
        std::uint32_t pixel = 0;
        const SDL_Rect one{0, 0, 1, 1};
        SDL_RenderReadPixels(renderer_, &one, SDL_PIXELFORMAT_ABGR8888, &pixel, 4);
        // Drawing leaves SDL's context current, so the shared one is restored before the next
        // renderer's turn.
        SDL_GL_MakeCurrent(ourWindow_, ourContext_);
    }

private:
    SDL_Window* ourWindow_;
    SDL_GLContext ourContext_;
    SDL_Window* window_ = nullptr;
    SDL_Renderer* renderer_ = nullptr;
    std::vector<SDL_Texture*> textures_;
    std::vector<Size> sizes_;
};

}  // namespace

std::unique_ptr<SpriteRenderer> makeSdlRenderer() { return std::make_unique<SdlRenderer>(); }
