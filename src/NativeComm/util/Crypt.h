#pragma once

#include <array>
#include <string>
#include <string_view>

namespace NativeComm::util {

// The cipher of saved documents. Whoever must read the same files uses the same values.
struct CryptSettings {
  std::array<uint8_t, 8> salt = {0x5e, 0x0b, 0x7d, 0x2a, 0x91, 0xc4, 0xf8, 0x36};
  std::string iv = "quRTepW5183#%~ZN";  // 16 characters
};

// Turns a saved document's text into its enciphered form and back. One text and password always give the same form.
class Crypt {
 public:
  static CryptSettings& settings();  // change it before the first storage loads

  static std::string encrypt(std::string_view s, std::string_view pass);
  static std::string decrypt(std::string_view s, std::string_view pass);  // throws when the text is damaged
};

}  // namespace NativeComm::util
