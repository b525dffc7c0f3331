// Tests of the hero's health, death and revival, of pickups, and of the player's levels.
#include <tuple>
#include <vector>

#include "game/Configs/Credits.h"
#include "game/Configs/SettingKeys.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/ExperienceManager.h"
#include "game/Player/LifeManager.h"
#include "game/Player/ReviveManager.h"
#include "game/Player/Rewards.h"
#include "platform/Timer.h"
#include "support/GameServicesTest.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

using Phase = ReviveNotificationInfo::Phase;

class Hero : public GameServicesTest {
protected:
    void kill() { LifeManager::removeLife(LifeManager::getLife()); }

    std::vector<LifeNotificationInfo> changes;
    std::vector<Phase> phases;
    Subscription life =
        ZBNotification::listen(kLifeManagerNotication, [this](auto& change) { changes.push_back(change); });
    Subscription revival = ZBNotification::listen(kReviveManagerNotication,
                                                  [this](auto& info) { phases.push_back(info.phase); });
};

TEST_F(Hero, HealthStaysWithinItsLimitsAndChangesAreAnnounced) {
    const struct {
        int life;
        int strike;
        int potion;
        int expected;
        int amount;
    } cases[] = {
        {5, 8, 0, 0, -8},
        {48, 0, 20, 50, 2},
        {50, 0, 1, 50, 0},
        {20, 3, 0, 17, -3},
    };
    ASSERT_EQ(LifeManager::getLifeMaxAmount(), 50);
    for (const auto& c : cases) {
        ZBCredits::setCredits(kCreditLife, c.life);
        if (c.strike) LifeManager::removeLife(c.strike, true);
        if (c.potion) LifeManager::addLife(c.potion);
        EXPECT_EQ(LifeManager::getLife(), c.expected);
        EXPECT_EQ(changes.back().lifeAmount, c.expected);
        EXPECT_EQ(changes.back().amount, c.amount);
        EXPECT_EQ(changes.back().isCritical, c.strike > 0);
    }
}

TEST_F(Hero, DiesOnceAndRevivesLaterAtAHigherLevel) {
    for (const auto& [experience, delay] : {std::pair{0, 30}, {110, 120}, {3000, 300}}) {
        ExperienceManager::reset();
        ExperienceManager::increaseExp(experience);
        phases.clear();
        kill();
        LifeManager::removeLife(1);
        EXPECT_EQ(phases, std::vector{Phase::kDied});
        ExperienceManager::increaseExp(100);  // experience that a dead hero gains doesn't change the delay
        EXPECT_EQ(ReviveManager::timeToRevive(), delay);
        EXPECT_EQ(ReviveManager::getReviveDelay(), delay);
        ReviveManager::heroRevived(true);
        ReviveManager::heroRevived(true);
        EXPECT_EQ(phases, (std::vector{Phase::kDied, Phase::kRevived}));
        EXPECT_EQ(LifeManager::getLife(), 10);
    }
}

TEST_F(Hero, RevivesWhileTheGameIsClosed) {
    kill();
    restart();
    EXPECT_FALSE(ReviveManager::isHeroAlive());
    now += 30;
    restart();
    EXPECT_FALSE(ReviveManager::isHeroAlive()) << "in the second of the revival";
    now += 3600;
    restart();
    EXPECT_TRUE(ReviveManager::isHeroAlive());
    EXPECT_EQ(LifeManager::getLife(), 10);
    restart();
    EXPECT_EQ(LifeManager::getLife(), 10) << "healed twice";
}

TEST_F(Hero, GetsTheValueOfEachPickup) {
    LifeManager::removeLife(20);
    const std::tuple<CollectibleType, double, double (*)()> cases[] = {
        {kCollectibleTypeHeart, kLifeForItem, [] { return double(LifeManager::getLife()); }},
        {kCollectibleTypeEnergy, kEnergyForItem, [] { return double(EnergyManager::getEnergy()); }},
        {kCollectibleTypeExp, 100 * kExperienceForItem / 15.0,  // percent of the first level
         [] { return double(ExperienceManager::getCurrentExpPercent()); }},
        {kCollectibleTypeCoin, kCoinForItem, [] { return ZBCredits::getCredits(kCreditCoins); }},
        {kCollectibleTypeIron, 1, [] { return ZBCredits::getCredits(kCreditMaterialIron); }}};
    for (const auto& [type, worth, amount] : cases) {
        const double before = amount();
        Rewards::recordPendingDrops({{type, 1}});
        Rewards::grant({.type = type});
        EXPECT_NEAR(amount(), before + worth, 0.01) << kCollectibles[type].storedName;
    }
}

TEST_F(Hero, ClockSetBackDoesNotDelayTheRevival) {
    kill();
    now -= 1e8;
    restart();
    EXPECT_EQ(ReviveManager::timeToRevive(), 30);
}

TEST_F(Hero, LimitsADamagedReviveTime) {
    kill();
    ZBSettings::write(kSettingReviveTime, now + 1e9);
    restart();
    EXPECT_LT(ReviveManager::timeToRevive(), 3600);
}

// The process may be killed at any time, so the saved health must always fit the saved time of the revival.
TEST_F(Hero, IsNeverSavedAliveWithoutHealth) {
    const auto isConsistent = [] {
        const auto read = [](auto file) {
            return Json::parse(Files::read(file, Files::Folder::kDocuments).value());
        };
        const bool isDead = read("ZBSettingsFile.json").value(kSettingReviveTime, -1) != -1;
        return isDead == (read("ZBCreditsFile.json").at(kCreditLife) == 0);
    };
    const auto subscription =
        ZBNotification::listen(kReviveManagerNotication, [&](auto&) { EXPECT_TRUE(isConsistent()); });
    kill();
    EXPECT_TRUE(isConsistent());
    ReviveManager::heroRevived(true);
    EXPECT_TRUE(isConsistent());
}

TEST_F(Hero, GainsSeveralLevelsAtOnce) {
    ExperienceNotificationInfo lastGain{};
    const auto listening = ZBNotification::listen(kExperienceManagerNotication,
                                                  [&](auto& experience) { lastGain = experience; });
    const struct {
        int gain;
        int level;
        double percent;
        double total;  // experience that the level needs
    } cases[] = {
        {10, 1, 66.67, 15}, {1, 1, 73.33, 15}, {-5, 1, 73.33, 15}, {44, 3, 8.33, 60}, {55, 4, 0, 80}};
    for (const auto& c : cases) {
        const double percent = lastGain.finalExperiencePercent;
        ExperienceManager::increaseExp(c.gain);
        EXPECT_EQ(lastGain.finalLevel, c.level);
        EXPECT_EQ(lastGain.initialExperiencePercent, percent);
        EXPECT_NEAR(lastGain.finalExperiencePercent, c.percent, 0.01);
        EXPECT_EQ(ExperienceManager::getTotalExpForCurrentLevel(), c.total);
    }
    restart();
    EXPECT_EQ(ExperienceManager::getCurrentLevel(), 4);
    // The rewards are 20 coins for level 2, a diamond for level 3 and 30 coins for level 4.
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 50);
    EXPECT_EQ(ZBCredits::getCredits(kCreditDiamonds), 3);
}

}  // namespace
