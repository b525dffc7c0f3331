// The materials that each blueprint needs.
#pragma once

#include <string>
#include <vector>

#include "zblibrary/economy/Product.h"

// Returns the name of the product that the player buys with materials to start forging.
std::string blueprintProduct(int blueprint);

std::vector<Product> blueprintProducts();
