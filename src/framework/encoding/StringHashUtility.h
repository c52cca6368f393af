// Digests of texts, and their hexadecimal form.
#pragma once

#include <string>
#include <string_view>

namespace kelvrax {

class StringHashUtility {
public:
    static std::string ComputeMd5(std::string_view text);         // the 16 bytes
    static std::string ComputeSHA256Hash(std::string_view text);  // 64 lower-case digits
    static std::string Byte2Hex(std::string_view bytes);
};

}  // namespace kelvrax
