#include "game/Tutorial/Tutorial.h"

#include <utility>

#include "game/Configs/SettingKeys.h"
#include "game/Player/ExperienceManager.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

TutorialStep following(TutorialStep step) { return static_cast<TutorialStep>(static_cast<int>(step) + 1); }

void save(const Lesson& lesson) {
    if (lesson.resumeStep) ZBSettings::write(kSettingTutorialState, lessonOf(*lesson.resumeStep).fullName());
}

// For a lost or damaged setting: the road that the title takes is still known.
TutorialStep startOfPhase() {
    TutorialStep step = TutorialStep::kBeginning;
    for (const Lesson& lesson : allLessons()) {
        if (!lesson.completedPhase) continue;
        if (!ZBSettings::read<bool>(kSettingTutorialPhases[*lesson.completedPhase])) break;
        step = *lesson.resumeStep;
    }
    return step;
}

}  // namespace

Tutorial::Tutorial(LessonHandler teacher) : onLesson_(std::move(teacher)), machine_(definition()) {
    resume();
}

Tutorial::Machine::Definition Tutorial::definition() {
    Machine::Definition definition{.initialState = TutorialStep::kBeginning};
    const auto lead = [&](TutorialStep from, TutorialInput input, TutorialStep to) {
        definition.states[from].transitionTable.insert({input, {to}});
    };
    for (const Lesson& lesson : allLessons()) {
        definition.states[lesson.step].onEnter = [this, &lesson](CellCoord find) { enter(lesson, find); };
        if (lesson.completedBy != TutorialInput::kNone)
            lead(lesson.step, lesson.completedBy, following(lesson.step));
    }
    for (const Detour& detour : detours()) lead(detour.from, detour.input, detour.to);

    // Out in the world the player goes where he likes, and what he passes by is left out.
    // With the machine he can always fly home.
    for (TutorialStep from = TutorialStep::kEnergy; from < TutorialStep::kMachine; from = following(from))
        for (TutorialStep later = following(from); later <= TutorialStep::kMachine; later = following(later))
            lead(from, lessonOf(later).completedBy, following(later));
    return definition;
}

void Tutorial::resume() {
    const Lesson* lesson = lessonNamed(ZBSettings::read<std::string>(kSettingTutorialState, ""));
    machine_.loadState(lesson ? lesson->step : startOfPhase());
}

void Tutorial::enter(const Lesson& lesson, CellCoord foundCell) {
    {
        const AtomicSave progress;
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
