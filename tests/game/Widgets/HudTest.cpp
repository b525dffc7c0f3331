#include <fmt/format.h>

#include <string>
#include <vector>

#include "game/Configs/Credits.h"
#include "game/Configs/UpgradableConfig.h"
#include "game/Player/DBInfoManager.h"
#include "game/Widgets/Currencies.h"
#include "game/Widgets/EnergyMeter.h"
#include "game/Widgets/ExperienceMeter.h"
#include "game/Widgets/LifeMeter.h"
#include "game/Widgets/PlayerStatusHolder.h"
#include "game/Widgets/ScreenRequests.h"
#include "platform/Frame.h"
#include "platform/Stage.h"
#include "support/GameServicesTest.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/storage/ZBCredits.h"

namespace {

class Hud : public GameServicesTest {
protected:
    ~Hud() override {
        Stage::scenes().clear();
        Frame::advance();
    }

    template <class Widget>
    static Widget& addStarted(typename Widget::Params params = {}) {
        auto& widget = Stage::scenes().add<Widget>(std::move(params));
        widget.start();
        return widget;
    }

    // Returns the visible texts, starting with the lowest node.
    static std::vector<std::string> textsOf(const Node& node) {
        std::vector<std::string> texts;
        if (node.kind() == "text") {
            texts.push_back(static_cast<const StyledText&>(node).text());
        } else if (const auto* group = dynamic_cast<const Group*>(&node)) {
            for (const auto& child : group->children())
                for (const std::string& text : textsOf(*child))
                    if (!text.empty()) texts.push_back(text);
        }
        return texts;
    }
    using Texts = std::vector<std::string>;
};

TEST_F(Hud, AddsUpHealthGainsInOneText) {
    LifeManager::removeLife(10);
    auto& meter = addStarted<LifeMeter>();
    const auto gains = [&] {
        Texts texts = textsOf(meter);
        std::erase_if(texts, [](const std::string& text) { return text.front() != '+'; });
        return texts;
    };
    for (const char* sum : {"+1", "+2", "+3"}) {
        LifeManager::addLife(1);
        Frame::advanceFor(300);
        EXPECT_EQ(gains(), Texts{sum});
    }
    Frame::advanceFor(2000);
    LifeManager::addLife(1);
    EXPECT_EQ(gains(), Texts{"+1"});
}

TEST_F(Hud, ShowsTheCurrentEnergyUntilStopped) {
    const auto& levels = diamondUpgradable(kUpgradableEnergyAmount).levels;
    const std::string first = fmt::format("/{}", levels[0].info.value);
    const std::string second = fmt::format("/{}", levels[1].info.value);
    auto& meter = addStarted<EnergyMeter>();
    EXPECT_EQ(textsOf(meter), Texts{"500" + first});
    EnergyManager::useEnergy(400);
    EXPECT_EQ(textsOf(meter), Texts{"100" + first});
    ZBProducts::buyProduct({.name = std::string(kUpgradableEnergyAmount), .consumable = true});
    EnergyManager::checkEnergy();
    EXPECT_EQ(textsOf(meter), Texts{"100" + second});
    meter.stop();
    EnergyManager::useEnergy(1);
    EXPECT_EQ(textsOf(meter), Texts{"100" + second});
}

TEST_F(Hud, ShowsChangesOfHealthAsFloatingTexts) {
    auto& meter = addStarted<LifeMeter>();
    LifeManager::addLife(5);
    EXPECT_EQ(textsOf(meter), Texts{"50/50"}) << "nothing gained";
    LifeManager::removeLife(8, true);
    Frame::advanceFor(150);
    EXPECT_EQ(textsOf(meter), (Texts{"42/50", "-8", "CRITICAL!"}));
    LifeManager::addLife(3);
    Frame::advanceFor(1200);
    EXPECT_EQ(textsOf(meter), (Texts{"45/50", "-8", "+3"}));
    Frame::advanceFor(1000);
    EXPECT_EQ(textsOf(meter), Texts{"45/50"});

    ZBProducts::buyProduct({.name = std::string(kUpgradableLife), .consumable = true});
    LifeManager::dispatchUpdatedEvent();
    Frame::advance();
    EXPECT_EQ(textsOf(meter), Texts{"45/60"});
}

TEST_F(Hud, ShowsEveryNewLevel) {
    auto& meter = addStarted<ExperienceMeter>();
    ExperienceManager::increaseExp(55);  // enough for two levels
    Frame::advanceFor(1000);
    EXPECT_EQ(textsOf(meter), Texts{"LV 1"});
    Frame::advanceFor(500);
    EXPECT_EQ(textsOf(meter), Texts{"LV 2"});
    ExperienceManager::increaseExp(60);  // one more level, before the meter shows the second one
    Frame::advanceFor(1500);
    EXPECT_EQ(textsOf(meter), Texts{"LV 3"});
    Frame::advanceFor(5000);
    EXPECT_EQ(textsOf(meter), Texts{"LV 4"});
}

TEST_F(Hud, ShowsCoinsAndDiamonds) {
    ZBCredits::setCredits(kCreditCoins, 250);
    auto& coins = addStarted<CurrencyHolder>(Currencies::coins({}));
    auto& diamonds = addStarted<CurrencyHolder>(Currencies::diamonds({}));
    ZBCredits::setCredits(kCreditCoins, 300);
    Frame::advanceFor(200);
    EXPECT_EQ(textsOf(coins), Texts{"300"});
    EXPECT_EQ(textsOf(diamonds), Texts{"2"});
    ZBCredits::addCredits(kCreditDiamonds, 5);
    Frame::advanceFor(200);
    EXPECT_EQ(textsOf(diamonds), Texts{"7"});
    diamonds.stop();
    ZBCredits::addCredits(kCreditDiamonds, 5);
    EXPECT_EQ(textsOf(diamonds), Texts{"7"});
    diamonds.start();
    EXPECT_EQ(textsOf(diamonds), Texts{"12"});
}

TEST_F(Hud, OpensTheShopForTheCreditOfTheButton) {
    std::string requestedCredit;
    const auto listening =
        ZBNotification::listen(kShowShopPopupNotification, [&](auto& credit) { requestedCredit += credit; });
    const auto tap = [](const Node& button) {
        Touches::press(0, button.contentBounds().center());
        Touches::release(0, button.contentBounds().center());
    };
    auto& energy = addStarted<EnergyMeter>();
    energy.moveTo({100, 100});
    auto& diamonds = addStarted<CurrencyHolder>(Currencies::diamonds({}));
    diamonds.moveTo({300, 100});
    tap(energy.iapButton());
    EXPECT_EQ(requestedCredit, kCreditEnergy);
    requestedCredit.clear();
    tap(diamonds.iapButton());
    EXPECT_EQ(requestedCredit, kCreditDiamonds);
}

TEST_F(Hud, MarksEquipmentWithASpecialEffect) {
    DBInfoManager::savePlayerEquip(DBInfoManager::getAllEquips().at(8));
    EXPECT_EQ(textsOf(PlayerStatusHolder({})), (Texts{"PICK", "10*", "ATK", "1*", "DEF", "1"}));
}

}  // namespace
