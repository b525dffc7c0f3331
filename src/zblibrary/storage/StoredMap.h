// A map that lives in memory and, whole, in one file of the documents folder.
#pragma once

#include <string>

#include "platform/Application.h"
#include "platform/Files.h"
#include "platform/Json.h"
#include "platform/WeakRef.h"

enum class Saving {
    kNow,
    kLater,  // with the next change that is saved, or when the program is suspended or ends
};

class StoredMap : public Referable {
public:
    // Reads the file.
    explicit StoredMap(std::string fileName);

    Json values;

    void save(Saving saving = Saving::kNow);

    // Before every save; for records that their owners change in place.
    Listeners<> willSave;

private:
    void write(Files::Durability durability);

    std::string fileName_;
    bool isWriting_ = false;
    Subscription suspend_;
    Subscription exit_;
};
