#include "zblibrary/device/FallbackNativeBridge.h"

#include <fmt/format.h>

#include <random>
#include <utility>

#include "platform/Dialog.h"
#include "zblibrary/device/NativeBridge.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

std::string anonymousName() {
    constexpr auto kSetting = "kZBAnonId";
    auto name = ZBSettings::read(kSetting, std::string());
    if (!name.empty()) return name;
    std::random_device random;
    for (int i = 0; i < 4; ++i) name += fmt::format("{:08x}", random());
    ZBSettings::write(kSetting, name);
    return name;
}

}  // namespace

FallbackNativeBridge::FallbackNativeBridge(std::string storePage)
    : rating_(NativeBridge::registerHandler(
          "WP8-rateApp", [page = std::move(storePage)](const Json&) { return Json(Dialog::openUrl(page)); })),
      name_(NativeBridge::registerHandler("WP8-getAnonId",
                                          [](const Json&) { return Json(anonymousName()); })) {}
