// What stands over the map and over every dig: the state of the hero, what he owns and wears, and the way to
// the workshop. It grants what every pickup is worth, which flies to where it is counted.
#pragma once

#include "game/Widgets/AlertIcon.h"
#include "game/Widgets/MeterRow.h"
#include "game/Widgets/Pickups.h"
#include "zblibrary/motion/Tasks.h"

class PlayerHud : public Group {
public:
    // The tutorial hides and moves some of these.
    ButtonWidget& workshopButton() const { return *workshopButton_; }
    AlertIcon& workshopAlertIcon() const { return *workshopAlertIcon_; }
    const MeterRow& meters() const { return *meters_; }

protected:
    explicit PlayerHud(const Pickups& pickups);

    void addMeters();
    void addWorkshopButton();
    AlertIcon& addAlertIcon(const Node& button);
    void updateWorkshopAlert();

    void pop(Node& node, double time);  // there and back

    // Where it is counted on its way to where it is kept; null when it isn't.
    virtual Node* counterOf(const PickupItem&) { return nullptr; }

    Tasks<Tween> tweens_;

private:
    void collect(Collectible& pickup, bool animated);
    void fly(Collectible& pickup, Node& target);
    void flyOn(Collectible& pickup, Node& target, double delay);

    MeterRow* meters_ = nullptr;
    ButtonWidget* workshopButton_ = nullptr;
    AlertIcon* workshopAlertIcon_ = nullptr;
    Subscription collecting_;
};
