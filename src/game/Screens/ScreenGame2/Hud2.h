// What stands over a dig: the hero's state, his bag, the way out, and where every pickup flies to.
#pragma once

#include "game/DigSite/DigVisit.h"
#include "game/Managers/LifeManager.h"
#include "game/Screens/ScreenGame2/ConsumableButton.h"
#include "game/Utils/Pickups.h"
#include "game/Widgets/CurrencyHolder.h"
#include "game/Widgets/EnergyMeter.h"
#include "game/Widgets/ExperienceMeter.h"
#include "game/Widgets/LifeMeter.h"
#include "game/Widgets/PlayerStatusHolder.h"
#include "zblibrary/motion/Tasks.h"

class Game2;

// The tutorial waits for it.
inline const Notification<> kHintUsedNotification{"hintUsedNotification"};

class Hud2 : public Group {
public:
    explicit Hud2(Game2& game);

    // Grants what the pickup is worth. An animated one flies to where it is counted.
    void collect(Collectible& pickup, bool animated);

    void backButtonEvent();

    // The tutorial hides, moves and locks some of these.
    enum class Exit { kUnlocked, kLocked };
    Group& digSiteInfo() const { return *digSiteInfo_; }
    Group& consumableHolder() const { return *consumableHolder_; }
    ConsumableButton& hintButton() const { return *hintButton_; }
    StateButton<Exit>& exitButton() const { return *exitButton_; }
    ButtonWidget& workshopButton() const { return *workshopButton_; }
    Node& workshopAlertIcon() const { return *workshopAlertIcon_; }
    EnergyMeter& energyMeter() const { return *energyMeter_; }
    LifeMeter& lifeMeter() const { return *lifeMeter_; }
    CoinsHolder& coinsHolder() const { return *coinsHolder_; }
    DiamondsHolder& diamondsHolder() const { return *diamondsHolder_; }

private:
    void addConsumables(Game2& game);
    void addDigSiteInfo();
    void addMeters();
    void addWaysOut();

    void listen();
    void follow(const Game2NotificationInfo& event);
    void follow(const LifeNotificationInfo& life);
    void updateConsumables();
    void updateFindings();
    void updateWorkshopAlert();
    void startPotionAnimation();
    void stopPotionAnimation();
    void fly(Collectible& pickup, Node& target);
    void pop(Node& node);

    const DigGrid& site_;
    Node* lowLifeOverlay_;
    Group* digSiteInfo_;
    Group* findings_;
    StyledText* findingsLabel_;
    Node* findingsCheck_;
    Group* consumableHolder_;
    ConsumableButton* potionButton_;
    ConsumableButton* bombButton_;
    ConsumableButton* hintButton_;
    ExperienceMeter* experienceMeter_;
    LifeMeter* lifeMeter_;
    EnergyMeter* energyMeter_;
    DiamondsHolder* diamondsHolder_;
    CoinsHolder* coinsHolder_;
    StateButton<Exit>* exitButton_;
    ButtonWidget* workshopButton_;
    Node* workshopAlertIcon_;

    Tasks<Tween> tweens_;
    std::vector<Subscription> listening_;
};
