// The bubble above a dig site on the map: its name, the number of items found, and the button to enter.
#pragma once

#include "game/World/DigSiteManager.h"
#include "platform/Callback.h"
#include "platform/Node.h"
#include "platform/Tween.h"

// The position of the node is the tip at the bottom of the bubble. The bubble grows from there when it opens.
class DigSiteInfo : public Group {
public:
    struct Params {
        DigSiteSummary site;
        Point position;
        double scale = 1;
        Callback<void()> onEnter;
        Callback<void()> onOpened;
    };
    explicit DigSiteInfo(Params params);

    void finish();  // shrinks, then removes itself

    std::string_view kind() const override { return "dig site info"; }

private:
    void addFindings(const DigSiteSummary& site);

    Tween growing_;
};
