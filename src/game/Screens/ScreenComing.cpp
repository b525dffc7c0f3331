#include "game/Screens/ScreenComing.h"

#include "game/Configs/ZBAudioConfig.h"
#include "game/GeneralStylesheet.h"
#include "game/Screens/ContentFade.h"
#include "game/Screens/ScreenHome/ScreenHome.h"
#include "platform/Screen.h"
#include "zblibrary/core/ZBBackKeyListeners.h"
#include "zblibrary/widgets/ButtonWidget.h"

ScreenComing::ScreenComing(const std::string& sentence)
    : content_(add<Group>()), contentStack_(add<ZBContentStack>()) {
    name = "ScreenComing";
    const Rect& screen = Screen::geometry().visible;
    const Point center = screen.center();
    content_.insert(newBackground(GeneralStylesheet::background::Beige)).moveTo(center);
    content_.add<BoxGroup>(
        {.style = GeneralStylesheet::box::SquareEdgedBox, .position = center, .size = {360, 140}});
    content_.add<StyledText>({.style = GeneralStylesheet::text::WhiteText,
                              .label = sentence,
                              .position = center,
                              .width = 290,
                              .align = Text::Align::kCenter});
    content_.add<ButtonWidget>({.style = GeneralStylesheet::button::PopupClose,
                                .name = "btBack",
                                .position = {center.x + 165, center.y - 58},
                                .onRelease = [this] { goBack(); }});
    contentStack_.start();
    ContentFade::enter(contentStack_, content_);
}

void ScreenComing::onEnter() {
    backKey_ = ZBBackKeyListeners::insertBackKeyListener([this] { goBack(); });
}

void ScreenComing::goBack() {
    ZBAudio::playSound(kSFXButtonOut);
    ContentFade::leave(contentStack_, content_, [] { Scenes::goTo<ScreenHome>(); });
}
