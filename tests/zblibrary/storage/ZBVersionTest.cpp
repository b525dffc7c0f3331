#include <gtest/gtest.h>

#include <string>

#include "support/TemporaryFolder.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"
#include "zblibrary/storage/ZBVersion.h"

namespace {

TEST(ZBVersion, RunsTheStepsBetweenTheSavedAndTheCurrentVersion) {
    struct Case {
        const char* what;
        int saved;  // 0: no saved version
        int build;
        std::string failing;
        std::string expectedSteps;
        int expectedVersion;
    };
    for (const Case& c : std::vector<Case>{{"a first start", 0, 3, "", "setup more ", 3},
                                           {"a setup that failed", 0, 3, "setup", "setup more ", 3},
                                           {"an old player", 1, 3, "", "3 ", 3},
                                           {"a fixture that failed", 1, 3, "3", "3 ", 2},
                                           {"nothing new", 3, 3, "", "", 3},
                                           {"a build that names no version", 1, 0, "", "3 ", 3},
                                           {"an older build", 3, 2, "", "", 3}}) {
        const TemporaryFolder documents(Files::Folder::kDocuments);
        ZBSettings::start({});
        if (c.saved > 0) ZBSettings::write(kZBVersionNumber, c.saved);
        std::string steps;
        const auto step = [&](const std::string& name) {
            return [&, name] {
                steps += name + " ";
                if (name == "3" && c.failing == name) throw std::runtime_error("a missing row");
                return name != c.failing;
            };
        };
        ZBVersion::init({.version = c.build,
                         .initialSetup = {step("setup"), step("more")},
                         .fixtures = {{3, step("3")}}});
        EXPECT_EQ(steps, c.expectedSteps) << c.what;
        EXPECT_EQ(ZBSettings::read(kZBVersionNumber, 0), c.expectedVersion) << c.what;
        ZBSettings::stop();
    }
}

TEST(ZBVersion, SavesEachStepAtomicallyWithItsVersion) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    ZBSettings::start({});
    ZBSettings::write(kZBVersionNumber, 1);
    const auto addCoins = [] {
        ZBTableToFile::write({{"coins", 1000}}, "purse.json");
        EXPECT_FALSE(Files::exists("purse.json", Files::Folder::kDocuments))
            << "if the process were killed here, the step would run twice";
        return true;
    };
    ZBVersion::init({.fixtures = {{2, addCoins}}});
    EXPECT_TRUE(Files::exists("purse.json", Files::Folder::kDocuments));
    EXPECT_EQ(ZBSettings::read(kZBVersionNumber, 0), 2);
    ZBSettings::stop();
}

}  // namespace
