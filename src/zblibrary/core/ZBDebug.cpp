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
constexpr int kRefreshInterval = 5;   // frames between two updates of the texts
constexpr double kToFrontTime = 200;  // ms until the overlay moves above nodes that were added after it

// In kilobytes. Returns 0 on systems other than Linux.
long memoryInUse() {
    long total = 0, resident = 0;  // pages
    std::ifstream("/proc/self/statm") >> total >> resident;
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
        frameSubscription_ = Frame::onEach([this] { updateStatistics(); });
        toFrontTimer_ = ServiceTimer({.duration = kToFrontTime, .onTick = [this] { toFront(); }});
    }

private:
    Text& addLine(double lineY) {
        Text& line = add<Text>({.text = " ", .font = "Helvetica", .size = 12});
        line.y = lineY;
        return line;
    }

    void updateStatistics() {
        // A frame may last slightly longer than 1/30 s. Without the 0.1, the overlay would then show 29
        // instead of 30.
        const double rate =
            std::floor(1000 / std::max(Clock::frameTimestamp() - lastFrameTime_, 0.001) + 0.1);
        lastFrameTime_ = Clock::frameTimestamp();
        rates_[frameNumber_ % std::ssize(rates_)] = rate;
        if (frameNumber_++ % kRefreshInterval != 0) return;
        rate_->setText(fmt::format("FPS: {} (min: {})", rate, std::ranges::min(rates_)));
        textures_->setText(
            fmt::format("Tex: {} mb", std::ceil(static_cast<double>(Texture::memoryInUse()) / 1e4) / 100));
        memory_->setText(fmt::format("Mem: {}", memoryInUse()));
    }

    static constexpr double kNoRate = 10000;  // initial value; too high to be shown as the minimum
    std::array<double, 30> rates_ = [] {
        std::array<double, 30> rates{};
        rates.fill(kNoRate);
        return rates;
    }();
    int frameNumber_ = 0;
    double lastFrameTime_ = Clock::frameTimestamp();
    Text* textures_;
    Text* rate_;
    Text* memory_;
    Subscription frameSubscription_;
    ServiceTimer toFrontTimer_;
};

WeakRef<Overlay> overlay;

}  // namespace

void ZBDebug::showFPS(std::string_view edge, std::string_view otherEdge) {
    if (overlay) return;
    const auto isRequested = [&](std::string_view word) { return edge == word || otherEdge == word; };
    const Rect screen = Screen::geometry().visible;
    const double x = isRequested("left")    ? screen.x + kSize.width / 2
                     : isRequested("right") ? screen.right() - kSize.width / 2
                                            : screen.center().x;
    overlay = Stage::root().add<Overlay>(
        Point{x, isRequested("bottom") ? screen.bottom() - kSize.height : screen.y});
}
