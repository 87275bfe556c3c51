#include "base/Crypto.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <memory>
#include <stdexcept>

namespace base {

namespace {

// Workers may still be enciphering or sending when the process exits, so the library's own clean-up must stay away.
[[maybe_unused]] const int libraryStays = OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);

const uint8_t* bytesOf(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }

Bytes digest(const EVP_MD* kind, std::string_view data) {
  Bytes result(EVP_MD_get_size(kind));
  if (!EVP_Digest(data.data(), data.size(), result.data(), nullptr, kind, nullptr)) {
    throw std::runtime_error("the digest could not be computed");
  }
  return result;
}

using CipherContext = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

Bytes aes(bool encrypt, std::span<const uint8_t> data, std::span<const uint8_t> key, std::span<const uint8_t> iv) {
  if (key.size() != 32 || iv.size() != 16)
    throw std::runtime_error("the cipher needs a key of 32 and a start of 16 bytes");
  const CipherContext context(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
  Bytes result(data.size() + 16);
  int length = 0, rest = 0;
  if (!context || !EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, key.data(), iv.data(), encrypt) ||
      !EVP_CipherUpdate(context.get(), result.data(), &length, data.data(), static_cast<int>(data.size())) ||
      !EVP_CipherFinal_ex(context.get(), result.data() + length, &rest)) {
    throw std::runtime_error(encrypt ? "the data could not be enciphered" : "the data could not be deciphered");
  }
  result.resize(length + rest);
  return result;
}

constexpr std::string_view BASE64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr std::array<int8_t, 256> BASE64_VALUES = [] {
  std::array<int8_t, 256> values{};
  values.fill(-1);
  for (size_t i = 0; i < BASE64.size(); ++i) values[static_cast<uint8_t>(BASE64[i])] = static_cast<int8_t>(i);
  return values;
}();

constexpr std::array<uint32_t, 256> CRC_TABLE = [] {
  std::array<uint32_t, 256> table{};
  for (uint32_t i = 0; i < 256; ++i) {
    uint32_t value = i;
    for (int bit = 0; bit < 8; ++bit) value = value >> 1 ^ (value & 1 ? 0xEDB88320u : 0);
    table[i] = value;
  }
  return table;
}();

}  // namespace

std::string md5Hex(std::string_view data) { return toHex(digest(EVP_md5(), data)); }
std::string sha256Hex(std::string_view data) { return toHex(sha256(data)); }
Bytes sha256(std::string_view data) { return digest(EVP_sha256(), data); }

uint32_t crc32(std::string_view data, uint32_t previous) {
  uint32_t value = ~previous;
  for (char c : data) value = value >> 8 ^ CRC_TABLE[(value ^ static_cast<uint8_t>(c)) & 0xFF];
  return ~value;
}

Bytes pbkdf2(std::string_view password, std::span<const uint8_t> salt, int rounds, size_t length) {
  Bytes result(length);
  if (!PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), salt.data(), static_cast<int>(salt.size()),
                         rounds, EVP_sha1(), static_cast<int>(length), result.data())) {
    throw std::runtime_error("the key could not be derived");
  }
  return result;
}

Bytes aesEncrypt(std::string_view plain, std::span<const uint8_t> key, std::span<const uint8_t> iv) {
  return aes(true, {bytesOf(plain), plain.size()}, key, iv);
}

std::string aesDecrypt(std::span<const uint8_t> data, std::span<const uint8_t> key, std::span<const uint8_t> iv) {
  const Bytes plain = aes(false, data, key, iv);
  return {plain.begin(), plain.end()};
}

std::string toBase64(std::string_view data) { return toBase64(std::span(bytesOf(data), data.size())); }

std::string toBase64(std::span<const uint8_t> data) {
  std::string result;
  result.reserve((data.size() + 2) / 3 * 4);
  for (size_t i = 0; i < data.size(); i += 3) {
    const size_t count = std::min<size_t>(3, data.size() - i);
    const uint32_t bits = data[i] << 16 | (count > 1 ? data[i + 1] << 8 : 0) | (count > 2 ? data[i + 2] : 0);
    result += BASE64[bits >> 18];
    result += BASE64[bits >> 12 & 63];
    result += count > 1 ? BASE64[bits >> 6 & 63] : '=';
    result += count > 2 ? BASE64[bits & 63] : '=';
  }
  return result;
}

Bytes fromBase64(std::string_view text) {
  if (text.size() % 4) throw std::runtime_error("a Base64 text of a wrong length");
  const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  Bytes result;
  result.reserve(text.size() / 4 * 3);
  for (size_t i = 0; i < text.size(); i += 4) {
    const size_t digits = i + 4 == text.size() ? 4 - padding : 4;
    uint32_t bits = 0;
    for (size_t j = 0; j < 4; ++j) {
      const int value = j < digits ? BASE64_VALUES[static_cast<uint8_t>(text[i + j])] : 0;
      if (value < 0) throw std::runtime_error("a foreign character in a Base64 text");
      bits = bits << 6 | static_cast<uint32_t>(value);
    }
    for (size_t j = 0; j + 1 < digits; ++j) result.push_back(static_cast<uint8_t>(bits >> (16 - 8 * j)));
  }
  return result;
}

std::string toHex(std::span<const uint8_t> data) {
  std::string result;
  result.reserve(data.size() * 2);
  for (uint8_t byte : data) {
    result += "0123456789abcdef"[byte >> 4];
    result += "0123456789abcdef"[byte & 15];
  }
  return result;
}

std::string urlEncode(std::string_view text) {
  std::string result;
  for (char c : text) {
    const bool plain = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' ||
                       c == '_' || c == '.' || c == '~';
    if (plain) {
      result += c;
    } else {
      result += '%';
      result += "0123456789ABCDEF"[static_cast<uint8_t>(c) >> 4];
      result += "0123456789ABCDEF"[static_cast<uint8_t>(c) & 15];
    }
  }
  return result;
}

std::string newUuid() {
  Bytes bytes(16);
  if (RAND_bytes(bytes.data(), static_cast<int>(bytes.size())) != 1) {
    throw std::runtime_error("the system gives no random numbers");
  }
  bytes[6] = (bytes[6] & 0x0F) | 0x40;  // the marks of a random id
  bytes[8] = (bytes[8] & 0x3F) | 0x80;
  std::string id = toHex(bytes);
  for (size_t dash : {8, 13, 18, 23}) id.insert(dash, 1, '-');
  return id;
}

}  // namespace base
