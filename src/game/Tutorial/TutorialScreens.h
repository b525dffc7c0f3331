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
void restrict(ScreenGame2& digSite, Lesson::HudRule rule);
void restrict(ScreenGame& map, Lesson::HudRule rule);
void restrict(ScreenWorkshop& workshop, Lesson::HudRule rule);

// In content units. What the dialogue box would cover is first moved out from under it.
std::optional<Rect> targetRect(const Lesson& lesson);
std::optional<Rect> touchableRect(const Lesson& lesson);  // all of it that a finger may touch
std::optional<Point> cellPosition(CellCoord cell);
std::optional<Point> lifeMeterPosition();
std::optional<Point> energyMeterPosition();

// Moves a cell to the middle of the screen, and calls back even when it can't.
void scrollToCell(CellCoord cell, Callback<void()> onArrival);

// What the lesson asks for may have been done before the game was killed.
bool isDone(const Lesson& lesson);

// The player is reading something else: a popup of the screen on which he digs or explores.
bool hasPopup();

void runStartAction(const Lesson& lesson);
void showRipple();         // once more, where the balloon is
void tap(CellCoord cell);  // as a finger does
void openSecondPick();
void unlockExit();
void goToFinalCutScene();  // the end of the game

}  // namespace TutorialScreens
