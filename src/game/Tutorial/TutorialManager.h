// Guides a new player: shows dialogue, points at what to touch, and blocks other touches. It is an overlay
// above all screens that listens to their notifications and is never removed.
#pragma once

#include <array>

#include "game/Tutorial/Tutorial.h"
#include "platform/Callback.h"
#include "zblibrary/screens/ZBContentStack.h"

class FairyLight;
class PopupDialogue;
class ScreenGame2;
class TouchAreas;

class TutorialManager : public Group, public ZBGameObject {
public:
    TutorialManager();

private:
    void onStart() override;
    void listenToDigSites();
    void listenToMap();
    void listenToWorkshop();

    void resume();
    void hideBehindPopup();
    void startLesson(const Lesson& lesson, CellCoord foundCell);
    void onDialogueStarted(const Lesson& lesson, CellCoord foundCell);
    void onDialogueFinished(const Lesson& lesson);

    void pointAt(const Lesson& lesson);
    void allowTouch(const Lesson& lesson);
    // Returns the action for a tap on the lesson's target, or an empty callback if the target handles taps
    // itself.
    Callback<void()> tapReplacement(const Lesson& lesson);
    void sendFairy(std::optional<Point> position);

    void takeHandFromDialogue();
    void closeDialogue(Callback<void()> onClosed = {});
    void unlockTouches();
    void requestSceneChange(Callback<void()> changeScene);

    Tutorial tutorial_{[this](const Lesson& lesson, CellCoord foundCell) { startLesson(lesson, foundCell); }};
    Group& lockLayer_;
    ZBContentStack& contentStack_;     // contains the dialogue
    WeakRef<PopupDialogue> dialogue_;  // null once it starts to close
    WeakRef<FairyLight> fairy_;
    WeakRef<Node> hand_;  // moved out of the dialogue, so that it stays visible when the dialogue closes
    WeakRef<TouchAreas> touchAreas_;
    int generation_ = 0;              // incremented by each lesson, to detect outdated callbacks
    Callback<void()> pendingLesson_;  // starts the lesson that waits until the player has closed a popup
    std::array<Subscription, 2> digSiteSubscriptions_;
};
