// How a value that was stored or sent in one form becomes a member of another: "12" a number, 1 a true, null an empty
// text. Only the codecs need this.
#pragma once

#include <string>
#include <string_view>

#include "engine/record/Record.h"

namespace kelvrax::engine::rec {

// Where the reader is, for messages: "MemberInfo.Rewards[3].itemId". Lives on the reader's stack.
class Place {
public:
    explicit Place(const Type& root) : name_(root.name) {}
    Place(const Place& outer, std::string_view name);
    Place(const Place& outer, std::size_t index);
    std::string Text() const;
    [[noreturn]] void Expected(const Type& type) const;

private:
    Place(const Place* outer, std::string_view name, std::size_t index);
    const Place* outer_ = nullptr;
    std::string_view name_;
    std::size_t index_ = 0;
    int depth_ = 0;
};

// False when nothing fitting could be made of it: the member is then 0, or an enum what it was, with a warning.
// They throw when the member is a record, a list or a map.
bool Assign(const Type& type, void* value, bool given, const Place& place);
bool Assign(const Type& type, void* value, std::int64_t given, const Place& place);
bool Assign(const Type& type, void* value, double given, const Place& place);
bool Assign(const Type& type, void* value, std::string_view given, const Place& place);
void AssignNothing(const Type& type, void* value);

template <class T>
const T& As(const void* value) {
    return *static_cast<const T*>(value);
}
template <class T>
T& As(void* value) {
    return *static_cast<T*>(value);
}

}  // namespace kelvrax::engine::rec
