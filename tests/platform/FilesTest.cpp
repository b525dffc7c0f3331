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

TEST(Files, ReplacesAFileWithoutLeavingATemporaryFile) {
    const TemporaryFolder documents(Folder::kDocuments);
    EXPECT_TRUE(Files::writeAtomically("a.json", Folder::kDocuments, "first"));
    EXPECT_TRUE(Files::writeAtomically("a.json", Folder::kDocuments, "second", Files::Durability::kFsync));
    EXPECT_EQ(Files::read("a.json", Folder::kDocuments), "second");
    EXPECT_FALSE(Files::exists("a.json-new", Folder::kDocuments));
}

TEST(Files, OverwritesACopyOnlyIfRequested) {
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

TEST(Files, ReturnsTheReasonOfAnError) {
    const TemporaryFolder documents(Folder::kDocuments);
    std::string whyNot;
    EXPECT_FALSE(Files::read("none", Folder::kDocuments, &whyNot));
    EXPECT_EQ(whyNot, "Failed to open 'none'. Code 2, Reason: No such file or directory");
    EXPECT_FALSE(Files::writeAtomically("no-folder/a", Folder::kDocuments, "x", Files::Durability::kStartSync,
                                        &whyNot));
    EXPECT_EQ(whyNot, "Failed to open 'no-folder/a-new' as 'w'. Code 2, Reason: No such file or directory");
}

TEST(Files, ReplacesLinksPipesAndFolders) {
    const TemporaryFolder documents(Folder::kDocuments);
    const auto path = [&](const char* name) { return documents.path() / name; };
    const auto expectWritten = [] {
        EXPECT_TRUE(Files::writeAtomically("a.json", Folder::kDocuments, "mine"));
        EXPECT_EQ(Files::read("a.json", Folder::kDocuments), "mine");
    };
    // This link and this pipe can't be opened for writing, not even by root.
    std::filesystem::create_symlink("/no-folder/a", path("a.json-new"));
    expectWritten();
    ::mkfifo(path("a.json-new").c_str(), 0600);
    expectWritten();
    // In a shared folder, another user may create such a link, so that the game overwrites a player's file.
    std::ofstream(path("thesis")) << "precious";
    std::filesystem::create_symlink(path("thesis"), path("a.json-new"));
    expectWritten();
    EXPECT_EQ(Files::read("thesis", Folder::kDocuments), "precious");

    std::filesystem::remove(path("a.json"));
    std::filesystem::create_directories(path("a.json/inside"));
    expectWritten();
    EXPECT_TRUE(Files::exists("a.json-damaged/inside", Folder::kDocuments));
}

// The documents folder is a subfolder of `parent`, so that tests can move it away and back.
class DocumentsFolder : public testing::Test {
protected:
    DocumentsFolder() {
        std::filesystem::create_directories(path("documents"));
        Files::setFolder(Folder::kDocuments, path("documents"));
    }

    std::filesystem::path path(const char* name) const { return parent.path() / name; }
    void writeFile(const char* name, const char* content) const { std::ofstream(path(name)) << content; }
    void move(const char* from, const char* to) const { std::filesystem::rename(path(from), path(to)); }
    void syncFromOtherDevice(const char* content) const {
        for (const char* name : {"documents/settings", "documents/purse"}) {
            writeFile("documents/fresh", content);
            move("documents/fresh", name);
        }
    }

    TemporaryFolder parent{Folder::kTemporary};
};

TEST_F(DocumentsFolder, NeverOverwritesFilesThatWereNotRead) {
    // Simulates a file on another disk: it is in memory, and exists while its descriptor is open.
    const int otherDisk = ::memfd_create("old", MFD_CLOEXEC);
    ASSERT_EQ(::write(otherDisk, "777 coins", 9), 9);
    const std::string otherDiskFile = "/proc/self/fd/" + std::to_string(otherDisk);
    const struct {
        const char* what;
        std::function<void()> prepare;
        std::function<void()> change;
    } cases[] = {
        {"a link to a disk that is mounted late",
         [&] { std::filesystem::create_symlink(path("disk"), path("documents")); },
         [&] { move("old", "disk"); }},
        {"a disk that is mounted over the folder",
         [&] { std::filesystem::create_directory(path("documents")); },
         [&] {
             move("documents", "beneath");
             move("old", "documents");
         }},
        {"a backup that is restored", [&] { std::filesystem::create_directory(path("documents")); },
         [&] { move("old/purse", "documents/purse"); }},
        {"a known file that is replaced by a link to another disk",
         [&] {
             std::filesystem::create_directory(path("documents"));
             writeFile("documents/purse", "6 coins");
         },
         [&] {
             std::filesystem::remove(path("documents/purse"));
             std::filesystem::create_symlink(otherDiskFile, path("documents/purse"));
         }},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        for (const char* name : {"documents", "disk", "beneath", "old"})
            std::filesystem::remove_all(path(name));
        std::filesystem::create_directory(path("old"));
        writeFile("old/purse", "777 coins");
        each.prepare();
        Files::clearDocumentCache();
        EXPECT_NE(Files::read("purse", Folder::kDocuments), "777 coins");
        each.change();
        EXPECT_TRUE(Files::hasExternalChanges());
        std::string whyNot;
        for (const char* name : {"purse", "bag"})
            EXPECT_FALSE(Files::writeAtomically(name, Folder::kDocuments, "0", Files::Durability::kStartSync,
                                                &whyNot));
        EXPECT_EQ(whyNot, "Failed to replace 'bag': its folder contains data that this process hasn't read");
        EXPECT_FALSE(Files::remove("purse", Folder::kDocuments));
        EXPECT_FALSE(Files::moveAside("purse", Folder::kDocuments));

        Files::clearDocumentCache();  // as at the next start of the game
        EXPECT_EQ(Files::read("purse", Folder::kDocuments), "777 coins");
        EXPECT_TRUE(Files::writeAtomically("purse", Folder::kDocuments, "778 coins"));
    }
    ::close(otherDisk);
}

TEST_F(DocumentsFolder, AcceptsOneEditedFileButNotSeveral) {
    writeFile("documents/settings", "quiet");
    writeFile("documents/purse", "7 coins");
    for (const char* name : {"settings", "purse"}) Files::read(name, Folder::kDocuments);
    writeFile("documents/settings", "loud");  // edited by the player
    EXPECT_FALSE(Files::hasExternalChanges());
    for (const char* name : {"settings", "purse", "bag"})
        EXPECT_TRUE(Files::writeAtomically(name, Folder::kDocuments, "mine")) << name;

    // A cloud service replaces several files with saved data from another device.
    syncFromOtherDevice("theirs");
    EXPECT_TRUE(Files::hasExternalChanges());
    EXPECT_EQ(Files::read("settings", Folder::kDocuments), "theirs");
    EXPECT_FALSE(Files::writeAtomically("purse", Folder::kDocuments, "mine"));
}

TEST_F(DocumentsFolder, StaysReadOnlyAfterReadingSavedDataFromAnotherDevice) {
    for (const char* name : {"settings", "purse"}) Files::writeAtomically(name, Folder::kDocuments, "mine");
    EXPECT_FALSE(Files::read("map", Folder::kDocuments));
    syncFromOtherDevice("theirs");
    writeFile("documents/map", "theirs");
    EXPECT_TRUE(Files::hasExternalChanges());
    for (const char* name : {"map", "settings"}) Files::read(name, Folder::kDocuments);
    EXPECT_FALSE(Files::writeAtomically("purse", Folder::kDocuments, "mine"));
}

TEST_F(DocumentsFolder, AcceptsReplacedFilesWithKnownContent) {
    for (const char* name : {"clocks", "settings", "purse"})
        Files::writeAtomically(name, Folder::kDocuments, "{}");
    Files::remove("clocks", Folder::kDocuments);
    EXPECT_FALSE(Files::read("clocks", Folder::kDocuments));
    syncFromOtherDevice("{}");
    EXPECT_FALSE(Files::hasExternalChanges()) << "the content is the same";
    syncFromOtherDevice("{");
    EXPECT_TRUE(Files::hasExternalChanges()) << "the sync has written only half of the content";
    syncFromOtherDevice("{}");
    EXPECT_FALSE(Files::hasExternalChanges());

    // For a moment, a folder takes the place of the file. It can't be read, not even by root.
    move("documents/purse", "purse");
    std::filesystem::create_directory(path("documents/purse"));
    EXPECT_EQ(Files::read("purse", Folder::kDocuments), "{}") << "the last known content";
    std::filesystem::remove(path("documents/purse"));
    move("purse", "documents/purse");
    EXPECT_TRUE(Files::writeAtomically("purse", Folder::kDocuments, "8 coins"));
}

TEST_F(DocumentsFolder, NeverOverwritesAFileThatWasMissingAndReappears) {
    EXPECT_TRUE(Files::writeAtomically("purse", Folder::kDocuments, "777 coins"));
    move("documents/purse", "purse");
    EXPECT_FALSE(Files::read("purse", Folder::kDocuments));
    move("purse", "documents/purse");
    EXPECT_FALSE(Files::writeAtomically("purse", Folder::kDocuments, "0 coins"));
}

TEST_F(DocumentsFolder, CanBeWrittenAgainAfterItReappears) {
    writeFile("documents/purse", "7 coins");
    EXPECT_EQ(Files::read("purse", Folder::kDocuments), "7 coins");
    EXPECT_FALSE(Files::read("bag", Folder::kDocuments));
    EXPECT_EQ(Files::availability("bag", Folder::kDocuments), Files::Availability::kMissing);

    move("documents", "away");
    EXPECT_EQ(Files::availability("bag", Folder::kDocuments), Files::Availability::kInaccessible);
    EXPECT_FALSE(Files::writeAtomically("purse", Folder::kDocuments, "8 coins"));
    EXPECT_EQ(Files::read("purse", Folder::kDocuments), "7 coins") << "the last known content";
    EXPECT_FALSE(Files::hasExternalChanges());
    move("away", "documents");
    EXPECT_TRUE(Files::writeAtomically("purse", Folder::kDocuments, "8 coins"));

    // Replace the folder with a copy, as if it was moved to another disk.
    std::filesystem::copy(path("documents"), path("away"));
    std::filesystem::remove_all(path("documents"));
    move("away", "documents");
    EXPECT_TRUE(Files::writeAtomically("purse", Folder::kDocuments, "9 coins"));
}

TEST_F(DocumentsFolder, DoesNotReturnRemovedFilesWhileInaccessible) {
    Files::writeAtomically("mine", Folder::kDocuments, "of the old game");
    EXPECT_TRUE(Files::remove("mine", Folder::kDocuments));
    move("documents", "away");
    EXPECT_FALSE(Files::read("mine", Folder::kDocuments));
}
