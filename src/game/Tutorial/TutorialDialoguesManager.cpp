#include "game/Tutorial/TutorialDialoguesManager.h"

#include "zblibrary/storage/PersistentObjects.h"

std::vector<DialogueLine> TutorialDialoguesManager::getDialoguesForStep(std::string_view step) {
    static const PersistentObjects<DialogueLine> lines(
        "dialogue", {{"char", &DialogueLine::character}, {"dialogue", &DialogueLine::dialogue}});
    return lines.find("step = ?", step);
}
