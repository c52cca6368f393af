// Weak handles. Whoever doesn't own an object keeps a Ref to it; it reads as empty once the object is destroyed.
// Main thread only: a handle is not a lock.
#pragma once

#include <memory>
#include <type_traits>

namespace kelvrax::engine {

// Base of everything that a Ref can point to.
class Trackable {
public:
    Trackable() = default;
    Trackable(const Trackable&) {}  // handles follow the object, not its copies
    Trackable& operator=(const Trackable&) { return *this; }
    virtual ~Trackable() { ForgetRefs(); }

protected:
    // Empties all handles now; for objects that are closed before they are destroyed.
    void ForgetRefs() {
        if (alive_) *alive_ = false;
        alive_.reset();
    }

private:
    template <class T>
    friend class Ref;
    const std::shared_ptr<bool>& Alive() const {
        if (!alive_) alive_ = std::make_shared<bool>(true);
        return alive_;
    }
    mutable std::shared_ptr<bool> alive_;
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : target_(target), alive_(target ? target->Trackable::Alive() : nullptr) {}
    Ref(T& target) : Ref(&target) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const { return alive_ && *alive_ ? target_ : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    void Reset() { *this = Ref(); }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }

private:
    T* target_ = nullptr;
    std::shared_ptr<bool> alive_;
};

}  // namespace kelvrax::engine
