// Base class of popups that describe an item, a relic, a balloon or a continent. They have a title at the
// top, and subclasses add texts and dividers.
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
