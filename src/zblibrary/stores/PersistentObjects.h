// Records that know their table in the game's database: a class says once which attribute stands in which
// column, and needs no SQL from then on.
//
//     struct Pet {
//         enum class Kind { kDog, kCat };
//         int id = 0;  // of its row; 0 while it has none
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
//
// Numbers and texts are stored as they are, a boolean as "true" or "false", an enum as its text, everything
// else as JSON. Where a row has no value, or an empty text in the place of a number or of JSON, the attribute
// keeps its default. A row that can't be read, such as that of a kind of tomorrow, is reported and left out,
// and stays in the table. A column that the table hasn't got is an error. Each change is saved at once; many
// in a row belong into a SavedTogether.
//
// The table must be there, with `id INTEGER PRIMARY KEY`.
#pragma once

#include <fmt/format.h>

#include <optional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/Errors.h"
#include "zblibrary/stores/PersistentColumn.h"
#include "zblibrary/stores/ZBDB.h"

template <class Record>
class PersistentObjects {
public:
    using Column = PersistentColumn<Record>;

    PersistentObjects(ZBDB::Sql table, std::vector<Column> columns)
        : table_(table.text()), columns_(std::move(columns)) {
        for (const Column& column : columns_) {
            names_ += fmt::format(", [{}]", column.name);
            places_ += ", ?";
        }
    }

    // Lists come in the order of their ids.
    std::vector<Record> find() const { return select("true", {}); }
    std::optional<Record> find(int id) const {
        auto found = select("id = ?", {id});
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

    int getNumberOfRow() const {  // with those that can't be read
        const std::string sql = fmt::format("SELECT count(*) AS count FROM [{}]", table_);
        return ZBDB::select(ZBDB::Sql(sql), [](auto& row) { return row.integer("count"); }).front();
    }

    // Writes every column, also over what others have changed meanwhile. Returns the id.
    int save(Record& record) const {
        std::vector<ZBDB::Value> values{record.id};
        for (const Column& column : columns_) values.push_back(column.value(record));
        const std::string update =
            fmt::format("UPDATE [{}] SET ({}) = ({}) WHERE id = ?1", table_, names_, places_);
        if (record.id == 0 || change(update, values) == 0) {
            change(fmt::format("INSERT INTO [{}] ({}) VALUES ({})", table_, names_, places_), values);
            record.id = static_cast<int>(ZBDB::lastId());
        }
        return record.id;
    }

    // Writes this column alone; false when there is no such row.
    template <class Attribute, class Owner>
    bool set(int id, Attribute Owner::*attribute, const std::type_identity_t<Attribute>& value) const {
        Record example{};
        example.*attribute = value;
        const Column& column = columnOf(attribute);
        return change(fmt::format("UPDATE [{}] SET [{}] = ? WHERE id = ?", table_, column.name),
                      {column.value(example), id}) > 0;
    }

    bool remove(int id) const {
        return change(fmt::format("DELETE FROM [{}] WHERE id = ?", table_), {id}) > 0;
    }

private:
    template <class Attribute, class Owner>
    const Column& columnOf(Attribute Owner::*attribute) const {
        for (const Column& column : columns_)
            if (column.stores(attribute)) return column;
        throw std::logic_error("ERROR : PersistentObjects : an attribute without a column in " + table_);
    }

    static int change(const std::string& sql, const std::vector<ZBDB::Value>& values) {
        return ZBDB::execute(ZBDB::Sql(sql), values);
    }

    std::vector<Record> select(const std::string& condition, const std::vector<ZBDB::Value>& values) const {
        const std::string sql =
            fmt::format("SELECT {} FROM [{}] WHERE {} ORDER BY id", names_, table_, condition);
        std::vector<Record> records;
        ZBDB::forEach(ZBDB::Sql(sql), values, [&](const ZBDB::Row& row) {
            Errors::protect(fmt::format("{} {}", table_, row.text("id")), [&] {
                Record record{};
                if constexpr (requires { record.id; }) record.id = row.integer("id");
                for (const Column& column : columns_)
                    if (!row.isNull(column.name)) column.read(row, record);
                records.push_back(std::move(record));
            });
        });
        return records;
    }

    std::string table_;
    std::vector<Column> columns_;
    std::string names_ = "id";              // of all columns, as a statement lists them
    std::string places_ = "nullif(?1, 0)";  // and their values
};
