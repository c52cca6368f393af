// MurmurHash3, the x86 32-bit form: a fast hash that gives the same number on every machine. Not for secrets.
#pragma once

#include <bit>
#include <cstdint>
#include <string_view>

namespace kelvrax::engine {

class MurmurHash3 {
public:
    static constexpr std::uint32_t Hash(std::string_view bytes, std::uint32_t seed = 0) {
        std::uint32_t hash = seed;
        std::size_t at = 0;
        // Takes whole blocks of four bytes; 7 bytes make one block and leave three for the tail.
        for (; at + 4 <= bytes.size(); at += 4) {
            hash = std::rotl(hash ^ Spread(Read(bytes, at, 4)), 13) * 5 + 0xe6546b64;
        }
        // With no bytes left, Read and Spread give 0 and the hash stays as it is.
        hash ^= Spread(Read(bytes, at, bytes.size() - at));
        // Tells apart texts that differ only in zero bytes at the end.
        hash ^= static_cast<std::uint32_t>(bytes.size());
        hash = (hash ^ hash >> 16) * 0x85ebca6b;
        hash = (hash ^ hash >> 13) * 0xc2b2ae35;
        return hash ^ hash >> 16;
    }

private:
    // Put together byte by byte, so the machine's byte order doesn't matter.
    static constexpr std::uint32_t Read(std::string_view bytes, std::size_t at, std::size_t count) {  // little-endian
        std::uint32_t value = 0;
        for (std::size_t i = 0; i < count; ++i) {
            // Without unsigned char, a byte from 0x80 up could be sign-extended and overwrite the
            // higher bits.
            value |= static_cast<std::uint32_t>(static_cast<unsigned char>(bytes[at + i])) << 8 * i;
        }
        return value;
    }
    static constexpr std::uint32_t Spread(std::uint32_t block) {
        return std::rotl(block * 0xcc9e2d51, 15) * 0x1b873593;
    }
};

}  // namespace kelvrax::engine
