// The player's materials. A touch tells the name of one.
#pragma once

#include <vector>

#include "platform/Timer.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/UpdatableText.h"

class ForgeMaterials : public Group {
public:
    ForgeMaterials();

private:
    void addMaterial(int index);
    void showName(int index);

    std::vector<Subscription> subscriptions_;  // for each of them
    Group* toolTip_;
    Image* toolTipPlate_;
    StyledText* toolTipLabel_;
    Timer toolTipTimer_;
};
