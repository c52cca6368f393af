/*
 * Turns names and values, or whole records, into form text and back. Writing escapes each name and
 * value before joining them; reading splits at the separators first and undoes the escapes after,
 * so an escaped & or = inside a value survives. Records go through their type description field by
 * field, scalars as plain text and the rest as JSON.
 */
#include "net/FormText.h"

#include <cctype>
#include <charconv>

#include "engine/record/Json.h"

namespace kelvrax {
namespace {

std::string Escaped(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        // The cast keeps bytes above 127 from reaching isalnum as negative numbers, which it must
        // not get. Text goes byte by byte: "ü" in UTF-8 leaves as %C3%BC.
        if (std::isalnum(static_cast<unsigned char>(c)) || c == '-' || c == '_' || c == '.' || c == '~')
            escaped += c;
        else
            escaped += fmt::format("%{:02X}", static_cast<unsigned char>(c));
    }
    return escaped;
}

std::string Plain(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char value = 0;
        const char* digits = text.data() + i + 1;
        // Both digits must exist and be hex, otherwise the % stays as it is: in "%4G" parsing
        // stops after one digit.
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, value, 16).ptr == digits + 2) {
            plain += static_cast<char>(value);
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}

bool IsScalar(rec::Kind kind) {
    // Relies on the order of Kind: whatever stands after Enum travels as JSON.
    return kind <= rec::Kind::Enum;
}

std::string Written(const rec::Type& type, const void* value) {
    if (type.kind == rec::Kind::Bool) return *static_cast<const bool*>(value) ? "True" : "False";
    return IsScalar(type.kind) ? rec::TextOf(type, value) : rec::WriteJson(type, value);
}

}  // namespace

void FormText::Add(std::string_view name, std::string_view value) {
    if (!text_.empty()) text_ += '&';
    text_ += Escaped(name) + '=' + Escaped(value);
}

void FormText::Add(const rec::Type& type, const void* record) {
    for (const rec::Field& field : type.fields) {
        const rec::Type* inner = field.type;
        const void* value = field.In(record);
        if (inner->kind == rec::Kind::Optional) {
            value = inner->Optional().get(value);
            inner = &inner->element();
        }
        if (value) Add(field.name, Written(*inner, value));
    }
}

std::map<std::string, std::string> FormText::Read(std::string_view text) {
    std::map<std::string, std::string> fields;
    while (!text.empty()) {
        const std::string_view field = text.substr(0, text.find('&'));
        const std::size_t equals = std::min(field.find('='), field.size());
        // Without "=" the whole entry is a name with an empty value; with an empty name it is
        // dropped. A repeated name keeps its last value: "a=1&&b&a=2" gives a "2" and b "".
        if (equals > 0)
            fields.insert_or_assign(Plain(field.substr(0, equals)),
                                    Plain(field.substr(std::min(equals + 1, field.size()))));
        text.remove_prefix(std::min(field.size() + 1, text.size()));
    }
    return fields;
}

void FormText::Read(std::string_view text, const rec::Type& type, void* record) {
    for (const auto& [name, value] : Read(text)) {
        const rec::Field* field = type.Find(name);
        if (!field) continue;
        const rec::Type* inner = field->type;
        void* place = field->In(record);
        if (inner->kind == rec::Kind::Optional) {
            place = inner->Optional().make(place);
            inner = &inner->element();
        }
        // Throwing ends the read halfway: fields that come earlier in the order of names are
        // already written to the record.
        if (!IsScalar(inner->kind))
            rec::ReadJson(value, *inner, place);
        else if (!rec::SetText(*inner, place, value))
            throw rec::FormatError(fmt::format("{} can't be {}", name, value));
    }
}

}  // namespace kelvrax
