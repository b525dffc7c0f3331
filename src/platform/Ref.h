// Weak handles to objects that somebody else owns.
#pragma once

#include <memory>

// Something that others may refer to with a Ref. Its refs are empty from the moment it is `forgotten`, at the
// latest when it is destroyed.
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
    std::shared_ptr<Referable*> self_;  // made with the first Ref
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
