// Reads the tutorial's dialogue from the database.
#pragma once

#include <string_view>
#include <vector>

#include "game/World/GridConfiguration.h"

namespace TutorialDialoguesManager {

// Returns the lines of a lesson in their order, or an empty list if it has no dialogue. `step` is
// Lesson::fullName.
std::vector<DialogueLine> getDialoguesForStep(std::string_view step);

}  // namespace TutorialDialoguesManager
