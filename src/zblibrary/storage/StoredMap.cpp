#include "zblibrary/storage/StoredMap.h"

#include <utility>

#include "zblibrary/storage/ZBTableToFile.h"

StoredMap::StoredMap(std::string fileName)
    : values(ZBTableToFile::readMap(fileName)), fileName_(std::move(fileName)) {
    const auto saveWithFsync = [this] { write(Files::Durability::kFsync); };
    suspend_ = Application::on(Application::Event::kSuspend, saveWithFsync);
    exit_ = Application::on(Application::Event::kExit, saveWithFsync);
}

void StoredMap::save(Saving saving) {
    if (saving == Saving::kNow) write(Files::Durability::kStartSync);
}

void StoredMap::write(Files::Durability durability) {
    // If a listener of `onSaving` saves the map again, return: the outer call writes the listener's change.
    if (std::exchange(isWriting_, true)) return;
    const WeakRef<StoredMap> self(this);
    onSaving.emit();
    if (!self) return;  // a listener has destroyed this object
    isWriting_ = false;
    ZBTableToFile::write(values, fileName_, durability);
}
