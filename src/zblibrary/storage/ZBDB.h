// The game's database: "data.db" in the documents folder, first filled from the one that the game comes with.
// What is changed while a AtomicSave lives is saved with the tables that belong to it.
//
// Records are found and saved with PersistentObjects; here is the SQL for everything else.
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

inline constexpr std::string_view kBundledDatabase = "assets/Database/data.db";  // what the game comes with

// Only text that stands in the source can be a statement; values are bound to its question marks.
class Sql {
public:
    consteval Sql(const char* text) : text_(text) {}
    const char* text() const { return text_; }

private:
    template <class Record>
    friend class ::PersistentObjects;  // puts such texts together
    explicit Sql(const std::string& joined) : text_(joined.c_str()) {}

    const char* text_;
};

// A boolean is stored as the text "true" or "false", Json as its text.
class Value {
public:
    Value(bool flag) : value_(std::string_view(flag ? "true" : "false")) {}
    Value(int number) : value_(std::int64_t{number}) {}
    Value(std::int64_t number) : value_(number) {}
    Value(double number) : value_(number) {}
    Value(std::nullptr_t) = delete;  // no text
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

// One row of a result; asking for a column that it doesn't have is a programming error. Capitals don't
// matter, as everywhere in SQL.
class Row {
public:
    explicit Row(sqlite3_stmt* statement) : statement_(statement) {}

    std::string text(std::string_view column) const;
    double number(std::string_view column) const;  // 0 when it is empty; throws when it is no number
    int integer(std::string_view column) const;    // the same, and when it is too large
    bool flag(std::string_view column) const;      // true for "true" in any letter case
    Json json(std::string_view column) const;      // null when it is empty; throws when it is something else
    bool isNull(std::string_view column) const;    // also when there is no such column
    bool isEmpty(std::string_view column) const;   // no value, or an empty text

private:
    int find(std::string_view column) const;
    int findOrNone(std::string_view column) const;  // -1 for none

    sqlite3_stmt* statement_;
};

// Another database than the game's, in a file of its own. It is made when it is missing, written in place
// with each change, also while a AtomicSave lives, shared by all who ask for that file, and closed with
// the last who holds it.
using Connection = std::shared_ptr<sqlite3>;
Connection establish_connection(const std::filesystem::path& file);

// Calls `read` for every row of the result, in its order. Without a connection this and what follows mean the
// game's database.
void forEach(Sql sql, const std::vector<Value>& values, const std::function<void(const Row&)>& read,
             const Connection& other = {});

// Returns how many rows were changed: 0 when the one that was meant isn't there.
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

// What the game can't do without: each must find a row, or the database counts as damaged.
void setIntegrityChecks(std::vector<Sql> checks);

// Makes sure that there is a whole database: the player's own; when it is damaged, the last good one; else
// the first one, in memory where it can't be saved. False when none of them can be had.
bool ensureOpen();

// Starts over with the database that the game came with, or with another one.
bool copyDefaultDB(std::string_view fileName = kBundledDatabase,
                   Files::Folder folder = Files::Folder::kResources);

// Lets `update` read the tables of the database that the game came with, as "defaults.NAME". Either all of it
// is written or nothing.
void updateFromDefaultDB(const std::function<void()>& update);

// Keeps a copy for the day when the file is damaged. The library does so whenever the program is
// suspended or ends.
void createBackup();

void close();

}  // namespace ZBDB
