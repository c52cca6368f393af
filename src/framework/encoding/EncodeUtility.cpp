/*
 * Packs and unpacks whole texts in memory with zlib, and wraps the engine's Base64 so that bad
 * text throws. Compress and Decompress set up a stream for the wanted framing, and Drain then runs
 * it to its end in blocks. Input and result are held complete; nothing is streamed to the caller.
 */
#include "framework/encoding/EncodeUtility.h"

#include <zlib.h>

#include <memory>
#include <stdexcept>

#include "engine/base/Base64.h"

namespace kelvrax {
namespace {

// What zlib calls the window bits decides the framing, too.
constexpr int RawDeflate = -15;
// 15 is the window of 32 KiB; the added 16 asks for the gzip header and trailer.
constexpr int GZip = 15 + 16;

z_stream StreamOver(std::string_view input) {
    // The zeroed fields make zlib use its own allocator. The stream only points to the input,
    // which must outlive it.
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(input.data()));
    stream.avail_in = static_cast<uInt>(input.size());
    return stream;
}

// Runs deflate or inflate until it has nothing more to say.
template <class Step>
std::string Drain(z_stream& stream, Step step) {
    std::string output;
    std::array<char, 16384> block;
    int result = Z_OK;
    // Z_OK means there is more to come: 40000 bytes of output arrive as 16384, 16384 and 7232.
    // Input that breaks off ends in Z_BUF_ERROR instead of Z_STREAM_END, and so throws below.
    while (result == Z_OK) {
        stream.next_out = reinterpret_cast<Bytef*>(block.data());
        stream.avail_out = block.size();
        result = step(&stream);
        output.append(block.data(), block.size() - stream.avail_out);
    }
    if (result != Z_STREAM_END) throw std::runtime_error("The compressed data is damaged.");
    return output;
}

std::string Compress(std::string_view text, int framing) {
    z_stream stream = StreamOver(text);
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, framing, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    // Frees zlib's state, also when Drain throws. It is made only after the init has succeeded.
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, deflateEnd);
    return Drain(stream, [](z_stream* s) { return deflate(s, Z_FINISH); });
}

std::string Decompress(std::string_view bytes, int framing) {
    z_stream stream = StreamOver(bytes);
    if (inflateInit2(&stream, framing) != Z_OK) throw std::bad_alloc();
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);
    return Drain(stream, [](z_stream* s) { return inflate(s, Z_NO_FLUSH); });
}

}  // namespace

std::string EncodeUtility::CompressDeflate(std::string_view text) {
    return Compress(text, RawDeflate);
}
std::string EncodeUtility::DecompressDeflate(std::string_view bytes) {
    return Decompress(bytes, RawDeflate);
}
std::string EncodeUtility::CompressGZip(std::string_view text) {
    return Compress(text, GZip);
}
std::string EncodeUtility::DecompressGZipBytes(std::string_view bytes) {
    return Decompress(bytes, GZip);
}
std::string EncodeUtility::DecompressGZip(std::string_view base64) {
    // Takes Base64, while CompressGZip returns plain bytes; the direct counterpart of that is
    // DecompressGZipBytes.
    return Decompress(FromBase64(base64), GZip);
}

std::string EncodeUtility::ToBase64(std::string_view bytes) {
    return engine::ToBase64(bytes);
}

std::string EncodeUtility::FromBase64(std::string_view text) {
    // Without engine:: this would call itself.
    auto bytes = engine::FromBase64(text);
    if (!bytes) throw std::runtime_error("The text is not Base64.");
    return std::move(*bytes);
}

}  // namespace kelvrax
