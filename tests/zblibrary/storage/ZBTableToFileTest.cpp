#include <gtest/gtest.h>

#include <chrono>
#include <fstream>
#include <string>
#include <vector>

#include "platform/Dialog.h"
#include "platform/Errors.h"
#include "platform/Frame.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/storage/ZBTableToFile.h"

using Files::Folder;

namespace {

class ZBTableToFileTest : public testing::Test {
protected:
    ~ZBTableToFileTest() override {
        ZBTableToFile::stop();
        while (Dialog::current()) Dialog::answer(1);  // closes dialogs about errors
    }

    void writeFile(const std::string& name, const std::string& content) {
        std::ofstream(documents.path() / name) << content;
    }
    // Creates the journal of a process that was killed while it wrote these files.
    void writeJournal(const Json& files) {
        const auto bytes = Json::to_cbor(files);
        writeFile("ZBUnfinished.json", {bytes.begin(), bytes.end()});
    }

    // Creates a folder with the name of the temporary file, so that writing fails even for root.
    void blockWrites(const std::string& name) { std::filesystem::create_directory(blockingFolder(name)); }
    void allowWrites(const std::string& name) { std::filesystem::remove(blockingFolder(name)); }
    std::filesystem::path blockingFolder(const std::string& name) const {
        return documents.path() / (name + "-new");
    }

    TemporaryFolder documents{Folder::kDocuments};
    std::vector<std::string> errors;
    Subscription listening = Errors::onUnhandled([this](auto& message) { errors.push_back(message); });
};

TEST_F(ZBTableToFileTest, ReadsWrittenTables) {
    EXPECT_FALSE(ZBTableToFile::read("a.json"));
    for (const Json& table : {Json::object(), Json::array({1, "two", nullptr}), Json{{"a", {{"b", 0.5}}}}}) {
        EXPECT_TRUE(ZBTableToFile::write(table, "a.json"));
        EXPECT_EQ(ZBTableToFile::read("a.json"), table);
    }
    EXPECT_TRUE(errors.empty());
}

TEST_F(ZBTableToFileTest, RestoresTheLastGoodStateOfADamagedFile) {
    struct Case {
        const char* now;
        const char* unfinished;  // interrupted write
        const char* saved;       // last backup
        std::optional<Json> expected;
    };
    const Json one{{"n", 1}}, two{{"n", 2}};
    for (const Case& c : std::vector<Case>{{R"({"n":)", "", R"({"n":1})", one},
                                           {"", R"({"n":2})", R"({"n":1})", two},
                                           {"", R"({"n":2)", R"({"n":1})", one},
                                           {"5", "", "", std::nullopt}}) {
        ZBTableToFile::stop();  // simulates a restart
        writeFile("a.json", c.now);
        writeFile("a.json-new", c.unfinished);
        writeFile("a.json-saved", c.saved);
        std::filesystem::remove(documents.path() / "a.json-damaged");
        errors.clear();
        EXPECT_EQ(ZBTableToFile::read("a.json"), c.expected);
        EXPECT_EQ(errors, std::vector<std::string>{"ZBTableToFile: File 'a.json' is not a JSON file."});
        EXPECT_EQ(Files::read("a.json-damaged", Folder::kDocuments), c.now);
        EXPECT_EQ(Dialog::current() != nullptr, !c.expected) << "the player is told about lost data";
        errors.clear();
        EXPECT_EQ(ZBTableToFile::read("a.json"), c.expected);
        EXPECT_TRUE(errors.empty());
    }
}

TEST_F(ZBTableToFileTest, KeepsFailedWritesInMemoryAndRetries) {
    ZBTableToFile::write(Json{{"n", 1}}, "a.json");
    blockWrites("a.json");
    EXPECT_FALSE(ZBTableToFile::write(Json{{"n", 2}}, "a.json"));
    ASSERT_EQ(errors.size(), 3);
    EXPECT_EQ(errors[0],
              "ZBTableToFile: Failed to open 'a.json-new' as 'w'. Code 21, Reason: Is a directory");
    EXPECT_EQ(Files::read("a.json", Folder::kDocuments), R"({"n":1})");
    EXPECT_EQ(ZBTableToFile::read("a.json"), (Json{{"n", 2}}));

    allowWrites("a.json");
    Frame::advanceFor(6000);
    EXPECT_EQ(Files::read("a.json", Folder::kDocuments), R"({"n":2})");
}

TEST_F(ZBTableToFileTest, ContinuesToSaveWhenTheDiskReturns) {
    const auto file = documents.path() / "a.json", hidden = documents.path() / "away";
    ZBTableToFile::write(Json{{"n", 1}}, "a.json");
    std::filesystem::rename(file, hidden);
    blockWrites("a.json");
    EXPECT_FALSE(ZBTableToFile::write(Json{{"n", 2}}, "a.json"));
    allowWrites("a.json");
    std::filesystem::rename(hidden, file);
    Frame::advanceFor(6000);
    EXPECT_EQ(Files::read("a.json", Folder::kDocuments), R"({"n":2})");
}

TEST_F(ZBTableToFileTest, KeepsFilesThatAppearLateAndWarnsThePlayer) {
    EXPECT_EQ(ZBTableToFile::readMap("purse.json"), Json::object());
    for (const char* name : {"purse.json", "purse.json-saved"}) writeFile(name, R"({"coins":777})");
    writeJournal({{"bag.json", "{}"}});
    EXPECT_FALSE(ZBTableToFile::write(Json{{"coins", 0}}, "purse.json", Files::Durability::kFsync));
    ASSERT_TRUE(Dialog::current());
    EXPECT_EQ(Dialog::current()->title, "Please restart the game");
    EXPECT_NE(Dialog::current()->message.find(documents.path().string()), std::string::npos);
    ZBTableToFile::stop();
    for (const char* name : {"purse.json", "purse.json-saved"})
        EXPECT_EQ(Files::read(name, Folder::kDocuments), R"({"coins":777})");
    EXPECT_EQ(ZBTableToFile::readMap("bag.json"), Json::object());
}

TEST_F(ZBTableToFileTest, WarnsThePlayerAgainAfterASuccessfulSave) {
    const auto replaceBothFiles = [&](const char* content) {
        for (const char* name : {"bag.json", "purse.json"}) {
            writeFile("fresh", content);
            std::filesystem::rename(documents.path() / "fresh", documents.path() / name);
        }
    };
    for (const char* name : {"bag.json", "purse.json"}) ZBTableToFile::write(Json{{"n", 1}}, name);
    for (const char* theirs : {"{", R"({"n":777})"}) {
        replaceBothFiles(theirs);
        ZBTableToFile::write(Json{{"n", 2}}, "purse.json");
        EXPECT_TRUE(Dialog::current()) << theirs;
        Dialog::answer(1);
        replaceBothFiles(R"({"n":1})");
        Frame::advanceFor(6000);
        EXPECT_EQ(Files::read("purse.json", Folder::kDocuments), R"({"n":2})");
    }
}

TEST_F(ZBTableToFileTest, WritesOnlyWhenSomethingHasChanged) {
    const auto saveWritesToDisk = [&](int coins, Files::Durability durability) {
        // Set the time back by an hour, because some systems can't distinguish two changes in quick
        // succession.
        std::filesystem::last_write_time(
            documents.path(), std::filesystem::file_time_type::clock::now() - std::chrono::hours(1));
        const auto before = std::filesystem::last_write_time(documents.path());
        ZBTableToFile::write(Json{{"coins", coins}}, "purse.json", durability);
        return std::filesystem::last_write_time(documents.path()) != before;
    };
    EXPECT_TRUE(saveWritesToDisk(1, Files::Durability::kFsync));
    EXPECT_FALSE(saveWritesToDisk(1, Files::Durability::kFsync));
    EXPECT_TRUE(saveWritesToDisk(2, Files::Durability::kStartSync));
    EXPECT_TRUE(saveWritesToDisk(1, Files::Durability::kStartSync));
    EXPECT_TRUE(saveWritesToDisk(1, Files::Durability::kFsync))
        << "the last write may not have reached the disk";
}

TEST_F(ZBTableToFileTest, ReturnsWhetherTheGivenFileWasWritten) {
    blockWrites("a.json");
    EXPECT_FALSE(ZBTableToFile::write(Json{{"n", 1}}, "a.json"));
    EXPECT_TRUE(ZBTableToFile::write(Json{{"n", 2}}, "b.json"));
    EXPECT_EQ(Files::read("b.json", Folder::kDocuments), R"({"n":2})");
    allowWrites("a.json");
}

TEST_F(ZBTableToFileTest, LetsErrorListenersSave) {
    const Json longer{{"errors", std::string(1000, '!')}};
    const Subscription listeningAndSaving = Errors::onUnhandled([&](auto&) {
        allowWrites("a.json");
        ZBTableToFile::write(longer, "a.json");
    });
    blockWrites("a.json");
    ZBTableToFile::write(Json{{"n", 1}}, "a.json");
    EXPECT_EQ(Files::read("a.json", Folder::kDocuments), longer.dump());
}

TEST_F(ZBTableToFileTest, CompletesAnInterruptedAtomicSaveAtTheNextStart) {
    {
        const AtomicSave payment;
        ZBTableToFile::write(Json{{"coins", 0}}, "purse.json");
        ZBTableToFile::write(Json{{"picks", 1}}, "bag.json");
        EXPECT_FALSE(Files::exists("purse.json", Folder::kDocuments));
        EXPECT_EQ(ZBTableToFile::read("purse.json"), (Json{{"coins", 0}}));
        blockWrites("bag.json");
    }
    // If the process is killed now, the next start completes the payment before it reads a file. If writing
    // still fails, a later start completes it.
    EXPECT_TRUE(Files::exists("purse.json", Folder::kDocuments));
    EXPECT_FALSE(Files::exists("bag.json", Folder::kDocuments));
    ZBTableToFile::stop();
    EXPECT_EQ(ZBTableToFile::read("purse.json"), (Json{{"coins", 0}}));
    EXPECT_EQ(ZBTableToFile::read("bag.json"), (Json{{"picks", 1}}));
    ZBTableToFile::write(Json{{"coins", 0}}, "purse.json");
    ZBTableToFile::stop();
    allowWrites("bag.json");
    EXPECT_EQ(ZBTableToFile::read("purse.json"), (Json{{"coins", 0}}));
    EXPECT_EQ(Files::read("bag.json", Folder::kDocuments), R"({"picks":1})");
    EXPECT_FALSE(Files::exists("ZBUnfinished.json", Folder::kDocuments));
}

TEST_F(ZBTableToFileTest, CompletesAnInterruptedSaveBeforeTheFirstWrite) {
    writeJournal({{"purse.json", R"({"coins":0})"}, {"bag.json", R"({"swords":1})"}});
    ZBTableToFile::write(Json{{"coins", 5}}, "purse.json");
    EXPECT_EQ(ZBTableToFile::read("bag.json"), (Json{{"swords", 1}}));
    EXPECT_EQ(ZBTableToFile::read("purse.json"), (Json{{"coins", 5}}));
}

TEST_F(ZBTableToFileTest, KeepsUnreadableFilesUnderAnotherName) {
    // A folder can't be read as a file, not even by root.
    std::filesystem::create_directory(documents.path() / "a.json");
    writeFile("a.json/inside", "777 coins");
    writeFile("a.json-saved", R"({"n":1})");
    EXPECT_EQ(ZBTableToFile::readMap("a.json"), (Json{{"n", 1}}));
    EXPECT_EQ(errors.size(), 1);
    EXPECT_EQ(Files::read("a.json-damaged/inside", Folder::kDocuments), "777 coins");

    writeFile("a.json", "first damage");
    ZBTableToFile::readMap("a.json");
    writeFile("a.json", std::string(100'000, '['));
    ZBTableToFile::readMap("a.json");
    EXPECT_EQ(Files::read("a.json-damaged-2", Folder::kDocuments), "first damage");
    EXPECT_TRUE(Files::exists("a.json-damaged-3", Folder::kDocuments));
}

TEST_F(ZBTableToFileTest, CopiesTheDefaultFileIfThereIsNoTable) {
    const TemporaryFolder resources(Folder::kResources);
    const auto read = [](std::string_view source) {
        return ZBTableToFile::read("a.json", Folder::kDocuments, {.fileName = source});
    };
    const std::string text = "{ \"n\": 1 }\n";
    std::ofstream(resources.path() / "first.json") << text;
    std::ofstream(resources.path() / "broken.json") << "{";

    EXPECT_FALSE(read("none.json"));
    EXPECT_TRUE(errors.empty());
    EXPECT_FALSE(read("broken.json"));
    EXPECT_EQ(errors,
              std::vector<std::string>{"ZBTableToFile: Default file 'broken.json' is not a JSON file."});
    EXPECT_FALSE(Files::exists("a.json", Folder::kDocuments));

    EXPECT_EQ(read("first.json"), (Json{{"n", 1}}));
    EXPECT_EQ(Files::read("a.json", Folder::kDocuments), text);
    writeFile("a.json", "damaged");
    EXPECT_EQ(read("first.json"), (Json{{"n", 1}}));
    ZBTableToFile::write(Json{{"n", 2}}, "a.json");
    EXPECT_EQ(read("first.json"), (Json{{"n", 2}}));
}

TEST_F(ZBTableToFileTest, WritesToTheGivenFolder) {
    const TemporaryFolder temporary(Folder::kTemporary);
    ZBTableToFile::write(Json{{"n", 1}});
    ZBTableToFile::write(Json{{"n", 2}}, "data.txt", Folder::kTemporary);
    EXPECT_EQ(Files::read("data.txt", Folder::kDocuments), R"({"n":1})");
    EXPECT_EQ(ZBTableToFile::read("data.txt", Folder::kTemporary), (Json{{"n", 2}}));
}

TEST_F(ZBTableToFileTest, ReadsAnEmptyListAsAnEmptyMap) {
    writeFile("a.json", "[]");
    EXPECT_EQ(ZBTableToFile::readMap("a.json"), Json::object());
    EXPECT_TRUE(errors.empty());
    writeFile("a.json-saved", R"({"n":1})");
    EXPECT_EQ(ZBTableToFile::readMap("a.json"), (Json{{"n", 1}}));
}

TEST_F(ZBTableToFileTest, RemovesATableWithItsBackups) {
    ZBTableToFile::write(Json{{"n", 1}}, "a.json", Files::Durability::kFsync);
    {
        const AtomicSave newGame;
        ZBTableToFile::remove("a.json");
        EXPECT_FALSE(ZBTableToFile::read("a.json"));
        EXPECT_TRUE(Files::exists("a.json", Folder::kDocuments))
            << "removed only at the end of the AtomicSave";
    }
    EXPECT_FALSE(ZBTableToFile::read("a.json"));
    EXPECT_TRUE(std::filesystem::is_empty(documents.path()));
}

TEST_F(ZBTableToFileTest, IgnoresInvalidFileNamesAndDamagedJournals) {
    std::filesystem::create_directory(documents.path() / "shop");
    writeFile("shop/b.json", "file of another program");
    writeJournal({{"../a.json", "1"}, {"shop/b.json", "2"}, {".", "3"}, {"", "4"}, {"c.json", "[5]"}});
    EXPECT_EQ(ZBTableToFile::read("c.json"), Json::array({5}));
    EXPECT_EQ(Files::read("shop/b.json", Folder::kDocuments), "file of another program");
    EXPECT_FALSE(Files::exists("../a.json", Folder::kDocuments));
    EXPECT_FALSE(Files::exists("ZBUnfinished.json", Folder::kDocuments));

    ZBTableToFile::stop();
    writeFile("ZBUnfinished.json", std::string(200'000, '\x81'));  // deeply nested CBOR arrays
    EXPECT_FALSE(ZBTableToFile::read("d.json"));
    ZBTableToFile::stop();
    std::filesystem::create_directories(documents.path() / "ZBUnfinished.json/inside");
    EXPECT_FALSE(ZBTableToFile::read("d.json"));
    {
        const AtomicSave payment;
        ZBTableToFile::write(Json{{"coins", 0}}, "purse.json");
        ZBTableToFile::write(Json{{"picks", 1}}, "bag.json");
    }
    EXPECT_EQ(Files::read("bag.json", Folder::kDocuments), R"({"picks":1})");
    EXPECT_TRUE(errors.empty());
}

}  // namespace
