// What an opener hands to a form, an item or an entity: any one value, which both may keep.
// The receiver asks for the type it expects and gets none when it was handed something else.
#pragma once

#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace kelvrax::engine {

class Node;

// Base of records that come in families: whoever expects the base takes the derived ones too.
struct UserRecord {
    UserRecord() = default;
    UserRecord(const UserRecord&) = default;
    UserRecord& operator=(const UserRecord&) = default;
    virtual ~UserRecord() = default;
    virtual void ApplyTransform(Node& /*node*/) const {}  // puts a view where it shall appear, before its OnShow
};

class UserData {
public:
    UserData() = default;
    template <class T, class = std::enable_if_t<!std::is_same_v<std::decay_t<T>, UserData>>>
    UserData(T&& value) : UserData(std::make_shared<std::decay_t<T>>(std::forward<T>(value))) {}
    template <class T>
    UserData(std::shared_ptr<T> value) : type_(&typeid(T)) {
        if constexpr (std::is_base_of_v<UserRecord, T>) record_ = value.get();
        value_ = std::const_pointer_cast<std::remove_const_t<T>>(std::move(value));
        if (!value_) *this = UserData();
    }

    explicit operator bool() const { return value_ != nullptr; }
    template <class T>
    T* Get() const {
        if constexpr (std::is_base_of_v<UserRecord, T>) return dynamic_cast<T*>(record_);
        return value_ && *type_ == typeid(T) ? static_cast<T*>(value_.get()) : nullptr;
    }

    const UserRecord* Record() const { return record_; }

private:
    std::shared_ptr<void> value_;
    const std::type_info* type_ = nullptr;
    UserRecord* record_ = nullptr;
};

}  // namespace kelvrax::engine
