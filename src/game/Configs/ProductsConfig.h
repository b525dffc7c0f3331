// Everything that can be bought, with money, with credits or with materials.
#pragma once

#include <vector>

#include "zblibrary/economy/Product.h"

std::vector<Product> productCatalogue();
