// Keeps the catalogue and the purchase counts in the table "product" of the game's database. Call `start`
// instead of `ZBProducts::start`; then use ZBProducts as usual.
#pragma once

#include <vector>

#include "zblibrary/economy/Product.h"

namespace ZBProductsDB {

// Creates the table if it doesn't exist. To stop, call `ZBProducts::stop`.
void start();

// Adds a row for each product that has none. Existing rows don't change. But until the game exits, ZBProducts
// uses the given products, not the rows.
void createDB(const std::vector<Product>& products);

}  // namespace ZBProductsDB
