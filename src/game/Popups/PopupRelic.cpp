#include "game/Popups/PopupRelic.h"

#include "game/Popups/RelicStyles.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {
constexpr Size kRelicBox{260, 220};
}

PopupRelic::PopupRelic(ZBContentStack& stack, const Relic& relic)
    : InfoPopup(stack, kRelicBox, relic.name, kSFXButtonGeneric) {
    Image& image = panel.add<Image>({.image = GeneralStylesheet::relicImageSheet, .frame = relic.imageName});
    image.y = -36;
    image.scaleTo(1.5);
    addDivider(10);
    addLines(relic.description, 38);
    addDivider(66);
    panel.add<ButtonWidget>({.style = RelicStyles::Green,
                             .label = "Ok",
                             .position = {0, kRelicBox.height / 2 - 5},
                             .onRelease = [this] { dismiss(); }});
}
