// The dialogue box, in which the hero Diru, the fairy Deze and the stone men (talking statues) speak. A tap
// completes the current line, the next tap continues. The popup doesn't close automatically: the code that
// opened it must call `finish`.
#pragma once

#include <array>
#include <vector>

#include "game/Popups/DialogueText.h"
#include "game/World/GridConfiguration.h"
#include "platform/Callback.h"
#include "platform/Sprite.h"
#include "zblibrary/screens/Popup.h"

// Opens a dialogue with these lines on the continent map or in a dig site. Other screens ignore the request.
inline const Notification<std::vector<DialogueLine>> kShowDialoguePopupNotification{"showDialoguePopup"};

class PopupDialogue : public Popup {
public:
    enum class Speaker { kDiru, kRoveze, kDeze };

    explicit PopupDialogue(ZBContentStack& stack);

    struct Dialogue {
        std::vector<DialogueLine> lines;
        double startDelay = 0;  // ms
        Callback<void(PopupDialogue&)> onStart;
        Callback<void()> onFinish;           // called after the last line, while the popup is still open
        bool endDialogueWithoutTap = false;  // `onFinish` doesn't wait for a tap after the last line
    };
    // If another dialogue is still running, it is replaced, and its `onFinish` isn't called.
    void startDialogue(Dialogue dialogue);

    void advanceDialogue();  // same as a tap
    // The tutorial calls this when the player presses the button that the last line asks for. Completes this
    // line and ends the dialogue without another tap. Does nothing during earlier lines.
    void endLastLine();
    void setTouchLocked(bool isLocked) { isTouchLocked_ = isLocked; }

    // Shows a hand that asks for a tap, and moves it to `position`, relative to the center of the box. With
    // `fixTap`, the hand stays visible when the dialogue continues.
    void setTapSpriteVisible(Point position, bool fixTap = false, Callback<void()> onComplete = {});
    void hideTapSprite();

    static Rect area();  // screen area of the dialogue box and the space below it
    Group& dialogueBox() { return content; }
    Node& portrait(Speaker speaker) { return *portraits_[static_cast<size_t>(speaker)]; }
    Sprite& spriteTap() { return *spriteTap_; }

private:
    void onOpening() override;
    void onStopped() override;
    void animateOut(Callback<void()> onDone) override;
    void onBackKey() override;

    void addPortrait(Speaker speaker);
    void showNextLine();
    void onLineShown();
    void showSpeaker(Speaker speaker);
    void endDialogue();

    std::array<Node*, 3> portraits_{};  // indexed by `Speaker`
    Group* nameHolder_;
    StyledText* charName_;
    DialogueText* text_;
    Sprite* spriteTap_;

    Dialogue dialogue_;
    size_t nextLine_ = 0;
    bool isTalking_ = false;  // true during a dialogue; then the popup handles all touches
    bool isLineShown_ = false;
    bool isTouchLocked_ = false;
    bool isTapFixed_ = false;
};
