// Special offers from a JSON document on the game maker's server. The document is downloaded when the game
// starts and whenever it resumes.
//
//     {"InitPromotion": {"id": "may", "product": "kProductCoinPack1", "alertText": "Half price!",
//                        "limit": 2},
//      "Lost": {"id": "armour", "alertText": "Not again?", "product": {"name": "kProductArmour",
//               "purchaseCredits": [{"name": "Armour", "quantity": 1}], "productId": "armour"}}}
//
// The keys are names of offers. "InitPromotion" is shown after each download. The game shows the others with
// `displayPromo`.
//
// "product" is the name of a product of the game, or describes a new product. A new product replaces a
// product of the game with the same name until the game exits, for example to lower its price.
//
// An offer is shown at most `limit` times (default: 1; negative: no limit). If its "id" changes, the count
// starts again. "acceptButton" and "refuseButton" are optional texts for the buttons. "active": false removes
// the offer.
#pragma once

#include <string>
#include <string_view>

namespace ZBPromo {

// Downloads the document with the offers, and shows the offer "InitPromotion" after each download. If `url`
// is empty, there are no offers. The URL must start with "https://", because the document controls what the
// player buys. For tests, "http://127.0.0.1:..." is allowed, too.
void start(std::string url);
void stop();

// Shows the offer with this name, such as "Lost" in the example above. If the player accepts, buys the
// product in ZBShop. Does nothing while another offer is open, if the offer was already shown `limit` times,
// or if a one-time product was already bought (see `Product::alreadyBoughtProduct`, which checks the wallet).
void displayPromo(std::string_view tag);

}  // namespace ZBPromo
