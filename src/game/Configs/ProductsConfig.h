// All products that the player can buy with real money, coins, diamonds or materials, and the free energy
// offers. The upgrades for diamonds are in UpgradableConfig.h.
#pragma once

#include <vector>

#include "zblibrary/economy/Product.h"

std::vector<Product> productCatalogue();
