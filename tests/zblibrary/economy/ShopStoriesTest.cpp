#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <random>
#include <set>

#include "platform/Dialog.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/economy/ZBShopTransaction.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

const Product kForSale[] = {
    {.name = "Coins", .purchaseCredits = {{"Coins", 300}}, .productId = "coins", .consumable = true},
    {.name = "Pack",
     .purchaseCredits = {{"Gems", 500}},
     .chargeCredits = CreditList{},
     .productId = "pack",
     .limitRestore = true},
    {.name = "Sack",
     .purchaseCredits = {{"Pearls", 20}},
     .productId = "sack",
     .consumable = true,
     .limitRestore = true,
     .isPromotional = true},
    {.name = "Once",
     .purchaseCredits = {{"Rubies", 50}},
     .productId = "once",
     .limitRestore = true,
     .isPromotional = true},
};

struct FakeStore : StoreAdapter {
    bool canMakePurchases() const override { return isOnline; }
    void init(TransactionListener newListener) override { listener = std::move(newListener); }
    void loadProducts(const std::vector<std::string>&, ProductsListener onList) override {
        std::vector<OnlineProduct> list;
        for (const Product& product : kForSale) list.push_back({.productIdentifier = product.productId});
        onList(list);
    }
    void purchase(const std::string& productId) override { openOrders.push_back(productId); }
    void restore(Callback<void()>) override {}
    void finishTransaction(const Transaction&) override { isFinished = true; }

    bool isOnline = true, isFinished = false;
    TransactionListener listener;
    std::vector<std::string> openOrders;
};

// A random sequence of orders, payments, restores and restarts. Even seeds use a store that sends purchase
// tokens, odd seeds one that doesn't.
class ShopStory {
public:
    explicit ShopStory(unsigned seed) : random_(seed), hasTokens_(seed % 2 == 0) { start(); }
    ~ShopStory() { stop(); }

    void doRandomStep() {
        switch (pick(14)) {
            case 0:
            case 1:
            case 2:
            case 3: order(); break;
            case 4:
            case 5: pay(); break;
            case 6: cancel(); break;
            case 7:
                log += "time-out, ";
                Frame::advanceFor(kStoreTimeout + 1000);
                break;
            case 8: restart(); break;
            case 9: restore(); break;
            case 10:
                log += "spend all, ";
                for (auto& [credit, amount] : expected) ZBCredits::setCredits(credit, amount = 0);
                break;
            case 11: ZBProducts::addNewProduct(kForSale[2 + pick(2)]); break;
            case 12:
                if (owned_.empty() || !store_->openOrders.empty()) break;
                log += "refund " + *owned_.begin() + ", ";
                owned_.erase(owned_.begin());
                break;
            case 13:
                if (ZBProducts::getProduct("Pack")->alreadyBoughtProduct()) break;
                log += "get Pack for credits, ";
                ZBShop::buy(ZBProducts::getProduct("Pack"), ZBShop::Payment::kCredits);
                expected["Gems"] += 500;
        }
        closeAlerts();
    }

    std::string log;
    std::map<std::string, double> expected{{"Coins", 0}, {"Gems", 0}, {"Pearls", 0}, {"Rubies", 0}};

private:
    struct Purchase {
        std::string productId, token;
        bool isDelivered = false, isFinished = false;
    };

    int pick(int count) { return std::uniform_int_distribution(0, count - 1)(random_); }

    void start() {
        ZBCredits::start({});
        ZBProducts::start({kForSale[0], kForSale[1]});  // the others come with promotions
        ZBShop::start(store_, {.store = ZBStore::kGoogle});
        for (Purchase& purchase : purchases_)
            if (!purchase.isFinished) deliver(purchase);
    }
    void stop() {
        ZBShop::stop();
        ZBProducts::stop();
        ZBCredits::stop();
        ZBTableToFile::stop();
        closeAlerts();
    }
    static void closeAlerts() {
        for (Frame::advance(); Dialog::current(); Frame::advance()) Dialog::answer(0);
    }

    void order() {
        const Product* product = ZBProducts::getProduct(kForSale[pick(4)].name);
        if (!product) return;
        store_->isOnline = pick(6) > 0;
        log += "order " + product->name + (store_->isOnline ? ", " : " while offline, ");
        ZBShop::buy(product, ZBShop::Payment::kStore);
        store_->isOnline = true;
    }
    void cancel() {
        if (store_->openOrders.empty()) return;
        log += "cancel " + store_->openOrders.back() + ", ";
        store_->listener({Transaction::State::kCancelled, store_->openOrders.back()});
        store_->openOrders.pop_back();
    }
    void pay() {
        if (store_->openOrders.empty()) return;
        if (owned_.contains(store_->openOrders.back())) return cancel();
        addPurchase(store_->openOrders.back());
        store_->openOrders.pop_back();
        deliver(purchases_.back());
    }
    void addPurchase(const std::string& productId) {
        log += "pay " + productId + ", ";
        purchases_.push_back({productId, hasTokens_ ? std::to_string(purchases_.size()) : ""});
        if (!productFor(productId).consumable) owned_.insert(productId);
    }
    void deliver(Purchase& purchase) {
        const CreditEntry& goods = productFor(purchase.productId).purchaseCredits[0];
        if (!std::exchange(purchase.isDelivered, true)) expected[goods.name] += goods.quantity;
        store_->isFinished = false;
        store_->listener({.state = Transaction::State::kPurchased,
                          .productIdentifier = purchase.productId,
                          .purchaseToken = purchase.token});
        const bool isKilledBeforeFinish = hasTokens_ && pick(6) == 0;
        purchase.isFinished = store_->isFinished && !isKilledBeforeFinish;
    }
    static const Product& productFor(const std::string& productId) {
        return *std::ranges::find(kForSale, productId, &Product::productId);
    }

    // Open orders are either paid while the game is closed, or never.
    void restart() {
        for (const std::string& productId : std::exchange(store_->openOrders, {}))
            if (pick(2) && !owned_.contains(productId)) addPurchase(productId);
        log += "restart, ";
        stop();
        start();
    }
    void restore() {
        log += "restore, ";
        for (const std::string& productId : owned_)
            store_->listener(
                {.state = Transaction::State::kRestored,
                 .productIdentifier = productId,
                 .purchaseToken = std::ranges::find(purchases_, productId, &Purchase::productId)->token});
    }

    std::mt19937 random_;
    const bool hasTokens_;
    TemporaryFolder documents_{Files::Folder::kDocuments};
    std::shared_ptr<FakeStore> store_ = std::make_shared<FakeStore>();
    std::vector<Purchase> purchases_;
    std::set<std::string> owned_;  // one-time products that the store won't sell again
};

TEST(ShopStories, DeliverEachPaymentOnce) {
    Screen::setPixelSize({1136, 640});
    for (unsigned seed = 0; seed < 100; ++seed) {
        ShopStory story(seed);
        for (int step = 0; step < 50; ++step) {
            story.doRandomStep();
            for (const auto& [credit, amount] : story.expected)
                ASSERT_EQ(ZBCredits::getCredits(credit), amount)
                    << credit << " after: " << story.log << "seed " << seed;
        }
    }
}

}  // namespace
