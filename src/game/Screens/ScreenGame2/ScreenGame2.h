// The screen of a dig site: one visit, the HUD over it, and the popups that a dig leads to.
#pragma once

#include <vector>

#include "platform/Scene.h"
#include "zblibrary/life/ZBContentStack.h"

class Game2;
class Hud2;

class ScreenGame2 : public Scene {
public:
    struct Params {
        double fadeOutTime = 200;  // ms in which the screen appears
        Color fadeColor{0, 0, 0, 1};
    };
    explicit ScreenGame2(const Params& params);
    ScreenGame2() : ScreenGame2(Params{}) {}

    void onEnter() override;
    void onExit() override;

    Game2& game() const { return *game_; }
    Hud2& hud() const { return *hud_; }
    ZBContentStack& contentStack() const { return contentStack_; }

private:
    void listen();
    void levelUp();
    void openChest(const std::string& content);
    void saveWithPickups();
    void leaveFor(Scenes::Maker next);
    void die();

    Group& content_;
    Game2* game_;
    Hud2* hud_;
    ZBContentStack& contentStack_;
    Subscription backKey_;
    std::vector<Subscription> listening_;
};

// With the key of its reward, after the player has seen it.
inline const Notification<std::string> kChestFoundNotification{"kChestFoundNotification"};

// The screen is there, and a moment later the player can act.
inline const Notification<ScreenGame2*> kDigSiteCreatedNotification{"kSceneCreatedNotification"};
inline const Notification<ScreenGame2*> kDigSiteEnterNotification{"kDigSiteEnterNotification"};
