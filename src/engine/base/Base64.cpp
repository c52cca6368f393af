#include "engine/base/Base64.h"

#include <openssl/evp.h>

namespace kelvrax::engine {

std::string ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // and the final zero that the library writes
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()),
                    static_cast<int>(bytes.size()));
    text.pop_back();
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=');
    std::string bytes(text.size() / 4 * 3, '\0');
    // The library takes '=' for a digit and skips spaces at the ends, which would shift the length.
    const bool clean = text.size() % 4 == 0 && text.find_first_of("= \t\r\n") >= text.size() - padding;
    if (!clean ||
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                        reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size())) < 0) {
        return std::nullopt;
    }
    return bytes.substr(0, bytes.size() - padding);
}

}  // namespace kelvrax::engine
