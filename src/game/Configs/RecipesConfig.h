// What the forge needs for each blueprint.
#pragma once

#include <vector>

#include "zblibrary/economy/Product.h"

// Named "kProductBluePrint" followed by the blueprint's id.
std::vector<Product> blueprintProducts();
