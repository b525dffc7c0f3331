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

constexpr size_t kActors = 10000;

constexpr int kRounds = 15, kFramesInRound = 4;

}  // namespace

std::vector<Actor> actors;
double side = 12;

namespace {

void cast() {
    std::vector<std::shared_ptr<const Sheet>> sheets;
    for (const SheetFile& sheet : kSheets) sheets.push_back(Sheet::load(sheet.image));
    for (size_t i = 0; i < kActors; ++i) {
        // Neighbours come from different sheets: the hardest order for drawing them together.
        const size_t sheet = i % sheets.size();
        const int number = static_cast<int>(i / sheets.size()) % sheets[sheet]->count() + 1;
        const Sheet::Frame& frame = *sheets[sheet]->frame(number);
        const double x = side / frame.size.width;
        const double y = side / frame.size.height;
        actors.push_back({.sheet = sheet,
                          .frame = number,
                          .part = sheets[sheet]->partOf(frame.packed),
                          .place = {frame.offset.x * x - side / 2, frame.offset.y * y - side / 2,
                                    frame.packed.width * x, frame.packed.height * y}});
    }
}

void act(int frame) {
    double i = 0;
    for (Actor& actor : actors) {
        actor.x = 240 + 230 * std::sin(i * 0.37 + frame * 0.01);
        actor.y = 160 + 150 * std::sin(i * 0.71 + frame * 0.013);
        actor.degrees = i++ + frame * 3;
    }
}

double median(std::vector<double> values) {
    std::nth_element(values.begin(), values.begin() + static_cast<std::ptrdiff_t>(values.size() / 2),
                     values.end());
    return values[values.size() / 2];
}

}  // namespace

int main(int count, char** arguments) {
    if (count > 1) side = std::atof(arguments[1]);
    Files::setFolder(Files::Folder::kResources, RESOURCES);
    const bool hasDisplay = std::getenv("DISPLAY") != nullptr;
    std::string whyNot;
    if (!Window::open({.width = kWidth, .height = kHeight, .offScreen = !hasDisplay}, &whyNot)) {
        fmt::print("{}\n", whyNot);
        return 1;
    }
    cast();

    std::vector<std::unique_ptr<Contestant>> contestants;
    for (auto* make : {makeBareLoop, makeTree, makeSdlRenderer, makeSfml})
        if (auto contestant = make()) contestants.push_back(std::move(contestant));

    // In turns, so that whatever else the machine does hits all of them.
    std::vector<std::vector<double>> times(contestants.size());
    long allocated = 0;
    int frame = 0;
    for (int round = 0; round <= kRounds; ++round)
        for (size_t i = 0; i < contestants.size(); ++i)
            for (int repeat = 0; repeat <= kFramesInRound; ++repeat) {
                act(++frame);
                const long before = allocations();
                const auto start = std::chrono::steady_clock::now();
                contestants[i]->draw();
                const std::chrono::duration<double, std::milli> time =
                    std::chrono::steady_clock::now() - start;
                // The first frames after a change of hands are spent on the change.
                if (round == 0 || repeat == 0) continue;
                if (i == 1) allocated += allocations() - before;
                times[i].push_back(time.count());
            }

    const double bare = median(times[0]);
    for (size_t i = 0; i < contestants.size(); ++i) {
        const double time = median(times[i]);
        fmt::print("{:<24}{:6.2f} ms a frame  {:5.2f} times the bare loop\n", contestants[i]->name(), time,
                   time / bare);
    }
    fmt::print("display tree: {} draw calls, {} allocations in {} frames\n", Window::drawCalls(), allocated,
               times[1].size());
    if (!hasDisplay) fmt::print("Without a display, SFML can't take part.\n");
}
