// The products for real money, for coins or diamonds, for materials, and the free energy offers. The upgrades
// for diamonds are in UpgradableConfig.h.
#pragma once

#include <vector>

#include "zblibrary/economy/Product.h"

std::vector<Product> productCatalogue();
