/*
 * Reads BSON into a value and writes it back, guided by its Type at run time. Read looks at the
 * kind: records, lists and maps are entered through Inside and call Read for their entries, while
 * most scalars go to Assign along with the declared type. Write mirrors this and appends straight
 * into one growing document. Place carries the path to the current entry for error messages. When
 * reading ends in an error, the value may already be partly filled.
 */
#include "engine/record/Bson.h"

#include <bson/bson.h>
#include <fmt/core.h>

#include <charconv>

#include "engine/record/Values.h"

namespace kelvrax::engine::rec {
namespace {

// A view of the document's own bytes, valid only as long as they are.
std::string_view KeyOf(const bson_iter_t& at) {
    return {bson_iter_key(&at), bson_iter_key_len(&at)};
}

// Calls back for each entry; a list's, a map's or a record's.
template <class Visit>
void Each(const bson_iter_t& entries, const Place& place, Visit visit) {
    // A copy, so that the caller's iterator stays at the start and the entries can be walked
    // again, as ReadList does.
    bson_iter_t entry = entries;
    while (bson_iter_next(&entry)) visit(entry);
    // The iterator stops alike at the end and at damage; only err_off tells them apart. Entries
    // before the damage have been visited by then.
    if (entry.err_off) throw FormatError(place.Text() + ": damaged document");
}

bson_iter_t Inside(const bson_iter_t& at, const Type& type, const Place& place) {
    bson_iter_t inner;
    const bool fits = type.kind == Kind::List ? BSON_ITER_HOLDS_ARRAY(&at) : BSON_ITER_HOLDS_DOCUMENT(&at);
    // The code behind Expected counts on it not returning: here inner would be unset.
    if (!fits || !bson_iter_recurse(&at, &inner)) place.Expected(type);
    return inner;
}

bool Read(const bson_iter_t& at, const Type& type, void* value, const Place& place);

void ReadRecord(const bson_iter_t& entries, const Type& type, void* record, const Place& place) {
    // Where to look first: WriteRecord keeps the fields' order, so after the field at 2 its next
    // entry is the one at 3. Keys that are no field are skipped, and fields without an entry keep
    // their value.
    std::size_t next = 0;
    Each(entries, place, [&](const bson_iter_t& entry) {
        const Field* field = type.Find(KeyOf(entry), next);
        if (!field) return;
        next = field - type.fields.data() + 1;
        Read(entry, *field->type, field->In(record), Place(place, field->name));
    });
}

void ReadList(const bson_iter_t& entries, const Type& type, void* list, const Place& place) {
    const ListOps& ops = type.List();
    std::size_t size = 0;
    // An array doesn't say how many entries it has, so they are counted in a first pass.
    Each(entries, place, [&](const bson_iter_t&) { ++size; });
    // Down to nothing first, so that no element keeps something of its old content.
    ops.resize(list, 0);
    ops.resize(list, size);
    std::size_t i = 0;
    Each(entries, place, [&](const bson_iter_t& entry) {
        Read(entry, type.element(), ops.at(list, i), Place(place, i));
        ++i;
    });
}

void ReadMap(const bson_iter_t& entries, const Type& type, void* map, const Place& place) {
    type.Map().clear(map);
    Each(entries, place, [&](const bson_iter_t& entry) {
        const Place inner(place, KeyOf(entry));
        void* value = type.Map().insert(map, KeyOf(entry));
        if (!value) inner.Expected(type.Map().key());
        Read(entry, type.element(), value, inner);
    });
}

bool ReadBytes(const bson_iter_t& at, const Type& type, void* value, const Place& place) {
    if (type.kind != Kind::Bytes) place.Expected(type);
    std::uint32_t size = 0;
    const std::uint8_t* data = nullptr;
    bson_iter_binary(&at, nullptr, &size, &data);
    As<Bytes>(value).assign(reinterpret_cast<const char*>(data), size);
    return true;
}

// False when a scalar could not be used.
bool Read(const bson_iter_t& at, const Type& type, void* value, const Place& place) {
    const bson_type_t given = bson_iter_type(&at);
    // Comes before the kinds, so that null for a record or a list goes to AssignNothing and not to
    // Inside, which would reject it.
    if (given == BSON_TYPE_NULL || given == BSON_TYPE_UNDEFINED) return AssignNothing(type, value), false;
    switch (type.kind) {
        case Kind::Record:
            return ReadRecord(Inside(at, type, place), type, value, place), true;
        case Kind::List:
            return ReadList(Inside(at, type, place), type, value, place), true;
        case Kind::Map:
            return ReadMap(Inside(at, type, place), type, value, place), true;
        case Kind::Optional:
            // The content has to exist before it can be read into; if a scalar turns out unusable,
            // it is taken away again. Records, lists and maps return true, so they stay even when
            // something in them was not used.
            if (Read(at, type.element(), type.Optional().make(value), place)) return true;
            type.Optional().clear(value);
            return false;
        default:
            break;
    }
    switch (given) {
        case BSON_TYPE_BOOL:
            return Assign(type, value, bson_iter_bool(&at), place);
        case BSON_TYPE_INT32:
            // Both integer widths and dates arrive as 64 bits, so fitting them to the declared
            // type is left to Assign.
            return Assign(type, value, std::int64_t{bson_iter_int32(&at)}, place);
        case BSON_TYPE_INT64:
            return Assign(type, value, std::int64_t{bson_iter_int64(&at)}, place);
        case BSON_TYPE_DATE_TIME:
            return Assign(type, value, std::int64_t{bson_iter_date_time(&at)}, place);
        case BSON_TYPE_DOUBLE:
            return Assign(type, value, bson_iter_double(&at), place);
        case BSON_TYPE_UTF8: {
            std::uint32_t size = 0;
            const char* text = bson_iter_utf8(&at, &size);
            return Assign(type, value, std::string_view(text, size), place);
        }
        case BSON_TYPE_BINARY:
            return ReadBytes(at, type, value, place);
        default:
            place.Expected(type);
    }
}

void Write(bson_t* out, std::string_view key, const Type& type, const void* value);

void WriteRecord(bson_t* out, const Type& type, const void* record) {
    for (const Field& field : type.fields) Write(out, field.name, *field.type, field.In(record));
}

void WriteList(bson_t* out, const Type& type, const void* list) {
    const ListOps& ops = type.List();
    char key[16];
    for (std::size_t i = 0, size = ops.size(list); i < size; ++i) {
        // BSON arrays are documents with the positions as keys: the element at 12 gets "12". No
        // zero ends the text, so the length goes along.
        const char* end = std::to_chars(key, key + sizeof key, i).ptr;
        Write(out, {key, static_cast<std::size_t>(end - key)}, type.element(), ops.at(list, i));
    }
}

void WriteMap(bson_t* out, const Type& type, const void* map) {
    for (const auto& [key, value] : type.Map().entries(map))
        Write(out, TextOf(type.Map().key(), key), type.element(), value);
}

void Write(bson_t* out, std::string_view key, const Type& type, const void* value) {
    const char* name = key.data() ? key.data() : "";
    const int length = static_cast<int>(key.size());
    const auto text = [&](std::string_view content) {
        return bson_append_utf8(out, name, length, content.data(), static_cast<int>(content.size()));
    };
    const auto inside = [&](auto begin, auto end, auto write) {
        // The inner document grows in the buffer of the outer one, so nothing may be added to out
        // until end has run.
        bson_t inner;
        if (!begin(out, name, length, &inner)) return false;
        write(&inner, type, value);
        return end(out, &inner);
    };
    const auto append = [&]() -> bool {
        switch (type.kind) {
            case Kind::Bool:
                return bson_append_bool(out, name, length, As<bool>(value));
            case Kind::Int32:
                return bson_append_int32(out, name, length, As<std::int32_t>(value));
            case Kind::Int64:
                return bson_append_int64(out, name, length, As<std::int64_t>(value));
            case Kind::Float:
                return bson_append_double(out, name, length, As<float>(value));
            case Kind::Double:
                return bson_append_double(out, name, length, As<double>(value));
            case Kind::Text:
                return text(As<std::string>(value));
            case Kind::Enum:
                return text(TextOf(type, value));
            case Kind::Bytes: {
                const Bytes& bytes = As<Bytes>(value);
                return bson_append_binary(out, name, length, BSON_SUBTYPE_BINARY,
                                          reinterpret_cast<const std::uint8_t*>(bytes.data()),
                                          static_cast<std::uint32_t>(bytes.size()));
            }
            case Kind::Time:
                // BSON dates are milliseconds since 1970, and the count goes in unchanged.
                return bson_append_date_time(out, name, length, As<Time>(value).time_since_epoch().count());
            case Kind::Record:
                return inside(bson_append_document_begin, bson_append_document_end, WriteRecord);
            case Kind::List:
                return inside(bson_append_array_begin, bson_append_array_end, WriteList);
            case Kind::Map:
                return inside(bson_append_document_begin, bson_append_document_end, WriteMap);
            case Kind::Optional: {
                const void* content = type.Optional().get(value);
                if (!content) return bson_append_null(out, name, length);
                // Under the same key; a failure throws in there, so true is right here.
                Write(out, key, type.element(), content);
                return true;
            }
        }
        return false;
    };
    if (!append()) throw FormatError(fmt::format("a document can't take '{}'", key));
}

}  // namespace

void ReadBson(std::string_view document, const Type& record, void* value) {
    const Place place(record);
    bson_iter_t entries;
    // Checks the outer frame before value is touched; damage further inside shows only in Each.
    if (document.empty() ||
        !bson_iter_init_from_data(&entries, reinterpret_cast<const std::uint8_t*>(document.data()), document.size())) {
        throw FormatError(record.name + ": damaged document");
    }
    ReadRecord(entries, record, value, place);
}

std::string WriteBson(const Type& record, const void* value) {
    struct Document {
        bson_t bson;
        Document() { bson_init(&bson); }
        ~Document() { bson_destroy(&bson); }
    } document;
    WriteRecord(&document.bson, record, value);
    // The bytes are copied into the result before the destructor of document frees them.
    return {reinterpret_cast<const char*>(bson_get_data(&document.bson)), document.bson.len};
}

}  // namespace kelvrax::engine::rec
