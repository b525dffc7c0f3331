#include "game/Screens/ScreenGame/DigSiteInfo.h"

#include <fmt/format.h>

#include <utility>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {

using namespace GeneralStylesheet;

// Above the tip.
constexpr double kNameHeight = 73, kFindingsHeight = 53, kButtonHeight = 26;
constexpr double kRoomForName = 98;
constexpr double kButtonScale = 0.85;
constexpr double kSmallest = 0.001;

}  // namespace

DigSiteInfo::DigSiteInfo(Params params) {
    moveTo(params.position);
    auto& holder = add<Image>({.image = hudImageSheet, .frame = "siteinfo_box"});
    holder.y = -holder.height() / 2;
    add<StyledText>({.style = text::LevelName,
                     .label = params.site.digSiteName,
                     .position = {0, -kNameHeight},
                     .room = kRoomForName});
    addFindings(params.site);
    add<ButtonWidget>({.style = button::Blue,
                       .name = "btEnter",
                       .label = "Enter",
                       .position = {0, -kButtonHeight},
                       .onRelease = std::move(params.onEnter)})
        .scaleTo(kButtonScale);

    ZBAudio::playSound(kSFXPopupPop);
    scaleTo(kSmallest);
    growing_ = Tween::to(*this, {.xScale = 1,
                                 .yScale = 1,
                                 .time = 300,
                                 .easing = Easing::outBack,
                                 .onComplete = std::move(params.onOpened)});
}

void DigSiteInfo::addFindings(const DigSiteSummary& site) {
    auto& row = add<Group>();
    auto& icon = row.add<Image>({.image = hudImageSheet, .frame = "icon_findings"});
    icon.anchor = {0, 0.5};
    constexpr double kGap = 4;
    auto& count = row.add<StyledText>(
        {.style = text::ItemsFound,
         .label = fmt::format("{}/{}", site.specialCollectiblesCollected, site.totalSpecialCollectibles),
         .position = {icon.width() + kGap, 2},
         .anchor = {0, 0.5}});
    if (site.specialCollectiblesCollected == site.totalSpecialCollectibles) {
        auto& check = row.add<Image>({.image = hudImageSheet, .frame = "icon_complete"});
        check.anchor = {0, 0.5};
        check.x = count.x + count.width() + kGap;
    }
    row.moveTo({-row.box().width / 2, -kFindingsHeight});
}

void DigSiteInfo::finish() {
    ZBAudio::playSound(kSFXButtonOut);
    growing_ = Tween::to(
        *this, {.xScale = kSmallest, .yScale = kSmallest, .time = 100, .onComplete = [this] { remove(); }});
}
