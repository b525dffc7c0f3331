#include "game/Tutorial/Tutorial.h"

#include <utility>

#include "game/Configs/SettingKeys.h"
#include "game/Player/ExperienceManager.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

TutorialStep nextStep(TutorialStep step) { return static_cast<TutorialStep>(static_cast<int>(step) + 1); }

void save(const Lesson& lesson) {
    if (lesson.resumeStep) ZBSettings::write(kSettingTutorialState, lessonOf(*lesson.resumeStep).fullName());
}

// Returns where the tutorial continues after the last completed phase. A phase is a group of lessons. Used if
// the saved lesson is missing or invalid.
TutorialStep stepFromPhases() {
    TutorialStep step = TutorialStep::kBeginning;
    for (const Lesson& lesson : allLessons()) {
        if (!lesson.completedPhase) continue;
        if (!ZBSettings::read<bool>(kSettingTutorialPhases[*lesson.completedPhase])) break;
        step = *lesson.resumeStep;
    }
    return step;
}

}  // namespace

Tutorial::Tutorial(LessonHandler onLesson) : onLesson_(std::move(onLesson)), machine_(definition()) {
    resume();
}

Tutorial::Machine::Definition Tutorial::definition() {
    Machine::Definition definition{.initialState = TutorialStep::kBeginning};
    const auto addTransition = [&](TutorialStep from, TutorialInput input, TutorialStep to) {
        definition.states[from].transitionTable.insert({input, {to}});
    };
    for (const Lesson& lesson : allLessons()) {
        definition.states[lesson.step].onEnter = [this, &lesson](CellCoord foundCell) {
            enter(lesson, foundCell);
        };
        if (lesson.completedBy != TutorialInput::kNone)
            addTransition(lesson.step, lesson.completedBy, nextStep(lesson.step));
    }
    for (const Detour& detour : detours()) addTransition(detour.from, detour.input, detour.to);

    // From kEnergy on, the player can go anywhere, and may cause the event of a later lesson first. This
    // event skips the lessons in between. For example, claiming the machine always starts the journey home.
    for (TutorialStep from = TutorialStep::kEnergy; from < TutorialStep::kMachine; from = nextStep(from))
        for (TutorialStep later = nextStep(from); later <= TutorialStep::kMachine; later = nextStep(later))
            addTransition(from, lessonOf(later).completedBy, nextStep(later));
    return definition;
}

void Tutorial::resume() {
    const Lesson* lesson = lessonNamed(ZBSettings::read<std::string>(kSettingTutorialState, ""));
    machine_.loadState(lesson ? lesson->step : stepFromPhases());
}

void Tutorial::enter(const Lesson& lesson, CellCoord foundCell) {
    {
        // kFsync also updates the backup of the settings. If they are damaged later, the tutorial continues
        // from the last completed phase.
        const AtomicSave atomicSave(lesson.completedPhase ? Files::Durability::kFsync
                                                          : Files::Durability::kStartSync);
        if (!lesson.saveAfterDialogue) save(lesson);
        if (lesson.completedPhase) ZBSettings::write(kSettingTutorialPhases[*lesson.completedPhase], true);
    }
    ZBAnalytics::sendEventHit("InGame", "tutorial step reached", lesson.fullName(),
                              ExperienceManager::getCurrentLevel());
    onLesson_(lesson, foundCell);
    if (!lesson.hasDialogue && lesson.completedBy == TutorialInput::kNext) handleInput(TutorialInput::kNext);
}

void Tutorial::finishDialogue() {
    if (lesson().saveAfterDialogue) save(lesson());
    if (lesson().completedBy == TutorialInput::kNext) handleInput(TutorialInput::kNext);
}
