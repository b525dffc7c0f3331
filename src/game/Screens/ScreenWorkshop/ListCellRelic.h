// A collection of relics: what has been found of it, and the reward for all.
#pragma once

#include "game/Player/DBInfoManager.h"
#include "platform/Node.h"

class AlertIcon;

class ListCellRelic : public Group {
public:
    explicit ListCellRelic(const RelicGroup& relicGroup);

    Rect box() const override { return {-202, -37, 405, 75}; }

private:
    void addRelics();
    void showCollecting();
    void showClaimable();
    void showComplete();
    void addReward(double rewardX);
    void claim();

    const RelicGroup relicGroup_;
    const std::vector<Relic> relics_;
    Group& infoGroup_;            // beside the name
    AlertIcon* alert_ = nullptr;  // only where a reward waits
};
