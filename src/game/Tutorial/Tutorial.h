// Where the player is in the tutorial, without a picture: takes what happens in the game and tells which
// lesson is due. What it writes down lets a game that was killed at any moment go on.
#pragma once

#include "game/Tutorial/Lessons.h"
#include "platform/Callback.h"
#include "zblibrary/core/ZBStateMachine.h"

class Tutorial {
public:
    // Gives a lesson; `find` is the cell whose revelation led to it, if any did. Once its talk is over,
    // finishDialogue is due.
    using LessonHandler = Callback<void(const Lesson&, CellCoord foundCell)>;
    explicit Tutorial(LessonHandler onLesson);

    // The step where the last game got to. Nothing is taught before the next input.
    void resume();

    const Lesson& lesson() const { return lessonOf(machine_.state()); }

    // What the current lesson doesn't wait for does nothing.
    void handleInput(TutorialInput input, CellCoord foundCell = {}) {
        machine_.transitionWithInput(input, foundCell);
    }

    void finishDialogue();

private:
    using Machine = ZBStateMachine<TutorialStep, TutorialInput, CellCoord>;
    Machine::Definition definition();
    void enter(const Lesson& lesson, CellCoord foundCell);

    LessonHandler onLesson_;
    Machine machine_;
};
