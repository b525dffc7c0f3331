// What all popups have in common: how they open and close, and the box over a darkened screen.
#pragma once

#include <functional>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "zblibrary/life/ZBContentStack.h"
#include "zblibrary/widgets/StyledText.h"

// Springs open around the origin of `content`.
class Popup : public ZBContent {
public:
    std::string_view kind() const override { return "popup"; }

protected:
    Popup(ZBContentStack& stack, Point place) : ZBContent(stack), content(add<Group>()) {
        content.moveTo(place);
    }

    void open(std::function<void()> onDone) override;
    void close(std::function<void()> onDone) override;

    Group& content;
};

// In the middle of the screen, with all that lies below dark and out of reach.
class BoxPopup : public Popup {
protected:
    struct Frame {
        const BoxStyle& style;
        Size size;
        const SoundInfo* sound = &kSFXPopupPop;  // when it opens; may be null
    };
    BoxPopup(ZBContentStack& stack, const Frame& frame);

    void onStart() override;

    // Centred, its middle at that height.
    StyledText& addText(const TextStyle& style, const std::string& label, double middle, double width = 0);

    Group& box;  // its origin is its middle

private:
    const SoundInfo* sound_;
};
