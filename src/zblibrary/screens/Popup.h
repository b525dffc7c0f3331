// Base classes of popups. Popup animates opening and closing, and BoxPopup adds a box and darkens the screen
// below.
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

// The whole popup fades in and out. Meanwhile, `content` also grows or shrinks around its origin.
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

// The look and the sounds of a game's popups. Default: a plain box without sounds.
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
    const SoundInfo* buttonSound = nullptr;  // for the buttons of a PopupGeneric
};

// A popup at the centre of the screen. Everything below it is darkened and can't be touched.
class BoxPopup : public Popup {
protected:
    struct BoxParams {
        PopupStyle style;
        Size size{220, 150};
    };
    BoxPopup(ZBContentStack& stack, BoxParams params);

    // Closes the popup and plays its closing sound. Called by the close button and the back key.
    virtual void dismiss();
    void onBackKey() override { dismiss(); }
    void onCoveredChanged(bool isCovered) override { content.visible = !isCovered; }

    // The centre of the button is `inset` units from the top and right edges of the box.
    void addCloseButton(double inset = 8);

    // Adds a centred text, `centerY` units below the centre of the box. It wraps at `width`; 0: no wrapping.
    StyledText& addText(const TextStyle& style, const std::string& label, double centerY, double width = 0);

    Group& panel;  // its origin is its centre

    void animateIn(Callback<void()> onDone) override;

private:
    const BoxParams boxParams_;
};
