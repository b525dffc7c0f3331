// Weak references to objects that are owned elsewhere.
#pragma once

#include <memory>

// Base class of objects that a Ref can point to. All refs become empty when `forget` is called or the object
// is destroyed.
class Referable {
public:
    Referable() = default;
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;
    virtual ~Referable() { forget(); }

protected:
    void forget() {
        if (self_) *self_ = nullptr;
        self_.reset();
    }

private:
    template <class T>
    friend class Ref;
    std::shared_ptr<Referable*> self_;  // created with the first Ref
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(T* object) {
        if (!object) return;
        Referable& referable = *object;
        if (!referable.self_) referable.self_ = std::make_shared<Referable*>(&referable);
        self_ = referable.self_;
    }
    Ref(T& object) : Ref(&object) {}

    T* get() const { return self_ && *self_ ? static_cast<T*>(*self_) : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    std::shared_ptr<Referable*> self_;
};
