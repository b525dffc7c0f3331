// The bubble over a dig site that was found: what it is called, how much of it has been found, and the way
// in.
#pragma once

#include "game/World/DigSiteManager.h"
#include "platform/Callback.h"
#include "platform/Node.h"
#include "platform/Tween.h"

// Placed by the tip under it, out of which it grows.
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

    void finish();  // shrinks and is removed

    std::string_view kind() const override { return "dig site info"; }

private:
    void addFindings(const DigSiteSummary& site);

    Tween growing_;
};
