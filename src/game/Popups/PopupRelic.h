// Shows a relic that the player has found, with its description.
#pragma once

#include "game/Player/DBInfoManager.h"
#include "game/Popups/InfoPopup.h"

class PopupRelic : public InfoPopup {
public:
    PopupRelic(ZBContentStack& stack, const Relic& relic);
};
