// The help pages over the title: a tap turns the page, the last one closes the book.
#pragma once

#include "platform/Callback.h"
#include "platform/Picture.h"
#include "zblibrary/screens/ZBScreen.h"

class ScreenTutorial : public ZBScreen {
public:
    // `callback` runs after the last page in place of closing.
    explicit ScreenTutorial(Callback<void()> callback = {});

private:
    void onStart() override;
    void onBackKey() override;
    void showNextPage();
    void close();

    Callback<void()> callback_;
    int page_ = 0;  // from 1
    WeakRef<Picture> picture_;
};
