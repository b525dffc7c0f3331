#include "game/Tutorial/Tutorial.h"

#include <utility>

#include "game/Configs/SettingKeys.h"
#include "game/Player/ExperienceManager.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/stores/ZBSettings.h"
#include "zblibrary/stores/ZBTableToFile.h"

namespace {

TutorialStep following(TutorialStep step) { return static_cast<TutorialStep>(static_cast<int>(step) + 1); }

void save(const Lesson& lesson) {
    if (lesson.resumesAt) ZBSettings::write(kSettingTutorialState, lessonOf(*lesson.resumesAt).fullName());
}

// For a lost or damaged setting: the road that the title takes is still known.
TutorialStep startOfPhase() {
    TutorialStep step = TutorialStep::kBeginning;
    for (const Lesson& lesson : allLessons()) {
        if (!lesson.endsPhase) continue;
        if (!ZBSettings::read<bool>(kSettingTutorialPhases[*lesson.endsPhase])) break;
        step = *lesson.resumesAt;
    }
    return step;
}

}  // namespace

Tutorial::Tutorial(Teacher teacher) : teacher_(std::move(teacher)), machine_(definition()) { resume(); }

Tutorial::Machine::Definition Tutorial::definition() {
    Machine::Definition definition{.initialState = TutorialStep::kBeginning};
    const auto lead = [&](TutorialStep from, TutorialInput input, TutorialStep to) {
        definition.states[from].transitionTable.insert({input, {to}});
    };
    for (const Lesson& lesson : allLessons()) {
        definition.states[lesson.step].onEnter = [this, &lesson](Place find) { enter(lesson, find); };
        if (lesson.until != TutorialInput::kNone) lead(lesson.step, lesson.until, following(lesson.step));
    }
    for (const Detour& detour : detours()) lead(detour.from, detour.input, detour.to);

    // Out in the world the player goes where he likes, and what he passes by is left out.
    // With the machine he can always fly home.
    for (TutorialStep from = TutorialStep::kEnergy; from < TutorialStep::kMachine; from = following(from))
        for (TutorialStep later = following(from); later <= TutorialStep::kMachine; later = following(later))
            lead(from, lessonOf(later).until, following(later));
    return definition;
}

void Tutorial::resume() {
    const Lesson* lesson = lessonNamed(ZBSettings::read<std::string>(kSettingTutorialState, ""));
    machine_.loadState(lesson ? lesson->step : startOfPhase());
}

void Tutorial::enter(const Lesson& lesson, Place find) {
    {
        const SavedTogether progress;
        if (!lesson.savesAfterTalk) save(lesson);
        if (lesson.endsPhase) ZBSettings::write(kSettingTutorialPhases[*lesson.endsPhase], true);
    }
    ZBAnalytics::sendEventHit("InGame", "tutorial step reached", lesson.fullName(),
                              ExperienceManager::getCurrentLevel());
    teacher_(lesson, find);
    if (!lesson.talks && lesson.until == TutorialInput::kNext) take(TutorialInput::kNext);
}

void Tutorial::finishTalk() {
    if (lesson().savesAfterTalk) save(lesson());
    if (lesson().until == TutorialInput::kNext) take(TutorialInput::kNext);
}
