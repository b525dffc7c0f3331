#include <gtest/gtest.h>

#include "platform/Application.h"
#include "platform/Dialog.h"
#include "support/LocalServer.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/economy/ZBPromo.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/economy/stores/DesktopStore.h"
#include "zblibrary/storage/ZBCredits.h"

namespace {

constexpr const char* kOffers = R"({
    "InitPromotion": {"product": "Coins", "alertText": "Cheap coins!", "id": "may", "limit": 2},
    "Armour": {"alertText": "Armour?", "limit": -1, "refuseButton": "No", "acceptButton": "Give", "product":
        {"name": "Armour", "purchaseCredits": [{"name": "Armour", "quantity": 1}],
         "chargeCredits": [{"name": "Coins", "quantity": 5}], "consumable": true}},
    "Store": {"alertText": "Gold?", "product": {"name": "Gold", "productId": "gold", "consumable": true}},
    "Withdrawn": {"product": "Coins", "alertText": "Too late", "active": false},
    "Sale": {"alertText": "Cheap gems!", "product": {"name": "Gems", "chargeCredits": [{"name": "Coins", "quantity": 1}]}},
    "Hostile": {"alertText": "Mine!", "product": {"name": "Pebbles", "productId": "diamonds", "consumable": true}},
    "Negative": {"alertText": "!", "product": {"name": "Debt", "chargeCredits": [{"name": "Coins", "quantity": -5}]}},
    "Odd": {"alertText": 7, "product": "Coins"}, "Odder": 7, "Unknown": {"alertText": "?", "product": "nothing"}})";

class Promo : public testing::Test {
protected:
    Promo() {
        ZBCredits::start({{"Coins", 10}});
        ZBProducts::start({{.name = "Coins",
                            .purchaseCredits = {{"Coins", 100}},
                            .chargeCredits = CreditList{{"Diamonds", 1}},
                            .consumable = true},
                           {.name = "Gems",
                            .chargeCredits = CreditList{{"Coins", 50}},
                            .imageName = "gems",
                            .unitName = "gems"},
                           {.name = "Diamonds", .productId = "diamonds"}});
        ZBShop::start(std::make_unique<DesktopStore>());
        Frame::advance();  // the store's list is loaded
    }
    ~Promo() override {
        ZBPromo::stop();
        ZBShop::stop();
        ZBProducts::stop();
        ZBCredits::stop();
        while (Dialog::current()) answer(0);
    }

    static void answer(int button) {
        Dialog::answer(button);
        Frame::advance();
    }
    static bool isShown(const std::string& text) {
        return LocalServer::waitUntil([] { return Dialog::current() != nullptr; }) &&
               Dialog::current()->message == text;
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
};

}  // namespace

TEST_F(Promo, IsShownOnlyAsOftenAsItsLimitAllows) {
    const LocalServer server({LocalServer::okResponse(kOffers), LocalServer::okResponse("no document"),
                              LocalServer::okResponse(kOffers)});
    ZBPromo::start(server.url());
    EXPECT_TRUE(isShown("Cheap coins!"));
    EXPECT_EQ(Dialog::current()->title, "Special Offer");
    EXPECT_EQ(Dialog::current()->buttons, (std::vector<std::string>{"No, thanks.", "Yes!"}));
    ZBPromo::displayPromo("InitPromotion");  // ignored, because the dialog is open
    answer(1);
    EXPECT_EQ(Dialog::current(), nullptr);
    Application::emit(Application::Event::kResume);
    EXPECT_TRUE(isShown("Cheap coins!"));  // kept, because the new response is invalid
    answer(1);
    Application::emit(Application::Event::kResume);
    EXPECT_TRUE(LocalServer::waitUntil([&] { return server.requests().size() == 3; }));
    Frame::advanceFor(500);
    EXPECT_EQ(Dialog::current(), nullptr);
}

TEST_F(Promo, SellsValidOffersAndIgnoresInvalidOnes) {
    const LocalServer server({LocalServer::okResponse(kOffers)});
    ZBPromo::start(server.url());
    EXPECT_TRUE(isShown("Cheap coins!"));
    answer(1);

    for (int i = 0; i < 2; ++i) {  // this offer has no limit
        ZBPromo::displayPromo("Armour");
        EXPECT_TRUE(isShown("Armour?"));
        answer(2);
    }
    EXPECT_EQ(ZBCredits::getCredits("Armour"), 2);
    EXPECT_EQ(ZBCredits::getCredits("Coins"), 0);

    ZBPromo::displayPromo("Store");  // adds a product that isn't in the store's list yet
    answer(2);
    Frame::advanceFor(100);
    ASSERT_TRUE(Dialog::current());
    EXPECT_EQ(Dialog::current()->title, "Buy this item?");
    answer(2);
    EXPECT_EQ(ZBProducts::getProduct("Gold")->getPurchaseCount(), 1);

    for (const char* tag : {"Withdrawn", "Hostile", "Negative", "Odd", "Odder", "Unknown", "missing"}) {
        ZBPromo::displayPromo(tag);
        EXPECT_EQ(Dialog::current(), nullptr) << tag;
    }
    EXPECT_FALSE(ZBProducts::getProduct("Pebbles"));

    const Product& gems = *ZBProducts::getProduct("Gems");
    EXPECT_EQ(gems.chargedCreditsOfType("Coins"), 1) << "the promotion replaces the game's product";
    EXPECT_EQ(gems.imageName + " " + gems.unitName, "gems gems") << "the image and the unit name stay";
}

TEST_F(Promo, IgnoresAnHttpUrlOfAnotherHost) {
    const LocalServer server({LocalServer::okResponse(kOffers)});
    std::string url = server.url();
    ZBPromo::start(url.replace(url.find("127.0.0.1"), 9, "localhost"));
    for (int i = 0; i < 100 && server.requests().empty(); ++i) {
        Frame::advance();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(server.requests().empty());
}
