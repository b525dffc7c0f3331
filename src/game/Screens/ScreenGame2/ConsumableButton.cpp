#include "game/Screens/ScreenGame2/ConsumableButton.h"

#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"
#include "game/Widgets/ScreenRequests.h"
#include "zblibrary/storage/ZBCredits.h"

namespace {

using GeneralStylesheet::hudImageSheet;

constexpr Point kPlatePosition{11, 13};
constexpr Point kPlusPosition{12, -12};  // where the plus sign doesn't cover the number

}  // namespace

ConsumableButton::ConsumableButton(Params params) : params_(std::move(params)) {
    const auto buttonParams = [&](const std::string& normal, const std::string& pressed,
                                  Callback<void()> onRelease) {
        return ButtonWidget::Params{.style = {.look = ButtonStyle::Frames{hudImageSheet, normal, pressed}},
                                    .name = std::string(params_.credit),
                                    .onRelease = std::move(onRelease)};
    };
    const std::string normal = params_.framePrefix + "_notpressed",
                      pressed = params_.framePrefix + "_pressed";
    StateButton<State>::Params states{
        .states = {{State::kReady, buttonParams(normal, pressed, [this] { use(); })},
                   {State::kEmpty, buttonParams(normal, pressed, [this] {
                        ZBNotification::announce(kShowShopPopupNotification, params_.credit);
                    })}}};
    if (params_.activeImage.empty())
        states.states.emplace_back(State::kUnusable, buttonParams(params_.framePrefix + "_off", {}, {}));
    else
        states.states.emplace_back(State::kActive,
                                   buttonParams(params_.activeImage, {}, [this] { cancel(); }));
    button_ = &add<StateButton<State>>(std::move(states));

    add<Image>({.image = hudImageSheet, .frame = "holder_consum_qt"}).moveTo(kPlatePosition);
    amount_ = &add<UpdatableText>({.style = ScreenGame2Stylesheet::text::ConsumableAmountLabel,
                                   .position = kPlatePosition + Point{0, 1},
                                   .maxWidth = 15});
    plus_ = &add<Image>({.image = hudImageSheet, .frame = "bt_buymore_notpressed"});
    plus_->moveTo(kPlusPosition);
}

void ConsumableButton::update(bool isUsable, bool isActive) {
    const double amount = ZBCredits::getCredits(params_.credit);
    amount_->setValue(amount);
    button_->setState(isActive      ? State::kActive
                      : amount <= 0 ? State::kEmpty
                      : isUsable    ? State::kReady
                                    : State::kUnusable);
    plus_->visible = amount <= 0;
}

void ConsumableButton::use() {
    if (!params_.activeImage.empty()) button_->setState(State::kActive);
    params_.onUse();
}

void ConsumableButton::cancel() {
    button_->setState(State::kReady);
    params_.onCancel();
}
