/*
 * Encrypts and decrypts texts with AES-256 in ECB mode, with Base64 around both the key and the
 * encrypted text. Encrypt and Decrypt share Cipher and differ in the direction and in the side on
 * which Base64 is applied. GenerateKey makes keys in the form that Cipher takes.
 */
#include "framework/encoding/EncryptUtility.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

#include "engine/base/Deployment.h"
#include "framework/encoding/EncodeUtility.h"
#include "framework/encoding/StringHashUtility.h"

namespace kelvrax {
namespace {

constexpr std::size_t KeySize = 32;
constexpr std::size_t BlockSize = 16;

enum class Direction { Decrypt, Encrypt };

// One block after the other without a start value: that is what the server speaks.
std::string Cipher(Direction direction, std::string_view input, const std::string& base64Key) {
    const std::string key = EncodeUtility::FromBase64(base64Key);
    // OpenSSL gets only a pointer and reads 32 bytes from it, so a shorter key would be read past
    // its end.
    if (key.size() != KeySize) throw std::runtime_error("The key must be 32 bytes long.");
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes: 20 bytes become 32, and 16 become 32 as well.
    std::string output(input.size() + BlockSize, '\0');
    auto* out = reinterpret_cast<unsigned char*>(output.data());
    int length = 0;
    int rest = 0;
    // The order matters: the final call writes the last block behind the length that the update
    // has reported. When decrypting it also checks the padding, and fails if the input isn't made
    // of whole blocks.
    const bool done =
        EVP_CipherInit_ex(context.get(), EVP_aes_256_ecb(), nullptr, reinterpret_cast<const unsigned char*>(key.data()),
                          nullptr, direction == Direction::Encrypt) &&
        EVP_CipherUpdate(context.get(), out, &length, reinterpret_cast<const unsigned char*>(input.data()),
                         static_cast<int>(input.size())) &&
        EVP_CipherFinal_ex(context.get(), out + length, &rest);
    if (!done) throw std::runtime_error("The text could not be encrypted or decrypted.");
    output.resize(static_cast<std::size_t>(length + rest));
    return output;
}

std::string PayloadKey() {
    return engine::Deployment::Text("PayloadKey");
}

}  // namespace

std::string EncryptUtility::Encrypt(std::string_view plainText, const std::optional<std::string>& key) {
    // Only a key left out is replaced by the payload key.
    return EncodeUtility::ToBase64(Cipher(Direction::Encrypt, plainText, key ? *key : PayloadKey()));
}

std::string EncryptUtility::Decrypt(std::string_view cipherText, const std::optional<std::string>& key) {
    return Cipher(Direction::Decrypt, EncodeUtility::FromBase64(cipherText), key ? *key : PayloadKey());
}

std::string EncryptUtility::GenerateKey() {
    std::string key(KeySize, '\0');
    // Only 1 means success; on anything else the buffer must not be used as a key.
    if (RAND_bytes(reinterpret_cast<unsigned char*>(key.data()), static_cast<int>(key.size())) != 1) {
        throw std::runtime_error("No random bytes for a key.");
    }
    return EncodeUtility::ToBase64(key);
}

std::string EncryptUtility::CalculateMD5(std::string_view text) {
    return StringHashUtility::Byte2Hex(StringHashUtility::ComputeMd5(text));
}

}  // namespace kelvrax
