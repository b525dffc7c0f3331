#include "game/Popups/PopupDialogue.h"

#include <utility>

#include "game/Widgets/GeneralStylesheet.h"
#include "game/Widgets/ScreenRequests.h"
#include "platform/Screen.h"
#include "platform/TouchArea.h"
#include "zblibrary/device/ZBBackKeyListeners.h"

namespace {

using Speaker = PopupDialogue::Speaker;

constexpr Size kDialogueBox{420, 90};
constexpr Point kTextPosition{-190, -23};  // top left corner of the text, from the center of the box
constexpr double kFromBottom = 50;
constexpr Point kTapPosition{kDialogueBox.width / 2 - 9, kDialogueBox.height / 2 - 12};
constexpr double kTapMoveTime = 400;  // ms in which the tapping hand moves to a new position
constexpr double kVoiceFadeTime = 60;

// One entry for each `Speaker`, in the same order.
const struct {
    std::string_view name;
    const char* portrait;
    Point position;
    const SoundInfo& voice;
    double nameHolderXposition;
} kCharacters[] = {
    {"Diru", "dialogue_diru", {-130, -105}, kSFXDiruDialogue, -60},
    {"Roveze", "dialogue_stoneman", {130, -105}, kSFXZizDialogue, 30},
    {"Deze", "dialogue_deze", {180, -60}, kSFXDezeDialogue, 90},
};

const auto& infoOf(Speaker speaker) { return kCharacters[static_cast<size_t>(speaker)]; }

// Returns Diru for unknown names. The first letter of a name may be lower-case.
Speaker speakerNamed(std::string name) {
    if (!name.empty() && name[0] >= 'a' && name[0] <= 'z') name[0] = static_cast<char>(name[0] - 'a' + 'A');
    for (const Speaker speaker : {Speaker::kRoveze, Speaker::kDeze})
        if (infoOf(speaker).name == name) return speaker;
    return Speaker::kDiru;
}

// Stops the current voice before the next one starts, or when the popup closes.
void stopVoices() {
    for (const auto& character : kCharacters) ZBAudio::stopWithFadeOut(character.voice, kVoiceFadeTime);
}

Sprite::Params tapHand() {
    const auto frames = Sheet::load(GeneralStylesheet::dialogueImageSheet)->numbersOf("dialogue_tap%d", 1, 2);
    return {.image = GeneralStylesheet::dialogueImageSheet, .sequences = {{.frames = frames, .time = 400}}};
}

Point bottomOfScreen() {
    const Rect& screen = Screen::geometry().visible;
    return {screen.center().x, screen.bottom() - kFromBottom};
}

}  // namespace

PopupDialogue::PopupDialogue(ZBContentStack& stack) : Popup(stack, bottomOfScreen()) {
    TouchArea& touchArea = add<TouchArea>(Screen::geometry().visible);
    touchArea.toBack();
    touchArea.onTouch = [this](const Touch& touch) {
        const bool isTalking = isTalking_;
        if (touch.phase == Touch::Phase::kBegan) advanceDialogue();
        return isTalking;
    };

    addPortrait(Speaker::kDiru);
    addPortrait(Speaker::kRoveze);
    content.add<BoxGroup>({.style = GeneralStylesheet::box::Dialogue, .size = kDialogueBox});

    nameHolder_ = &content.add<Group>();
    nameHolder_->y = -kDialogueBox.height / 2;
    nameHolder_->visible = false;
    nameHolder_->add<Image>({.image = GeneralStylesheet::dialogueImageSheet, .frame = "dialogue_nameholder"});
    charName_ = &nameHolder_->add<StyledText>({.style = GeneralStylesheet::text::DialogueBoxCharName});

    addPortrait(Speaker::kDeze);
    text_ = &content.add<DialogueText>(
        {.style = GeneralStylesheet::text::DialogueBoxText, .anchor = {0, 0}, .width = 400});
    text_->moveTo(kTextPosition);
    spriteTap_ = &content.add<Sprite>(tapHand());
    spriteTap_->visible = false;
}

void PopupDialogue::addPortrait(Speaker speaker) {
    const auto& info = infoOf(speaker);
    Node& portrait =
        content.add<Image>({.image = GeneralStylesheet::dialogueImageSheet, .frame = info.portrait});
    portrait.moveTo(info.position);
    portrait.visible = false;
    portraits_[static_cast<size_t>(speaker)] = &portrait;
}

Rect PopupDialogue::area() {
    const Point center = bottomOfScreen();
    return {center.x - kDialogueBox.width / 2, center.y - kDialogueBox.height / 2, kDialogueBox.width,
            kDialogueBox.height / 2 + kFromBottom};
}

void PopupDialogue::onOpening() {
    text_->start();
    ZBNotification::announce(kDialogueAreaNotification,
                             {area(), portraits_[static_cast<size_t>(Speaker::kDiru)]->contentBounds()});
}

void PopupDialogue::onStopped() {
    text_->stop();
    ZBNotification::announce(kDialogueAreaNotification, {});
}

void PopupDialogue::animateOut(Callback<void()> onDone) {
    text_->visible = false;
    stopVoices();
    Popup::animateOut(std::move(onDone));
}

void PopupDialogue::onBackKey() { ZBBackKeyListeners::confirmExitApp(); }

void PopupDialogue::startDialogue(Dialogue dialogue) {
    if (isTalking_ && !isLineShown_) text_->setDialogueText("");  // cancels the current text
    dialogue_ = std::move(dialogue);
    nextLine_ = 0;
    isLineShown_ = false;
    isTalking_ = true;
    timers.start("startDialogue", {.duration = dialogue_.startDelay, .onTick = [this] {
                                       dialogue_.onStart(*this);
                                       showNextLine();
                                   }});
}

void PopupDialogue::showNextLine() {
    if (nextLine_ == dialogue_.lines.size()) return endDialogue();
    const DialogueLine& line = dialogue_.lines[nextLine_++];
    showSpeaker(speakerNamed(line.character));
    text_->setDialogueText(line.dialogue, [this] { onLineShown(); });
}

void PopupDialogue::onLineShown() {
    if (nextLine_ == dialogue_.lines.size() && dialogue_.endDialogueWithoutTap) return endDialogue();
    isLineShown_ = true;
    if (!spriteTap_->visible) setTapSpriteVisible(kTapPosition);
}

void PopupDialogue::showSpeaker(Speaker speaker) {
    for (Node* portrait : portraits_) portrait->visible = false;
    portraits_[static_cast<size_t>(speaker)]->visible = true;
    const auto& info = infoOf(speaker);
    nameHolder_->x = info.nameHolderXposition;
    nameHolder_->visible = true;
    charName_->setText(info.name);
    stopVoices();
    ZBAudio::playSound(info.voice);
}

void PopupDialogue::endDialogue() {
    isTalking_ = false;
    std::exchange(dialogue_.onFinish, {})();
}

void PopupDialogue::advanceDialogue() {
    if (!isTalking_ || isTouchLocked_) return;
    if (!std::exchange(isLineShown_, false)) return text_->setFastTextSpeed();
    ZBAudio::playSound(kBGMDialogueNext);
    if (!isTapFixed_) hideTapSprite();
    showNextLine();
}

void PopupDialogue::endLastLine() {
    if (!isTalking_ || isTouchLocked_ || nextLine_ == 0 || nextLine_ < dialogue_.lines.size()) return;
    dialogue_.endDialogueWithoutTap = true;
    if (std::exchange(isLineShown_, false))
        endDialogue();
    else
        text_->finish();
}

void PopupDialogue::setTapSpriteVisible(Point position, bool fixTap, Callback<void()> onComplete) {
    isTapFixed_ = fixTap;
    if (!spriteTap_->visible) spriteTap_->moveTo(kTapPosition);
    spriteTap_->visible = true;
    spriteTap_->play();
    tweens.start("tap", Tween::to(*spriteTap_, {.x = position.x,
                                                .y = position.y,
                                                .time = kTapMoveTime,
                                                .onComplete = std::move(onComplete)}));
}

void PopupDialogue::hideTapSprite() {
    isTapFixed_ = false;
    spriteTap_->pause();
    spriteTap_->visible = false;
}
