// Keeps the catalogue and the purchase counts in the table "product" of the game's database. Call `start`
// instead of `ZBProducts::start`; then use ZBProducts as usual.
#pragma once

#include <vector>

#include "zblibrary/economy/Product.h"

namespace ZBProductsDB {

// Starts ZBProducts with the products in the table. Creates the table if it doesn't exist. There is no `stop`
// here: call `ZBProducts::stop`.
void start();

// Adds the products to the catalogue in memory, or replaces those with the same name. New products also get a
// row in the table. Existing rows aren't updated, and `start` loads their old prices. So call this function
// after each `start`.
void createDB(const std::vector<Product>& products);

}  // namespace ZBProductsDB
