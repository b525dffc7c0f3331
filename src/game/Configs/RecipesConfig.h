// What the forge needs for each blueprint.
#pragma once

#include <string>
#include <vector>

#include "zblibrary/economy/Product.h"

// The name of the product that starts the forging of a blueprint.
std::string blueprintProduct(int blueprint);

std::vector<Product> blueprintProducts();
