#include "game/Screens/ScreenWorkshop/ForgeMaterials.h"

#include <algorithm>
#include <iterator>
#include <string>

#include "game/Screens/ScreenWorkshop/ForgeStyles.h"
#include "zblibrary/storage/ZBCredits.h"

namespace {

constexpr int kMaterialCount = static_cast<int>(std::size(kCollectibles)) - kCollectibleTypeCoal;

const CollectibleInfo& materialAt(int index) { return kCollectibles[kCollectibleTypeCoal + index]; }

// The materials are in two columns, between the wall and the blueprints.
Point positionOf(int index) {
    constexpr double kHeight = 186, kMaxRowHeight = 31;  // kHeight: largest distance from first to last row
    constexpr int kRows = (kMaterialCount + 1) / 2;
    return {index % 2 == 0 ? -21.0 : 39.0, index / 2 * std::min(kMaxRowHeight, kHeight / (kRows - 1))};
}

}  // namespace

ForgeMaterials::ForgeMaterials() {
    for (int index = 0; index < kMaterialCount; ++index) addMaterial(index);
    toolTip_ = &add<Group>();
    toolTip_->visible = false;
    toolTipPlate_ = &toolTip_->add<Image>({.image = ForgeStyles::imageSheet, .frame = "tooltip"});
    toolTipLabel_ = &toolTip_->add<StyledText>({.style = ForgeStyles::text::MaterialName, .maxWidth = 60});
}

void ForgeMaterials::addMaterial(int index) {
    const CollectibleInfo& material = materialAt(index);
    Group& holder = add<Group>();
    holder.moveTo(positionOf(index));
    holder.name = material.name;
    holder.add<Image>({.image = ForgeStyles::imageSheet, .frame = "slot_material"});
    Image& image =
        holder.add<Image>({.image = Sheets::spritesImageSheet, .frame = std::string(material.imageName)});
    image.x = -14;
    image.scaleTo(0.7);
    auto& amount = holder.add<UpdatableText>({.style = ForgeStyles::text::MaterialQuantity,
                                              .value = ZBCredits::getCredits(material.credit),
                                              .position = {11, 0},
                                              .maxWidth = 22});
    subscriptions_.push_back(ZBNotification::listenFor(
        kCreditChanged, material.credit,
        [&amount](auto& credit) { amount.setValue(ZBCredits::getCredits(credit), {.time = 100}); }));
    holder.onTouch = [this, index](const Touch& touch) {
        if (touch.phase == Touch::Phase::kBegan) showName(index);
        return true;
    };
}

void ForgeMaterials::showName(int index) {
    // The name appears above its material. In the first row, the frame would hide it, so it appears below.
    const int direction = index < 2 ? 1 : -1;
    toolTip_->moveTo(positionOf(index) + Point{0, direction * 18.0});
    toolTipPlate_->yScale = -direction;
    toolTipLabel_->y = direction * 3;
    toolTip_->visible = true;
    toolTipLabel_->setText(materialAt(index).name);
    toolTipTimer_ = Timer({.duration = 2000, .onTick = [this] { toolTip_->visible = false; }});
}
