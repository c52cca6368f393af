// Encryption of what the game and its server send each other, under a key that both hold.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace kelvrax {

class EncryptUtility {
public:
    // AES-256 in Base64, as every peer expects it. Without a key of its own, the payload key of this installation.
    static std::string Encrypt(std::string_view plainText, const std::optional<std::string>& key = std::nullopt);
    static std::string Decrypt(std::string_view cipherText, const std::optional<std::string>& key = std::nullopt);
    static std::string GenerateKey();
    static std::string CalculateMD5(std::string_view text);  // 32 lower-case digits
};

}  // namespace kelvrax
