// A JSON map in memory that is saved as a file in the documents folder.
#pragma once

#include <string>

#include "platform/Application.h"
#include "platform/Files.h"
#include "platform/Json.h"
#include "platform/WeakRef.h"

enum class Saving {
    kNow,
    kLater,  // saved with the next `kNow`, or when the game is suspended or exits
};

class StoredMap : public Referable {
public:
    // Reads the saved map. Starts empty if there is none.
    explicit StoredMap(std::string fileName);

    Json values;

    void save(Saving saving = Saving::kNow);

    // Called before the file is written, so that listeners can copy their current data to `values`.
    Listeners<> onSaving;

private:
    void write(Files::Durability durability);

    std::string fileName_;
    bool isWriting_ = false;
    Subscription suspend_;
    Subscription exit_;
};
