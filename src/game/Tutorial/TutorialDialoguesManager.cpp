#include "game/Tutorial/TutorialDialoguesManager.h"

#include "zblibrary/stores/ZBDB.h"

std::vector<DialogueLine> TutorialDialoguesManager::getDialoguesForStep(std::string_view step) {
    return ZBDB::select(
        "SELECT char, dialogue FROM dialogue WHERE step = ? ORDER BY id",
        [](const ZBDB::Row& row) {
            return DialogueLine{.character = row.text("char"), .dialogue = row.text("dialogue")};
        },
        step);
}
