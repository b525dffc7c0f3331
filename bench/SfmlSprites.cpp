#include <SFML/Graphics.hpp>
#include <SFML/OpenGL.hpp>
#include <cstdlib>
#include <semaphore>
#include <thread>

#include "Sprites.h"

namespace {

// Lives in a thread of its own, because its OpenGL context and ours can't share one.
class Sfml : public Contestant {
public:
    Sfml() : thread_([this] { run(); }) { done_.acquire(); }
    ~Sfml() override {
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
        std::vector<sf::Sprite> sprites;
        for (const Actor& actor : actors) sprites.push_back(spriteOf(actor, textures[actor.sheet]));
        for (done_.release(), frame_.acquire(); !isOver_; done_.release(), frame_.acquire()) {
            window.clear();
            for (size_t i = 0; i < actors.size(); ++i) {
                sprites[i].setPosition(static_cast<float>(actors[i].x * kPixels),
                                       static_cast<float>(actors[i].y * kPixels));
                sprites[i].setRotation(static_cast<float>(actors[i].degrees));
                window.draw(sprites[i]);
            }
            glFinish();
        }
    }

    static sf::Sprite spriteOf(const Actor& actor, const sf::Texture& texture) {
        const auto [width, height] = texture.getSize();
        const sf::IntRect part(
            static_cast<int>(actor.part.x * width), static_cast<int>(actor.part.y * height),
            static_cast<int>(actor.part.width * width), static_cast<int>(actor.part.height * height));
        sf::Sprite sprite(texture, part);
        const double x = actor.place.width / part.width;
        const double y = actor.place.height / part.height;
        sprite.setOrigin(static_cast<float>(-actor.place.x / x), static_cast<float>(-actor.place.y / y));
        sprite.setScale(static_cast<float>(x * kPixels), static_cast<float>(y * kPixels));
        return sprite;
    }

    bool isOver_ = false;
    std::binary_semaphore frame_{0}, done_{0};
    std::thread thread_;
};

}  // namespace

std::unique_ptr<Contestant> makeSfml() { return std::getenv("DISPLAY") ? std::make_unique<Sfml>() : nullptr; }
