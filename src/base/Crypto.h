#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace base {

using Bytes = std::vector<uint8_t>;

std::string md5Hex(std::string_view data);     // 32 lower-case digits
std::string sha256Hex(std::string_view data);  // 64 lower-case digits
Bytes sha256(std::string_view data);
uint32_t crc32(std::string_view data, uint32_t previous = 0);

// PBKDF2 with HMAC-SHA1.
Bytes pbkdf2(std::string_view password, std::span<const uint8_t> salt, int rounds, size_t length);

// AES-256 in CBC mode with PKCS7 padding. The key has 32 bytes, the start vector 16. Deciphering throws a
// std::runtime_error when the data or its padding is damaged.
Bytes aesEncrypt(std::string_view plain, std::span<const uint8_t> key, std::span<const uint8_t> iv);
std::string aesDecrypt(std::span<const uint8_t> data, std::span<const uint8_t> key, std::span<const uint8_t> iv);

std::string toBase64(std::span<const uint8_t> data);
std::string toBase64(std::string_view data);
Bytes fromBase64(std::string_view text);  // throws a std::runtime_error on a foreign character or wrong length

std::string toHex(std::span<const uint8_t> data);  // lower case
std::string urlEncode(std::string_view text);      // letters, digits and "-_.~" stay; a blank becomes %20

// A random id of 36 lower-case characters, from the system's secure source.
std::string newUuid();

}  // namespace base
