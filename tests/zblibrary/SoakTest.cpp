// Kills the process again and again while it saves: 40 times by default, or thousands of times with
//
//     SOAK_KILLS=5000 zblibrary_tests --gtest_filter=Soak.*
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <random>

#include "platform/Application.h"
#include "platform/Errors.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/ZBLibrary.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/storage/ZBDB.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

constexpr int kCoins = 1'000'000;

void start() {
    ZBLibrary::start({.credits = {{"Coins", kCoins}},
                      .products = {{.name = "Pick",
                                    .purchaseCredits = {{"Picks", 1}},
                                    .chargeCredits = CreditList{{"Coins", 1}},
                                    .consumable = true}}});
}

// The last changes that were completely saved.
struct SavedChanges {
    volatile int setting;
    volatile int row;
};

[[noreturn]] void playUntilKilled(SavedChanges& saved) {
    start();
    for (int change = saved.setting + 1;; ++change) {
        ZBSettings::write("change", change);
        saved.setting = change;
        ZBProducts::buyProduct(*ZBProducts::getProduct("Pick"));
        if (change % 4 == 0) {
            {
                const AtomicSave both;
                ZBSettings::write("row", saved.row + 1);
                ZBDB::run("UPDATE equip SET power = ? WHERE id = 1", saved.row + 1);
            }
            saved.row = saved.row + 1;
        }
        if (change % 16 == 0) Application::emit(Application::Event::kSuspend);
    }
}

int savedRow() {
    return ZBDB::select("SELECT power FROM equip WHERE id = 1",
                        [](auto& row) { return row.integer("power"); })
        .at(0);
}

TEST(Soak, KeepsSavedChangesWhenTheProcessIsKilled) {
    const char* wanted = std::getenv("SOAK_KILLS");
    const int kills = wanted ? std::atoi(wanted) : 40;
    const TemporaryFolder documents(Files::Folder::kDocuments);
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    void* shared =
        mmap(nullptr, sizeof(SavedChanges), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    auto& saved = *static_cast<SavedChanges*>(shared);
    saved.row = savedRow();
    ZBDB::close();
    int errors = 0;
    const Subscription errorSubscription = Errors::onUnhandled([&](auto&) { ++errors; });

    std::mt19937 random(std::random_device{}());
    for (int kill = 1; kill <= kills; ++kill) {
        const pid_t player = fork();
        ASSERT_GE(player, 0);
        if (player == 0) playUntilKilled(saved);
        // Every second process is killed after its first change, the others possibly during their start. On a
        // busy machine, the first change may take a while.
        if (const int before = saved.setting; kill % 2 == 0)
            for (int i = 0; i < 100'000 && saved.setting == before; ++i) usleep(100);
        usleep(std::uniform_int_distribution(0, 20'000)(random));
        ASSERT_EQ(::kill(player, SIGKILL), 0);
        waitpid(player, nullptr, 0);

        start();
        const int change = ZBSettings::read("change", 0);
        ASSERT_TRUE(change == saved.setting || change == saved.setting + 1)
            << change << " after " << saved.setting;
        saved.setting = change;
        const int row = savedRow();
        ASSERT_TRUE(row == saved.row || row == saved.row + 1) << row << " after " << saved.row;
        ASSERT_EQ(ZBSettings::read("row", row), row) << "the database and the settings were saved atomically";
        saved.row = row;
        const double picks = ZBCredits::getCredits("Picks");
        ASSERT_EQ(ZBCredits::getCredits("Coins") + picks, kCoins);
        ASSERT_EQ(ZBProducts::getProduct("Pick")->getPurchaseCount(), picks);
        ASSERT_EQ(errors, 0);
        ZBLibrary::stop();
    }
    EXPECT_GT(saved.setting, 0);
    munmap(shared, sizeof(SavedChanges));
}

}  // namespace
