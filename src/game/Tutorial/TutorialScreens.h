// What the tutorial finds and does on the screen that is showing. Whatever isn't there is left alone.
#pragma once

#include <optional>

#include "game/Tutorial/Lessons.h"
#include "platform/Callback.h"

class ScreenGame;
class ScreenGame2;
class ScreenWorkshop;

namespace TutorialScreens {

// Right after the screen has been built.
void restrict(ScreenGame2& digSite, Lesson::Hud rule);
void restrict(ScreenGame& map, Lesson::Hud rule);
void restrict(ScreenWorkshop& workshop, Lesson::Hud rule);

// In content units. What the dialogue box would cover is first moved out from under it.
std::optional<Rect> placeOf(const Lesson& lesson);
std::optional<Rect> reachOf(const Lesson& lesson);  // all of it that a finger may touch
std::optional<Point> placeOfCell(Place cell);
std::optional<Point> placeOfHealth();
std::optional<Point> placeOfEnergy();

// Moves a cell to the middle of the screen, and calls back even when it can't.
void focus(Place cell, Callback<void()> onArrival);

// What the lesson asks for may have been done before the game was killed.
bool isDone(const Lesson& lesson);

// The player is reading something else: a popup of the screen on which he digs or explores.
bool hasPopup();

void carryOut(const Lesson& lesson);
void showRipple();     // once more, where the balloon is
void tap(Place cell);  // as a finger does
void openSecondPick();
void unlockExit();
void goHome();  // the end of the game

}  // namespace TutorialScreens
