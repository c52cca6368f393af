// Compression and Base64, as the server and the stored tables expect them. Damaged data throws.
#pragma once

#include <string>
#include <string_view>

namespace kelvrax {

class EncodeUtility {
public:
    static std::string CompressDeflate(std::string_view text);  // without a header
    static std::string DecompressDeflate(std::string_view bytes);
    static std::string CompressGZip(std::string_view text);
    static std::string DecompressGZip(std::string_view base64);
    static std::string DecompressGZipBytes(std::string_view bytes);
    static std::string ToBase64(std::string_view bytes);
    static std::string FromBase64(std::string_view text);
};

}  // namespace kelvrax
