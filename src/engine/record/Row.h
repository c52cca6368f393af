// Records as rows of a data table's binary file: the members one after the other, without names. Whole numbers take
// 7 bits a byte, low ones first; texts and bytes begin with their length. What follows the last member is skipped.
#pragma once

#include <cstring>
#include <string>
#include <string_view>

#include "engine/record/Record.h"

namespace kelvrax::engine::rec {

// Reads the parts of a row, never beyond its end: what is missing throws a FormatError.
class RowReader {
public:
    explicit RowReader(std::string_view bytes) : rest_(bytes) {}
    std::int32_t Int32() { return static_cast<std::int32_t>(Encoded<std::uint32_t>()); }
    std::int64_t Int64() { return static_cast<std::int64_t>(Encoded<std::uint64_t>()); }
    std::string_view Bytes();  // a length and as many bytes
    template <class T>
    T Fixed() {
        T value;
        std::memcpy(&value, Take(sizeof value).data(), sizeof value);
        return value;
    }
    std::string_view Take(std::size_t size);
    std::string_view Rest() const { return rest_; }

private:
    template <class U>
    U Encoded();
    std::string_view rest_;
};

void ReadRow(std::string_view row, const Type& record, void* value);
void WriteRow(const Type& record, const void* value, std::string& out);
void WriteEncoded(std::int64_t number, Kind kind, std::string& out);  // Int32 or Int64

template <class T>
T FromRow(std::string_view row) {
    T value{};
    ReadRow(row, TypeOf<T>(), &value);
    return value;
}

template <class T>
std::string ToRow(const T& value) {
    std::string row;
    WriteRow(TypeOf<T>(), &value, row);
    return row;
}

}  // namespace kelvrax::engine::rec
