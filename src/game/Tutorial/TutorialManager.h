// Leads a new player by the hand: talks to him, points at what he shall touch, and keeps his fingers off the
// rest. It lies above all screens, follows what they announce, and never ends.
#pragma once

#include <array>

#include "game/Tutorial/Tutorial.h"
#include "platform/Callback.h"
#include "zblibrary/life/ZBContentStack.h"

class Fairy;
class PopupDialogue;
class ScreenGame2;
class TouchAreas;

class TutorialManager : public Group, public ZBGameObject {
public:
    TutorialManager();

private:
    void onStart() override;
    void followDigSites();
    void followMap();
    void followWorkshop();

    void resume();
    void makeWay();
    void teach(const Lesson& lesson, Place find);
    void begin(const Lesson& lesson, Place find);
    void end(const Lesson& lesson);

    void pointAt(const Lesson& lesson);
    void letTouch(const Lesson& lesson);
    Callback<void()> inPlaceOfTap(const Lesson& lesson);  // none where the button itself hears the tap
    void sendFairy(std::optional<Point> place);

    void takeHandOutOfBox();
    void closeBox(Callback<void()> onClosed = {});
    void release();  // every touch is the player's again
    void askFor(Callback<void()> journey);

    Tutorial tutorial_{[this](const Lesson& lesson, Place find) { teach(lesson, find); }};
    Group& lockLayer_;
    ZBContentStack& contentStack_;  // its own, for the dialogue box
    Ref<PopupDialogue> box_;        // empty as soon as it begins to close
    Ref<Fairy> fairy_;
    Ref<Node> hand_;  // a hand that outlived its dialogue box
    Ref<TouchAreas> touchAreas_;
    int lessons_ = 0;        // given so far
    Callback<void()> next_;  // the talk that waits until the player has closed a popup
    std::array<Subscription, 2> digging_;
};
