// The player's materials and their amounts. A touch shows the name of a material.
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

    std::vector<Subscription> subscriptions_;
    Group* toolTip_;
    Image* toolTipPlate_;
    StyledText* toolTipLabel_;
    Timer toolTipTimer_;
};
