// Keeps the product catalogue and the purchase counts in the table "product" of the game's database. Call
// `start` and then `createDB` instead of `ZBProducts::start`. Then use ZBProducts as usual.
#pragma once

#include <vector>

#include "zblibrary/economy/Product.h"

namespace ZBProductsDB {

// Starts ZBProducts with the products that are saved in the database. To stop, call `ZBProducts::stop`.
void start();

// Adds the products to the catalogue, and new products also to the database. Call this after each `start`,
// because the database may contain old prices: products that are saved there aren't updated.
void createDB(const std::vector<Product>& products);

}  // namespace ZBProductsDB
