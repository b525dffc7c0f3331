#include "zblibrary/storage/ZBDB.h"

#include <fmt/format.h>
#include <sqlite3.h>

#include <algorithm>
#include <limits>
#include <map>
#include <memory>
#include <new>
#include <stdexcept>

#include "platform/Errors.h"
#include "platform/Files.h"
#include "zblibrary/core/ZBUtil.h"
#include "zblibrary/storage/ZBTableToFile.h"

using Files::Folder;

namespace {

constexpr std::string_view kFileName = "data.db";
constexpr std::string_view kBackupName = "data.db-saved";

using ZBDB::Connection;
using Statement = std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)>;

// The database is in memory. After a change, ZBTableToFile writes the whole file.
Connection connection;
std::vector<ZBDB::Sql> integrityChecks;
bool isChanged = false;

[[noreturn]] void fail(sqlite3* database, const char* what) {
    throw std::runtime_error(std::string("ERROR : ZBDB : ") + what + " - " + sqlite3_errmsg(database));
}

Statement prepareOn(sqlite3* database, const char* sql) {
    sqlite3_stmt* statement = nullptr;
    const char* rest = nullptr;
    if (sqlite3_prepare_v2(database, sql, -1, &statement, &rest) != SQLITE_OK) fail(database, sql);
    Statement prepared(statement, sqlite3_finalize);
    if (std::string_view(rest).find_first_not_of("; \n\t") != std::string_view::npos)
        throw std::logic_error(std::string("ERROR : ZBDB : only one statement per call is allowed: ") + sql);
    return prepared;
}

bool isIntact(sqlite3* database) {
    try {
        const Statement check = prepareOn(database, "PRAGMA quick_check(1)");
        if (sqlite3_step(check.get()) != SQLITE_ROW) fail(database, "quick_check");
        if (ZBDB::Row(check.get()).text("quick_check") != "ok") return false;
        const auto returnsRow = [&](const char* sql) {
            return sqlite3_step(prepareOn(database, sql).get()) == SQLITE_ROW;
        };
        return returnsRow("SELECT 1 FROM sqlite_master WHERE type = 'table'") &&
               std::ranges::all_of(integrityChecks, returnsRow, &ZBDB::Sql::text);
    } catch (const std::runtime_error&) {
        return false;
    }
}

// Fills the in-memory database `name` with the content of a database file.
void loadInto(sqlite3* database, const char* name, std::string_view content) {
    auto* pages = static_cast<unsigned char*>(sqlite3_malloc64(content.size()));
    if (!pages) throw std::bad_alloc();
    std::ranges::copy(content, pages);
    // Bytes 18 and 19 contain the journal mode. Tools may have changed it to 2 (WAL), which databases in
    // memory don't support.
    if (content.size() > 19) pages[18] = pages[19] = 1;
    const auto size = static_cast<sqlite3_int64>(content.size());
    if (sqlite3_deserialize(database, name, pages, size, size,
                            SQLITE_DESERIALIZE_FREEONCLOSE | SQLITE_DESERIALIZE_RESIZEABLE) != SQLITE_OK)
        fail(database, "deserialize");
}

Connection connect(const std::filesystem::path& file) {
    sqlite3* opened = nullptr;
    const int result = sqlite3_open(file.c_str(), &opened);
    Connection database(opened, sqlite3_close_v2);
    if (result != SQLITE_OK) fail(opened, "open");
    // Disable views and triggers. They could run any SQL if the file comes from another player.
    sqlite3_db_config(opened, SQLITE_DBCONFIG_ENABLE_VIEW, 0, nullptr);
    sqlite3_db_config(opened, SQLITE_DBCONFIG_ENABLE_TRIGGER, 0, nullptr);
    constexpr int kMaxValueSize = 1 << 20;  // bytes; SQL in a manipulated file could create huge values
    sqlite3_limit(opened, SQLITE_LIMIT_LENGTH, kMaxValueSize);
    return database;
}

// Returns null if the content is damaged or fails an integrity check.
Connection openContent(std::string_view content) {
    if (content.empty()) return nullptr;  // a power failure can leave an empty file
    Connection database = connect(":memory:");
    loadInto(database.get(), "main", content);
    return isIntact(database.get()) ? std::move(database) : nullptr;
}

Connection open(std::string_view fileName) {
    if (const std::string* newest = ZBTableToFile::unwrittenContent(fileName)) return openContent(*newest);
    const auto content = Files::read(fileName, Folder::kDocuments);
    return content ? openContent(*content) : nullptr;
}

void save(Files::Durability durability = Files::Durability::kStartSync) {
    sqlite3_int64 size = 0;
    const std::unique_ptr<unsigned char, decltype(&sqlite3_free)> pages(
        sqlite3_serialize(connection.get(), "main", &size, 0), sqlite3_free);
    if (!pages) throw std::bad_alloc();
    ZBTableToFile::writeContent({pages.get(), pages.get() + size}, kFileName, durability);
}

sqlite3* databaseOf(const Connection& other) {
    if (other) return other.get();
    if (!ZBDB::ensureOpen()) throw std::runtime_error("ERROR : ZBDB : no database can be opened");
    return connection.get();
}

Statement bind(sqlite3* database, const char* sql, const std::vector<ZBDB::Value>& values) {
    Statement statement = prepareOn(database, sql);
    if (const int parameterCount = sqlite3_bind_parameter_count(statement.get());
        parameterCount != std::ssize(values))
        throw std::logic_error(fmt::format("ERROR : ZBDB : {} values for {} parameters in {}", values.size(),
                                           parameterCount, sql));
    int index = 0;
    for (const ZBDB::Value& value : values) value.bindTo(statement.get(), ++index);
    return statement;
}

}  // namespace

namespace ZBDB {

void Value::bindTo(sqlite3_stmt* statement, int index) const {
    int result = SQLITE_OK;
    if (std::holds_alternative<std::monostate>(value_))
        result = sqlite3_bind_null(statement, index);
    else if (const auto* integer = std::get_if<std::int64_t>(&value_))
        result = sqlite3_bind_int64(statement, index, *integer);
    else if (const auto* number = std::get_if<double>(&value_))
        result = sqlite3_bind_double(statement, index, *number);
    else {
        const auto* owned = std::get_if<std::string>(&value_);
        const std::string_view text = owned ? *owned : std::get<std::string_view>(value_);
        result =
            sqlite3_bind_text64(statement, index, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
    if (result != SQLITE_OK) fail(sqlite3_db_handle(statement), sqlite3_sql(statement));
}

int Row::findOrNone(std::string_view column) const {
    const std::string name(column);
    for (int i = 0, count = sqlite3_column_count(statement_); i < count; ++i)
        if (sqlite3_stricmp(name.c_str(), sqlite3_column_name(statement_, i)) == 0) return i;
    return -1;
}

int Row::find(std::string_view column) const {
    const int index = findOrNone(column);
    if (index < 0) throw std::logic_error("ERROR : ZBDB : Row - no column " + std::string(column));
    return index;
}

std::string Row::text(std::string_view column) const {
    const int index = find(column);
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement_, index));
    return text ? std::string(text, static_cast<size_t>(sqlite3_column_bytes(statement_, index))) : "";
}

double Row::number(std::string_view column) const {
    const int index = find(column);
    if (sqlite3_column_type(statement_, index) != SQLITE_TEXT)
        return sqlite3_column_double(statement_, index);
    const std::string stored = text(column);
    if (stored.empty()) return 0;
    if (const auto number = toNumber(stored)) return *number;
    throw std::runtime_error(fmt::format("ERROR : ZBDB : Row - column {} doesn't contain a number", column));
}

int Row::integer(std::string_view column) const {
    const double number = this->number(column);
    if (number < std::numeric_limits<int>::min() || number > std::numeric_limits<int>::max())
        throw std::runtime_error(
            fmt::format("ERROR : ZBDB : Row - the number in column {} doesn't fit into an int", column));
    return static_cast<int>(number);
}

bool Row::flag(std::string_view column) const { return sqlite3_stricmp(text(column).c_str(), "true") == 0; }

Json Row::json(std::string_view column) const {
    const std::string stored = text(column);
    if (stored.empty()) return nullptr;
    if (auto json = parseJson(stored)) return *std::move(json);
    throw std::runtime_error(fmt::format("ERROR : ZBDB : Row - column {} doesn't contain JSON", column));
}

bool Row::isNull(std::string_view column) const {
    const int index = findOrNone(column);
    return index < 0 || sqlite3_column_type(statement_, index) == SQLITE_NULL;
}

bool Row::isEmpty(std::string_view column) const {
    const int index = find(column), type = sqlite3_column_type(statement_, index);
    return type == SQLITE_NULL || (type == SQLITE_TEXT && sqlite3_column_bytes(statement_, index) == 0);
}

Connection establish_connection(const std::filesystem::path& file) {
    static std::map<std::filesystem::path, std::weak_ptr<sqlite3>> all;
    std::weak_ptr<sqlite3>& known = all[file];
    Connection database = known.lock();
    if (!database) known = database = connect(file);
    return database;
}

void forEach(Sql sql, const std::vector<Value>& values, const std::function<void(const Row&)>& read,
             const Connection& other) {
    const Statement statement = bind(databaseOf(other), sql.text(), values);
    int result = 0;
    while ((result = sqlite3_step(statement.get())) == SQLITE_ROW) read(Row(statement.get()));
    if (result != SQLITE_DONE) fail(sqlite3_db_handle(statement.get()), sql.text());
    if (other) return;  // SQLite writes `other` directly to its file; only the game's database is in memory
    if (!sqlite3_stmt_readonly(statement.get())) isChanged = true;
    if (isChanged && sqlite3_get_autocommit(connection.get())) {
        isChanged = false;
        save();
    }
}

int execute(Sql sql, const std::vector<Value>& values, const Connection& other) {
    const int before = sqlite3_total_changes(databaseOf(other));
    forEach(
        sql, values, [](const Row&) {}, other);
    return sqlite3_total_changes(databaseOf(other)) - before;
}

void setIntegrityChecks(std::vector<Sql> checks) { integrityChecks = std::move(checks); }

bool ensureOpen() {
    if (connection) return true;
    connection = open(kFileName);
    if (connection) return true;
    const bool isDamaged =
        Files::availability(kFileName, Folder::kDocuments) == Files::Availability::kAvailable;
    if (isDamaged) Files::moveAside(kFileName, Folder::kDocuments);
    connection = open(kBackupName);
    if (!connection) {
        if (isDamaged) ZBTableToFile::showDamageDialog();
        return copyDefaultDB();
    }
    save();
    return true;
}

bool copyDefaultDB(std::string_view fileName, Folder folder) {
    std::string whyNot = fmt::format("{} is damaged", fileName);
    const auto content = Files::read(fileName, folder, &whyNot);
    Connection database = content ? openContent(*content) : nullptr;
    if (!database) {
        Errors::report("ZBDB: " + whyNot);
        return false;
    }
    connection = std::move(database);
    save();
    return true;
}

void updateFromDefaultDB(const std::function<void()>& update) {
    std::string whyNot;
    const auto content = Files::read(kBundledDatabase, Folder::kResources, &whyNot);
    if (!content) throw std::runtime_error("ERROR : ZBDB : updateFromDefaultDB - " + whyNot);
    run("ATTACH ':memory:' AS defaults");
    loadInto(connection.get(), "defaults", *content);
    run("BEGIN");
    try {
        update();
        run("COMMIT");
    } catch (...) {
        run("ROLLBACK");
        run("DETACH defaults");
        throw;
    }
    run("DETACH defaults");
}

void createBackup() {
    if (connection) save(Files::Durability::kFsync);
}

void close() { connection.reset(); }

}  // namespace ZBDB
