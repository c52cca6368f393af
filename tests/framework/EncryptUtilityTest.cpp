/*
 * Checks encryption, Base64, compression and digests against fixed results and by round trips. The
 * fixed ciphertexts tie the key and the format to what the other side expects, which a round trip
 * alone wouldn't notice. Damaged input has to throw, so that a caller never goes on with half a
 * text.
 */
#include "framework/encoding/EncryptUtility.h"

#include <doctest/doctest.h>

#include "framework/encoding/EncodeUtility.h"
#include "framework/encoding/StringHashUtility.h"

using namespace kelvrax;

TEST_CASE("payloads are encrypted as the server expects, and come back") {
    // Made with the openssl command and this installation's key.
    CHECK(EncryptUtility::Encrypt("") == "fxCY+CjUBKuPyzJoxnDEzw==");
    // The text has 18 bytes in UTF-8, nine of them for the three Chinese characters. The 44 Base64
    // characters stand for 32 bytes, so the result is padded.
    CHECK(EncryptUtility::Encrypt("史莱姆 slime 42") == "3R3QWa7otZFjH0CpZJfqvEK5He0lmQLaHVXDNDHOZtc=");
    CHECK(EncryptUtility::Decrypt("3R3QWa7otZFjH0CpZJfqvEK5He0lmQLaHVXDNDHOZtc=") == "史莱姆 slime 42");

    const std::string key = EncryptUtility::GenerateKey();
    // 32 bytes make 44 characters in Base64, the closing "=" included.
    CHECK(key.size() == 44);
    CHECK(key != EncryptUtility::GenerateKey());
    CHECK(EncryptUtility::Encrypt("slime", key) != EncryptUtility::Encrypt("slime"));
}

TEST_CASE("what can't be decrypted or decoded is an error") {
    CHECK_THROWS(EncryptUtility::Encrypt("slime", "c2hvcnQ="));         // key too short
    CHECK_THROWS(EncryptUtility::Decrypt("3R3QWa7otZFjH0CpZJfqvA=="));  // cut off
    // These break the rules one by one: a length that isn't a multiple of four, "=" before the
    // end, white space, too much padding and a character outside the alphabet.
    for (const char* text : {"a", "abc", "ab=c", "=abc", "abc =", "ab\n=", "a===", "ab?d"}) {
        CAPTURE(text);
        CHECK_THROWS(EncodeUtility::FromBase64(text));
    }
    const std::string packed = EncodeUtility::CompressDeflate("slime slime slime");
    CHECK_THROWS(EncodeUtility::DecompressDeflate(packed.substr(0, packed.size() - 2)));
    // DecompressGZip takes Base64, so the packed bytes are encoded first. What it refuses is then
    // the deflate format, not the encoding.
    CHECK_THROWS(EncodeUtility::DecompressGZip(EncodeUtility::ToBase64(packed)));
}

TEST_CASE("digests match the published ones") {
    CHECK(EncryptUtility::CalculateMD5("") == "d41d8cd98f00b204e9800998ecf8427e");
    CHECK(EncryptUtility::CalculateMD5("message digest") == "f96b697d7cb7938d525a2f31aaf161d0");
    CHECK(StringHashUtility::ComputeSHA256Hash("abc") ==
          "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

TEST_CASE("compressed and encoded texts come back, whatever their length") {
    std::string text;
    // The bytes take many values, zero among them, so nothing may treat the text as ending at a
    // zero. The square still fits an int at 39999, but would overflow from 46341 on.
    for (int i = 0; i < 40000; ++i) text += static_cast<char>(i * i >> 3);
    // Lengths 0 to 3 cover each remainder modulo three, and with it each form of Base64 padding.
    for (const std::size_t size : {0, 1, 2, 3, 16384, 40000}) {
        const std::string part = text.substr(0, size);
        CHECK(EncodeUtility::FromBase64(EncodeUtility::ToBase64(part)) == part);
        CHECK(EncodeUtility::DecompressDeflate(EncodeUtility::CompressDeflate(part)) == part);
        CHECK(EncodeUtility::DecompressGZip(EncodeUtility::ToBase64(EncodeUtility::CompressGZip(part))) == part);
    }
}
