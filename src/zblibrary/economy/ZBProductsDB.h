// The catalogue in the table "product" of the game's database, with the counts of purchases in its rows.
// Start it in place of ZBProducts; then the shop and everybody else use ZBProducts as ever.
#pragma once

#include <vector>

#include "zblibrary/economy/Product.h"

namespace ZBProductsDB {

// Makes the table when it is missing. `ZBProducts::stop` ends it.
void start();

// Adds a row for each product that has none yet. Those that have one are from now on as they are given here.
void createDB(const std::vector<Product>& products);

}  // namespace ZBProductsDB
