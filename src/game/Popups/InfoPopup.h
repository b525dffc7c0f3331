// Base class of popups that describe one thing: its name in the header, and lines between dividers.
#pragma once

#include <string>

#include "game/Configs/ZBAudioConfig.h"
#include "zblibrary/screens/Popup.h"

class InfoPopup : public BoxPopup {
protected:
    InfoPopup(ZBContentStack& stack, Size size, const std::string& title,
              const SoundInfo& closeSound = kSFXButtonOut);

    void addDivider(double centerY);
    void addLines(const std::string& text, double centerY);
};
