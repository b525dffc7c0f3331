// The game's database: "data.db" in the documents folder, at first a copy of the bundled database. Changes
// during an AtomicSave are saved atomically with the game's JSON files (ZBTableToFile).
//
// Use PersistentObjects to find and save structs, and this file for all other SQL:
//
//     ZBDB::run("UPDATE pet SET hungry = ? WHERE born < ?", true, year);
#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "platform/Files.h"
#include "platform/Json.h"

struct sqlite3;
struct sqlite3_stmt;
template <class Record>
class PersistentObjects;

namespace ZBDB {

inline constexpr std::string_view kBundledDatabase = "assets/Database/data.db";  // in the resources folder

// An SQL statement, or a part of it, with a question mark for each value. Must be a literal, to prevent SQL
// injection.
class Sql {
public:
    consteval Sql(const char* text) : text_(text) {}
    const char* text() const { return text_; }

private:
    template <class Record>
    friend class ::PersistentObjects;  // joins several literals to a statement
    explicit Sql(const std::string& joined) : text_(joined.c_str()) {}

    const char* text_;
};

// A value for a question mark in an SQL statement. Booleans are stored as the texts "true" and "false", Json
// as text.
class Value {
public:
    Value(bool flag) : value_(std::string_view(flag ? "true" : "false")) {}
    Value(int number) : value_(std::int64_t{number}) {}
    Value(std::int64_t number) : value_(number) {}
    Value(double number) : value_(number) {}
    Value(std::nullptr_t) = delete;  // use std::nullopt; nullptr would count as a const char*
    Value(std::nullopt_t) {}         // NULL
    Value(const char* text) : value_(std::string_view(text)) {}
    Value(std::string_view text) : value_(text) {}
    Value(const std::string& text) : value_(std::string_view(text)) {}
    template <std::same_as<Json> Table>
    Value(const Table& table) : value_(toText(table)) {}

    void bindTo(sqlite3_stmt* statement, int index) const;

private:
    std::variant<std::monostate, std::int64_t, double, std::string_view, std::string> value_;
};

// A row of a result. Column names are case-insensitive, as in SQL. All functions except `isNull` throw
// std::logic_error if the result has no such column.
class Row {
public:
    explicit Row(sqlite3_stmt* statement) : statement_(statement) {}

    std::string text(std::string_view column) const;
    double number(std::string_view column) const;  // 0 if empty; throws if it isn't a number
    int integer(std::string_view column) const;    // as `number`; also throws if it doesn't fit into an int
    bool flag(std::string_view column) const;      // true for "true" in any letter case
    Json json(std::string_view column) const;      // null if empty; throws if it isn't JSON
    bool isNull(std::string_view column) const;    // also true if there is no such column
    bool isEmpty(std::string_view column) const;   // NULL or an empty text

private:
    int find(std::string_view column) const;
    int findOrNone(std::string_view column) const;  // -1 if not found

    sqlite3_stmt* statement_;
};

// Callers with the same file share a connection. The file is closed when the last of them releases it.
using Connection = std::shared_ptr<sqlite3>;
// Opens a database other than the game's, and creates the file if it doesn't exist. Each change is written to
// the file at once, even while an AtomicSave delays the changes of the game's database.
Connection establish_connection(const std::filesystem::path& file);

// Runs the statement and calls `read` for each row of the result. `other` is a connection to another
// database; default: the game's database.
void forEach(Sql sql, const std::vector<Value>& values, const std::function<void(const Row&)>& read,
             const Connection& other = {});

// Runs the statement, as `forEach` does, and returns the number of changed rows.
int execute(Sql sql, const std::vector<Value>& values, const Connection& other = {});

template <class... Values>
int run(Sql sql, const Values&... values) {
    return execute(sql, {Value(values)...});
}

template <class Read, class... Values>
auto select(Sql sql, Read&& read, const Values&... values) {
    std::vector<std::invoke_result_t<Read, const Row&>> results;
    forEach(sql, {Value(values)...}, [&](const Row& row) { results.push_back(read(row)); });
    return results;
}

// Sets SELECT statements that check the game's database when it is opened. If one of them finds no row, the
// database counts as damaged.
void setIntegrityChecks(std::vector<Sql> checks);

// Opens the game's database if it isn't open yet. If it is missing or damaged, uses the last backup, or
// else the bundled database. Returns false if none of the three databases can be read.
bool ensureOpen();

// Replaces the game's database by the bundled one, or by another file. Returns false and changes nothing if
// that file is missing or damaged.
bool copyDefaultDB(std::string_view fileName = kBundledDatabase,
                   Files::Folder folder = Files::Folder::kResources);

// Runs `update` in a transaction in which the tables of the bundled database can be read as "defaults.NAME".
// If `update` throws, all its changes to the database are undone.
void updateFromDefaultDB(const std::function<void()>& update);

// Saves the database together with a backup, which is used if the file gets damaged. The library calls this
// when the game is suspended or exits.
void createBackup();

void close();

}  // namespace ZBDB
