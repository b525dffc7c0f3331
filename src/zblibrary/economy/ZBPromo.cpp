#include "zblibrary/economy/ZBPromo.h"

#include <cmath>
#include <cstdint>
#include <map>
#include <stdexcept>
#include <utility>

#include "platform/Application.h"
#include "platform/Dialog.h"
#include "platform/Errors.h"
#include "platform/Json.h"
#include "platform/Web.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace ZBPromo {

namespace {

constexpr std::string_view kFile = "ZBPromo.json";

struct Promotion {
    Product product;
    std::string text;
    std::string id;
    double limit;
    std::string acceptButton;
    std::string refuseButton;
};

struct State {
    std::string url{};
    std::map<std::string, Promotion, std::less<>> promotions{};
    WebRequest request{};
    Subscription resume{};
    bool isOffering = false;  // if true, `displayPromo` shows no other offer
};

Service<State> state{"ZBPromo"};

[[noreturn]] void reject(const std::string& reason) { throw std::runtime_error(reason); }

CreditList readCredits(const Json& json) {
    auto credits = json.get<CreditList>();
    for (const auto& [name, quantity] : credits)
        if (name.empty() || !std::isfinite(quantity) || quantity <= 0)
            reject("credits need a name and a positive quantity");
    return credits;
}

// `json` is the name of a product in the catalogue, or describes a new product. A new product is added to the
// catalogue.
Product readProduct(const Json& json) {
    if (json.is_string()) {
        const Product* product = ZBProducts::getProduct(json.get<std::string>());
        if (!product) reject("unknown product");
        return *product;
    }
    Product product{.name = json.at("name").get<std::string>(),
                    .purchaseCredits = readCredits(json.value("purchaseCredits", Json::array())),
                    .productId = json.value("productId", ""),
                    .consumable = json.value("consumable", false),
                    .limitRestore = true,
                    .isPromotional = true};
    if (json.contains("chargeCredits")) product.chargeCredits = readCredits(json.at("chargeCredits"));
    if (product.name.empty() || (!product.productIsIAP() && !product.productIsCreditPurchaseable()))
        reject("the product needs a name, and a price or a productId");
    const Product* sameId = ZBProducts::getProductForId(product.productId);
    if (sameId && sameId->name != product.name) reject("another product has the same productId");
    // If the promotion replaces a product, the icon and the unit stay the same.
    if (const Product* known = ZBProducts::getProduct(product.name)) {
        product.imageName = known->imageName;
        product.unitName = known->unitName;
    }
    ZBProducts::addNewProduct(product);
    return product;
}

void readEntry(const std::string& tag, const Json& entry) {
    if (!entry.value("active", true)) {
        state->promotions.erase(tag);
        return;
    }
    state->promotions.insert_or_assign(tag,
                                       Promotion{.product = readProduct(entry.at("product")),
                                                 .text = entry.at("alertText").get<std::string>(),
                                                 .id = entry.value("id", tag),
                                                 .limit = entry.value("limit", 1.0),
                                                 .acceptButton = entry.value("acceptButton", "Yes!"),
                                                 .refuseButton = entry.value("refuseButton", "No, thanks.")});
}

void readDocument(const std::string& text) {
    const auto document = parseJson(text);
    if (!document || !document->is_object())
        return Errors::warn("WARNING : ZBPromo : the response isn't a JSON object");
    for (const auto& [tag, entry] : document->items())
        Errors::protect("reading promotion " + tag, [&] { readEntry(tag, entry); });
}

void download() {
    state->request = WebRequest({.url = state->url, .onResponse = [](const auto& text, const std::string&) {
                                     if (!text || text->empty()) return;
                                     readDocument(*text);
                                     displayPromo("InitPromotion");
                                 }});
}

// Counts how often the offer is shown. Returns false if it was already shown `limit` times.
bool registerShowing(const Promotion& promotion) {
    Json counts = ZBTableToFile::readMap(kFile);
    Json& entry = counts[promotion.id];
    const Json& shown = fieldIn(entry, "showCount");
    const std::int64_t count = shown.is_number_integer() ? shown.get<std::int64_t>() : 0;
    if (promotion.limit >= 0 && static_cast<double>(count) >= promotion.limit) return false;
    entry = {{"showCount", count + 1}};
    ZBTableToFile::write(counts, kFile);
    return true;
}

}  // namespace

void start(std::string url) {
    state.emplace();
    if (url.empty()) return;
    if (!url.starts_with("https://") && !url.starts_with("http://127.0.0.1:"))
        return Errors::warn("WARNING : ZBPromo : the URL must start with https://: " + url);
    state->url = std::move(url);
    state->resume = Application::on(Application::Event::kResume, download);
    download();
}

void stop() { state.reset(); }

void displayPromo(std::string_view tag) {
    const auto found = state->promotions.find(tag);
    if (found == state->promotions.end() || state->isOffering) return;
    const Promotion& promotion = found->second;
    const bool isOwned = !promotion.product.consumable && promotion.product.alreadyBoughtProduct();
    if (isOwned || !registerShowing(promotion)) return;
    state->isOffering = true;
    Dialog::show({.title = "Special Offer",
                  .message = promotion.text,
                  .buttons = {promotion.refuseButton, promotion.acceptButton},
                  .onClose = [product = promotion.product](int button) {
                      if (state) state->isOffering = false;
                      if (button != 2) return;
                      const auto payment =
                          product.productIsIAP() ? ZBShop::Payment::kStore : ZBShop::Payment::kCredits;
                      ZBShop::buy(&product, payment, {.blockInterface = true});
                  }});
}

}  // namespace ZBPromo
