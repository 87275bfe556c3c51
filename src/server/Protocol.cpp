#include "server/Protocol.h"

#include "base/Crypto.h"

namespace server {

namespace {

constexpr uint8_t START_VECTOR[16] = {0xa7, 0xc2, 0x1e, 0x94, 0xf0, 0x3b, 0x58, 0xd6,
                                      0x2e, 0x0f, 0x1b, 0x9c, 0x47, 0xa3, 0xd8, 0x15};

}  // namespace

std::string encipher(std::string_view plain, std::string_view keyText) {
  return base::toBase64(base::aesEncrypt(plain, base::sha256(keyText), START_VECTOR));
}

std::string decipher(std::string_view secret, std::string_view keyText) {
  return base::aesDecrypt(base::fromBase64(secret), base::sha256(keyText), START_VECTOR);
}

}  // namespace server
