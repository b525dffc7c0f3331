// Keeps the catalogue and the purchase counts in the table "product" of the game's database. Call `start`
// instead of `ZBProducts::start`; then use ZBProducts as usual.
#pragma once

#include <vector>

#include "zblibrary/economy/Product.h"

namespace ZBProductsDB {

// Creates the table if it doesn't exist. To stop, call `ZBProducts::stop`.
void start();

// Adds the products to the catalogue, or replaces those with the same name. Also adds rows for new
// products to the table. Existing rows keep their old prices, so call this whenever the game starts.
void createDB(const std::vector<Product>& products);

}  // namespace ZBProductsDB
