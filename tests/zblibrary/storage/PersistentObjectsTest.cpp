#include <gtest/gtest.h>

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/storage/PersistentObjects.h"

namespace {

struct Pet {
    enum class Kind { kDog, kCat };
    std::int64_t id = 0;
    std::string name = "nobody";
    Kind kind = Kind::kDog;
    bool hungry = true;
    double weight = 4.5;
    std::vector<std::string> tricks{"sit"};
    std::optional<std::vector<int>> prizes;
    std::optional<std::string> motto;

    bool operator==(const Pet&) const = default;
};

const PersistentObjects<Pet> kPets("pet", {{"name", &Pet::name},
                                           {"kind", &Pet::kind, {"dog", "cat"}},
                                           {"hungry", &Pet::hungry},
                                           {"weight", &Pet::weight},
                                           {"order", &Pet::tricks},
                                           {"prizes", &Pet::prizes},
                                           {"motto", &Pet::motto}});

class PersistentObjectsTest : public testing::Test {
protected:
    PersistentObjectsTest() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        ZBDB::run(
            "CREATE TABLE pet (id INTEGER PRIMARY KEY, NAME TEXT, kind TEXT, hungry TEXT, weight NUMBER, "
            "\"order\" TEXT, prizes TEXT, motto TEXT, owner TEXT DEFAULT 'Deze')");
    }
    ~PersistentObjectsTest() override { ZBDB::close(); }

    const TemporaryFolder documents{Files::Folder::kDocuments};
};

TEST_F(PersistentObjectsTest, FindsSavedObjects) {
    Pet rex{.name = R"(Rex "the 'x'"; DROP TABLE pet)", .tricks = {}, .prizes = std::vector<int>{}};
    Pet tom{.name = "Tom", .kind = Pet::Kind::kCat, .hungry = false, .weight = -0.25, .prizes = {{1, 2}}};
    Pet ida{.id = 3'000'000'000, .name = "Ida", .motto = "null"};
    for (Pet* pet : {&rex, &ida, &tom}) EXPECT_EQ(kPets.save(*pet), pet->id);
    EXPECT_EQ(rex.id, 1);
    EXPECT_EQ(tom.id, 3'000'000'001);
    EXPECT_EQ(kPets.find(), (std::vector{rex, ida, tom}));

    rex.weight = 30;
    kPets.save(rex);
    EXPECT_EQ(kPets.find(rex.id), rex);
    EXPECT_EQ(kPets.find(&Pet::name, rex.name), std::vector{rex});
    EXPECT_EQ(kPets.find(&Pet::kind, Pet::Kind::kCat), std::vector{tom});
    EXPECT_EQ(kPets.find("hungry = ? AND id > ?", true, 1), std::vector{ida});
    EXPECT_EQ(kPets.find(&Pet::motto, std::nullopt), (std::vector{rex, tom}));
    EXPECT_EQ(kPets.find("motto = ?", "null"), std::vector{ida});
    EXPECT_EQ(ZBDB::run("UPDATE pet SET owner = 'Diru' WHERE owner = 'Deze'"), 3)
        << "save() keeps columns that the class doesn't know";

    EXPECT_TRUE(kPets.remove(ida.id));
    EXPECT_FALSE(kPets.remove(ida.id));
    EXPECT_EQ(kPets.find(ida.id), std::nullopt);
    EXPECT_EQ(kPets.getNumberOfRow(), 2);
}

TEST_F(PersistentObjectsTest, SetChangesOnlyOneColumn) {
    Pet rex{.name = "Rex"};
    kPets.save(rex);
    ZBDB::run("UPDATE pet SET name = 'King', kind = 'horse'");
    EXPECT_TRUE(kPets.set(rex.id, &Pet::hungry, false));
    EXPECT_EQ(ZBDB::run("DELETE FROM pet WHERE name = 'King' AND kind = 'horse' AND hungry = 'false'"), 1);
    EXPECT_FALSE(kPets.set(rex.id, &Pet::hungry, true));
}

TEST_F(PersistentObjectsTest, SkipsAndReportsUnreadableRows) {
    ZBDB::run(
        "INSERT INTO pet (kind, hungry, \"order\", prizes, weight) VALUES "
        "('dog', 'TRUE', NULL, ' null ', NULL), ('horse', 'true', '[]', NULL, 1), "
        "('cat', 'true', '[1', NULL, 1), (NULL, NULL, '', '', ''), "
        "('cat', 'yes', '[\"hide\"]', '[3]', '4.5'), ('cat', 'yes', '[]', '[3]', 'heavy'), "
        "('cat', 'yes', '[]', '[3]', 'nan')");
    std::vector<std::string> errors;
    const auto listening = Errors::onUnhandled([&](const std::string& error) { errors.push_back(error); });
    const Pet cat{.id = 5, .kind = Pet::Kind::kCat, .hungry = false, .tricks = {"hide"}, .prizes = {{3}}};
    EXPECT_EQ(kPets.find(), (std::vector{Pet{.id = 1}, Pet{.id = 4}, cat}));
    ASSERT_EQ(errors.size(), 4);
    EXPECT_EQ(errors[0], "pet 2: unknown kind horse");
    EXPECT_EQ(kPets.getNumberOfRow(), 7);
}

TEST_F(PersistentObjectsTest, ThrowsForMissingColumns) {
    ZBDB::run("ALTER TABLE pet DROP COLUMN weight");
    EXPECT_THROW(kPets.find(), std::runtime_error);
    EXPECT_THROW(kPets.set(1, &Pet::weight, 3), std::runtime_error);
    const PersistentObjects<Pet> names("pet", {{"name", &Pet::name}});
    EXPECT_TRUE(names.find().empty());
    EXPECT_THROW(names.set(1, &Pet::weight, 3), std::logic_error);
}

TEST_F(PersistentObjectsTest, FindsBySqlStatementAndTracesStatements) {
    Pet rex{.name = "Rex", .weight = 30};
    Pet tom{.name = "Tom", .weight = 5};
    for (Pet* pet : {&rex, &tom}) kPets.save(*pet);
    std::vector<std::string> traced;
    persistentTrace = [&](const std::string& statement) { traced.push_back(statement); };
    EXPECT_EQ(kPets.find_by_sql("SELECT id, owner, name FROM pet WHERE weight < ? ORDER BY name DESC", 50),
              (std::vector{Pet{.id = 2, .name = "Tom"}, Pet{.id = 1, .name = "Rex"}}));
    EXPECT_EQ(kPets.getNumberOfRow(), 2);
    kPets.remove(1);
    persistentTrace = {};
    EXPECT_EQ(traced, (std::vector<std::string>{
                          "# SELECT id, owner, name FROM pet WHERE weight < ? ORDER BY name DESC",
                          "# DELETE FROM [pet] WHERE [id] = ?"}));
    EXPECT_THROW(kPets.find_by_sql("SELECT name FROM pet"), std::logic_error) << "the result has no id";
}

TEST_F(PersistentObjectsTest, SupportsAnotherFileAndPrimaryKey) {
    Pet ida{.id = 50, .name = "Ida"};
    kPets.save(ida);
    const auto gameDatabase = Files::read("data.db", Files::Folder::kDocuments);
    const auto open = [this] {
        const auto file = ZBDB::establish_connection(documents.path() / "zoo.db");
        ZBDB::execute("CREATE TABLE IF NOT EXISTS pet (name TEXT, number INTEGER PRIMARY KEY)", {}, file);
        return PersistentObjects<Pet>("pet", {{"name", &Pet::name}},
                                      {.primary_key = "number", .connection = [this] {
                                           return ZBDB::establish_connection(documents.path() / "zoo.db");
                                       }});
    };
    Pet tom{.id = 7, .name = "Tom"};
    Pet rex{.name = "Rex"};
    {
        const auto zoo = open();
        EXPECT_EQ(zoo.save(tom), 7);
        EXPECT_EQ(zoo.save(rex), 8);
        rex.name = "King";
        zoo.save(rex);
        EXPECT_TRUE(zoo.set(7, &Pet::name, tom.name = "Thomas"));
    }
    const auto zoo = open();
    const auto connection = ZBDB::establish_connection(documents.path() / "zoo.db");
    ZBDB::execute("BEGIN", {}, connection);
    EXPECT_EQ(open().find(), (std::vector{tom, rex})) << "all share the open connection";
    ZBDB::execute("COMMIT", {}, connection);
    EXPECT_EQ(zoo.find(8), rex);
    EXPECT_TRUE(zoo.remove(7));
    EXPECT_EQ(zoo.getNumberOfRow(), 1);
    EXPECT_EQ(kPets.find(), std::vector{ida});
    EXPECT_EQ(Files::read("data.db", Files::Folder::kDocuments), gameDatabase);
    EXPECT_THROW(ZBDB::establish_connection(documents.path()), std::runtime_error)
        << "a folder isn't a database";
}

}  // namespace
