// The workshop: what the hero wears, forges, collects, improves and buys.
#pragma once

#include <set>

#include "game/Screens/InGameScreen.h"
#include "game/Screens/ScreenWorkshop/WorkshopNotifications.h"
#include "game/Widgets/ScreenRequests.h"
#include "zblibrary/widgets/TabView.h"

class AlertIcon;
class MeterRow;

class ScreenWorkshop : public InGameScreen {
public:
    struct Params {
        Scenes::Factory backToScreen;
        WorkshopTab initialTab = WorkshopTab::kEquip;
    };
    explicit ScreenWorkshop(Params params);

    void goBack();
    Scenes::Factory backToScreen;  // the tutorial may choose another one

    const MeterRow& meters() const { return *meters_; }
    Node* tab() { return tabView_->getContent(); }

    // The tutorial points at them.
    const Node& tabButton(WorkshopTab tab) const { return tabView_->button(static_cast<int>(tab)); }
    const Node& backButton() const { return *backButton_; }

private:
    void onStart() override;
    void onStop() override;
    void onBackKey() override { goBack(); }
    std::unique_ptr<Node> newTab(WorkshopTab tab);
    void updateAlertIcons();
    void showPopup(const PopupItem& item);

    ZBRealWorldClocks clocks_{{.notification = kCraftClocks, .tickDelay = 100}};
    std::set<std::string> finishedCrafts_;  // products that the alert knows; their clocks go on telling
    MeterRow* meters_;
    TabView* tabView_;
    Node* backButton_;
    AlertIcon* forgeAlert_;
    AlertIcon* relicAlert_;
};

// Built, but not shown yet.
inline const Notification<ScreenWorkshop*> kWorkshopCreatedNotification{"kSceneCreatedNotification"};
