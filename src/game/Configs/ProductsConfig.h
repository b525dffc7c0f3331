// All products: for real money, for credits and for materials.
#pragma once

#include <vector>

#include "zblibrary/economy/Product.h"

std::vector<Product> productCatalogue();
