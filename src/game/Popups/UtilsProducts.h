// Grants products to players who post about the game on the social network.
//
//     if (!UtilsProducts::alreadyBoughtFacebookProduct(product, "sharedPotions"))
//         UtilsProducts::buyFacebookProduct(product, "sharedPotions");
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/economy/Product.h"
#include "zblibrary/social/ZBFB.h"

inline const Notification<Product> kNotificationFacebookProductDidBuy{"kNotificationFacebookProductDidBuy"};

namespace UtilsProducts {

// Returns the text and the link of a post about the game.
SocialPlugin::Parameters shareInfo();

// Asks the player to post, and grants the product each time they do. If `key` isn't empty, the post is also
// recorded in the setting with this name, for the functions below.
void buyFacebookProduct(const Product& product, const std::string& key = {},
                        SocialPlugin::Parameters post = shareInfo());

void resetFacebookProductForKey(std::string_view key);
std::optional<double> getFacebookProductPurchaseTime(std::string_view key);  // wall clock time of the post

// Returns true if `buyFacebookProduct` was called with the same `key` and has granted the product, unless
// `resetFacebookProductForKey` was called since. If `key` is empty, returns `product.alreadyBoughtProduct()`.
bool alreadyBoughtFacebookProduct(const Product& product, std::string_view key = {});

}  // namespace UtilsProducts
