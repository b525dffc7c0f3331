// The player's materials. A touch tells the name of one.
#pragma once

#include <vector>

#include "zblibrary/life/ZBGameObject.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/UpdatableText.h"

class ForgeMaterials : public Group, public ZBGameObject {
public:
    ForgeMaterials();

private:
    void onStart() override;
    void addMaterial(int index);
    void showName(int index);

    std::vector<UpdatableText*> amounts_;
    Group* toolTip_;
    Image* toolTipPlate_;
    StyledText* toolTipLabel_;
};
