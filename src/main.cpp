#include <fmt/core.h>

#include <cstdio>
#include <string_view>

#include "game/Startup.h"
#include "platform/Application.h"
#include "platform/Device.h"

namespace {

constexpr auto kUsage =
    "usage: rubblewick [--size WIDTHxHEIGHT] [--documents DIR] [--play [--window] [--device NAME]]\n"
    "  --size       of the window, in pixels\n"
    "  --documents  where progress is kept\n"
    "  --play       follows the commands on standard input, off screen unless there is --window\n"
    "  --device     pretends to be one: \"android\", \"iphone os\", \"winphone\"\n";

}  // namespace

int main(int count, char** words) {
    Application::Params params{.title = "Rubblewick", .icon = "Icon.png", .resources = RESOURCES};
    bool inWindow = false;
    for (int i = 1; i < count; ++i) {
        const std::string_view option = words[i];
        const char* value = i + 1 < count ? words[i + 1] : "";
        if (option == "--size" && std::sscanf(value, "%dx%d", &params.width, &params.height) == 2 &&
            params.width > 0 && params.height > 0) {
            ++i;
        } else if (option == "--documents" && *value) {
            params.documents = words[++i];
        } else if (option == "--play") {
            params.scripted = true;
        } else if (option == "--device" && *value) {
            deviceInfo.system = words[++i];
        } else if (option == "--window") {
            inWindow = true;
        } else {
            fmt::print(stderr, "{}", kUsage);
            return 2;
        }
    }
    params.offScreen = params.scripted && !inWindow;
    return Application::run(params, startGame);
}
