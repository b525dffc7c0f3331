// The title: a touch anywhere starts to play.
#pragma once

#include <functional>

#include "platform/Scene.h"
#include "zblibrary/life/ZBContentStack.h"
#include "zblibrary/motion/Tasks.h"
#include "zblibrary/widgets/ButtonWidget.h"

class Deze;
class Diru;

class ScreenHome : public Scene {
public:
    ScreenHome();

    void onEnter() override;
    void onExit() override;
    void onOverlayEnded() override;

private:
    void addBackground();
    void addTitle();
    ButtonWidget& addButton(const char* id, const ButtonStyle& style, int fromRight,
                            std::function<void()> action);
    void play();
    void leaveFor(Scenes::Maker next);

    Tasks<Tween> tweens_;
    Subscription exitConfirmation_;

    Group& content_;
    Deze* deze_;
    Diru* diru_;
    ZBContentStack& contentStack_;
};
