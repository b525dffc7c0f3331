// Measures how long it takes to draw 10,000 moving, rotating sprites from four sheets: with the display tree,
// with a bare loop that writes the same vertices, and with two other libraries. Compare only the ratios
// within one run of the program, because the times depend on the machine.
//
//     sprites_bench [SIZE]
//
// SIZE is the width and height of each sprite, in units. With smaller sprites, less of the time is spent on
// filling pixels.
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
        // Consecutive sprites come from different sheets, which is the worst case for batching.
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

    // The renderers take turns. If another process slows the machine down, it affects all of them.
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
                // Skip the first round and the first frame after each change of the renderer, because they
                // take longer.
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
