// Shows how long it takes until the hero revives: a bar that fills, and the remaining time.
#pragma once

#include "game/Player/ReviveManager.h"
#include "zblibrary/screens/ZBGameObject.h"
#include "zblibrary/widgets/LoadingBar.h"
#include "zblibrary/widgets/StyledText.h"

class ReviveMeter : public Group, public ZBGameObject {
public:
    struct Params {
        Point position;
    };
    explicit ReviveMeter(const Params& params);

    std::string_view kind() const override { return "revive meter"; }

private:
    void onStart() override;
    void onStop() override { bar_.stop(); }
    void show(double timeLeft, double totalTime, bool animated);  // seconds

    LoadingBar& bar_;
    StyledText& label_;
};
