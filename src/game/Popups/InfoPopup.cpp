#include "game/Popups/InfoPopup.h"

#include "game/Popups/EquipStyles.h"
#include "zblibrary/widgets/LineSpacedText.h"

namespace {
constexpr double kHeaderFromTop = 18;
constexpr double kTitleWidth = 116;
}  // namespace

InfoPopup::InfoPopup(ZBContentStack& stack, Size size, const std::string& title, const SoundInfo& closeSound)
    : BoxPopup(stack, {.style = {.box = GeneralStylesheet::box::Dialogue,
                                 .closeButton = EquipStyles::button::Back,
                                 .openSound = &kSFXPopupPop,
                                 .closeSound = &closeSound},
                       .size = size}) {
    const double header = kHeaderFromTop - size.height / 2;
    panel.add<Image>(EquipStyles::Header).y = header;
    panel.add<StyledText>({.style = EquipStyles::text::Title,
                           .label = title,
                           .position = {0, header},
                           .maxWidth = kTitleWidth});
}

void InfoPopup::addDivider(double centerY) { panel.add<Image>(EquipStyles::Divider).y = centerY; }

void InfoPopup::addLines(const std::string& text, double centerY) {
    panel
        .add<LineSpacedText>(
            {.line = {.style = EquipStyles::text::Description, .label = text}, .lineSpacing = 13})
        .y = centerY;
}
