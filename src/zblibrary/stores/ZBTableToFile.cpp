#include "zblibrary/stores/ZBTableToFile.h"

#include <fmt/core.h>

#include <map>
#include <stdexcept>
#include <string>

#include "platform/Clock.h"
#include "platform/Errors.h"
#include "platform/Frame.h"
#include "zblibrary/stores/NotKept.h"

using Files::Folder;

namespace {

constexpr int kTries = 3;
constexpr double kRetryDelay = 5000;  // ms

// Holds the contents of several files while they are written; whoever finds it finishes the work first.
constexpr std::string_view kJournal = "ZBUnfinished.json";

std::map<std::string, std::string, std::less<>> unwritten;  // file name -> its newest content
int together = 0;
Subscription retry;
double retryAt = 0;

void report(const std::string& message) { Errors::report("ZBTableToFile: " + message); }

bool put(std::string_view fileName, std::string_view content, Files::Durability durability) {
    for (int i = 0; i < kTries; ++i) {
        std::string whyNot;
        if (Files::replace(fileName, Folder::kDocuments, content, durability, &whyNot)) return true;
        report(whyNot);
    }
    return false;
}

using Fits = bool (*)(const Json&);

bool isTable(const Json& json) { return json.is_structured(); }

// Nothing when the file isn't there or holds something else. What can't be used is moved aside, so that
// nothing is ever written over it.
std::optional<Json> readOrMoveAside(std::string_view fileName, Fits fits) {
    std::string whyNot;
    const auto text = Files::read(fileName, Folder::kDocuments, &whyNot);
    if (!text && !Files::exists(fileName, Folder::kDocuments)) return std::nullopt;
    auto json = text ? parseJson(*text) : std::nullopt;
    if (json && fits(*json)) return json;
    if (json == Json::array()) return std::nullopt;  // an empty map is written like that, too
    report(text ? fmt::format("File '{}' is not a JSON file.", fileName) : whyNot);
    Files::moveAside(fileName, Folder::kDocuments);
    return std::nullopt;
}

bool writeAll(Files::Durability durability) {
    // A journal that still stands is older than what comes now and must not outlive it.
    const bool needsJournal = unwritten.size() > 1 || Files::exists(kJournal, Folder::kDocuments);
    if (!needsJournal || put(kJournal, toText(Json(unwritten)), durability))
        std::erase_if(unwritten, [&](auto& file) { return put(file.first, file.second, durability); });

    if (!unwritten.empty() && retry) tellThatNothingIsKept();  // it was no moment's refusal
    if (unwritten.empty()) {
        if (needsJournal) Files::remove(kJournal, Folder::kDocuments);
        retry.end();
    } else {
        retryAt = Clock::now() + kRetryDelay;
        if (!retry)
            retry = Frame::onEach([] {
                if (Clock::now() >= retryAt && together == 0) writeAll(Files::Durability::kProcess);
            });
    }
    return unwritten.empty();
}

// What a killed program has left half written waits here as if it had just been changed, so that nobody reads
// or saves an older state, however long the disk refuses.
void finishInterruptedWrite() {
    const auto text = unwritten.empty() ? Files::read(kJournal, Folder::kDocuments) : std::nullopt;
    if (!text) return;
    if (const auto journal = parseJson(*text); journal && journal->is_object())
        for (const auto& [fileName, content] : journal->items())
            if (content.is_string()) unwritten.emplace(fileName, content.get<std::string>());
    writeAll(Files::Durability::kProcess);
}

// The newest whole state of a file of ours: itself, a write that was cut off before the last step, or the
// state at the last suspension.
std::optional<Json> readOurs(std::string_view fileName, Fits fits) {
    if (auto json = readOrMoveAside(fileName, fits)) return json;
    for (const std::string_view ending : {"-new", "-saved"}) {
        const auto text = Files::read(std::string(fileName).append(ending), Folder::kDocuments);
        auto json = text ? parseJson(*text) : std::nullopt;
        if (!json || !fits(*json)) continue;
        put(fileName, *text, Files::Durability::kProcess);
        return json;
    }
    return std::nullopt;
}

std::optional<Json> readNewest(std::string_view fileName, Fits fits) {
    finishInterruptedWrite();
    if (const auto waiting = unwritten.find(fileName); waiting != unwritten.end())
        return parseJson(waiting->second);
    return readOurs(fileName, fits);
}

}  // namespace

namespace ZBTableToFile {

bool write(const Json& table, std::string_view fileName, Files::Durability durability) {
    if (!table.is_structured())
        throw std::invalid_argument("ERROR : ZBTableToFile : write - table to write is nil!");
    const std::string text = toText(table);
    unwritten.insert_or_assign(std::string(fileName), text);
    if (together > 0) return true;
    const bool written = writeAll(durability);
    if (written && durability == Files::Durability::kDevice)
        put(std::string(fileName) + "-saved", text, durability);
    return written;
}

std::optional<Json> read(std::string_view fileName, Folder folder) {
    if (folder == Folder::kDocuments) return readNewest(fileName, isTable);
    const auto text = Files::read(fileName, folder);
    if (!text) return std::nullopt;
    auto json = parseJson(*text);
    if (!json) report(fmt::format("File '{}' is not a JSON file.", fileName));
    return json;
}

Json readMap(std::string_view fileName) {
    return readNewest(fileName, [](const Json& json) { return json.is_object(); }).value_or(Json::object());
}

void stop() {
    if (!unwritten.empty()) writeAll(Files::Durability::kProcess);
    unwritten.clear();
    retry.end();
}

}  // namespace ZBTableToFile

SavedTogether::SavedTogether() { ++together; }

SavedTogether::~SavedTogether() {
    if (--together == 0 && !unwritten.empty()) writeAll(Files::Durability::kProcess);
}
