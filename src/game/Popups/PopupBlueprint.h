// Tells of a blueprint that was just found, and offers to forge it.
#pragma once

#include "zblibrary/screens/Popup.h"

class PopupBlueprint : public BoxPopup {
public:
    PopupBlueprint(ZBContentStack& stack, int blueprintId);

    // The button only closes the popup: "OK" in place of "Craft".
    void changeCraftButton();

private:
    void dismiss() override;
    void craft();

    const int blueprintId_;
    ButtonWidget* button_;
    bool isCraftOffered_ = true;
};

// Built, but not shown yet.
inline const Notification<PopupBlueprint*> kBlueprintPopupCreatedNotification{
    "kBlueprintPopupCreatedNotification"};

// The popup was closed without a way to the forge. Tells the blueprint's id.
inline const Notification<int> kBlueprintCollectedNotification{"kBlueprintCollectedNotification"};
