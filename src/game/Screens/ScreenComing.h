// Stands where a screen is still missing: one sentence and the way back to the title.
#pragma once

#include <string>

#include "platform/Scene.h"
#include "zblibrary/life/ZBContentStack.h"

class ScreenComing : public Scene {
public:
    explicit ScreenComing(const std::string& sentence);
    void onEnter() override;

private:
    void goBack();

    Group& content_;
    ZBContentStack& contentStack_;
    Subscription backKey_;
};
