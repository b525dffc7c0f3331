// The workshop, with tabs for equipment, forge, relics, upgrades and shop.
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
    Scenes::Factory backToScreen;  // opened by the back button; the tutorial can replace it

    const MeterRow& meters() const { return *meters_; }
    Node* tab() { return tabView_->getContent(); }

    // The tutorial points at these buttons.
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
    // Finished items for which the alert icons were already updated. The clocks of these items keep sending
    // notifications.
    std::set<std::string> finishedCrafts_;
    MeterRow* meters_;
    TabView* tabView_;
    Node* backButton_;
    AlertIcon* forgeAlert_;
    AlertIcon* relicAlert_;
};

// Sent when the screen has been built, before it is shown.
inline const Notification<ScreenWorkshop*> kWorkshopCreatedNotification{"kSceneCreatedNotification"};
