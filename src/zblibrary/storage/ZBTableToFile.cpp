#include "zblibrary/storage/ZBTableToFile.h"

#include <fmt/core.h>

#include <map>
#include <set>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "platform/Clock.h"
#include "platform/Dialog.h"
#include "platform/Errors.h"
#include "platform/Frame.h"

using Files::Folder;

namespace {

constexpr int kMaxAttempts = 3;
constexpr double kRetryDelay = 5000;  // ms until failed writes are repeated

// The journal: new contents of several files while they are written. If the process is killed, the next start
// completes the writes. The file is CBOR despite its name: JSON can't contain the binary database.
constexpr std::string_view kJournal = "ZBUnfinished.json";

std::map<std::string, std::string, std::less<>> unwritten;  // new contents by file name; "" removes the file
std::set<std::string, std::less<>> needFsync;  // files in `unwritten` that must survive a power failure
std::set<std::string, std::less<>> writtenWithoutFsync;
int openAtomicSaves = 0;
Subscription retry;
double nextRetryTime = 0;
std::string lastDialogTitle;

std::vector<std::string> writeErrors;  // not reported yet

void report(const std::string& message) { Errors::report("ZBTableToFile: " + message); }

// Don't call this while `writeAll` loops over `unwritten`: a listener of errors may save something else, and
// that would change `unwritten`.
void reportWriteErrors() {
    for (const std::string& whyNot : std::exchange(writeErrors, {})) report(whyNot);
}

void showDialogOnce(const std::string& title, const std::string& message) {
    if (std::exchange(lastDialogTitle, title) != title)
        Dialog::show({.title = title, .message = message, .buttons = {"OK"}});
}

std::string savedDataFolder() { return Files::pathFor("", Folder::kDocuments).parent_path().string(); }

void showSaveFailureDialog() {
    if (Files::hasExternalChanges())
        showDialogOnce(
            "Please restart the game",
            fmt::format(
                "Your progress can't be saved. The folder {} or a file in it can't be opened, or its files "
                "have changed since the game started. Please close the game, check the folder, and start "
                "again.",
                savedDataFolder()));
    else  // for example, the disk is full or the folder is read-only
        showDialogOnce(
            "Progress can't be saved",
            fmt::format(
                "Your device may be full, or the game isn't allowed to write to {}. You can keep playing, "
                "but new progress will be lost if you close the game before this is solved.",
                savedDataFolder()));
}

bool writeWithRetries(std::string_view fileName, std::string_view content, Files::Durability durability,
                      Folder folder = Folder::kDocuments) {
    for (int i = 0; i < kMaxAttempts; ++i) {
        std::string whyNot;
        if (Files::writeAtomically(fileName, folder, content, durability, &whyNot)) return true;
        writeErrors.push_back(std::move(whyNot));
    }
    return false;
}

bool removeOrMoveAside(std::string_view fileName) {
    return Files::remove(fileName, Folder::kDocuments) ||
           Files::availability(fileName, Folder::kDocuments) == Files::Availability::kMissing ||
           Files::moveAside(fileName, Folder::kDocuments);
}

std::string journalContent() {
    const auto bytes = Json::to_cbor(Json(unwritten));
    return {bytes.begin(), bytes.end()};
}

void writeAll() {
    const auto durability = needFsync.empty() ? Files::Durability::kStartSync : Files::Durability::kFsync;
    // Several files need a journal, so that they are replaced atomically. If an old journal exists, replace
    // it even for a single file, because the next start would restore its old data.
    const bool needsJournal = unwritten.size() > 1 || Files::exists(kJournal, Folder::kDocuments);
    const auto flush = [&] {
        if (durability == Files::Durability::kFsync) Files::flush(Folder::kDocuments);
    };
    const auto journalDurability = needFsync.empty() ? Files::Durability::kNoSync : durability;
    if (!needsJournal || writeWithRetries(kJournal, journalContent(), journalDurability)) {
        if (needsJournal) flush();
        std::erase_if(unwritten, [&](auto& file) {
            const auto& [fileName, content] = file;
            if (content.empty() ? !removeOrMoveAside(fileName)
                                : !writeWithRetries(fileName, content, durability))
                return false;
            if (needFsync.erase(fileName) == 0) {
                writtenWithoutFsync.insert(fileName);
            } else {
                writtenWithoutFsync.erase(fileName);
                if (!content.empty()) writeWithRetries(fileName + "-saved", content, durability);
            }
            return true;
        });
        flush();
    }

    // The first failure may be temporary, so show the dialog only if writing fails again. But with
    // `hasExternalChanges`, the game can't write any file, so show the dialog at once.
    if (!unwritten.empty() && (retry || Files::hasExternalChanges())) showSaveFailureDialog();
    if (unwritten.empty()) {
        if (needsJournal) Files::remove(kJournal, Folder::kDocuments);
        if (retry) lastDialogTitle.clear();  // a later failure shows the dialog again
        retry.cancel();
    } else {
        nextRetryTime = Clock::frameTimestamp() + kRetryDelay;
        if (!retry)
            retry = Frame::onEach([] {
                if (Clock::frameTimestamp() >= nextRetryTime && openAtomicSaves == 0) writeAll();
            });
    }
    reportWriteErrors();
}

// Reads the files from a journal. Accepts only an object with texts and stops at anything else: deep nesting
// in a damaged journal could overflow the stack.
class JournalReader : public nlohmann::json_sax<Json> {
public:
    std::map<std::string, std::string, std::less<>> files;

    bool start_object(std::size_t) override { return !std::exchange(isOpen_, true); }
    bool key(string_t& name) override {
        name_ = name;
        return true;
    }
    bool string(string_t& content) override {
        // Ignore names that the game never writes: paths to other folders, hidden files, and empty or very
        // long names.
        constexpr std::string_view kForbiddenCharacters("/\0", 2);
        constexpr size_t kMaxNameLength = 200;
        if (name_.find_first_of(kForbiddenCharacters) == std::string::npos &&
            name_.size() <= kMaxNameLength && !name_.starts_with('.') && !name_.empty())
            files.emplace(name_, std::move(content));
        return true;
    }
    bool end_object() override { return true; }

    bool null() override { return false; }
    bool boolean(bool) override { return false; }
    bool number_integer(number_integer_t) override { return false; }
    bool number_unsigned(number_unsigned_t) override { return false; }
    bool number_float(number_float_t, const string_t&) override { return false; }
    bool binary(binary_t&) override { return false; }
    bool start_array(std::size_t) override { return false; }
    bool end_array() override { return false; }
    bool parse_error(std::size_t, const std::string&, const Json::exception&) override { return false; }

private:
    bool isOpen_ = false;
    std::string name_;
};

// Uses the journal to complete the writes of a killed process. Even if writing fails, `read` then returns the
// contents of the journal, not the old files.
void finishInterruptedWrite() {
    if (!unwritten.empty() || !Files::exists(kJournal, Folder::kDocuments) || Files::hasExternalChanges())
        return;
    const auto content = Files::read(kJournal, Folder::kDocuments);
    JournalReader reader;
    if (content && Json::sax_parse(*content, &reader, Json::input_format_t::cbor)) {
        unwritten.merge(reader.files);
        writeAll();
    } else {
        Files::moveAside(kJournal, Folder::kDocuments);
    }
}

using IsValid = bool (*)(const Json&);

bool isTable(const Json& json) { return json.is_structured(); }

// Returns the newest valid state of a file in the documents folder: the file itself, an interrupted write
// (-new) or the last backup (-saved). A damaged file is moved aside, so that it isn't overwritten.
std::optional<Json> readOrRestore(std::string_view fileName, IsValid isValid) {
    std::string whyNot;
    const auto text = Files::read(fileName, Folder::kDocuments, &whyNot);
    auto json = text ? parseJson(*text) : std::nullopt;
    if (json && isValid(*json)) return json;
    const bool isDamaged =
        json != Json::array() &&  // [] isn't damaged: it can mean an empty map
        (text || Files::availability(fileName, Folder::kDocuments) == Files::Availability::kAvailable);
    if (isDamaged) {
        report(text ? fmt::format("File '{}' is not a JSON file.", fileName) : whyNot);
        Files::moveAside(fileName, Folder::kDocuments);
    }
    for (const std::string_view suffix : {"-new", "-saved"}) {
        const auto older = Files::read(std::string(fileName).append(suffix), Folder::kDocuments);
        json = older ? parseJson(*older) : std::nullopt;
        if (!json || !isValid(*json)) continue;
        writeWithRetries(fileName, *older, Files::Durability::kStartSync);
        reportWriteErrors();
        return json;
    }
    if (isDamaged) ZBTableToFile::showDamageDialog();
    return std::nullopt;
}

std::optional<Json> readNewest(std::string_view fileName, IsValid isValid) {
    const std::string* pending = ZBTableToFile::unwrittenContent(fileName);
    return pending ? parseJson(*pending) : readOrRestore(fileName, isValid);
}

// Returns true if the file itself has this content. If the file is inaccessible, `Files::read` may return its
// last known content, but then `whyNot` isn't empty.
bool hasContent(std::string_view fileName, const std::string& content) {
    std::string whyNot;
    return Files::exists(fileName, Folder::kDocuments) &&
           Files::read(fileName, Folder::kDocuments, &whyNot) == content && whyNot.empty();
}

// Returns true if writing can be skipped, because the file already has this content. With kFsync, also checks
// that the backup has this content, and that this process hasn't written the file without fsync.
bool isAlreadySaved(const std::string& content, std::string_view fileName, Files::Durability durability) {
    return !unwritten.contains(fileName) && !Files::hasExternalChanges() && hasContent(fileName, content) &&
           (durability == Files::Durability::kStartSync ||
            (!writtenWithoutFsync.contains(fileName) &&
             hasContent(std::string(fileName) + "-saved", content)));
}

std::string textOf(const Json& table) {
    if (!table.is_structured())
        throw std::invalid_argument("ERROR : ZBTableToFile : write - table to write is nil!");
    return toText(table);
}

bool writeTo(Folder folder, const std::string& text, std::string_view fileName) {
    if (folder == Folder::kDocuments) return ZBTableToFile::writeContent(text, fileName);
    const bool isWritten = writeWithRetries(fileName, text, Files::Durability::kStartSync, folder);
    reportWriteErrors();
    return isWritten;
}

}  // namespace

namespace ZBTableToFile {

bool write(const Json& table, std::string_view fileName, Files::Durability durability) {
    return writeContent(textOf(table), fileName, durability);
}

bool write(const Json& table, std::string_view fileName, Folder folder) {
    return writeTo(folder, textOf(table), fileName);
}

void remove(std::string_view fileName) {
    const AtomicSave atomicSave;
    for (const char* suffix : {"-new", "-saved", ""})
        if (const std::string name = std::string(fileName).append(suffix);
            unwritten.contains(name) ||
            Files::availability(name, Folder::kDocuments) != Files::Availability::kMissing)
            writeContent("", name);
}

bool writeContent(const std::string& content, std::string_view fileName, Files::Durability durability) {
    finishInterruptedWrite();
    if (!content.empty() && isAlreadySaved(content, fileName, durability)) return true;
    unwritten.insert_or_assign(std::string(fileName), content);
    if (durability == Files::Durability::kFsync) needFsync.emplace(fileName);
    if (openAtomicSaves > 0) return true;
    writeAll();
    return !unwritten.contains(fileName);
}

const std::string* unwrittenContent(std::string_view fileName) {
    finishInterruptedWrite();
    const auto pending = unwritten.find(fileName);
    return pending == unwritten.end() ? nullptr : &pending->second;
}

std::optional<Json> read(std::string_view fileName, Folder folder) {
    if (folder == Folder::kDocuments) return readNewest(fileName, isTable);
    const auto text = Files::read(fileName, folder);
    if (!text) return std::nullopt;
    auto json = parseJson(*text);
    if (!json) report(fmt::format("File '{}' is not a JSON file.", fileName));
    return json;
}

std::optional<Json> read(std::string_view fileName, Folder folder, const DefaultSource& source) {
    if (auto table = ZBTableToFile::read(fileName, folder)) return table;
    const auto text = Files::read(source.fileName, source.directory);
    if (!text) return std::nullopt;
    auto table = parseJson(*text);
    if (!table || !isTable(*table)) {
        report(fmt::format("Default file '{}' is not a JSON file.", source.fileName));
        return std::nullopt;
    }
    writeTo(folder, *text, fileName);
    return table;
}

Json readMap(std::string_view fileName) {
    return readNewest(fileName, [](const Json& json) { return json.is_object(); }).value_or(Json::object());
}

void showDamageDialog() {
    showDialogOnce(
        "Part of your progress is damaged",
        fmt::format(
            "The game can't read some of your saved data, so this part starts again from the beginning. "
            "The damaged files are still in {}. Their names contain \"-damaged\".",
            savedDataFolder()));
}

void stop() {
    if (!unwritten.empty()) writeAll();
    unwritten.clear();
    needFsync.clear();
    writtenWithoutFsync.clear();
    retry.cancel();
    lastDialogTitle.clear();
    Files::clearDocumentCache();
}

}  // namespace ZBTableToFile

AtomicSave::AtomicSave(Files::Durability durability) : durability_(durability) { ++openAtomicSaves; }

AtomicSave::~AtomicSave() {
    if (durability_ == Files::Durability::kFsync)
        for (const auto& [fileName, content] : unwritten) needFsync.emplace(fileName);
    if (--openAtomicSaves == 0 && !unwritten.empty()) writeAll();
}
