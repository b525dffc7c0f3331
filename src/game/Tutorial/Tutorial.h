// The progress of the tutorial, without UI. It receives events of the game and starts the lessons. It saves
// where to continue, so that the process may be killed at any time.
#pragma once

#include "game/Tutorial/Lessons.h"
#include "platform/Callback.h"
#include "zblibrary/core/ZBStateMachine.h"

class Tutorial {
public:
    // Called to start a lesson. If the lesson starts because the player has found coal or an enemy,
    // `foundCell` is its cell. When the lesson's dialogue has ended, call `finishDialogue`.
    using LessonHandler = Callback<void(const Lesson&, CellCoord foundCell)>;
    explicit Tutorial(LessonHandler onLesson);

    // Goes to the saved lesson, but doesn't call the handler, because the lesson's screen usually isn't open
    // yet. The handler is only called after the next event that this lesson waits for.
    void resume();

    const Lesson& lesson() const { return lessonOf(machine_.state()); }

    // Events that the current lesson doesn't wait for are ignored.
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
