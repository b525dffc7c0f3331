// Like std::weak_ptr, but for objects that aren't owned by a std::shared_ptr, such as nodes.
#pragma once

#include <memory>

// Base class of objects that a WeakRef can point to. All WeakRefs become empty when `clearWeakRefs` is
// called or the object is destroyed.
class Referable {
public:
    Referable() = default;
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;
    virtual ~Referable() { clearWeakRefs(); }

protected:
    void clearWeakRefs() {
        if (self_) *self_ = nullptr;
        self_.reset();
    }

private:
    template <class T>
    friend class WeakRef;
    std::shared_ptr<Referable*> self_;  // created with the first WeakRef
};

template <class T>
class WeakRef {
public:
    WeakRef() = default;
    WeakRef(T* object) {
        if (!object) return;
        Referable& referable = *object;
        if (!referable.self_) referable.self_ = std::make_shared<Referable*>(&referable);
        self_ = referable.self_;
    }
    WeakRef(T& object) : WeakRef(&object) {}

    T* get() const { return self_ && *self_ ? static_cast<T*>(*self_) : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    std::shared_ptr<Referable*> self_;
};
