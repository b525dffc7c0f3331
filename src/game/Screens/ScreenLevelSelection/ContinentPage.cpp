#include "game/Screens/ScreenLevelSelection/ContinentPage.h"

#include <fmt/format.h>

#include "game/Screens/ScreenLevelSelection/LevelSelectionStyles.h"
#include "zblibrary/motion/UtilsTransitions.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/StyledText.h"

ContinentPage::ContinentPage(const Params& params)
    : continent_(params.continent), isLocked_(params.isLocked) {
    using namespace LevelSelectionStyles;
    name = continent_.level->label;
    auto& image = add<Image>({.image = imageSheet, .frame = fmt::format("cont{}", continent_.index)});
    if (isLocked_) image.tint = {0.25f, 0.25f, 0.25f, 1};
    swaying_ = Tween::to(image, UtilsTransitions::swaying({.y = 3}, 2000 + 150 * continent_.index));
    image.onTouch = [this, &image, onTap = params.onTap](const Touch& touch) {
        if (touch.phase == Touch::Phase::kBegan) {
            touchId_ = touch.id;
            Touches::setFocus(touch.id, image);
        }
        if (touch.id != touchId_) return false;  // the touch started elsewhere
        if (touch.phase == Touch::Phase::kEnded && image.contentBounds().contains(touch.position))
            onTap(*this);
        return true;
    };

    auto& holder = add<Group>();
    holder.y = 112;
    holder.add<Image>({.image = imageSheet, .frame = "cont_info_holder"});
    holder.add<StyledText>({.style = BlackText,
                            .label = std::string(continent_.level->label),
                            .position = {-66, 0},
                            .anchor = {0, 0.5}});
    if (isLocked_) {
        holder.add<Image>({.image = imageSheet, .frame = "padlock"}).moveTo({54, -4});
        return;
    }
    holder.add<Image>({.image = imageSheet, .frame = "icon_sites"}).moveTo({22, 0});
    holder.add<StyledText>({.style = BlackText,
                            .label = fmt::format("{}/{}", continent_.savedInfos.digSitesRevealed,
                                                 continent_.level->totalDigSites),
                            .position = {66, 0},
                            .anchor = {1, 0.5}});
}
