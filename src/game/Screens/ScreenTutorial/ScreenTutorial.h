// The help pages over the title. A tap shows the next page, and closes the help after the last one. The
// tutorial itself is in game/Tutorial.
#pragma once

#include "platform/Callback.h"
#include "platform/Picture.h"
#include "zblibrary/screens/ZBScreen.h"

class ScreenTutorial : public ZBScreen {
public:
    // `callback` is called after the last page, instead of closing the help.
    explicit ScreenTutorial(Callback<void()> callback = {});

private:
    void onStart() override;
    void onBackKey() override;
    void showNextPage();
    void close();

    Callback<void()> callback_;
    int page_ = 0;  // number of the current page, from 1
    WeakRef<Picture> picture_;
};
