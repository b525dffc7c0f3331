// Opened when the player taps a found relic in the workshop.
#pragma once

#include "game/Player/DBInfoManager.h"
#include "game/Popups/InfoPopup.h"

class PopupRelic : public InfoPopup {
public:
    PopupRelic(ZBContentStack& stack, const Relic& relic);
};
