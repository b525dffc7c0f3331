// Tables in JSON files: whatever the player must not lose goes through here.
//
// A file is replaced as a whole or not at all, whenever the program is killed. What the disk refuses is kept
// in memory, read from there, and tried again until it is written. A damaged file is moved aside and the last
// good state put in its place. What could not be read is left alone; see Files::hasExternalChanges.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/Files.h"
#include "platform/Json.h"

namespace ZBTableToFile {

inline constexpr std::string_view kFileName = "data.txt";

// False when the disk refused; the table is then tried again by itself.
bool write(const Json& table, std::string_view fileName = kFileName,
           Files::Durability durability = Files::Durability::kStartSync);

// To another folder than the documents, where what the disk refuses is lost.
bool write(const Json& table, std::string_view fileName, Files::Folder folder);

// Nothing when there is no such file or none of its states is a table.
std::optional<Json> read(std::string_view fileName = kFileName,
                         Files::Folder folder = Files::Folder::kDocuments);

// Where there is nothing yet, copies the file with which every player begins:
//
//     ZBTableToFile::read("levels.json", Folder::kDocuments, {.fileName = "assets/levels.json"});
struct DefaultSource {
    std::string_view fileName = kFileName;
    Files::Folder directory = Files::Folder::kResources;
};
std::optional<Json> read(std::string_view fileName, Files::Folder folder, const DefaultSource& source);

// Removes a table of the documents with its older states, which `read` would find else.
void remove(std::string_view fileName = kFileName);

// A map that was saved; an empty one when there is none.
Json readMap(std::string_view fileName);

// The same care for a file that is no table, such as the database. The second answers with what the disk has
// not taken yet; null when the newest state is in the file itself.
bool writeContent(const std::string& content, std::string_view fileName,
                  Files::Durability durability = Files::Durability::kStartSync);
const std::string* unwrittenContent(std::string_view fileName);

// Tells the player, once, that something of his can't be used and where it lies; where no older state was
// left to go on with.
void showDamageDialog();

// Forgets what could not be written yet; at the end of the library, after the last try.
void stop();

}  // namespace ZBTableToFile

// While one lives, tables and the database wait; when it ends, they are written so that the next start finds
// all of the changes or none. For changes in several files that belong together, such as a price paid and a
// thing received.
class AtomicSave {
public:
    explicit AtomicSave(Files::Durability durability = Files::Durability::kStartSync);
    AtomicSave(const AtomicSave&) = delete;
    AtomicSave& operator=(const AtomicSave&) = delete;
    ~AtomicSave();

private:
    const Files::Durability durability_;
};
