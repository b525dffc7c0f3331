// Measures the time for saving: a changed setting, a purchase whose price and item are saved atomically, and
// the flush to disk when the game is suspended. For comparison, a bare write puts the same text into a file,
// but the file could be damaged if the process is killed.

#include <fmt/core.h>

#include <chrono>
#include <filesystem>
#include <fstream>

#include "platform/Application.h"
#include "platform/Files.h"
#include "platform/Frame.h"
#include "zblibrary/ZBLibrary.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

template <class Action>
double measure(int times, Action&& action) {
    action();  // not measured, because the first call takes longer
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < times; ++i) action();
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    return time.count() / times;
}

void print(const char* what, double ms, double bare) {
    fmt::print("{:34} {:7.1f} us   {:5.1f} % of a frame   {:5.1f} x bare\n", what, 1000 * ms,
               100 * ms / Frame::duration(), ms / bare);
}

}  // namespace

int main() {
    const auto folder = std::filesystem::temp_directory_path() / "rubblewick-bench";
    std::filesystem::create_directories(folder);
    Files::setFolder(Files::Folder::kDocuments, folder);

    // Save about as much data as a player has after some months.
    ZBCredits::Amounts credits;
    for (int i = 0; i < 80; ++i) credits[fmt::format("kCreditMaterial{}", i)] = 1'000'000;
    ZBLibrary::start(
        {.credits = credits,
         .products = {{.name = "Pick", .chargeCredits = CreditList{{"Coins", 1}}, .consumable = true}}});
    for (int i = 0; i < 80; ++i) ZBSettings::write(fmt::format("kSetting{}", i), i, Saving::kLater);
    ZBSettings::save();

    const std::string text = *Files::read("ZBSettingsFile.json", Files::Folder::kDocuments);
    const double bare = measure(1000, [&] { std::ofstream(folder / "bare.json") << text; });
    fmt::print("a file of {} bytes; a bare write takes {:.1f} us\n", text.size(), 1000 * bare);

    int change = 0;
    print("a setting, saved", measure(1000, [&] { ZBSettings::write("change", ++change); }), bare);
    print("a setting, saved later",
          measure(100'000, [&] { ZBSettings::write("change", ++change, Saving::kLater); }), bare);
    print("a purchase", measure(1000, [] { ZBProducts::buyProduct(*ZBProducts::getProduct("Pick")); }), bare);
    print("a suspension, with flush to disk",
          measure(20, [] { Application::emit(Application::Event::kSuspend); }), bare);

    ZBLibrary::stop();
    std::filesystem::remove_all(folder);
}
