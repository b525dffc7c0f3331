// Leads a new player by the hand: talks to him, points at what he shall touch, and keeps his fingers off the
// rest. It lies above all screens, follows what they announce, and never ends.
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
    Callback<void()> tapReplacement(const Lesson& lesson);  // none where the button itself hears the tap
    void sendFairy(std::optional<Point> position);

    void takeHandFromDialogue();
    void closeDialogue(Callback<void()> onClosed = {});
    void unlockTouches();  // every touch is the player's again
    void requestSceneChange(Callback<void()> changeScene);

    Tutorial tutorial_{[this](const Lesson& lesson, CellCoord foundCell) { startLesson(lesson, foundCell); }};
    Group& lockLayer_;
    ZBContentStack& contentStack_;     // its own, for the dialogue box
    WeakRef<PopupDialogue> dialogue_;  // empty as soon as it begins to close
    WeakRef<FairyLight> fairy_;
    WeakRef<Node> hand_;  // a hand that outlived its dialogue box
    WeakRef<TouchAreas> touchAreas_;
    int generation_ = 0;              // given so far
    Callback<void()> pendingLesson_;  // the talk that waits until the player has closed a popup
    std::array<Subscription, 2> digSiteSubscriptions_;
};
