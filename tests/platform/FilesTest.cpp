#include <gtest/gtest.h>
#include <sys/stat.h>

#include <filesystem>

#include "platform/Files.h"
#include "support/TemporaryFolder.h"

using Files::Folder;

TEST(Files, ReplacesWholeContentAndLeavesNothingBehind) {
    const TemporaryFolder documents(Folder::kDocuments);
    EXPECT_TRUE(Files::replace("a.json", Folder::kDocuments, "first"));
    EXPECT_TRUE(Files::replace("a.json", Folder::kDocuments, "second", Files::Durability::kDevice));
    EXPECT_EQ(Files::read("a.json", Folder::kDocuments), "second");
    EXPECT_FALSE(Files::exists("a.json-new", Folder::kDocuments));
}

TEST(Files, CopiesOverAFileOnlyWhenAsked) {
    const TemporaryFolder documents(Folder::kDocuments);
    const auto copy = [](const char* from, bool overwrite) {
        return Files::copy(from, Folder::kDocuments, "b", Folder::kDocuments, overwrite);
    };
    Files::replace("a", Folder::kDocuments, "first");
    EXPECT_FALSE(copy("none", true));
    EXPECT_TRUE(copy("a", false));
    Files::replace("a", Folder::kDocuments, "second");
    EXPECT_TRUE(copy("a", false));
    EXPECT_EQ(Files::read("b", Folder::kDocuments), "first");
    EXPECT_TRUE(copy("a", true));
    EXPECT_EQ(Files::read("b", Folder::kDocuments), "second");
}

TEST(Files, SaysWhyItCannot) {
    const TemporaryFolder documents(Folder::kDocuments);
    std::string whyNot;
    EXPECT_FALSE(Files::read("none", Folder::kDocuments, &whyNot));
    EXPECT_EQ(whyNot, "Failed to open 'none'. Code 2, Reason: No such file or directory");
    EXPECT_FALSE(
        Files::replace("no-folder/a", Folder::kDocuments, "x", Files::Durability::kProcess, &whyNot));
    EXPECT_EQ(whyNot, "Failed to open 'no-folder/a-new' as 'w'. Code 2, Reason: No such file or directory");
}

TEST(Files, WriteOverWhateverLiesInTheirPlace) {
    const TemporaryFolder documents(Folder::kDocuments);
    const auto path = [&](const char* name) { return documents.path() / name; };
    const auto expectReplaced = [] {
        EXPECT_TRUE(Files::replace("a.json", Folder::kDocuments, "mine"));
        EXPECT_EQ(Files::read("a.json", Folder::kDocuments), "mine");
    };
    // Neither can be opened for writing, not even by root.
    std::filesystem::create_symlink("/no-folder/a", path("a.json-new"));
    expectReplaced();
    ::mkfifo(path("a.json-new").c_str(), 0600);
    expectReplaced();

    std::filesystem::remove(path("a.json"));
    std::filesystem::create_directories(path("a.json/inside"));
    expectReplaced();
    EXPECT_TRUE(Files::exists("a.json-damaged/inside", Folder::kDocuments));
}
