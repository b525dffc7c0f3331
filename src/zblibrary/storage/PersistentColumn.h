// Maps a member of a struct to a database column; see PersistentObjects.
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <any>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/Checked.h"
#include "zblibrary/storage/ZBDB.h"

template <class Record>
struct PersistentColumn {
    template <class Attribute, class Owner>
    PersistentColumn(ZBDB::Sql column, Attribute Owner::*member)
        : name(column.text()),
          attribute(static_cast<Attribute Record::*>(member)),
          read([member, name = name](const ZBDB::Row& row, Record& record) {
              readInto(record.*member, row, name);
          }),
          value([member](const Record& record) { return valueOf(record.*member); }) {}

    // For enums that are stored as texts: `texts[0]` is the text for the enum value 0, and so on.
    template <class Enum, class Owner>
    PersistentColumn(ZBDB::Sql column, Enum Owner::*member, const std::vector<std::string_view>& texts)
        : name(column.text()),
          attribute(static_cast<Enum Record::*>(member)),
          read([member, texts, name = name](const ZBDB::Row& row, Record& record) {
              const std::string text = row.text(name);
              const auto found = std::ranges::find(texts, text);
              if (found == texts.end()) throw std::runtime_error(fmt::format("unknown {} {}", name, text));
              record.*member = static_cast<Enum>(found - texts.begin());
          }),
          value([member, texts, name = name](const Record& record) {
              return checkedAt(texts, static_cast<int>(record.*member), 0, name);
          }) {}

    const char* name;
    std::any attribute;
    // `read` isn't a Callback: a void Callback catches exceptions, and the caller needs them.
    std::function<void(const ZBDB::Row&, Record&)> read;  // not called if the column is missing or NULL
    std::function<ZBDB::Value(const Record&)> value;

    template <class Attribute, class Owner>
    bool isFor(Attribute Owner::*member) const {
        const auto* own = std::any_cast<Attribute Record::*>(&attribute);
        return own && *own == member;
    }

    template <class Attribute>
    static void readInto(Attribute& attribute, const ZBDB::Row& row, const char* name) {
        constexpr bool isText =
            std::is_same_v<Attribute, std::string> || std::is_same_v<Attribute, std::optional<std::string>>;
        if constexpr (isText) {
            attribute = row.text(name);
        } else if constexpr (std::is_same_v<Attribute, bool>) {
            attribute = row.flag(name);
        } else if (row.isEmpty(name)) {
            return;  // an empty text counts as NULL: keep the default
        } else if constexpr (std::is_same_v<Attribute, int>) {
            attribute = row.integer(name);
        } else if constexpr (std::is_floating_point_v<Attribute>) {
            attribute = static_cast<Attribute>(row.number(name));
        } else if constexpr (requires { attribute.has_value(); }) {
            attribute.reset();
            const auto json = parseJson(row.text(name));
            if (!json || !json->is_null()) readInto(attribute.emplace(), row, name);
        } else {
            const Json json = row.json(name);
            attribute = json.is_null() ? Attribute{} : json.get<Attribute>();
        }
    }

private:
    template <class Attribute>
    static ZBDB::Value valueOf(const Attribute& attribute) {
        if constexpr (requires { attribute.has_value(); })
            return attribute ? valueOf(*attribute) : ZBDB::Value(std::nullopt);
        else if constexpr (std::is_floating_point_v<Attribute>)
            return double{attribute};
        else if constexpr (std::is_convertible_v<const Attribute&, ZBDB::Value>)
            return attribute;
        else
            return Json(attribute);
    }
};
