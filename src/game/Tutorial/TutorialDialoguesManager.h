// What the tutorial says.
#pragma once

#include <string_view>
#include <vector>

#include "game/World/GridConfiguration.h"

namespace TutorialDialoguesManager {

// By the step's whole name, in the order in which they are said; none for a step without a talk.
std::vector<DialogueLine> getDialoguesForStep(std::string_view step);

}  // namespace TutorialDialoguesManager
