/*
 * Computes MD5 and SHA-256 through OpenSSL's one-call digest and writes bytes as hexadecimal
 * digits.
 */
#include "framework/encoding/StringHashUtility.h"

#include <openssl/evp.h>

#include <stdexcept>

namespace kelvrax {
namespace {

std::string Digest(const EVP_MD* method, std::string_view text) {
    // The method tells its size: 16 bytes for MD5, 32 for SHA-256.
    std::string digest(static_cast<std::size_t>(EVP_MD_get_size(method)), '\0');
    if (!EVP_Digest(text.data(), text.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr, method,
                    nullptr)) {
        throw std::runtime_error("The digest could not be computed.");
    }
    return digest;
}

}  // namespace

std::string StringHashUtility::ComputeMd5(std::string_view text) {
    return Digest(EVP_md5(), text);
}
std::string StringHashUtility::ComputeSHA256Hash(std::string_view text) {
    return Byte2Hex(Digest(EVP_sha256(), text));
}

std::string StringHashUtility::Byte2Hex(std::string_view bytes) {
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const char byte : bytes) {
        // The high half comes first. The mask also removes the sign bits of a negative char: 0xA7
        // is -89, shifted -6, masked 10, thus "a", then 7.
        for (const int shift : {4, 0}) text += "0123456789abcdef"[byte >> shift & 15];
    }
    return text;
}

}  // namespace kelvrax
