/*
 * Turns records into compact rows and back by walking the fields in their listed order. A row
 * holds neither names nor kinds, so ReadRow and WriteRow must treat each kind alike, and
 * reordering a record's fields changes its format. Reading goes through RowReader::Take, which
 * checks the length and shortens the rest.
 */
#include "engine/record/Row.h"

#include <fmt/core.h>

#include <bit>

#include "engine/record/Values.h"

namespace kelvrax::engine::rec {

// Fixed and WriteFixed copy a number's memory as it is, with no swapping of bytes.
static_assert(std::endian::native == std::endian::little, "rows hold fractions in this machine's order");

std::string_view RowReader::Take(std::size_t size) {
    if (size > rest_.size()) throw FormatError("the row ends too early");
    const std::string_view taken = rest_.substr(0, size);
    rest_.remove_prefix(size);
    return taken;
}

// The high bit of a byte says that another follows. AC 02 gives 0x2C + (2 << 7) = 300. 32 bits
// allow five bytes and 64 bits ten; if the last of these still asks for more, the number is
// refused.
template <class U>
U RowReader::Encoded() {
    constexpr int bits = sizeof(U) * 8;
    U value = 0;
    for (int shift = 0; shift < bits; shift += 7) {
        const auto byte = static_cast<std::uint8_t>(Take(1)[0]);
        value |= static_cast<U>(byte & 0x7F) << shift;
        if (!(byte & 0x80)) return value;
    }
    throw FormatError("7 bit encoded int is invalid.");
}
// Int32 and Int64 are inline in the header, but the body is only here; other sources link to these
// two.
template std::uint32_t RowReader::Encoded();
template std::uint64_t RowReader::Encoded();

std::string_view RowReader::Bytes() {
    const std::int32_t size = Int32();
    // FF FF FF FF 0F reads as -1, which would turn into a huge size in Take.
    if (size < 0) throw FormatError(fmt::format("a text of {} bytes", size));
    return Take(size);
}

void ReadRow(std::string_view row, const Type& record, void* value) {
    RowReader reader(row);
    for (const Field& field : record.fields) {
        void* member = field.In(value);
        switch (field.type->kind) {
            case Kind::Int32:
                As<std::int32_t>(member) = reader.Int32();
                break;
            case Kind::Int64:
                As<std::int64_t>(member) = reader.Int64();
                break;
            case Kind::Text:
                As<std::string>(member) = reader.Bytes();
                break;
            case Kind::Bytes:
                // The assignment of Bytes hides the one std::string has for views, hence assign.
                As<Bytes>(member).assign(reader.Bytes());
                break;
            case Kind::Float:
                As<float>(member) = reader.Fixed<float>();
                break;
            case Kind::Double:
                As<double>(member) = reader.Fixed<double>();
                break;
            case Kind::Bool:
                // Read as a char, since copying a byte other than 0 or 1 into a bool would be
                // undefined.
                As<bool>(member) = reader.Fixed<char>() != 0;
                break;
            default:
                throw std::logic_error(
                    fmt::format("{}.{}: rows can't hold {}", record.name, field.name, field.type->name));
        }
    }
}

void WriteEncoded(std::int64_t number, Kind kind, std::string& out) {
    // An Int32 is cut to 32 bits first: -1 then takes five bytes. Widened to 64 bits it would take
    // ten, and RowReader::Int32 would refuse it.
    auto rest = kind == Kind::Int32 ? static_cast<std::uint32_t>(number) : static_cast<std::uint64_t>(number);
    for (; rest >= 0x80; rest >>= 7) out += static_cast<char>(rest | 0x80);
    out += static_cast<char>(rest);
}

namespace {

void WriteBytes(std::string_view bytes, std::string& out) {
    WriteEncoded(static_cast<std::int64_t>(bytes.size()), Kind::Int32, out);
    out += bytes;
}

// T only sets how many bytes are copied, so it must be the member's own type.
template <class T>
void WriteFixed(const void* member, std::string& out) {
    out.append(static_cast<const char*>(member), sizeof(T));
}

}  // namespace

// Appends to out without clearing it; if a field's kind is refused, the members before it are
// already there. An int32 of 300 and an int64 of 1 give AC 02 01.
void WriteRow(const Type& record, const void* value, std::string& out) {
    for (const Field& field : record.fields) {
        const void* member = field.In(value);
        switch (field.type->kind) {
            case Kind::Int32:
                WriteEncoded(As<std::int32_t>(member), Kind::Int32, out);
                break;
            case Kind::Int64:
                WriteEncoded(As<std::int64_t>(member), Kind::Int64, out);
                break;
            case Kind::Text:
                WriteBytes(As<std::string>(member), out);
                break;
            case Kind::Bytes:
                WriteBytes(As<Bytes>(member), out);
                break;
            case Kind::Float:
                WriteFixed<float>(member, out);
                break;
            case Kind::Double:
                WriteFixed<double>(member, out);
                break;
            case Kind::Bool:
                WriteFixed<bool>(member, out);
                break;
            default:
                throw std::logic_error(
                    fmt::format("{}.{}: rows can't hold {}", record.name, field.name, field.type->name));
        }
    }
}

}  // namespace kelvrax::engine::rec
