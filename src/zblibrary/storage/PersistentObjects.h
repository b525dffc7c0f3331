// Saves structs in the game's database and loads them. For each struct, a constant such as `kPets` lists
// which member belongs to which column.
//
//     struct Pet {
//         enum class Kind { kDog, kCat };
//         int id = 0;  // row id; 0 until it is saved; use std::int64_t for large ids
//         std::string name;
//         Kind kind = Kind::kDog;
//         bool hungry = true;
//         std::vector<std::string> tricks;
//     };
//     const PersistentObjects<Pet> kPets("pet", {{"name", &Pet::name},
//                                                {"kind", &Pet::kind, {"dog", "cat"}},
//                                                {"hungry", &Pet::hungry},
//                                                {"tricks", &Pet::tricks}});
//
//     Pet rex{.name = "Rex", .tricks = {"sit"}};
//     kPets.save(rex);                              // inserts a row and sets `id`
//     kPets.set(rex.id, &Pet::hungry, false);       // writes only this column
//     kPets.find(rex.id);                           // std::optional
//     kPets.find(&Pet::kind, Pet::Kind::kCat);      // all cats
//     kPets.find("hungry = ? OR id < ?", true, 9);  // any SQL condition
//     kPets.find_by_sql("SELECT * FROM pet ORDER BY name LIMIT 3");
//
// To refer to another object, store its id in a member. If Pet had a member `owner`,
// `kOwners.find(pet.owner)` would return the owner of a pet, and `kPets.find(&Pet::owner, id)` all pets of an
// owner.
//
// Numbers and texts are stored unchanged, and booleans as "true" or "false". Enums are stored as the listed
// texts, or as numbers if no texts are listed. Everything else is stored as JSON.
//
// If a column is NULL, or has an empty text instead of a number or JSON, the member keeps its default. Rows
// that can't be read, for example with an enum value of a newer version, are reported and skipped, but stay
// in the table. If the table lacks a column, `find` and `save` throw.
//
// Each change is saved at once. If you make many changes one after the other, create an AtomicSave first, so
// that the game's database is written only once.
//
// The table must exist and have a column `id INTEGER PRIMARY KEY`. The key can have another name, and the
// table can be in another file. Pass these options as the last argument of the constructor:
//
//     {.primary_key = "number", .connection = [] {
//          return ZBDB::establish_connection(Files::pathFor("zoo.db", Files::Folder::kDocuments));
//      }}
//
// The other file is opened for each statement, unless another connection to it is still open.
#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/Callback.h"
#include "platform/Errors.h"
#include "zblibrary/storage/PersistentColumn.h"
#include "zblibrary/storage/ZBDB.h"

struct PersistentOptions {
    ZBDB::Sql primary_key = "id";               // name of the column that stores `id`
    Callback<ZBDB::Connection()> connection{};  // default: the game's database
};

// For debugging. Called before each SQL statement of PersistentObjects, except in `getNumberOfRow`.
// `statement` is the SQL text, with "# " in front of it.
inline Callback<void(const std::string& statement)> persistentTrace;

template <class Record>
class PersistentObjects {
public:
    using Column = PersistentColumn<Record>;

    PersistentObjects(ZBDB::Sql table, std::vector<Column> columns, PersistentOptions options = {})
        : table_(table.text()),
          columns_(std::move(columns)),
          key_(options.primary_key.text()),
          connect_(std::move(options.connection)),
          columnList_(fmt::format("[{}]", key_)) {
        for (const Column& column : columns_) {
            columnList_ += fmt::format(", [{}]", column.name);
            placeholders_ += ", ?";
        }
    }

    // The lists that `find` returns are sorted by id.
    std::vector<Record> find() const { return select("true", {}); }
    std::optional<Record> find(std::int64_t id) const {
        auto found = select(fmt::format("[{}] = ?", key_), {id});
        return found.empty() ? std::nullopt : std::optional(std::move(found.front()));
    }
    template <class Attribute, class Owner>
    std::vector<Record> find(Attribute Owner::*attribute,
                             const std::type_identity_t<Attribute>& value) const {
        Record example{};
        example.*attribute = value;
        const Column& column = columnOf(attribute);
        return select(fmt::format("[{}] IS ?", column.name), {column.value(example)});
    }
    template <class... Values>
    std::vector<Record> find(ZBDB::Sql condition, const Values&... values) const {
        return select(condition.text(), {ZBDB::Value(values)...});
    }
    // Runs a complete SELECT and keeps its order. The result must contain the key column. Members whose
    // columns are missing in the result get their defaults. Don't `save` such objects, because that would
    // write the defaults.
    template <class... Values>
    std::vector<Record> find_by_sql(ZBDB::Sql statement, const Values&... values) const {
        return load(statement.text(), {ZBDB::Value(values)...});
    }

    int getNumberOfRow() const {  // also counts rows that can't be read
        const std::string sql = fmt::format("SELECT count(*) AS count FROM [{}]", table_);
        int count = 0;
        ZBDB::forEach(
            ZBDB::Sql(sql), {}, [&](auto& row) { count = row.integer("count"); }, connection());
        return count;
    }

    // Inserts or updates the row and returns its id. An update writes all columns of the class, so it
    // overwrites changes that were made to these columns after `record` was loaded.
    auto save(Record& record) const {
        std::vector<ZBDB::Value> values{record.id};
        for (const Column& column : columns_) values.push_back(column.value(record));
        const std::string update = fmt::format("UPDATE [{}] SET ({}) = ({}) WHERE [{}] = ?1", table_,
                                               columnList_, placeholders_, key_);
        if (record.id == 0 || change(update, values) == 0) {
            const std::string insert = fmt::format("INSERT INTO [{}] ({}) VALUES ({}) RETURNING [{}]", table_,
                                                   columnList_, placeholders_, key_);
            persistentTrace("# " + insert);
            ZBDB::forEach(
                ZBDB::Sql(insert), values, [&](auto& row) { Column::readInto(record.id, row, key_); },
                connection());
        }
        return record.id;
    }

    // Writes only the column of `attribute`. Returns false if the row doesn't exist.
    template <class Attribute, class Owner>
    bool set(std::int64_t id, Attribute Owner::*attribute,
             const std::type_identity_t<Attribute>& value) const {
        Record example{};
        example.*attribute = value;
        const Column& column = columnOf(attribute);
        return change(fmt::format("UPDATE [{}] SET [{}] = ? WHERE [{}] = ?", table_, column.name, key_),
                      {column.value(example), id}) > 0;
    }

    bool remove(std::int64_t id) const {
        return change(fmt::format("DELETE FROM [{}] WHERE [{}] = ?", table_, key_), {id}) > 0;
    }

private:
    ZBDB::Connection connection() const { return connect_ ? connect_() : nullptr; }

    template <class Attribute, class Owner>
    const Column& columnOf(Attribute Owner::*attribute) const {
        for (const Column& column : columns_)
            if (column.isFor(attribute)) return column;
        throw std::logic_error("ERROR : PersistentObjects : this attribute has no column in table " + table_);
    }

    int change(const std::string& sql, const std::vector<ZBDB::Value>& values) const {
        persistentTrace("# " + sql);
        return ZBDB::execute(ZBDB::Sql(sql), values, connection());
    }

    std::vector<Record> select(const std::string& condition, const std::vector<ZBDB::Value>& values) const {
        return load(
            fmt::format("SELECT {} FROM [{}] WHERE {} ORDER BY [{}]", columnList_, table_, condition, key_),
            values);
    }

    std::vector<Record> load(const std::string& sql, const std::vector<ZBDB::Value>& values) const {
        persistentTrace("# " + sql);
        std::vector<Record> records;
        const auto read = [&](const ZBDB::Row& row) {
            Errors::protect(fmt::format("{} {}", table_, row.text(key_)), [&] {
                Record record{};
                if constexpr (requires { record.id; }) Column::readInto(record.id, row, key_);
                for (const Column& column : columns_)
                    if (!row.isNull(column.name)) column.read(row, record);
                records.push_back(std::move(record));
            });
        };
        ZBDB::forEach(ZBDB::Sql(sql), values, read, connection());
        return records;
    }

    std::string table_;
    std::vector<Column> columns_;
    const char* key_;
    Callback<ZBDB::Connection()> connect_;
    std::string columnList_;                      // "[id], [name], ..."
    std::string placeholders_ = "nullif(?1, 0)";  // one per column; if the id is 0, SQLite creates a new id
};
