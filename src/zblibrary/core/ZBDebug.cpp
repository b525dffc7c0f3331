#include "zblibrary/core/ZBDebug.h"

#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <fstream>

#include "platform/Clock.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/Text.h"
#include "platform/Texture.h"
#include "platform/Timer.h"

namespace {

constexpr Size kSize{105, 45};
constexpr int kRefresh = 5;           // frames
constexpr double kToFrontTime = 200;  // ms

// Of the program itself, in kilobytes.
long memoryInUse() {
    long whole = 0, resident = 0;  // pages
    std::ifstream("/proc/self/statm") >> whole >> resident;
    return resident * (sysconf(_SC_PAGESIZE) / 1024);
}

class Overlay : public Group {
public:
    explicit Overlay(Point top) {
        moveTo(top);
        add<Rectangle>({.size = kSize, .fill = Color{0, 0, 0, 0.5f}}).y = kSize.height / 2;
        textures_ = &addLine(0);
        textures_->y = textures_->height() / 2 + 2;
        rate_ = &addLine(23);
        memory_ = &addLine(36);
        frames_ = Frame::onEach([this] { count(); });
        toFront_ = ServiceTimer({.duration = kToFrontTime, .onTick = [this] { toFront(); }});
    }

private:
    Text& addLine(double place) {
        Text& line = add<Text>({.text = " ", .font = "Helvetica", .size = 12});
        line.y = place;
        return line;
    }

    void count() {
        // A frame may last a moment longer than its share of a second.
        const double rate = std::floor(1000 / std::max(Clock::frameTimestamp() - last_, 0.001) + 0.1);
        last_ = Clock::frameTimestamp();
        rates_[frame_ % std::ssize(rates_)] = rate;
        if (frame_++ % kRefresh != 0) return;
        rate_->setText(fmt::format("FPS: {} (min: {})", rate, std::ranges::min(rates_)));
        textures_->setText(
            fmt::format("Tex: {} mb", std::ceil(static_cast<double>(Texture::memoryInUse()) / 1e4) / 100));
        memory_->setText(fmt::format("Mem: {}", memoryInUse()));
    }

    static constexpr double kNone = 10000;  // no frame yet
    std::array<double, 30> rates_ = [] {
        std::array<double, 30> rates{};
        rates.fill(kNone);
        return rates;
    }();
    int frame_ = 0;
    double last_ = Clock::frameTimestamp();
    Text* textures_;
    Text* rate_;
    Text* memory_;
    Subscription frames_;
    ServiceTimer toFront_;
};

WeakRef<Overlay> overlay;

}  // namespace

void ZBDebug::showFPS(std::string_view edge, std::string_view otherEdge) {
    if (overlay) return;
    const auto asks = [&](std::string_view word) { return edge == word || otherEdge == word; };
    const Rect screen = Screen::geometry().visible;
    const double x = asks("left")    ? screen.x + kSize.width / 2
                     : asks("right") ? screen.right() - kSize.width / 2
                                     : screen.center().x;
    overlay =
        Stage::root().add<Overlay>(Point{x, asks("bottom") ? screen.bottom() - kSize.height : screen.y});
}
