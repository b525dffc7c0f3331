#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "platform/Dialog.h"
#include "platform/Errors.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/storage/ZBDB.h"
#include "zblibrary/storage/ZBSettingsDB.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

struct Pick {
    int id;
    std::string name;
    double power;
    bool locked;
};

Pick toPick(const ZBDB::Row& row) {
    return {row.integer("id"), row.text("name"), row.number("power"), row.flag("locked")};
}

// The bundled database contains one pick.
class ZBDBTest : public testing::Test {
protected:
    ZBDBTest() {
        std::filesystem::create_directories(resources.path() / "assets/Database");
        std::ofstream(documents.path() / "data.db-saved") << "not a database";
        const auto defaultDatabase = resources.path() / "assets/Database/data.db";
        const std::string command = "sqlite3 " + defaultDatabase.string() +
                                    " \"CREATE TABLE equip (id INTEGER PRIMARY KEY, name TEXT, power NUMBER, "
                                    "locked TEXT); INSERT INTO equip VALUES (1, 'Old Pick', 1, 'TRUE')\"";
        EXPECT_EQ(std::system(command.c_str()), 0);
    }
    ~ZBDBTest() override {
        ZBDB::close();
        ZBTableToFile::stop();
        while (Dialog::current()) Dialog::answer(1);  // closes dialogs about errors
    }

    static std::vector<Pick> picks() { return ZBDB::select("SELECT * FROM equip ORDER BY id", toPick); }
    void closeAndOverwrite(const char* content) {
        ZBDB::close();
        std::ofstream(documents.path() / "data.db") << content;
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
    TemporaryFolder resources{Files::Folder::kResources};
};

TEST_F(ZBDBTest, StoresValuesUnchanged) {
    const std::string name = R"(Diru's "best"; DROP TABLE equip)";
    EXPECT_EQ(ZBDB::run("INSERT INTO equip VALUES (?, ?, ?, ?)", 2, name, 2.5, false), 1);
    EXPECT_EQ(ZBDB::run("CREATE TABLE bag (name TEXT)"), 0);
    const auto found = ZBDB::select("SELECT * FROM equip WHERE name = ?", toPick, name);
    ASSERT_EQ(found.size(), 1);
    EXPECT_EQ(found[0].name, name);
    EXPECT_EQ(found[0].power, 2.5);
    EXPECT_FALSE(found[0].locked);
    EXPECT_TRUE(picks()[0].locked);
    EXPECT_EQ(ZBDB::run("UPDATE equip SET power = 1 WHERE id = ?", 99), 0);
    EXPECT_THROW(ZBDB::run("UPDATE pick SET power = 1"), std::runtime_error);
    EXPECT_THROW(ZBDB::run("UPDATE equip SET name = ?, power = ?", "axe"), std::logic_error);
    EXPECT_THROW(ZBDB::run("UPDATE equip SET power = 1; DELETE FROM equip"), std::logic_error);
    EXPECT_EQ(picks()[1].power, 2.5);
    EXPECT_THROW(ZBDB::select("SELECT id FROM equip", toPick), std::logic_error);
}

TEST_F(ZBDBTest, StoresJson) {
    const Json bag = {{{"name", "coal"}, {"count", 2}}, {{"name", "Diru's"}}};
    ZBDB::run("INSERT INTO equip (id, name) VALUES (2, ?)", bag);
    const auto bagOf = [](const ZBDB::Row& row) { return row.json("name"); };
    EXPECT_EQ(ZBDB::select("SELECT name FROM equip WHERE id = 2", bagOf), std::vector{bag});
    EXPECT_THROW(ZBDB::select("SELECT name FROM equip WHERE id = 1", bagOf), std::runtime_error);
    EXPECT_EQ(ZBDB::select("SELECT '' AS name", bagOf), std::vector<Json>{nullptr});
}

TEST_F(ZBDBTest, ReplacesADamagedDatabaseByTheBackupOrTheDefault) {
    ZBDB::run("UPDATE equip SET power = 7");
    closeAndOverwrite("SQLite format 3, but damaged");
    EXPECT_EQ(picks()[0].power, 1);  // there is no valid backup yet
    EXPECT_TRUE(Files::exists("data.db-damaged", Files::Folder::kDocuments));

    ZBDB::run("UPDATE equip SET power = 8");
    ZBDB::createBackup();
    ZBDB::run("UPDATE equip SET power = 9");
    closeAndOverwrite("");
    EXPECT_EQ(picks()[0].power, 8);
}

TEST_F(ZBDBTest, IsSavedAtomicallyWithTablesAndAgainIfWritingFails) {
    ZBDB::run("UPDATE equip SET power = 2");
    const auto readFileAndClose = [] {
        const auto saved = Files::read("data.db", Files::Folder::kDocuments);
        ZBDB::close();
        return saved;
    };
    const auto before = readFileAndClose();
    {
        const AtomicSave purchase;
        ZBDB::run("UPDATE equip SET power = 3");
        ZBTableToFile::write(Json{{"coins", 0}}, "purse.json");
        EXPECT_EQ(Files::read("data.db", Files::Folder::kDocuments), before);
        std::filesystem::create_directory(documents.path() / "data.db-new");
    }
    EXPECT_EQ(Files::read("data.db", Files::Folder::kDocuments), before);
    EXPECT_EQ(picks()[0].power, 3);
    ZBDB::close();
    ZBTableToFile::stop();  // as if the process was killed before writing succeeded
    std::filesystem::remove(documents.path() / "data.db-new");
    EXPECT_EQ(picks()[0].power, 3);
    EXPECT_EQ(ZBTableToFile::read("purse.json"), (Json{{"coins", 0}}));
}

TEST_F(ZBDBTest, CopiesTheDefaultDatabaseWhileOpen) {
    ZBDB::run("UPDATE equip SET power = 7");
    EXPECT_TRUE(ZBDB::copyDefaultDB());
    EXPECT_EQ(picks()[0].power, 1);

    ZBDB::run("UPDATE equip SET power = 7");
    std::filesystem::remove_all(resources.path() / "assets");
    EXPECT_FALSE(ZBDB::copyDefaultDB());
    EXPECT_EQ(picks()[0].power, 7);  // the player's database stays

    ZBDB::createBackup();
    ZBDB::run("UPDATE equip SET power = 8");
    EXPECT_TRUE(ZBDB::copyDefaultDB("data.db-saved", Files::Folder::kDocuments));
    EXPECT_EQ(picks()[0].power, 7);
}

TEST_F(ZBDBTest, StoresSettingsAsTexts) {
    ZBSettingsDB::init({{"music", "on"}});
    ZBSettingsDB::save("music", "off");
    ZBSettingsDB::save("unknown", "1");
    ZBSettingsDB::init({{"music", "on"}, {"speed", "2"}});
    EXPECT_EQ(ZBSettingsDB::load("music"), "off");
    EXPECT_EQ(ZBSettingsDB::load("speed"), "2");
    EXPECT_FALSE(ZBSettingsDB::load("unknown"));
}

TEST_F(ZBDBTest, WritesAllDefaultSettingsInOneSave) {
    ZBDB::ensureOpen();
    std::filesystem::create_directory(documents.path() / "data.db-new");  // makes every write fail
    int writeErrors = 0;
    const auto listening = Errors::onUnhandled([&](auto&) { ++writeErrors; });
    ZBSettingsDB::init({{"music", "on"}, {"speed", "2"}, {"name", "Diru"}});
    EXPECT_EQ(writeErrors, 3) << "one write with three attempts";
}

TEST_F(ZBDBTest, RestoresTheBackupWhenAnIntegrityCheckFails) {
    ZBDB::run("UPDATE equip SET power = 8");
    ZBDB::createBackup();
    ZBDB::run("DELETE FROM equip");
    ZBDB::close();
    ZBDB::setIntegrityChecks({"SELECT name FROM equip WHERE id = 1"});
    EXPECT_EQ(picks().at(0).power, 8);
    ZBDB::setIntegrityChecks({});
}

TEST_F(ZBDBTest, RunsNoTriggersOrViewsOfTheFile) {
    ZBDB::run("UPDATE equip SET power = 8");
    ZBDB::close();
    const auto change = [&](const std::string& sql) {
        const std::string command = "sqlite3 " + (documents.path() / "data.db").string() + " \"" + sql + "\"";
        EXPECT_EQ(std::system(command.c_str()), 0);
    };
    change("CREATE TRIGGER fill AFTER UPDATE ON equip BEGIN INSERT INTO equip (name) VALUES ('more'); END");
    ZBDB::run("UPDATE equip SET power = 9");
    EXPECT_EQ(picks().size(), 1);
    ZBDB::close();
    // This view would never finish.
    change(
        "ALTER TABLE equip RENAME TO real; CREATE VIEW equip AS WITH RECURSIVE c(x) AS "
        "(VALUES(1) UNION ALL SELECT x + 1 FROM c) SELECT real.* FROM real, c WHERE x < 0");
    ZBDB::setIntegrityChecks({"SELECT name FROM equip WHERE id = 1"});
    EXPECT_EQ(picks().at(0).power, 1) << "the default database";
    EXPECT_TRUE(Files::exists("data.db-damaged", Files::Folder::kDocuments));
    ZBDB::setIntegrityChecks({});
}

TEST_F(ZBDBTest, WorksInMemoryWhenSavingFails) {
    std::filesystem::create_directory(documents.path() / "data.db-new");  // makes every write fail
    std::filesystem::remove(documents.path() / "data.db-saved");
    EXPECT_EQ(ZBDB::run("UPDATE equip SET power = 5"), 1);
    EXPECT_EQ(picks()[0].power, 5);
    ASSERT_TRUE(Dialog::current());
    EXPECT_EQ(Dialog::current()->title, "Progress can't be saved");
    ZBDB::createBackup();
    EXPECT_FALSE(Files::exists("data.db-saved", Files::Folder::kDocuments));
}

TEST_F(ZBDBTest, ReadsDatabasesInWalMode) {
    const auto switchToWal = [](const TemporaryFolder& folder, const char* file) {
        const std::string command =
            "sqlite3 " + (folder.path() / file).string() + " 'PRAGMA journal_mode=WAL' > /dev/null";
        EXPECT_EQ(std::system(command.c_str()), 0);
    };
    switchToWal(resources, "assets/Database/data.db");
    EXPECT_EQ(ZBDB::run("UPDATE equip SET power = 50"), 1);
    ZBDB::close();
    switchToWal(documents, "data.db");
    EXPECT_EQ(picks()[0].power, 50);
    ZBDB::updateFromDefaultDB(
        [] { ZBDB::run("UPDATE equip SET power = power + (SELECT power FROM defaults.equip)"); });
    EXPECT_EQ(picks()[0].power, 51);
}

}  // namespace
