// Gives a product away to whoever tells others of the game on the social network.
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

// What a post about the game says.
SocialPlugin::Parameters shareInfo();

// Grants it, each time, when the player has really posted. The setting `key` remembers that, if there is one.
void buyFacebookProduct(const Product& product, const std::string& key = {},
                        SocialPlugin::Parameters post = shareInfo());

void resetFacebookProductForKey(std::string_view key);
std::optional<double> getFacebookProductPurchaseTime(std::string_view key);  // wall clock, whole seconds

// Without a key, the catalogue knows.
bool alreadyBoughtFacebookProduct(const Product& product, std::string_view key = {});

}  // namespace UtilsProducts
