// An attribute of a record and the column that keeps it; see PersistentObjects.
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

    // An enum, whose texts come in its order.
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
    // No callbacks: they only compute, and what they throw must reach the reader.
    std::function<void(const ZBDB::Row&, Record&)> read;  // of a row that has a value there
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
            return;  // an import leaves an empty text where there is no value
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
