// Describes a found relic. Opened when the player taps the relic in the workshop.
#pragma once

#include "game/Player/DBInfoManager.h"
#include "game/Popups/InfoPopup.h"

class PopupRelic : public InfoPopup {
public:
    PopupRelic(ZBContentStack& stack, const Relic& relic);
};
