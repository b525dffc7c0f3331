#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "platform/Application.h"
#include "support/StorageTest.h"
#include "zblibrary/progress/ZBTrialsManager.h"

namespace {

constexpr double kDay = 86'400;

using ZBTrialsManagerTest = StorageTest;

TEST_F(ZBTrialsManagerTest, RefillsForEachFullPeriodUpToTheBound) {
    struct Case {
        const char* what;
        double balance, step, max, period, passed;
        double expected, timeToUpdate;
    };
    for (const Case& c : std::vector<Case>{{"energy", 10, 1, 30, 300, 1000, 13, 300},
                                           {"not yet", 10, 1, 30, 300, 299, 10, 1},
                                           {"nearly full", 29, 1, 30, 300, 1000, 30, 300},
                                           {"more than full", 500, 1, 30, 300, 1000, 500, 300},
                                           {"in debt", -2, 1, 30, 300, 300, 0, 300},
                                           {"videos", 0, 3, 3, kDay, kDay, 3, kDay},
                                           {"videos, a second early", 0, 3, 3, kDay, kDay - 1, 0, 1},
                                           {"a drain", 5, -1, 30, 10, 100, 0, 10},
                                           {"ten years", 0, 1, 30, 10, 3650 * kDay, 30, 10},
                                           {"a clock set back", 10, 1, 30, 300, -kDay, 10, 300},
                                           {"no period", 10, 1, 30, 0, 0, 30, 0}}) {
        ZBSettings::remove("kTrialsManagerDefaultKey");
        ZBCredits::setCredits("Energy", c.balance);
        ZBTrialsManager refill({.trialsCredit = "Energy",
                                .trialsForUpdate = c.step,
                                .maxTrials = c.max,
                                .updateTime = c.period});
        now += c.passed;
        refill.check();
        EXPECT_EQ(refill.getCurrentTrials(), c.expected) << c.what;
        EXPECT_EQ(refill.timeToUpdate(), c.timeToUpdate) << c.what;
    }
}

TEST_F(ZBTrialsManagerTest, PredictsWhenItIsFull) {
    ZBCredits::setCredits("Energy", 8);
    ZBTrialsManager refill({.trialsCredit = "Energy", .maxTrials = 10, .updateTime = 300});
    now += 100;
    EXPECT_EQ(refill.timeToFullTrials(), 600);
    EXPECT_TRUE(std::isinf(refill.timeToTrials(5)));
    EXPECT_TRUE(std::isinf(refill.timeToTrials(11))) << "above maxTrials";
    refill.params.maxTrials = 8;
    EXPECT_EQ(refill.timeToFullTrials(), 0);
    refill.params.maxTrials = 7;
    EXPECT_EQ(refill.timeToFullTrials(), 0) << "more than full";
    EXPECT_TRUE(std::isinf(refill.timeToTrials(9)));
}

TEST_F(ZBTrialsManagerTest, ContinuesIfItsSavedTimeIsDamaged) {
    ZBTrialsManager refill({.trialsCredit = "Energy", .updateTime = 300});
    for (const Json& record : {Json(), Json("damaged")}) {
        ZBCredits::setCredits("Energy", 0);
        ZBSettings::write("kTrialsManagerDefaultKey", record);
        refill.check();
        now += 300;
        refill.check();
        EXPECT_EQ(refill.getCurrentTrials(), 1) << toText(record);
    }
}

TEST_F(ZBTrialsManagerTest, DoesNotRefillTwiceForTheSameTimeIfTheProcessIsKilled) {
    const ZBTrialsManager::Params params{.trialsCredit = "Energy", .maxTrials = 10, .updateTime = 300};
    const auto afterKill = [&] {
        restart();
        ZBTrialsManager refill(params);
        refill.check();
        return refill.getCurrentTrials();
    };
    ZBTrialsManager refill(params);
    now += 900;
    refill.check();
    EXPECT_EQ(afterKill(), 3);

    ZBCredits::setCredits("Energy", 10);
    now += kDay;
    refill.check();  // the credit was full the whole day
    ZBCredits::setCredits("Energy", 2);
    refill.check();
    EXPECT_EQ(afterKill(), 2);

    // The same with a new manager for each call, as popups do it.
    ZBCredits::setCredits("Energy", 10);
    now += kDay;
    ZBTrialsManager(params).check();
    ZBCredits::setCredits("Energy", 2);
    ZBTrialsManager(params).check();
    EXPECT_EQ(afterKill(), 2);
}

TEST_F(ZBTrialsManagerTest, ThrowsForNaNWithoutChangingTheBalance) {
    ZBCredits::setCredits("Energy", 10);
    const double nan = std::nan("");
    for (const auto field :
         {&ZBTrialsManager::Params::maxTrials, &ZBTrialsManager::Params::minTrials,
          &ZBTrialsManager::Params::trialsForUpdate, &ZBTrialsManager::Params::updateTime}) {
        ZBTrialsManager refill({.trialsCredit = "Energy"});
        refill.params.*field = nan;
        now += 100;
        EXPECT_THROW(refill.check(), std::invalid_argument);
        EXPECT_EQ(refill.getCurrentTrials(), 10);
    }
}

}  // namespace
