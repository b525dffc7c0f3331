// Records that know their table in the game's database: a class says once which attribute stands in which
// column, and needs no SQL from then on.
//
//     struct Pet {
//         enum class Kind { kDog, kCat };
//         int id = 0;  // of its row; 0 while it has none. Large ones need a std::int64_t.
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
//     kPets.save(rex);                              // a new one gets its id
//     kPets.set(rex.id, &Pet::hungry, false);       // this column alone
//     kPets.find(rex.id);                           // std::optional
//     kPets.find(&Pet::kind, Pet::Kind::kCat);      // all cats
//     kPets.find("hungry = ? OR id < ?", true, 9);  // whatever SQL can ask
//     kPets.find_by_sql("SELECT * FROM pet ORDER BY name LIMIT 3");
//
// A link is an attribute with the id of another record: `kOwners.find(rex.owner)` is the one that it names,
// and `kPets.find(&Pet::owner, diru.id)` are the many that name it.
//
// Numbers and texts are stored as they are, a boolean as "true" or "false", an enum as its text, everything
// else as JSON. Where a row has no value, or an empty text in the place of a number or of JSON, the attribute
// keeps its default. A row that can't be read, such as that of a kind of tomorrow, is reported and left out,
// and stays in the table. A column that the table hasn't got is an error. Each change is saved at once; many
// in a row belong into a AtomicSave.
//
// The table must be there, with `id INTEGER PRIMARY KEY`. The key may have another name, and the table may be
// in another file:
//
//     {.primary_key = "number", .connection = [] {
//          return ZBDB::establish_connection(Files::pathFor("zoo.db", Files::Folder::kDocuments));
//      }}
//
// It is opened for each statement, unless somebody holds a connection.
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
    ZBDB::Sql primary_key = "id";               // the column of the record's `id`
    Callback<ZBDB::Connection()> connection{};  // left out: the game's database
};

// For whoever looks for a fault: called with every statement but the count of rows, "# SELECT ...", before it
// runs.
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

    // Lists come in the order of their ids.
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
    // A whole SELECT, in the order of its rows. It must bring the key; an attribute whose column it doesn't
    // bring has its default, and `save` would write that.
    template <class... Values>
    std::vector<Record> find_by_sql(ZBDB::Sql statement, const Values&... values) const {
        return load(statement.text(), {ZBDB::Value(values)...});
    }

    int getNumberOfRow() const {  // with those that can't be read
        const std::string sql = fmt::format("SELECT count(*) AS count FROM [{}]", table_);
        int count = 0;
        ZBDB::forEach(
            ZBDB::Sql(sql), {}, [&](auto& row) { count = row.integer("count"); }, connection());
        return count;
    }

    // Writes every column, also over what others have changed meanwhile. Returns the id.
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

    // Writes this column alone; false when there is no such row.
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
    std::string columnList_;                      // of all columns, as a statement lists them
    std::string placeholders_ = "nullif(?1, 0)";  // and their values
};
