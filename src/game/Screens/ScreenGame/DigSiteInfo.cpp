#include "game/Screens/ScreenGame/DigSiteInfo.h"

#include <utility>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Widgets/FoundCount.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {

using namespace GeneralStylesheet;

// Heights above the tip of the bubble.
constexpr double kNameHeight = 73, kFindingsHeight = 53, kButtonHeight = 26;
constexpr double kMaxNameWidth = 98;
constexpr double kButtonScale = 0.85;
constexpr double kClosedScale = 0.001;

}  // namespace

DigSiteInfo::DigSiteInfo(Params params) {
    moveTo(params.position);
    blockTouches();
    auto& holder = add<Image>({.image = hudImageSheet, .frame = "siteinfo_box"});
    holder.y = -holder.height() / 2;
    add<StyledText>({.style = text::LevelName,
                     .label = params.site.digSiteName,
                     .position = {0, -kNameHeight},
                     .maxWidth = kMaxNameWidth});
    addFindings(params.site);
    add<ButtonWidget>({.style = button::Blue,
                       .name = "btEnter",
                       .label = "Enter",
                       .position = {0, -kButtonHeight},
                       .onRelease = std::move(params.onEnter)})
        .scaleTo(kButtonScale);

    ZBAudio::playSound(kSFXPopupPop);
    scaleTo(kClosedScale);
    growing_ = Tween::to(*this, {.xScale = params.scale,
                                 .yScale = params.scale,
                                 .time = 300,
                                 .easing = Easing::outBack,
                                 .onComplete = std::move(params.onOpened)});
}

void DigSiteInfo::addFindings(const DigSiteSummary& site) {
    auto& row = add<FoundCount>(
        {.icon = "icon_findings", .style = text::ItemsFound, .countPosition = {15, 2}, .gap = 12});
    row.show(site.specialCollectiblesCollected, site.totalSpecialCollectibles);
    row.moveTo({-row.box().center().x, -kFindingsHeight});
}

void DigSiteInfo::finish() {
    ZBAudio::playSound(kSFXButtonOut);
    growing_ = Tween::to(
        *this,
        {.xScale = kClosedScale, .yScale = kClosedScale, .time = 100, .onComplete = [this] { remove(); }});
}
