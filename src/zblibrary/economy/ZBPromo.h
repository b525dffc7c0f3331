// Special offers from a document on the maker's server: read at the start and whenever the program comes
// back.
//
//     {"InitPromotion": {"id": "may", "product": "kProductCoinPack1", "alertText": "Half price!",
//                        "limit": 2},
//      "Lost": {"id": "armour", "alertText": "Not again?", "product": {"name": "kProductArmour",
//               "purchaseCredits": [{"name": "Armour", "quantity": 1}], "productId": "armour"}}}
//
// A product that is called as one of the game's takes its place for the rest of the run, say for a lower
// price.
//
// Each is shown once, or `limit` times, or always with a negative one. Other fields that may be left out:
// "acceptButton", "refuseButton", and "active", of which false withdraws an offer.
#pragma once

#include <string>
#include <string_view>

namespace ZBPromo {

// "InitPromotion" is shown after each reading. Without an address nothing is offered. It must begin with
// "https://": whoever answers there writes what stands on the button that buys. A server for trials on this
// computer, "http://127.0.0.1:...", may do without.
void start(std::string url);
void stop();

// What the player accepts, he buys in ZBShop. Nothing is shown or counted while he looks at another offer.
void displayPromo(std::string_view tag);

}  // namespace ZBPromo
