// A map whose values can be computed when they are first read.
//
//     ZBLazyTable<int, Level> levels;
//     levels.set(7, [] { return readLevel(7); });
//     levels.get(7);
#pragma once

#include <map>
#include <optional>
#include <utility>
#include <variant>
#include <vector>

#include "platform/Callback.h"
#include "platform/WeakRef.h"

template <class Key, class Value>
class ZBLazyTable : public Referable {
public:
    using Thunk = Callback<Value()>;

    void set(const Key& key, Value value) { entries_.insert_or_assign(key, std::move(value)); }
    void set(const Key& key, Thunk thunk) { entries_.insert_or_assign(key, std::move(thunk)); }
    void remove(const Key& key) { entries_.erase(key); }

    const Value* get(const Key& key) {
        const auto found = entries_.find(key);
        if (found == entries_.end()) return nullptr;
        if (const auto* thunk = std::get_if<Thunk>(&found->second)) {
            const WeakRef<ZBLazyTable> self(this);
            Value value = (*thunk)();  // may change or destroy the table
            if (!self) return nullptr;
            set(key, std::move(value));
            return get(key);
        }
        return &std::get<Value>(found->second);
    }

    // Returns the highest key, or 0 if there is no key above 0. If the keys are 1, 2, 3 and so on, this is
    // the number of entries.
    Key len() const { return entries_.empty() ? Key{} : std::max(entries_.rbegin()->first, Key{}); }

    // Returns all current entries, and computes missing values. Entries with known values come first.
    std::vector<std::pair<Key, Value>> pairs() {
        std::vector<Key> known, deferred;
        for (const auto& [key, value] : entries_)
            (std::holds_alternative<Value>(value) ? known : deferred).push_back(key);
        known.insert(known.end(), deferred.begin(), deferred.end());
        std::vector<std::pair<Key, Value>> all;
        const WeakRef<ZBLazyTable> self(this);
        for (const Key& key : known) {
            if (const Value* value = get(key)) all.emplace_back(key, *value);
            if (!self) break;  // destroyed by a function that computed a value
        }
        return all;
    }

private:
    std::map<Key, std::variant<Value, Thunk>> entries_;
};
