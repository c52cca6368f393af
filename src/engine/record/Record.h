// Plain structs that know their own members. FIELDS lists them once, in order, as the last line of the struct:
//     struct Reward { std::int32_t itemId = 0; std::int64_t count = 1; FIELDS(itemId, count) };
// Json.h, Bson.h and Row.h read and write whatever is declared so, under the members' own names.
// Every member needs an initial value. A member that the list forgets is an error at the record's first use.
// One underscore at the end of a name is no part of it, for names that C++ or a function of the struct has taken.
#pragma once

#include <chrono>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/TypeName.h"

#define FIELDS(...)                                                  \
    void ListFields(::kelvrax::engine::rec::Fields& fields_) const { \
        fields_.Add(#__VA_ARGS__, {__VA_ARGS__});                    \
    }

// For a record that derives from another: the base's members come first.
#define FIELDS_AFTER(Base, ...)                                      \
    void ListFields(::kelvrax::engine::rec::Fields& fields_) const { \
        Base::ListFields(fields_);                                   \
        fields_.Add(#__VA_ARGS__, {__VA_ARGS__});                    \
    }

// Members that are neither stored nor sent.
#define NOT_FIELDS(...)                                                    \
    void ListOtherMembers(::kelvrax::engine::rec::Fields& fields_) const { \
        fields_.Omit({__VA_ARGS__});                                       \
    }

// NAMED_ENUM(League, Bronze = 1, Silver, Gold), outside of classes; values are plain numbers.
#define NAMED_ENUM(Name, ...)                        \
    enum class Name : std::int32_t { __VA_ARGS__ };  \
    constexpr std::string_view EnumeratorsOf(Name) { \
        return #__VA_ARGS__;                         \
    }

namespace kelvrax::engine::rec {

// What can't be read or written: damaged data, or data of another shape. The text names the record and its member.
class FormatError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A moment, in UTC.
using Time = std::chrono::sys_time<std::chrono::milliseconds>;

// Bytes that are no text.
class Bytes : public std::string {
public:
    using std::string::string;
    Bytes() = default;
    Bytes(std::string bytes) : std::string(std::move(bytes)) {}
};

enum class Kind : std::uint8_t {
    Bool,
    Int32,
    Int64,
    Float,
    Double,
    Text,
    Bytes,
    Time,
    Enum,
    Record,
    List,
    Map,
    Optional
};

struct Type;

struct Field {
    std::string name;
    std::size_t offset;
    const Type* type;

    const void* In(const void* record) const { return static_cast<const std::byte*>(record) + offset; }
    void* In(void* record) const { return static_cast<std::byte*>(record) + offset; }
};

struct Enumerator {
    std::string name;
    std::int32_t value;
};

struct ListOps {
    std::size_t (*size)(const void* list);
    void* (*at)(const void* list, std::size_t index);
    void (*resize)(void* list, std::size_t size);
};

struct MapOps {
    std::vector<std::pair<const void*, const void*>> (*entries)(const void* map);
    void* (*insert)(void* map, std::string_view key);  // the entry's value; null when the key can't be read
    void (*clear)(void* map);
    const Type& (*key)();
};

struct OptionalOps {
    const void* (*get)(const void* optional);  // null when empty
    void* (*make)(void* optional);
    void (*clear)(void* optional);
};

// The run-time description of a member's type.
struct Type {
    Kind kind;
    std::string name = {};
    std::size_t size = 0;
    std::vector<Field> fields = {};            // of records
    std::vector<Enumerator> enumerators = {};  // of enums
    const Type& (*element)() =
        nullptr;  // of lists, maps and optionals; asked late, so that records can hold their own kind
    const void* ops = nullptr;

    const ListOps& List() const { return *static_cast<const ListOps*>(ops); }
    const MapOps& Map() const { return *static_cast<const MapOps*>(ops); }
    const OptionalOps& Optional() const { return *static_cast<const OptionalOps*>(ops); }

    // By its exact name, else in any letter case; the search begins at a guess. Null when there is none.
    const Field* Find(std::string_view field, std::size_t guess = 0) const;
};

template <class T>
const Type& TypeOf();

// Collects a record's members while TypeOf looks at a sample of it.
class Fields {
public:
    struct Slot {
        const void* member;
        const Type& (*type)();
        template <class T>
        Slot(const T& value) : member(&value), type(&TypeOf<T>) {}
    };

    Fields(Type& type, const void* sample, std::size_t size) : type_(type), sample_(sample), listed_(size) {}
    struct Range {
        const void* begin;
        std::size_t size;
        template <class T>
        Range(const T& value) : begin(&value), size(sizeof value) {}
    };

    void Add(std::string_view names, std::initializer_list<Slot> slots);
    void Omit(std::initializer_list<Range> members);
    const std::vector<bool>& Listed() const { return listed_; }  // of each byte

private:
    std::size_t OffsetOf(const void* member) const;
    void Mark(std::size_t offset, std::size_t size);
    Type& type_;
    const void* sample_;
    std::vector<bool> listed_;
};

// Scalars as text: numbers, true and false, enumerators by name. SetText returns false when the text doesn't fit.
bool SetText(const Type& type, void* value, std::string_view text);
std::string TextOf(const Type& type, const void* value);

// Sets a member by its exact name from a text. False when there is no such member; throws when the text doesn't fit.
bool SetMember(const Type& record, void* value, std::string_view member, std::string_view text);

namespace detail {

struct RecordOps {
    std::size_t size, alignment;
    void (*construct)(void* memory);
    void (*destroy)(void* record);
    void (*describe)(const void* record, Fields& fields);
};
Type MakeRecord(std::string_view name, const RecordOps& ops);
Type MakeEnum(std::string_view name, std::string_view enumerators);
const Enumerator* FindEnumerator(const Type& type, std::string_view name);
std::string_view NameOf(const Type& type, std::int32_t value);

template <class T>
Type MakeRecord() {
    static_assert(std::is_same_v<decltype(&T::ListFields), void (T::*)(Fields&) const>,
                  "a derived record needs its own list: FIELDS_AFTER(Base, ...)");
    static_assert(!std::is_polymorphic_v<T>, "records are plain structs");
    return MakeRecord(TypeName<T>(), {sizeof(T), alignof(T), [](void* memory) { new (memory) T; },
                                      [](void* record) { static_cast<T*>(record)->~T(); },
                                      [](const void* sample, Fields& fields) {
                                          const T& record = *static_cast<const T*>(sample);
                                          record.ListFields(fields);
                                          if constexpr (requires { record.ListOtherMembers(fields); })
                                              record.ListOtherMembers(fields);
                                      }});
}

template <class T>
struct Maker {
    static Type Make() {
        if constexpr (std::is_same_v<T, bool>) {
            return {Kind::Bool, "true or false"};
        } else if constexpr (std::is_enum_v<T>) {
            static_assert(std::is_same_v<std::underlying_type_t<T>, std::int32_t>, "declare it with NAMED_ENUM");
            return MakeEnum(TypeName<T>(), EnumeratorsOf(T{}));
        } else if constexpr (std::is_integral_v<T>) {
            static_assert(std::is_signed_v<T> && sizeof(T) >= 4, "whole numbers are int32 or int64");
            return {sizeof(T) == 4 ? Kind::Int32 : Kind::Int64, "a number"};
        } else if constexpr (std::is_floating_point_v<T>) {
            static_assert(sizeof(T) <= 8);
            return {sizeof(T) == 4 ? Kind::Float : Kind::Double, "a number"};
        } else {
            return MakeRecord<T>();
        }
    }
};

template <>
struct Maker<std::string> {
    static Type Make() { return {Kind::Text, "a text"}; }
};
template <>
struct Maker<Bytes> {
    static Type Make() { return {Kind::Bytes, "bytes"}; }
};
template <>
struct Maker<Time> {
    static Type Make() { return {Kind::Time, "a time"}; }
};

template <class T>
struct Maker<std::vector<T>> {
    static_assert(!std::is_same_v<T, bool>, "a vector of bool has no elements of its own; use numbers");
    using List = std::vector<T>;
    static constexpr ListOps ops = {[](const void* list) { return static_cast<const List*>(list)->size(); },
                                    [](const void* list, std::size_t index) -> void* {
                                        return const_cast<T*>(static_cast<const List*>(list)->data() + index);
                                    },
                                    [](void* list, std::size_t size) { static_cast<List*>(list)->resize(size); }};
    static Type Make() { return {.kind = Kind::List, .name = "a list", .element = &TypeOf<T>, .ops = &ops}; }
};

template <class Map>
struct MapMaker {
    using Key = typename Map::key_type;
    static constexpr MapOps ops = {
        [](const void* map) {
            std::vector<std::pair<const void*, const void*>> entries;
            for (const auto& [key, value] : *static_cast<const Map*>(map)) entries.emplace_back(&key, &value);
            return entries;
        },
        [](void* map, std::string_view text) -> void* {
            Key key{};
            return SetText(TypeOf<Key>(), &key, text) ? &(*static_cast<Map*>(map))[std::move(key)] : nullptr;
        },
        [](void* map) { static_cast<Map*>(map)->clear(); }, &TypeOf<Key>};
    static Type Make() {
        return {.kind = Kind::Map, .name = "an object", .element = &TypeOf<typename Map::mapped_type>, .ops = &ops};
    }
};
template <class K, class V, class C>
struct Maker<std::map<K, V, C>> : MapMaker<std::map<K, V, C>> {};
template <class K, class V, class H, class E>
struct Maker<std::unordered_map<K, V, H, E>> : MapMaker<std::unordered_map<K, V, H, E>> {};

template <class T>
struct Maker<std::optional<T>> {
    using Optional = std::optional<T>;
    static constexpr OptionalOps ops = {
        [](const void* optional) -> const void* {
            const auto& value = *static_cast<const Optional*>(optional);
            return value ? &*value : nullptr;
        },
        [](void* optional) -> void* { return &static_cast<Optional*>(optional)->emplace(); },
        [](void* optional) { static_cast<Optional*>(optional)->reset(); }};
    static Type Make() {
        return {.kind = Kind::Optional, .name = "an optional value", .element = &TypeOf<T>, .ops = &ops};
    }
};

template <class T>
struct Maker<std::shared_ptr<T>> {
    using Pointer = std::shared_ptr<T>;
    static constexpr OptionalOps ops = {
        [](const void* pointer) -> const void* { return static_cast<const Pointer*>(pointer)->get(); },
        [](void* pointer) -> void* { return (*static_cast<Pointer*>(pointer) = std::make_shared<T>()).get(); },
        [](void* pointer) { static_cast<Pointer*>(pointer)->reset(); }};
    static Type Make() {
        return {.kind = Kind::Optional, .name = "an optional value", .element = &TypeOf<T>, .ops = &ops};
    }
};

}  // namespace detail

template <class T>
const Type& TypeOf() {
    static const Type type = [] {
        Type made = detail::Maker<T>::Make();
        made.size = sizeof(T);
        return made;
    }();
    return type;
}

// The same for a record whose type is known.
template <class T>
bool Set(T& record, std::string_view member, std::string_view text) {
    return SetMember(TypeOf<T>(), &record, member, text);
}

// An enumerator's name; empty for a value without one.
template <class E>
std::string_view NameOf(E value) {
    return detail::NameOf(TypeOf<E>(), static_cast<std::int32_t>(value));
}

// By its exact name, else in any letter case.
template <class E>
std::optional<E> FromName(std::string_view name) {
    const Enumerator* found = detail::FindEnumerator(TypeOf<E>(), name);
    return found ? std::optional(static_cast<E>(found->value)) : std::nullopt;
}

}  // namespace kelvrax::engine::rec

namespace kelvrax {
namespace rec = engine::rec;
}
