// Special offers from a JSON document on the game maker's server. It is downloaded at the start and whenever
// the game resumes.
//
//     {"InitPromotion": {"id": "may", "product": "kProductCoinPack1", "alertText": "Half price!",
//                        "limit": 2},
//      "Lost": {"id": "armour", "alertText": "Not again?", "product": {"name": "kProductArmour",
//               "purchaseCredits": [{"name": "Armour", "quantity": 1}], "productId": "armour"}}}
//
// A new product replaces a product of the game with the same name until the next start, for example to lower
// its price.
//
// An offer is shown at most `limit` times (default: 1; negative: no limit). "acceptButton" and "refuseButton"
// are optional texts for the buttons. "active": false removes the offer.
#pragma once

#include <string>
#include <string_view>

namespace ZBPromo {

// Shows "InitPromotion" after each download. An empty `url` turns promotions off. The URL must start with
// "https://", because the document controls what the player buys. For tests, "http://127.0.0.1:..." is
// allowed, too.
void start(std::string url);
void stop();

// Shows the offer with this key in the document, such as "Lost". If the player accepts, buys the product in
// ZBShop. Does nothing while another offer is open, if the offer was already shown `limit` times, or if the
// player already owns the one-time product.
void displayPromo(std::string_view tag);

}  // namespace ZBPromo
