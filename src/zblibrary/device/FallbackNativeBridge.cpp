#include "zblibrary/device/FallbackNativeBridge.h"

#include <fmt/format.h>

#include <random>
#include <utility>

#include "platform/Dialog.h"
#include "zblibrary/device/NativeBridge.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

std::string anonymousId() {
    constexpr auto kSetting = "kZBAnonId";
    auto id = ZBSettings::read(kSetting, std::string());
    if (!id.empty()) return id;
    std::random_device random;
    for (int i = 0; i < 4; ++i) id += fmt::format("{:08x}", random());
    ZBSettings::write(kSetting, id);
    return id;
}

}  // namespace

FallbackNativeBridge::FallbackNativeBridge(std::string storePage)
    : rateHandler_(NativeBridge::registerHandler(
          "WP8-rateApp", [page = std::move(storePage)](const Json&) { return Json(Dialog::openUrl(page)); })),
      idHandler_(
          NativeBridge::registerHandler("WP8-getAnonId", [](const Json&) { return Json(anonymousId()); })) {}
