// The help pages over the title. A tap shows the next page. A tap on the last page closes this screen. The
// tutorial itself is in game/Tutorial.
#pragma once

#include "platform/Callback.h"
#include "platform/Picture.h"
#include "zblibrary/screens/ZBScreen.h"

class ScreenTutorial : public ZBScreen {
public:
    // `callback` is called after the last page, instead of closing the screen.
    explicit ScreenTutorial(Callback<void()> callback = {});

private:
    void onStart() override;
    void onBackKey() override;
    void showNextPage();
    void close();

    Callback<void()> callback_;
    int page_ = 0;  // 1: first page; 0: no page is shown yet
    WeakRef<Picture> picture_;
};
