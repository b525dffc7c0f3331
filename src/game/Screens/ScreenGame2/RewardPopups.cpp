#include "game/Screens/ScreenGame2/RewardPopups.h"

#include "game/Configs/ChestRewardConfig.h"
#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"
#include "zblibrary/economy/Product.h"
#include "zblibrary/life/PopupGeneric.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/StyledText.h"

namespace {

using namespace GeneralStylesheet;
namespace dig = ScreenGame2Stylesheet;

constexpr Size kBox{150, 180};

// A picture and a number on their holder.
void addReward(Group& box, double y, const ImageParams& picture, double scale, double xOffset, int amount) {
    auto& reward = box.add<Group>();
    reward.y = y;
    reward.add<Image>({.image = imageSheet, .frame = "slot_material"});
    auto& image = reward.add<Image>(picture);
    image.x = xOffset - 14;
    image.scaleTo(scale);
    reward.add<StyledText>({.style = dig::text::LevelUpRewardAmount,
                            .label = std::to_string(amount),
                            .position = {20, textYOffset - 2}});
}

}  // namespace

namespace RewardPopups {

void showLevelUp(ZBContentStack& stack, int level, const CreditEntry& reward) {
    const auto furnish = [level, reward](Group& box) {
        auto& star = box.add<Image>({.image = imageSheet, .frame = "levelup_star"});
        star.y = -36;
        star.scaleTo(0.85);
        box.add<StyledText>({.style = dig::text::LevelUpPopupLevel,
                             .label = std::to_string(level),
                             .position = {0, -35 + textYOffset}});
        box.add<StyledText>({.style = dig::text::LevelUpReward, .label = "Reward:", .position = {0, 2}});
        const char* picture = reward.name == kCreditCoins ? "coin_small" : "diamond_small";
        addReward(box, 23, {.image = shopImageSheet, .frame = picture}, 1.5, 0,
                  static_cast<int>(reward.quantity));
    };
    stack.pushContentAndStart<PopupGeneric>({.look = popup::Square,
                                             .title = "LEVEL UP!",
                                             .titleStyle = dig::text::LevelUpPopupTitle,
                                             .buttons = {"Ok"},
                                             .size = kBox,
                                             .furnish = furnish,
                                             .noSound = true});
}

void showChest(ZBContentStack& stack, const ChestReward& reward, std::function<void()> onClosed) {
    const auto furnish = [reward](Group& box) {
        addReward(box, -45, {.image = reward.image.image, .frame = reward.image.frame}, 0.85,
                  reward.xOffset - 6, reward.amount);
        box.add<StyledText>({.style = text::PopupDescription,
                             .label = reward.description,
                             .position = {0, 5},
                             .width = 140,
                             .align = Text::Align::kCenter});
    };
    stack.pushContentAndStart<PopupGeneric>(
        {.look = popup::Square,
         .buttons = {"Ok"},
         .size = kBox,
         .furnish = furnish,
         .callback = [onClosed = std::move(onClosed)](int) { onClosed(); }});
}

}  // namespace RewardPopups
