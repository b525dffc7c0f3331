// A collection of relics: those that were found, and the reward for finding all.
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
    Group& infoGroup_;            // next to the name: relics found, reward, "Claim" button
    AlertIcon* alert_ = nullptr;  // null if there was no reward to claim when the cell was created
};
