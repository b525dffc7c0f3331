// What all popups have in common: how they open and close, and the box over a darkened screen.
//
//     class Shop : public BoxPopup {
//     public:
//         explicit Shop(ZBContentStack& stack) : BoxPopup(stack, {.size = {220, 150}}) {
//             addText({.size = 20}, "Shop", -50);
//             addCloseButton();
//         }
//     };
//
//     popups.pushContentAndStart<Shop>().whenClosed([this] { resume(); });
#pragma once

#include "platform/Callback.h"
#include "platform/Screen.h"
#include "zblibrary/audio/ZBAudio.h"
#include "zblibrary/screens/ZBContentStack.h"
#include "zblibrary/widgets/BoxGroup.h"
#include "zblibrary/widgets/ButtonWidget.h"

// Springs open around the origin of `content`.
class Popup : public ZBContent {
public:
    std::string_view kind() const override { return "popup"; }

protected:
    explicit Popup(ZBContentStack& stack, Point position = Screen::geometry().visible.center())
        : ZBContent(stack), content(add<Group>()) {
        content.moveTo(position);
    }

    void animateIn(Callback<void()> onDone) override;
    void animateOut(Callback<void()> onDone) override;

    Group& content;
};

// A game has one or two of these; left out, a plain box without a sound.
struct PopupStyle {
    BoxStyle box{.background = {Color{0.2f, 0.25f, 0.35f}}};
    ButtonStyle button{
        .look = ButtonStyle::VectorShape{.shape = ButtonStyle::VectorShape::Shape::kRoundedRectangle,
                                         .size = {80, 30},
                                         .fillColor = {Color{0.9f, 0.9f, 0.9f}}}};
    ButtonStyle closeButton{
        .look = ButtonStyle::VectorShape{.shape = ButtonStyle::VectorShape::Shape::kPolygon,
                                         .vertices = {{0, -3},
                                                      {5, -8},
                                                      {8, -5},
                                                      {3, 0},
                                                      {8, 5},
                                                      {5, 8},
                                                      {0, 3},
                                                      {-5, 8},
                                                      {-8, 5},
                                                      {-3, 0},
                                                      {-8, -5},
                                                      {-5, -8}}},
        .touchMargin = 12};
    const SoundInfo* openSound = nullptr;
    const SoundInfo* closeSound = nullptr;
    const SoundInfo* buttonSound = nullptr;  // of the buttons of a PopupGeneric
};

// In the middle of the screen, with all that lies below dark and out of reach.
class BoxPopup : public Popup {
protected:
    struct BoxParams {
        PopupStyle style;
        Size size{220, 150};
    };
    BoxPopup(ZBContentStack& stack, BoxParams params);

    // What the close button and the back key do: closes it, with its sound.
    virtual void dismiss();
    void onBackKey() override { dismiss(); }
    void onCoveredChanged(bool isCovered) override { content.visible = !isCovered; }

    // In the upper right corner, `inset` units from both edges.
    void addCloseButton(double inset = 8);

    // Centred, its middle at that height.
    StyledText& addText(const TextStyle& style, const std::string& label, double centerY, double width = 0);

    Group& box;  // its origin is its middle

    void animateIn(Callback<void()> onDone) override;

private:
    const BoxParams boxParams_;
};
