#include "game/Screens/ScreenGame2/RewardPopups.h"

#include <algorithm>

#include "game/Configs/ChestRewardConfig.h"
#include "game/Configs/Credits.h"
#include "game/Configs/LevelsConfig.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"
#include "platform/Timer.h"
#include "platform/Tween.h"
#include "zblibrary/economy/Product.h"
#include "zblibrary/screens/PopupGeneric.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/StyledText.h"

namespace {

using namespace GeneralStylesheet;
namespace dig = ScreenGame2Stylesheet;

constexpr Size kBox{150, 180};
constexpr double kTextHeight = 40;      // space between the chest and the button
constexpr double kPopupOpenTime = 300;  // ms until the popup has its full size
constexpr double kChestOpenDelay = kPopupOpenTime + 100;
constexpr Color kGoldLight{1, 0.84f, 0.4f, 1};
constexpr Color kTimeLight{0.78f, 0.5f, 1, 1};
constexpr double kRayRotationTime = 24000;

ImageParams reward(const char* frame) { return {.image = dig::rewardImageSheet, .frame = frame}; }

Image& addRays(Group& group, double y, const Color& color) {
    auto& rays = group.add<Image>(reward("rays"));
    rays.y = y;
    rays.tint = color;
    Tween::to(rays, {.rotation = 360, .time = kRayRotationTime, .loops = Tween::kForever}).detach();
    return rays;
}

// Once the popup is open, shows the node by shrinking it onto the popup, like a stamp.
void stamp(Node& node, double scale) {
    node.scaleTo(2.4 * scale);
    node.alpha = 0;
    Tween::to(node, {.xScale = scale,
                     .yScale = scale,
                     .alpha = 1,
                     .time = 180,
                     .delay = kPopupOpenTime,
                     .easing = Easing::inQuad})
        .detach();
}

// A closed chest that opens shortly after the popup has appeared, and shows its content.
class OpeningChest : public Group {
public:
    explicit OpeningChest(const ChestReward& content)
        : rays_(addRays(*this, -6, kGoldLight)),
          lid_(add<Image>(reward("chest_lid"))),
          loot_(add<Image>(ImageParams{.image = content.imageSheet, .frame = content.imageName})) {
        add<Image>(reward("chest_front"));
        closedChest_ = &add<Image>(reward("chest_shut"));
        amount_ = &add<StyledText>({.style = dig::text::LevelUpRewardAmount,
                                    .label = std::to_string(content.amount),
                                    .position = {0, 22}});
        for (Node* hidden : std::initializer_list<Node*>{&rays_, &lid_, &loot_, amount_})
            hidden->visible = false;
        opening_ = Timer({.duration = kChestOpenDelay, .onTick = [this] { open(); }});
    }

private:
    void open() {
        closedChest_->visible = false;
        for (Node* hidden : std::initializer_list<Node*>{&rays_, &lid_, &loot_, amount_})
            hidden->visible = true;
        Tween::from(rays_, {.xScale = 0.2, .yScale = 0.2, .time = 300, .easing = Easing::outCubic}).detach();
        Tween::from(lid_, {.yScale = 0.3, .time = 200, .easing = Easing::outBack}).detach();
        loot_.y = kLootY;
        Tween::from(loot_, {.y = 14, .xScale = 0.6, .yScale = 0.6, .time = 350, .easing = Easing::outBack})
            .detach();
    }

    static constexpr double kLootY = -12;

    Image& rays_;
    Image& lid_;
    Image& loot_;
    Image* closedChest_;
    StyledText* amount_;
    Timer opening_;
};

}  // namespace

void RewardPopups::showLevelUp(ZBContentStack& stack, int level) {
    const CreditEntry won = levelReward(level);
    const auto addContent = [level, won](Group& box) {
        addRays(box, -57, kGoldLight);
        box.add<Image>(reward("levelup_laurel")).y = -61;
        box.add<Image>(reward("levelup_ribbon")).y = -106;
        box.add<StyledText>(
            {.style = dig::text::LevelUpPopupTitle, .label = "LEVEL UP!", .position = {0, -108}});

        auto& star = box.add<Group>();
        star.y = -57;
        star.add<Image>({.image = generalImageSheet, .frame = "levelup_star"}).scaleTo(1.1);
        star.add<StyledText>(
            {.style = dig::text::LevelUpPopupLevel, .label = std::to_string(level), .position = {0, 3}});
        stamp(star, 1);

        box.add<StyledText>({.style = dig::text::LevelUpReward, .label = "Reward:", .position = {0, 1}});
        auto& holder = box.add<Group>();
        holder.y = 25;
        holder.scaleTo(0.8);
        holder.add<Image>({.image = generalImageSheet, .frame = "slot_material"});
        auto& picture = holder.add<Image>(
            {.image = shopImageSheet, .frame = won.name == kCreditCoins ? "coin_small" : "diamond_small"});
        picture.x = -14;
        picture.scaleTo(1.5);
        holder.add<StyledText>({.style = dig::text::LevelUpRewardAmount,
                                .label = std::to_string(static_cast<int>(won.quantity)),
                                .position = {20, 0}});
    };
    ZBAudio::playSound(kSFXLevelUp);
    stack.pushContentAndStart<PopupGeneric>(
        {.style = popup::Square, .buttons = {"Ok"}, .size = kBox, .addContent = addContent, .noSound = true});
}

void RewardPopups::showChest(ZBContentStack& stack, const std::string& treasure) {
    const ChestReward* reward = chestReward(treasure);
    if (!reward) return;
    const auto addContent = [content = *reward](Group& box) {
        if (content.credit == kCreditMaterialTimestone) {
            addRays(box, -42, kTimeLight).scaleTo(1.15);
            auto& stone =
                box.add<Image>(ImageParams{.image = content.imageSheet, .frame = content.imageName});
            stone.y = -42;
            stamp(stone, 1);
        } else {
            box.add<OpeningChest>(content).y = -42;
        }
        auto& text = box.add<StyledText>({.style = GeneralStylesheet::text::PopupDescription,
                                          .label = content.description,
                                          .position = {0, 21},
                                          .align = Text::Align::kCenter});
        text.scaleTo(std::min(1.0, kTextHeight / text.height()));
        text.alpha = 0;
        Tween::to(text, {.alpha = 1, .time = 200, .delay = kChestOpenDelay}).detach();
    };
    stack.pushContentAndStart<PopupGeneric>(
        {.style = popup::Square,
         .buttons = {"Ok"},
         .size = kBox,
         .addContent = addContent,
         .callback = [treasure](int) { ZBNotification::announce(kChestFoundNotification, treasure); }});
}
