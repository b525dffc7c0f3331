// 10,000 moving, turning sprites from four sheets, drawn by the display tree, by a bare loop that writes the
// same vertices, and by two other libraries. The ratios within one run say what the tree and its batching
// cost; the times alone say more about the machine.
//
//     sprites_bench [SIDE]   of each sprite in units; with a small one, filling pixels no longer hides the
//     rest
#include "Sprites.h"

#include <fmt/core.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>

#include "Cost.h"
#include "platform/Files.h"
#include "platform/Sheet.h"
#include "platform/Window.h"

namespace {

constexpr size_t kSpriteCount = 10000;

constexpr int kRounds = 15, kFramesInRound = 4;

}  // namespace

std::vector<MovingSprite> movingSprites;
double spriteSize = 12;

namespace {

void createSprites() {
    std::vector<std::shared_ptr<const Sheet>> sheets;
    for (const SheetFile& sheet : kSheets) sheets.push_back(Sheet::load(sheet.image));
    for (size_t i = 0; i < kSpriteCount; ++i) {
        // Neighbours come from different sheets: the hardest order for drawing them together.
        const size_t sheet = i % sheets.size();
        const int number = static_cast<int>(i / sheets.size()) % sheets[sheet]->count() + 1;
        const Sheet::Frame& frame = *sheets[sheet]->frame(number);
        const double x = spriteSize / frame.size.width;
        const double y = spriteSize / frame.size.height;
        movingSprites.push_back(
            {.sheet = sheet,
             .frame = number,
             .uv = sheets[sheet]->uvOf(frame.sourceRect),
             .rect = {frame.offset.x * x - spriteSize / 2, frame.offset.y * y - spriteSize / 2,
                      frame.sourceRect.width * x, frame.sourceRect.height * y}});
    }
}

void moveSprites(int frame) {
    double i = 0;
    for (MovingSprite& sprite : movingSprites) {
        sprite.x = 240 + 230 * std::sin(i * 0.37 + frame * 0.01);
        sprite.y = 160 + 150 * std::sin(i * 0.71 + frame * 0.013);
        sprite.degrees = i++ + frame * 3;
    }
}

double median(std::vector<double> values) {
    std::nth_element(values.begin(), values.begin() + static_cast<std::ptrdiff_t>(values.size() / 2),
                     values.end());
    return values[values.size() / 2];
}

}  // namespace

int main(int count, char** arguments) {
    if (count > 1) spriteSize = std::atof(arguments[1]);
    Files::setFolder(Files::Folder::kResources, RESOURCES);
    const bool hasDisplay = std::getenv("DISPLAY") != nullptr;
    std::string whyNot;
    if (!Window::open({.width = kWidth, .height = kHeight, .offScreen = !hasDisplay}, &whyNot)) {
        fmt::print("{}\n", whyNot);
        return 1;
    }
    createSprites();

    std::vector<std::unique_ptr<SpriteRenderer>> renderers;
    for (auto* make : {makeBareLoop, makeTree, makeSdlRenderer, makeSfml})
        if (auto renderer = make()) renderers.push_back(std::move(renderer));

    // In turns, so that whatever else the machine does hits all of them.
    std::vector<std::vector<double>> times(renderers.size());
    long allocated = 0;
    int frame = 0;
    for (int round = 0; round <= kRounds; ++round)
        for (size_t i = 0; i < renderers.size(); ++i)
            for (int repeat = 0; repeat <= kFramesInRound; ++repeat) {
                moveSprites(++frame);
                const long before = allocationCount();
                const auto start = std::chrono::steady_clock::now();
                renderers[i]->draw();
                const std::chrono::duration<double, std::milli> time =
                    std::chrono::steady_clock::now() - start;
                // The first frames after a change of hands are spent on the change.
                if (round == 0 || repeat == 0) continue;
                if (i == 1) allocated += allocationCount() - before;
                times[i].push_back(time.count());
            }

    const double bare = median(times[0]);
    for (size_t i = 0; i < renderers.size(); ++i) {
        const double time = median(times[i]);
        fmt::print("{:<24}{:6.2f} ms a frame  {:5.2f} times the bare loop\n", renderers[i]->name(), time,
                   time / bare);
    }
    fmt::print("display tree: {} draw calls, {} allocations in {} frames\n", Window::drawCalls(), allocated,
               times[1].size());
    if (!hasDisplay) fmt::print("SFML needs a display and was skipped.\n");
}
