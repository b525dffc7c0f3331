// A pool of unused objects that are expensive to create, such as the tiles of a map. The pool only stores
// pointers, so the objects need another owner.
//
//     std::map<BlockType, ZBCache<Picture>> tiles;  // one pool for each kind
#pragma once

#include <cstddef>
#include <deque>
#include <unordered_set>
#include <utility>

template <class T>
class ZBCache {
public:
    explicit ZBCache(size_t size = 10) : size_(size) {}

    bool addObjectToCache(T& object) {
        if (pooled_.contains(&object)) return true;
        if (pooled_.size() >= size_) return false;
        pooled_.insert(&object);
        byAge_.push_back(&object);
        return true;
    }

    // Removes the object that was added first and returns it; null if the pool is empty.
    T* getObjectFromCache() {
        if (byAge_.empty()) return nullptr;
        T* oldest = byAge_.front();
        byAge_.pop_front();
        pooled_.erase(oldest);
        return oldest;
    }

    // Empties the pool and calls `callback` for each object, the oldest first.
    template <class Callback>
    void cleanupCache(Callback&& callback) {
        const auto leaving = std::exchange(*this, ZBCache(size_)).byAge_;
        for (T* object : leaving) callback(*object);
        *this = ZBCache(size_);  // drops objects that the callback has added again
    }

private:
    size_t size_;
    std::deque<T*> byAge_;
    std::unordered_set<T*> pooled_;
};
