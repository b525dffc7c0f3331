// What 3,000 particles cost in a frame, beside as many pictures in the display tree that move the same way.

#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdlib>
#include <new>
#include <vector>

#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Picture.h"
#include "platform/Window.h"
#include "zblibrary/effects/ParticleEmitter.h"

namespace {

long allocations = 0;

constexpr int kCount = 3'000;
constexpr int kFrames = 200;

const ParticleType kSparkle{.image = "assets/ScreenRevive/Revive-sheet.png",
                            .frames = {"particle_fairy"},
                            .emissionRadius = 100,
                            .directionVariation = 360,
                            .rotationChange = 90,
                            .lifeTime = 1e9};

double measure(const char* what, const Node& stage) {
    const auto frame = [&] {
        Frame::advance();
        Window::paint(stage);
    };
    for (int i = 0; i < 10; ++i) frame();
    const long before = allocations;
    std::array<double, kFrames> times;
    for (double& time : times) {
        const auto start = std::chrono::steady_clock::now();
        frame();
        time = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
    }
    const long allocated = allocations - before;
    std::nth_element(times.begin(), times.begin() + kFrames / 2, times.end());
    const double median = times[kFrames / 2];
    fmt::print("{:10} {:5.2f} ms a frame, {} draw calls, {} allocations in {} frames\n", what, median,
               Window::drawCalls(), allocated, kFrames);
    return median;
}

}  // namespace

void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

int main() {
    Files::setFolder(Files::Folder::kResources, RESOURCES);
    // So small that filling pixels costs next to nothing.
    if (!Window::open({.width = 48, .height = 32, .offScreen = true})) return 1;

    double particles = 0;
    {
        Group stage;
        stage.add<ParticleEmitter>({.types = {{kSparkle, kCount}}, .position = {240, 160}}).burst();
        particles = measure("particles", stage);
    }
    Group stage;
    std::vector<Picture*> pictures;
    for (int i = 0; i < kCount; ++i) {
        pictures.push_back(&stage.add<Picture>({.image = kSparkle.image, .frame = kSparkle.frames[0]}));
        pictures.back()->moveTo({140.0 + i % 200, 60.0 + i / 15});
    }
    const Subscription frames = Frame::onEach([&] {
        for (Picture* picture : pictures) picture->rotation += 90 * Frame::kDuration / 1000;
    });
    fmt::print("{:.2f} x the time of particles\n", measure("pictures", stage) / particles);
}
