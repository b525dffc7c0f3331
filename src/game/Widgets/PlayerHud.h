// What stands over the map and over every dig: the state of the hero, what he owns and wears, and the way to
// the workshop. It grants what every pickup is worth, which flies to where it is counted.
#pragma once

#include <string>
#include <vector>

#include "game/Widgets/AlertIcon.h"
#include "game/Widgets/MeterRow.h"
#include "game/Widgets/Pickups.h"
#include "zblibrary/motion/Tasks.h"

class PlayerHud : public Group {
public:
    static bool overlaps(const Node& node, const Rect& rect);  // in part, at least; not where they only touch

    // The tutorial hides and moves some of these.
    ButtonWidget& workshopButton() const { return *workshopButton_; }
    AlertIcon& workshopAlertIcon() const { return *workshopAlertIcon_; }
    const MeterRow& meters() const { return *meters_; }

protected:
    explicit PlayerHud(const Pickups& pickups);

    void addMeters();
    Group& addPlate(const std::string& title);  // its name, and room for what is counted there
    void addWorkshopButton();
    AlertIcon& addAlertIcon(const Node& button);

    // What stands low makes room for a talk: nothing looks out from behind it.
    void hideDuringDialogue(Node& node) { hideDuringDialogue(node, node); }

    void updateWorkshopAlert();

    void pop(Node& node, double time);  // there and back

    Tasks<Tween> tweens_;

private:
    void collect(Collectible& pickup, bool animated);
    void fly(Collectible& pickup, Node& target);
    void hideDuringDialogue(Node& node, const Node& followedNode) {
        hiddenDuringDialogue_.push_back({&node, &followedNode});
    }
    void onDialogueAreaChanged(const std::vector<Rect>& dialogueAreas);

    MeterRow* meters_ = nullptr;
    ButtonWidget* workshopButton_ = nullptr;
    AlertIcon* workshopAlertIcon_ = nullptr;
    struct HideableNode {
        Node* node;
        const Node* followedNode;  // goes and comes with that one
    };
    std::vector<HideableNode> hiddenDuringDialogue_;
    int openDialogues_ = 0;
    Subscription pickupSubscription_, dialogueSubscription_;
};
