// The title screen. A touch anywhere except on a button starts the game.
#pragma once

#include "platform/Callback.h"
#include "zblibrary/screens/ZBScreen.h"
#include "zblibrary/widgets/ButtonWidget.h"

class Deze;
class Diru;

class ScreenHome : public ZBScreen {
public:
    ScreenHome();

private:
    void onStart() override;
    void onStop() override;
    void addBackground();
    void addTitle();
    ButtonWidget& addButton(const char* id, const ButtonStyle& style, int indexFromRight,
                            Callback<void()> action);
    void play();

    Deze* deze_;
    Diru* diru_;
};
