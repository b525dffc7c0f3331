// Shows a blueprint that the player has just found, and offers to forge it.
#pragma once

#include "zblibrary/screens/Popup.h"

class PopupBlueprint : public BoxPopup {
public:
    PopupBlueprint(ZBContentStack& stack, int blueprintId);

    // Replaces the "Craft" button with "OK", which only closes the popup.
    void changeCraftButton();

private:
    void dismiss() override;
    void craft();

    const int blueprintId_;
    ButtonWidget* button_;
    bool isCraftOffered_ = true;
};

// Sent before the popup is visible, so that the tutorial can change it.
inline const Notification<PopupBlueprint*> kBlueprintPopupCreatedNotification{
    "kBlueprintPopupCreatedNotification"};

// Sent with the blueprint's id when the player closes the popup without going to the forge.
inline const Notification<int> kBlueprintCollectedNotification{"kBlueprintCollectedNotification"};
