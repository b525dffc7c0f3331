// The player's level in the HUD. The bar fills once for each new level.
#pragma once

#include "game/Player/ExperienceManager.h"
#include "zblibrary/screens/ZBGameObject.h"
#include "zblibrary/widgets/LoadingBar.h"
#include "zblibrary/widgets/UpdatableText.h"

class ExperienceMeter : public Group, public ZBGameObject {
public:
    struct Params {
        Point position;
    };
    explicit ExperienceMeter(const Params& params);

    std::string_view kind() const override { return "experience meter"; }

private:
    void onStart() override;
    void fill(int finalLevel, double finalFraction);
    void showNextLevel();

    LoadingBar& bar_;
    UpdatableText& label_;
    int shownLevel_;  // level on the meter; the player's level may already be higher
};
