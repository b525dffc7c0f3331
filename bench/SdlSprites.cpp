// The renderer that comes with SDL, with its batching on.
#include <SDL2/SDL.h>
#include <fmt/core.h>

#include "Sprites.h"
#include "platform/Texture.h"

namespace {

class SdlRenderer : public Contestant {
public:
    SdlRenderer() : ours_(SDL_GL_GetCurrentWindow()), context_(SDL_GL_GetCurrentContext()) {
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
        SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
        window_ = SDL_CreateWindow("SDL", 0, 0, kWidth, kHeight, SDL_WINDOW_OPENGL);
        renderer_ = SDL_CreateRenderer(window_, -1, SDL_RENDERER_ACCELERATED);
        for (const SheetFile& sheet : kSheets) {
            const Pixels pixels = loadPixels(sheet.image)->pixels;
            SDL_Texture* texture = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ABGR8888,
                                                     SDL_TEXTUREACCESS_STATIC, pixels.width, pixels.height);
            SDL_UpdateTexture(texture, nullptr, pixels.rgba.data(), pixels.width * 4);
            SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
            textures_.push_back(texture);
            sizes_.push_back({static_cast<double>(pixels.width), static_cast<double>(pixels.height)});
        }
        SDL_GL_MakeCurrent(ours_, context_);
    }
    const char* name() const override { return "SDL's renderer"; }

    void draw() override {
        SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 255);
        SDL_RenderClear(renderer_);
        for (const Actor& actor : actors) {
            const Size& size = sizes_[actor.sheet];
            const SDL_Rect from{static_cast<int>(actor.part.x * size.width),
                                static_cast<int>(actor.part.y * size.height),
                                static_cast<int>(actor.part.width * size.width),
                                static_cast<int>(actor.part.height * size.height)};
            const SDL_FRect to{static_cast<float>((actor.x + actor.place.x) * kPixels),
                               static_cast<float>((actor.y + actor.place.y) * kPixels),
                               static_cast<float>(actor.place.width * kPixels),
                               static_cast<float>(actor.place.height * kPixels)};
            const SDL_FPoint middle{static_cast<float>(-actor.place.x * kPixels),
                                    static_cast<float>(-actor.place.y * kPixels)};
            SDL_RenderCopyExF(renderer_, textures_[actor.sheet], &from, &to, actor.degrees, &middle,
                              SDL_FLIP_NONE);
        }
        // Reading a pixel waits until all of them are there.
        std::uint32_t pixel = 0;
        const SDL_Rect one{0, 0, 1, 1};
        SDL_RenderReadPixels(renderer_, &one, SDL_PIXELFORMAT_ABGR8888, &pixel, 4);
        SDL_GL_MakeCurrent(ours_, context_);
    }

private:
    SDL_Window* ours_;
    SDL_GLContext context_;
    SDL_Window* window_ = nullptr;
    SDL_Renderer* renderer_ = nullptr;
    std::vector<SDL_Texture*> textures_;
    std::vector<Size> sizes_;
};

}  // namespace

std::unique_ptr<Contestant> makeSdlRenderer() { return std::make_unique<SdlRenderer>(); }
