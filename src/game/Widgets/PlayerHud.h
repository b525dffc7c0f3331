// Base class of the HUDs on continent maps and in dig sites: the player's meters, the worn equipment and the
// workshop button. Also grants collected pickups and moves them to their meter or to the workshop button.
#pragma once

#include <string>
#include <vector>

#include "game/Widgets/AlertIcon.h"
#include "game/Widgets/MeterRow.h"
#include "game/Widgets/Pickups.h"
#include "zblibrary/motion/Tasks.h"

class PlayerHud : public Group {
public:
    // Returns true if any part of the node is inside the rectangle. Edges that only touch don't count.
    static bool overlaps(const Node& node, const Rect& rect);

    // Public for the tutorial, which hides or moves some of these nodes.
    ButtonWidget& workshopButton() const { return *workshopButton_; }
    AlertIcon& workshopAlertIcon() const { return *workshopAlertIcon_; }
    const MeterRow& meters() const { return *meters_; }

protected:
    explicit PlayerHud(const Pickups& pickups);

    void addMeters();
    // Adds a plate with a title at the bottom of the screen. The caller adds the counts of found objects.
    Group& addPlate(const std::string& title);
    void addWorkshopButton();
    AlertIcon& addAlertIcon(const Node& button);

    // Hides the node while a dialogue covers it, even partly.
    void hideDuringDialogue(Node& node) { hideDuringDialogue(node, node); }

    void updateWorkshopAlert();

    void pop(Node& node, double time);  // scales up and back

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
        const Node* followedNode;  // `node` is hidden while a dialogue covers `followedNode`
    };
    std::vector<HideableNode> hiddenDuringDialogue_;
    int openDialogues_ = 0;
    Subscription pickupSubscription_, dialogueSubscription_;
};
