#include "game/Popups/UtilsProducts.h"

#include <cmath>
#include <utility>

#include "game/Configs/BuildSettings.h"
#include "game/Configs/ZBAudioConfig.h"
#include "platform/Clock.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

// All fields need defaults, because `resetFacebookProductForKey` writes an empty object.
struct SharedProduct {
    bool alreadyBought = false;
    double purchaseTime = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SharedProduct, alreadyBought, purchaseTime)

}  // namespace

namespace UtilsProducts {

SocialPlugin::Parameters shareInfo() {
    return {{"name", "Rubblewick"},
            {"caption", "Free Game for iPhone, iPad and Android"},
            {"link", std::string(kShareLink)},
            {"description",
             "I am playing Rubblewick! Come and give it a try! Available for FREE on the App Store and on "
             "Google Play."}};
}

void buyFacebookProduct(const Product& product, const std::string& key, SocialPlugin::Parameters post) {
    ZBAudio::playSound(kSFXButtonIn);
    ZBFB::postToWall({.requestParams = std::move(post), .callback = [product, key](const FBResult& answer) {
                          if (!answer.isDone()) return;
                          {
                              const AtomicSave atomicSave;
                              for (const CreditEntry& credit : product.purchaseCredits)
                                  ZBCredits::addCredits(credit.name, credit.quantity);
                              if (!key.empty())
                                  ZBSettings::write(key, SharedProduct{true, std::floor(Clock::wallTime())});
                          }
                          ZBNotification::announce(kNotificationFacebookProductDidBuy, product);
                      }});
}

void resetFacebookProductForKey(std::string_view key) { ZBSettings::write(key, Json::object()); }

std::optional<double> getFacebookProductPurchaseTime(std::string_view key) {
    const double time = ZBSettings::read(key, SharedProduct()).purchaseTime;
    return time > 0 ? std::optional(time) : std::nullopt;
}

bool alreadyBoughtFacebookProduct(const Product& product, std::string_view key) {
    return key.empty() ? product.alreadyBoughtProduct()
                       : ZBSettings::read(key, SharedProduct()).alreadyBought;
}

}  // namespace UtilsProducts
