/*
 * Builds the run-time descriptions of structs and enums, and finds their members and enumerators
 * by name. MakeRecord constructs two samples of a struct, has the struct report its members'
 * addresses to a Fields object, which turns them into offsets, and then compares the listed bytes
 * with those the initial values wrote. Mistakes found in a declaration throw a std::logic_error, a
 * text that doesn't fit a member a FormatError.
 */
#include "engine/record/Record.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>

#include "engine/base/TextParts.h"

namespace kelvrax::engine::rec {
namespace {

// "a, b, c" in parts, as the compiler hands over a macro's arguments.
std::vector<std::string_view> Parts(std::string_view list) {
    std::vector<std::string_view> parts;
    while (!Trimmed(list).empty()) {
        // Without a comma find gives npos; cut to the size, the last part runs to the end of the
        // list.
        const auto comma = std::min(list.find(','), list.size());
        parts.push_back(Trimmed(list.substr(0, comma)));
        list.remove_prefix(std::min(comma + 1, list.size()));
    }
    return parts;
}

std::string_view WithoutNamespace(std::string_view name) {
    const auto colon = name.rfind(':');
    return colon == name.npos ? name : name.substr(colon + 1);
}

// Relies on the order of Kind: Bool and the numbers stand before Text. Other kinds may leave bytes
// of their own unwritten, as an empty optional does, so CheckMembers can't test them bytewise.
bool IsPlain(Kind kind) {
    return kind < Kind::Text || kind == Kind::Time || kind == Kind::Enum;
}

// Two records made on different ground: a byte that is equal in both was written by an initial value.
class Samples {
public:
    explicit Samples(const detail::RecordOps& ops) : ops_(ops) {
        for (int i = 0; i < 2; ++i) {
            // The spare bytes give std::align room to reach an aligned address. A byte that the
            // constructor leaves alone stays 0xAA in one sample and 0x55 in the other.
            memory_[i].resize(ops.size + ops.alignment, i ? std::byte{0x55} : std::byte{0xAA});
            void* at = memory_[i].data();
            std::size_t space = memory_[i].size();
            records_[i] = static_cast<std::byte*>(std::align(ops.alignment, ops.size, at, space));
            ops.construct(records_[i]);
        }
    }
    ~Samples() {
        for (std::byte* record : records_) ops_.destroy(record);
    }
    Samples(const Samples&) = delete;
    Samples& operator=(const Samples&) = delete;

    const std::byte* First() const { return records_[0]; }
    bool Written(std::size_t offset) const { return records_[0][offset] == records_[1][offset]; }

private:
    const detail::RecordOps& ops_;
    std::vector<std::byte> memory_[2];
    std::byte* records_[2];
};

void CheckMembers(const Type& type, const Samples& samples, const std::vector<bool>& listed) {
    for (const Field& field : type.fields) {
        if (!IsPlain(field.type->kind)) continue;
        for (std::size_t i = 0; i < field.type->size; ++i) {
            if (!samples.Written(field.offset + i)) {
                throw std::logic_error(fmt::format("{}.{} has no initial value", type.name, field.name));
            }
        }
    }
    // The reverse check: a byte written but not listed belongs to a forgotten member. With an
    // int32 at 0 and an int64 at 8, bytes 4 to 7 are padding, keep their different fill and are
    // passed over.
    for (std::size_t i = 0; i < listed.size(); ++i) {
        if (listed[i] || !samples.Written(i)) continue;
        std::string_view previous = "the beginning";
        for (const Field& field : type.fields) {
            if (field.offset < i) previous = field.name;
        }
        throw std::logic_error(
            fmt::format("{} has a member after {} that its list of fields lacks", type.name, previous));
    }
}

}  // namespace

// Exact names get a full pass first, so with members id and ID a search for ID doesn't stop at id.
// A wrong guess only costs the search from the start.
const Field* Type::Find(std::string_view field, std::size_t guess) const {
    if (guess < fields.size() && fields[guess].name == field) return &fields[guess];
    for (const Field& candidate : fields) {
        if (candidate.name == field) return &candidate;
    }
    for (const Field& candidate : fields) {
        if (SameLetters(candidate.name, field)) return &candidate;
    }
    return nullptr;
}

void Fields::Add(std::string_view names, std::initializer_list<Slot> slots) {
    const std::vector<std::string_view> parts = Parts(names);
    if (parts.size() != slots.size())
        throw std::logic_error(fmt::format("{} lists something that is no member: {}", type_.name, names));
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const Slot& slot = slots.begin()[i];
        const std::size_t offset = OffsetOf(slot.member);
        // An address before the sample wraps to a huge offset, so one comparison catches both
        // sides, as for a static member or a temporary.
        if (offset >= listed_.size()) throw std::logic_error(fmt::format("{}.{} is no member", type_.name, parts[i]));
        for (const Field& other : type_.fields) {
            if (other.offset == offset)
                throw std::logic_error(fmt::format("{}.{} is listed twice", type_.name, parts[i]));
        }
        // ends_with counts as 1 or 0, so class_ becomes class and x__ becomes x_.
        const std::string_view name = parts[i].substr(0, parts[i].size() - parts[i].ends_with('_'));
        type_.fields.push_back({std::string(name), offset, &slot.type()});
        Mark(offset, type_.fields.back().type->size);
    }
}

// Marks the bytes without adding a field: CheckMembers is satisfied, and whatever walks the fields
// passes these members by.
void Fields::Omit(std::initializer_list<Range> members) {
    for (const Range& member : members) Mark(OffsetOf(member.begin), member.size);
}

std::size_t Fields::OffsetOf(const void* member) const {
    return static_cast<const std::byte*>(member) - static_cast<const std::byte*>(sample_);
}

void Fields::Mark(std::size_t offset, std::size_t size) {
    std::fill_n(listed_.begin() + offset, size, true);
}

bool SetMember(const Type& type, void* record, std::string_view name, std::string_view text) {
    const auto field =
        std::find_if(type.fields.begin(), type.fields.end(), [&](const Field& f) { return f.name == name; });
    if (field == type.fields.end()) return false;
    if (SetText(*field->type, field->In(record), text)) return true;
    throw FormatError(fmt::format("{}.{} can't be '{}'", type.name, name, text));
}

namespace detail {

Type MakeRecord(std::string_view name, const RecordOps& ops) {
    Type type{Kind::Record, std::string(WithoutNamespace(name))};
    // The samples must outlive their use through fields, which keeps the first one's address;
    // describe has to run on that same sample for the offsets to hold. The type's size is still 0
    // here, TypeOf sets it afterwards.
    const Samples samples(ops);
    Fields fields(type, samples.First(), ops.size);
    ops.describe(samples.First(), fields);
    CheckMembers(type, samples, fields.Listed());
    return type;
}

Type MakeEnum(std::string_view name, std::string_view enumerators) {
    Type type{Kind::Enum, std::string(WithoutNamespace(name))};
    // Counts as C++ does: Bronze = 1, Silver, Gold gives 1, 2 and 3.
    std::int32_t next = 0;
    for (std::string_view part : Parts(enumerators)) {
        const auto equals = part.find('=');
        if (equals != part.npos) {
            const std::string_view number = Trimmed(part.substr(equals + 1));
            const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), next);
            // from_chars stops where the decimal number ends, so 1 << 3 or 0x10 leaves a rest and
            // is refused, while -1 passes.
            if (error != std::errc() || end != number.data() + number.size()) {
                throw std::logic_error(fmt::format("{}: the value of '{}' must be a plain number", type.name, part));
            }
        }
        type.enumerators.push_back({std::string(Trimmed(part.substr(0, equals))), next++});
    }
    return type;
}

const Enumerator* FindEnumerator(const Type& type, std::string_view name) {
    for (const Enumerator& enumerator : type.enumerators) {
        if (enumerator.name == name) return &enumerator;
    }
    for (const Enumerator& enumerator : type.enumerators) {
        if (SameLetters(enumerator.name, name)) return &enumerator;
    }
    return nullptr;
}

// Where enumerators share a value, the first declared gives the name.
std::string_view NameOf(const Type& type, std::int32_t value) {
    for (const Enumerator& enumerator : type.enumerators) {
        if (enumerator.value == value) return enumerator.name;
    }
    return "";
}

}  // namespace detail
}  // namespace kelvrax::engine::rec
