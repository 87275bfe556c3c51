#include "NativeComm/util/Crypt.h"

#include "base/Crypto.h"

namespace NativeComm::util {

namespace {

constexpr int ROUNDS = 1000;
constexpr size_t KEY_LENGTH = 32;

base::Bytes keyFor(std::string_view pass) { return base::pbkdf2(pass, Crypt::settings().salt, ROUNDS, KEY_LENGTH); }

std::span<const uint8_t> iv() {
  const std::string& text = Crypt::settings().iv;
  return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

}  // namespace

CryptSettings& Crypt::settings() {
  static CryptSettings& result = *new CryptSettings;
  return result;
}

std::string Crypt::encrypt(std::string_view s, std::string_view pass) {
  return base::toBase64(base::aesEncrypt(s, keyFor(pass), iv()));
}

std::string Crypt::decrypt(std::string_view s, std::string_view pass) {
  return base::aesDecrypt(base::fromBase64(s), keyFor(pass), iv());
}

}  // namespace NativeComm::util
