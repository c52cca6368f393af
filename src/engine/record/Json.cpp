/*
 * Turns JSON text into a value and back, guided by its Type. ReadJson has the whole text parsed
 * into a rapidjson document first; Read then walks it, enters records, lists and maps by their
 * kind, and hands most scalars to Assign. Write goes through the same kinds and appends to one
 * string. Strings are viewed and not copied, so a document has to outlive the reading from it.
 * Text that is no JSON throws a FormatError with the byte at which parsing stopped.
 */
#include "engine/record/Json.h"

#include <fmt/core.h>
#include <rapidjson/document.h>
#include <rapidjson/error/en.h>

#include <charconv>
#include <cmath>

#include "engine/record/Values.h"

namespace kelvrax::engine::rec {
namespace {

using Json = rapidjson::Value;

std::string_view TextOf(const Json& json) {
    return {json.GetString(), json.GetStringLength()};
}

bool Read(const Json& json, const Type& type, void* value, const Place& place);

rapidjson::Document Parse(std::string_view json, const Type& type) {
    rapidjson::Document document;
    // Iterative, so that a text of a million brackets can't exhaust the stack.
    document.Parse<rapidjson::kParseFullPrecisionFlag | rapidjson::kParseIterativeFlag>(json.data(), json.size());
    if (document.HasParseError()) {
        throw FormatError(fmt::format("{}: no JSON at byte {}: {}", type.name, document.GetErrorOffset(),
                                      rapidjson::GetParseError_En(document.GetParseError())));
    }
    return document;
}

// Records and lists may also come as a text that holds them.
void ReadRecord(const Json& json, const Type& type, void* record, const Place& place) {
    if (json.IsString()) {
        const rapidjson::Document inner = Parse(TextOf(json), type);
        // One layer only: the text {"a":1} is read as a record, but a text within that text fails,
        // as does one that holds a list, since json itself is still a string below.
        if (inner.IsObject()) return ReadRecord(inner, type, record, place);
    }
    if (!json.IsObject()) place.Expected(type);
    // Find starts behind the last match, as WriteRecord keeps the fields' order. Unknown names are
    // skipped, and fields that aren't named keep their value.
    std::size_t next = 0;
    for (const auto& member : json.GetObject()) {
        const Field* field = type.Find(TextOf(member.name), next);
        if (!field) continue;
        next = field - type.fields.data() + 1;
        Read(member.value, *field->type, field->In(record), Place(place, field->name));
    }
}

void ReadList(const Json& json, const Type& type, void* list, const Place& place) {
    if (json.IsString()) {
        const rapidjson::Document inner = Parse(TextOf(json), type);
        if (inner.IsArray()) return ReadList(inner, type, list, place);
    }
    if (!json.IsArray()) place.Expected(type);
    const ListOps& ops = type.List();
    ops.resize(list, 0);
    ops.resize(list, json.Size());
    for (rapidjson::SizeType i = 0; i < json.Size(); ++i)
        Read(json[i], type.element(), ops.at(list, i), Place(place, i));
}

void ReadMap(const Json& json, const Type& type, void* map, const Place& place) {
    if (!json.IsObject()) place.Expected(type);
    type.Map().clear(map);
    for (const auto& member : json.GetObject()) {
        const Place inner(place, TextOf(member.name));
        void* value = type.Map().insert(map, TextOf(member.name));
        if (!value) inner.Expected(type.Map().key());
        Read(member.value, type.element(), value, inner);
    }
}

// Bytes also come as a list of numbers.
void ReadBytes(const Json& json, Bytes& bytes, const Place& place) {
    bytes.clear();
    for (const Json& item : json.GetArray()) {
        // Both ways to count a byte are taken: -1 and 255 give the same one. 256, 1.5 or a text is
        // an error.
        if (!item.IsInt() || item.GetInt() < -128 || item.GetInt() > 255) place.Expected(TypeOf<Bytes>());
        bytes.push_back(static_cast<char>(item.GetInt()));
    }
}

// False when a scalar could not be used.
bool Read(const Json& json, const Type& type, void* value, const Place& place) {
    // Before the kinds, since ReadRecord and its like would reject null, which Write puts out for
    // empty optionals and for numbers that aren't finite.
    if (json.IsNull()) return AssignNothing(type, value), false;
    switch (type.kind) {
        case Kind::Record:
            return ReadRecord(json, type, value, place), true;
        case Kind::List:
            return ReadList(json, type, value, place), true;
        case Kind::Map:
            return ReadMap(json, type, value, place), true;
        case Kind::Optional:
            if (Read(json, type.element(), type.Optional().make(value), place)) return true;
            type.Optional().clear(value);
            return false;
        case Kind::Bytes:
            if (json.IsArray()) return ReadBytes(json, As<Bytes>(value), place), true;
            break;
        default:
            break;
    }
    if (json.IsBool()) return Assign(type, value, json.GetBool(), place);
    // Asked before IsNumber, so that whole numbers stay exact: 9007199254740993 would become
    // 9007199254740992 as a double. What exceeds 64 signed bits goes on as a double.
    if (json.IsInt64()) return Assign(type, value, std::int64_t{json.GetInt64()}, place);
    if (json.IsNumber()) return Assign(type, value, json.GetDouble(), place);
    if (json.IsString()) return Assign(type, value, TextOf(json), place);
    // Only objects and arrays are left here. The test rests on the order of Kind: what stands
    // between Int32 and Double counts as a number.
    const bool isNumber = type.kind >= Kind::Int32 && type.kind <= Kind::Double;
    if (isNumber) return AssignNothing(type, value), false;  // numbers never spoil the rest of a record
    place.Expected(type);
}

void WriteText(std::string_view text, std::string& out) {
    out += '"';
    for (const char c : text) {
        switch (c) {
            case '"':
                out += "\\\"";
                break;
            case '\\':
                out += "\\\\";
                break;
            case '\n':
                out += "\\n";
                break;
            case '\r':
                out += "\\r";
                break;
            case '\t':
                out += "\\t";
                break;
            default:
                if (static_cast<unsigned char>(c) < 0x20) {
                    out += fmt::format("\\u{:04x}", static_cast<int>(c));
                } else {
                    out += c;
                }
        }
    }
    out += '"';
}

template <class N>
void WriteNumber(N number, std::string& out) {
    char buffer[32];
    const char* end = std::to_chars(buffer, buffer + sizeof buffer, number).ptr;
    const std::string_view text(buffer, end - buffer);
    if constexpr (std::is_floating_point_v<N>) {
        if (!std::isfinite(number)) {
            out += "null";  // JSON has no word for it
            return;
        }
        out += text;
        // Keeps a whole number recognisable as a float: 3 becomes 3.0, while 1e+20 stays. Read
        // then takes it as a double.
        if (text.find_first_of(".e") == text.npos) out += ".0";
    } else {
        out += text;
    }
}

void Write(const Type& type, const void* value, std::string& out);

void WriteRecord(const Type& type, const void* record, std::string& out) {
    // Opens the record before the first field and separates the others, so a record without fields
    // never gets its brace here and needs both at the end.
    char separator = '{';
    for (const Field& field : type.fields) {
        out += separator;
        out += '"';
        // Goes out unescaped, so field names must hold no quote, backslash or control character.
        out += field.name;
        out += "\":";
        Write(*field.type, field.In(record), out);
        separator = ',';
    }
    out += type.fields.empty() ? "{}" : "}";
}

void WriteList(const Type& type, const void* list, std::string& out) {
    const ListOps& ops = type.List();
    out += '[';
    for (std::size_t i = 0, size = ops.size(list); i < size; ++i) {
        if (i) out += ',';
        Write(type.element(), ops.at(list, i), out);
    }
    out += ']';
}

void WriteMap(const Type& type, const void* map, std::string& out) {
    out += '{';
    for (const auto& [key, value] : type.Map().entries(map)) {
        // Only the first entry finds an opening brace at the end, since no written value ends in
        // one.
        if (out.back() != '{') out += ',';
        WriteText(TextOf(type.Map().key(), key), out);
        out += ':';
        Write(type.element(), value, out);
    }
    out += '}';
}

void Write(const Type& type, const void* value, std::string& out) {
    switch (type.kind) {
        case Kind::Bool:
            out += As<bool>(value) ? "true" : "false";
            return;
        case Kind::Int32:
        case Kind::Enum:
            // Enumerators go out by number here, other than in BSON, and have to be stored in 32
            // bits.
            WriteNumber(As<std::int32_t>(value), out);
            return;
        case Kind::Int64:
            WriteNumber(As<std::int64_t>(value), out);
            return;
        case Kind::Float:
            WriteNumber(As<float>(value), out);
            return;
        case Kind::Double:
            WriteNumber(As<double>(value), out);
            return;
        case Kind::Text:
            WriteText(As<std::string>(value), out);
            return;
        case Kind::Bytes:
        case Kind::Time:
            // JSON has no type for these, so they travel as text, which Read hands to Assign on
            // the way back.
            WriteText(TextOf(type, value), out);
            return;
        case Kind::Record:
            WriteRecord(type, value, out);
            return;
        case Kind::List:
            WriteList(type, value, out);
            return;
        case Kind::Map:
            WriteMap(type, value, out);
            return;
        case Kind::Optional: {
            const void* inner = type.Optional().get(value);
            if (inner) {
                Write(type.element(), inner, out);
            } else {
                out += "null";
            }
        }
    }
}

}  // namespace

void ReadJson(std::string_view json, const Type& type, void* value) {
    // The parsed document is a temporary that lives until Read returns, which the views into it
    // need. A list or a map may stand at the top as well as a record.
    Read(Parse(json, type), type, value, Place(type));
}

std::string WriteJson(const Type& type, const void* value) {
    std::string out;
    Write(type, value, out);
    return out;
}

}  // namespace kelvrax::engine::rec
