// The help pages over the title: a tap turns the page, the last one closes the book.
#pragma once

#include <functional>

#include "platform/Picture.h"
#include "platform/Scene.h"
#include "zblibrary/life/ZBContentStack.h"

class ScreenTutorial : public Scene {
public:
    // `callback` runs after the last page in place of closing.
    explicit ScreenTutorial(std::function<void()> callback = {});

    void onEnter() override;

private:
    void showNextPage();
    void close();

    std::function<void()> callback_;
    int page_ = 0;  // from 1
    Ref<Picture> picture_;
    Subscription backKey_;
    Group& content_;
    ZBContentStack& contentStack_;
};
