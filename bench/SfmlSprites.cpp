/*
 * Draws the sprites in a worker thread that owns the window, textures and sprites, while the
 * calling thread only asks for frames. Two semaphores pass control back and forth: draw() releases
 * `frame_` and waits for `done_`, which the worker releases after drawing. The caller is blocked
 * meanwhile, so the worker can read the shared sprite list without a lock. Without a display the
 * factory returns null and no thread starts.
 */
#include <SFML/Graphics.hpp>
#include <SFML/OpenGL.hpp>
#include <cstdlib>
#include <semaphore>
#include <thread>

#include "Sprites.h"

namespace {

// Draws the sprites with SFML. SFML runs in its own thread, because its OpenGL context and ours can't share a
// thread.
class Sfml : public SpriteRenderer {
public:
    // Waits until the worker has loaded everything, so that no setup time falls into the first
    // draw().
    Sfml() : thread_([this] { run(); }) { done_.acquire(); }
    ~Sfml() override {
        // Must be set before the release: the semaphore makes the write visible to the worker, so
        // a plain bool is enough. Joining then keeps the members alive until the worker has left
        // run().
        isOver_ = true;
        frame_.release();
        thread_.join();
    }
    const char* name() const override { return "SFML"; }

    void draw() override {
        frame_.release();
        done_.acquire();
    }

private:
    void run() {
        sf::RenderWindow window(sf::VideoMode(kWidth, kHeight), "SFML", sf::Style::None);
        sf::Texture textures[4];
        for (size_t i = 0; i < 4; ++i) {
            textures[i].loadFromFile(kSheets[i].file);
            textures[i].setSmooth(true);
        }
        // An sf::Sprite only points to its texture, so the textures must outlive the sprites and
        // stay in place.
        std::vector<sf::Sprite> sprites;
        for (const MovingSprite& movingSprite : movingSprites)
            sprites.push_back(spriteOf(movingSprite, textures[movingSprite.sheet]));
        // The first release reports that setup is finished, each later one that a frame is. The
        // flag is tested after every wait, so the destructor's release ends the loop without
        // drawing another frame.
        for (done_.release(), frame_.acquire(); !isOver_; done_.release(), frame_.acquire()) {
            window.clear();
            for (size_t i = 0; i < movingSprites.size(); ++i) {
                sprites[i].setPosition(static_cast<float>(movingSprites[i].x * kPixelsPerUnit),
                                       static_cast<float>(movingSprites[i].y * kPixelsPerUnit));
                sprites[i].setRotation(static_cast<float>(movingSprites[i].degrees));
                window.draw(sprites[i]);
            }
            glFinish();
        }
    }

    static sf::Sprite spriteOf(const MovingSprite& movingSprite, const sf::Texture& texture) {
        const auto [width, height] = texture.getSize();
        const sf::IntRect sourceRect(static_cast<int>(movingSprite.uv.x * width),
                                     static_cast<int>(movingSprite.uv.y * height),
                                     static_cast<int>(movingSprite.uv.width * width),
                                     static_cast<int>(movingSprite.uv.height * height));
        sf::Sprite sprite(texture, sourceRect);
        // Units per pixel of the sheet. A part 48 pixels wide and 12 units wide gives 0.25; with
        // rect.x = -6 the origin is at 24 sheet pixels and the scale on screen is 0.5.
        const double x = movingSprite.rect.width / sourceRect.width;
        const double y = movingSprite.rect.height / sourceRect.height;
        sprite.setOrigin(static_cast<float>(-movingSprite.rect.x / x),
                         static_cast<float>(-movingSprite.rect.y / y));
        sprite.setScale(static_cast<float>(x * kPixelsPerUnit), static_cast<float>(y * kPixelsPerUnit));
        return sprite;
    }

    bool isOver_ = false;
    std::binary_semaphore frame_{0}, done_{0};
    // Declared last, so that the flag and the semaphores exist before the thread starts to use
    // them.
    std::thread thread_;
};

}  // namespace

std::unique_ptr<SpriteRenderer> makeSfml() {
    return std::getenv("DISPLAY") ? std::make_unique<Sfml>() : nullptr;
}
