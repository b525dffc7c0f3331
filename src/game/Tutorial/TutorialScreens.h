// Functions with which the tutorial reads and changes the current screen. On a screen without the requested
// part, they do nothing or return nullopt.
#pragma once

#include <optional>

#include "game/Tutorial/Lessons.h"
#include "platform/Callback.h"

class ScreenGame;
class ScreenGame2;
class ScreenWorkshop;

namespace TutorialScreens {

// Hides or locks the buttons that the lesson doesn't allow. Call this right after the screen has been built.
void restrict(ScreenGame2& digSite, Lesson::HudRule rule);
void restrict(ScreenGame& map, Lesson::HudRule rule);
void restrict(ScreenWorkshop& workshop, Lesson::HudRule rule);

// Returns the target's rectangle in content units. Returns nullopt if the target isn't on the current screen,
// or if the button in the forge can't do what the lesson asks for. The exit and the workshop button may be
// hidden or covered by the dialogue. Then this function first shows the button, or moves it up.
std::optional<Rect> targetRect(const Lesson& lesson);

// Returns the area in which a touch counts for the target. For a block of a dig site, this includes the part
// that is drawn over the cell below.
std::optional<Rect> touchableRect(const Lesson& lesson);

std::optional<Point> cellPosition(CellCoord cell);
std::optional<Point> lifeMeterPosition();
std::optional<Point> energyMeterPosition();

// Scrolls a cell to the middle of the screen, then calls `onArrival`. Also calls it if the scrolling is
// cancelled, or if the screen has no map.
void scrollToCell(CellCoord cell, Callback<void()> onArrival);

// Returns whether the lesson's task was already done, for example before the game was closed.
bool isDone(const Lesson& lesson);

// Returns whether a popup is open on a dig site or on the continent map. Other screens don't count.
bool hasPopup();

void runStartAction(const Lesson& lesson);
void showRipple();         // around the player's balloon; shows how near the closest site in the fog is
void tap(CellCoord cell);  // does the same as a tap on the cell
void openSecondPick();
void unlockExit();
void goToFinalCutScene();

}  // namespace TutorialScreens
