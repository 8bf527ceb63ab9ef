#pragma once
// Digests, ciphers and printed forms of bytes.
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// The MD5 digest as 32 upper-case hex digits, for uploads and signatures of requests. Nothing secret rests on it.
std::string getMd5(std::span<const uint8_t> input);
std::string getMd5(std::span<const uint8_t> input, int count);
std::string getMd5(std::span<const uint8_t> input, int offset, int count);

/// The HMAC-SHA256 of a text as 64 lower-case hex digits: proves that the sender knows the key.
std::string signText(std::string_view key, std::string_view text);

/// The bytes that a text in Base64 stands for. Throws std::invalid_argument.
std::string fromBase64(std::string_view text);

/// "[1,2,255]"; an empty text for an empty array.
std::string toString(std::span<const uint8_t> input);
std::string toString(std::span<const int> input);
/// A part of it, which always has the element at `offset`.
std::string toString(std::span<const uint8_t> input, int offset, int count);

/// AES-128 in ECB mode with PKCS#7 padding. Equal blocks stay equal, so this hides, but does not protect.
struct AesHelper {
    /// The key: 16 characters, set by whoever knows it. Without it nothing can be encrypted.
    static inline std::string password;

    static std::vector<uint8_t> encrypt(std::span<const uint8_t> input);
    /// Throws when the input was not made by `encrypt` with this key.
    static std::vector<uint8_t> decrypt(std::span<const uint8_t> input);
    /// The text's own bytes: no hexadecimal digits are read.
    static std::vector<uint8_t> StrToHexByte(std::string_view text) { return {text.begin(), text.end()}; }
};
