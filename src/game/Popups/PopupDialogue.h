// The box in which Diru, Deze and the stone men talk, line by line. A tap shows the rest of a line, the next
// one goes on. Whoever opened the box closes it.
#pragma once

#include <array>
#include <vector>

#include "game/Popups/DialogueText.h"
#include "game/World/GridConfiguration.h"
#include "platform/Callback.h"
#include "platform/Sprite.h"
#include "zblibrary/screens/Popup.h"

// Requests a talk from the screen that is showing.
inline const Notification<std::vector<DialogueLine>> kShowDialoguePopupNotification{"showDialoguePopup"};

class PopupDialogue : public Popup {
public:
    enum class Speaker { kDiru, kRoveze, kDeze };

    explicit PopupDialogue(ZBContentStack& stack);

    struct Dialogue {
        std::vector<DialogueLine> lines;
        double startDelay = 0;  // ms
        Callback<void(PopupDialogue&)> onStart;
        Callback<void()> onFinish;           // after the last line; the box is still open
        bool endDialogueWithoutTap = false;  // as soon as the last line is there
    };
    // Works also in a box that has shown another dialogue.
    void startDialogue(Dialogue dialogue);

    void advanceDialogue();  // as a tap does
    void endLastLine();      // as soon as it is being said, without a tap
    void setTouchLocked(bool isLocked) { isTouchLocked_ = isLocked; }

    // A hand that asks for a tap; in units of the dialogue box. With `fixTap` it stays when the talk goes on.
    void setTapSpriteVisible(Point position, bool fixTap = false, Callback<void()> onComplete = {});
    void hideTapSprite();

    static Rect area();  // what the box covers of the screen, down to its edge
    Group& dialogueBox() { return content; }
    Node& portrait(Speaker speaker) { return *portraits_[static_cast<size_t>(speaker)]; }
    Sprite& spriteTap() { return *spriteTap_; }

private:
    void onOpening() override;
    void onHidden() override;
    void animateOut(Callback<void()> onDone) override;
    void onBackKey() override;

    void addPortrait(Speaker speaker);
    void showNextLine();
    void onLineShown();
    void showSpeaker(Speaker speaker);
    void endDialogue();

    std::array<Node*, 3> portraits_{};  // by speaker
    Group* nameHolder_;
    StyledText* charName_;
    DialogueText* text_;
    Sprite* spriteTap_;

    Dialogue dialogue_;
    size_t nextLine_ = 0;     // line
    bool isTalking_ = false;  // the box then takes every touch
    bool isLineShown_ = false;
    bool isTouchLocked_ = false;
    bool isTapFixed_ = false;
};
