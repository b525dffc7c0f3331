#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <functional>

#include "platform/Files.h"
#include "support/TemporaryFolder.h"

using Files::Folder;

TEST(Files, ReplacesWholeContentAndLeavesNothingBehind) {
    const TemporaryFolder documents(Folder::kDocuments);
    EXPECT_TRUE(Files::writeAtomically("a.json", Folder::kDocuments, "first"));
    EXPECT_TRUE(Files::writeAtomically("a.json", Folder::kDocuments, "second", Files::Durability::kFsync));
    EXPECT_EQ(Files::read("a.json", Folder::kDocuments), "second");
    EXPECT_FALSE(Files::exists("a.json-new", Folder::kDocuments));
}

TEST(Files, CopiesOverAFileOnlyWhenAsked) {
    const TemporaryFolder documents(Folder::kDocuments);
    const auto copy = [](const char* from, bool overwrite) {
        return Files::copy(from, Folder::kDocuments, "b", Folder::kDocuments, overwrite);
    };
    Files::writeAtomically("a", Folder::kDocuments, "first");
    EXPECT_FALSE(copy("none", true));
    EXPECT_TRUE(copy("a", false));
    Files::writeAtomically("a", Folder::kDocuments, "second");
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
    EXPECT_FALSE(Files::writeAtomically("no-folder/a", Folder::kDocuments, "x", Files::Durability::kStartSync,
                                        &whyNot));
    EXPECT_EQ(whyNot, "Failed to open 'no-folder/a-new' as 'w'. Code 2, Reason: No such file or directory");
}

TEST(Files, WriteOverWhateverLiesInTheirPlace) {
    const TemporaryFolder documents(Folder::kDocuments);
    const auto path = [&](const char* name) { return documents.path() / name; };
    const auto expectReplaced = [] {
        EXPECT_TRUE(Files::writeAtomically("a.json", Folder::kDocuments, "mine"));
        EXPECT_EQ(Files::read("a.json", Folder::kDocuments), "mine");
    };
    // Neither can be opened for writing, not even by root.
    std::filesystem::create_symlink("/no-folder/a", path("a.json-new"));
    expectReplaced();
    ::mkfifo(path("a.json-new").c_str(), 0600);
    expectReplaced();
    // In a shared folder, somebody else's trap for a file of the player's.
    std::ofstream(path("thesis")) << "precious";
    std::filesystem::create_symlink(path("thesis"), path("a.json-new"));
    expectReplaced();
    EXPECT_EQ(Files::read("thesis", Folder::kDocuments), "precious");

    std::filesystem::remove(path("a.json"));
    std::filesystem::create_directories(path("a.json/inside"));
    expectReplaced();
    EXPECT_TRUE(Files::exists("a.json-damaged/inside", Folder::kDocuments));
}

// The player's folder, called "here", which may go and come while the program runs.
class Documents : public testing::Test {
protected:
    Documents() {
        std::filesystem::create_directories(path("here"));
        Files::setFolder(Folder::kDocuments, path("here"));
    }

    std::filesystem::path path(const char* name) const { return around.path() / name; }
    void put(const char* name, const char* content) const { std::ofstream(path(name)) << content; }
    void move(const char* from, const char* to) const { std::filesystem::rename(path(from), path(to)); }
    void synchronise(const char* content) const {
        for (const char* name : {"here/settings", "here/purse"}) {
            put("here/fresh", content);
            move("here/fresh", name);
        }
    }

    TemporaryFolder around{Folder::kTemporary};
};

TEST_F(Documents, AreNeverWrittenOverBeforeTheyWereRead) {
    // A file on another disk: in memory, and there as long as it is open.
    const int otherDisk = ::memfd_create("old", MFD_CLOEXEC);
    ASSERT_EQ(::write(otherDisk, "777 coins", 9), 9);
    const std::string there = "/proc/self/fd/" + std::to_string(otherDisk);
    const struct {
        const char* what;
        std::function<void()> before;
        std::function<void()> after;
    } cases[] = {
        {"a link to a disk that comes late",
         [&] { std::filesystem::create_symlink(path("disk"), path("here")); }, [&] { move("old", "disk"); }},
        {"a disk that is mounted over the folder", [&] { std::filesystem::create_directory(path("here")); },
         [&] {
             move("here", "beneath");
             move("old", "here");
         }},
        {"a copy that is put back", [&] { std::filesystem::create_directory(path("here")); },
         [&] { move("old/purse", "here/purse"); }},
        {"another disk over a file that was read",
         [&] {
             std::filesystem::create_directory(path("here"));
             put("here/purse", "6 coins");
         },
         [&] {
             std::filesystem::remove(path("here/purse"));
             std::filesystem::create_symlink(there, path("here/purse"));
         }},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        for (const char* name : {"here", "disk", "beneath", "old"}) std::filesystem::remove_all(path(name));
        std::filesystem::create_directory(path("old"));
        put("old/purse", "777 coins");
        each.before();
        Files::clearDocumentCache();
        EXPECT_NE(Files::read("purse", Folder::kDocuments), "777 coins");
        each.after();
        EXPECT_TRUE(Files::hasExternalChanges());
        std::string whyNot;
        for (const char* name : {"purse", "bag"})
            EXPECT_FALSE(Files::writeAtomically(name, Folder::kDocuments, "0", Files::Durability::kStartSync,
                                                &whyNot));
        EXPECT_EQ(whyNot, "Failed to replace 'bag': its folder holds what was never read");
        EXPECT_FALSE(Files::remove("purse", Folder::kDocuments));
        EXPECT_FALSE(Files::moveAside("purse", Folder::kDocuments));

        Files::clearDocumentCache();  // the next start
        EXPECT_EQ(Files::read("purse", Folder::kDocuments), "777 coins");
        EXPECT_TRUE(Files::writeAtomically("purse", Folder::kDocuments, "778 coins"));
    }
    ::close(otherDisk);
}

TEST_F(Documents, AreStillSavedWhenSomebodyElseHasChangedOne) {
    put("here/settings", "quiet");
    put("here/purse", "7 coins");
    for (const char* name : {"settings", "purse"}) Files::read(name, Folder::kDocuments);
    put("here/settings", "loud");  // with an editor
    EXPECT_FALSE(Files::hasExternalChanges());
    for (const char* name : {"settings", "purse", "bag"})
        EXPECT_TRUE(Files::writeAtomically(name, Folder::kDocuments, "mine")) << name;

    // What was reached on another device comes by a synchronised folder.
    synchronise("theirs");
    EXPECT_TRUE(Files::hasExternalChanges());
    EXPECT_EQ(Files::read("settings", Folder::kDocuments), "theirs");
    EXPECT_FALSE(Files::writeAtomically("purse", Folder::kDocuments, "mine"));
}

TEST_F(Documents, AreNotMixedWithAnotherProgressThatHasMore) {
    for (const char* name : {"settings", "purse"}) Files::writeAtomically(name, Folder::kDocuments, "mine");
    EXPECT_FALSE(Files::read("map", Folder::kDocuments));
    synchronise("theirs");
    put("here/map", "theirs");
    EXPECT_TRUE(Files::hasExternalChanges());
    for (const char* name : {"map", "settings"}) Files::read(name, Folder::kDocuments);
    EXPECT_FALSE(Files::writeAtomically("purse", Folder::kDocuments, "mine"));
}

TEST_F(Documents, AreStillSavedWhenNobodyElseHasPlayed) {
    for (const char* name : {"clocks", "settings", "purse"})
        Files::writeAtomically(name, Folder::kDocuments, "{}");
    Files::remove("clocks", Folder::kDocuments);
    EXPECT_FALSE(Files::read("clocks", Folder::kDocuments));
    synchronise("{}");
    EXPECT_FALSE(Files::hasExternalChanges()) << "it is what was there";
    synchronise("{");
    EXPECT_TRUE(Files::hasExternalChanges()) << "half of it, so far";
    synchronise("{}");
    EXPECT_FALSE(Files::hasExternalChanges());

    // For a moment, it can't be read by anybody, not even by root.
    move("here/purse", "purse");
    std::filesystem::create_directory(path("here/purse"));
    EXPECT_EQ(Files::read("purse", Folder::kDocuments), "{}") << "as it was known";
    std::filesystem::remove(path("here/purse"));
    move("purse", "here/purse");
    EXPECT_TRUE(Files::writeAtomically("purse", Folder::kDocuments, "8 coins"));
}

TEST_F(Documents, AreNotWrittenOverAfterTheyWereMissed) {
    EXPECT_TRUE(Files::writeAtomically("purse", Folder::kDocuments, "777 coins"));
    move("here/purse", "purse");
    EXPECT_FALSE(Files::read("purse", Folder::kDocuments));
    move("purse", "here/purse");
    EXPECT_FALSE(Files::writeAtomically("purse", Folder::kDocuments, "0 coins"));
}

TEST_F(Documents, GoOnWhenTheyComeBack) {
    put("here/purse", "7 coins");
    EXPECT_EQ(Files::read("purse", Folder::kDocuments), "7 coins");
    EXPECT_FALSE(Files::read("bag", Folder::kDocuments));
    EXPECT_EQ(Files::find("bag", Folder::kDocuments), Files::Found::kMissing);

    move("here", "away");
    EXPECT_EQ(Files::find("bag", Folder::kDocuments), Files::Found::kInaccessible);
    EXPECT_FALSE(Files::writeAtomically("purse", Folder::kDocuments, "8 coins"));
    EXPECT_EQ(Files::read("purse", Folder::kDocuments), "7 coins") << "as it was known";
    EXPECT_FALSE(Files::hasExternalChanges());
    move("away", "here");
    EXPECT_TRUE(Files::writeAtomically("purse", Folder::kDocuments, "8 coins"));

    // On another disk, as a copy.
    std::filesystem::copy(path("here"), path("away"));
    std::filesystem::remove_all(path("here"));
    move("away", "here");
    EXPECT_TRUE(Files::writeAtomically("purse", Folder::kDocuments, "9 coins"));
}

TEST_F(Documents, StayRemovedWhileTheyAreHidden) {
    Files::writeAtomically("mine", Folder::kDocuments, "of the old game");
    EXPECT_TRUE(Files::remove("mine", Folder::kDocuments));
    move("here", "away");
    EXPECT_FALSE(Files::read("mine", Folder::kDocuments));
}
