// The HUD of a dig site: the hero's state, the consumables, the number of items found, and the exit.
#pragma once

#include "game/Player/LifeManager.h"
#include "game/Screens/ScreenGame2/ConsumableButton.h"
#include "game/Widgets/FoundCount.h"
#include "game/Widgets/PlayerHud.h"
#include "game/World/DigVisit.h"

class Game2;

// Sent when the player taps the hint button to use a hint, not to open the shop. The tutorial waits for this.
inline const Notification<> kHintUsedNotification{"hintUsedNotification"};

class Hud2 : public PlayerHud {
public:
    explicit Hud2(Game2& game);

    void backButtonEvent();

    // The tutorial hides, moves or locks these parts, or points at them.
    enum class Exit { kUnlocked, kLocked };
    Group& digSiteInfo() const { return *digSiteInfo_; }
    Group& consumableHolder() const { return *consumableHolder_; }
    ConsumableButton& hintButton() const { return *hintButton_; }
    StateButton<Exit>& exitButton() const { return *exitButton_; }

private:
    void addConsumables(Game2& game);
    void addDigSiteInfo();
    void addExitButton();

    void listen();
    void handle(const Game2NotificationInfo& event);
    void handle(const LifeNotificationInfo& life);
    void updateConsumables();
    void updateFindings();
    void startPotionAnimation();
    void stopPotionAnimation();

    const Game2& game_;
    const DigGrid& site_;
    Node* lowLifeOverlay_;
    Group* digSiteInfo_;
    FoundCount* findings_;
    Group* consumableHolder_;
    ConsumableButton* potionButton_;
    ConsumableButton* bombButton_;
    ConsumableButton* hintButton_;
    double nextHintTime_ = 0;  // until then, the hint button ignores taps; ms, frame clock
    StateButton<Exit>* exitButton_;
    std::vector<Subscription> subscriptions_;
};
