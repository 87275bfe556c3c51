/*
 * Compares digests, key derivation, encryption and text encodings with known results, so that data
 * can be exchanged with other programs. Encryption is checked in both directions, and damaged
 * input must throw instead of giving back wrong bytes. The helpers hex and text turn the written
 * values into bytes and back.
 */
#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "base/Crypto.h"

namespace base {
namespace {

// Reads two digits per byte, so the text needs an even number of them: a single last digit would
// become a byte of its own. Anything that does not begin with a hex digit makes std::stoi throw.
Bytes hex(std::string_view digits) {
  Bytes bytes;
  for (size_t i = 0; i < digits.size(); i += 2) {
    bytes.push_back(static_cast<uint8_t>(std::stoi(std::string(digits.substr(i, 2)), nullptr, 16)));
  }
  return bytes;
}
std::string text(const Bytes& bytes) { return {bytes.begin(), bytes.end()}; }

TEST(CryptoTest, PublishedDigests) {
  EXPECT_EQ(md5Hex("abc"), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(sha256Hex("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(sha256Hex(""), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
  EXPECT_EQ(crc32("123456789"), 0xCBF43926u);
  // A checksum can be continued: the result for the first part goes in as the start for the
  // second, and the end is the same as for the whole.
  EXPECT_EQ(crc32("6789", crc32("12345")), 0xCBF43926u);
}

TEST(CryptoTest, PublishedKeyDerivation) {
  const Bytes salt = {'s', 'a', 'l', 't'};
  EXPECT_EQ(toHex(pbkdf2("password", salt, 1, 20)), "0c0420aeb2698345cf5eac70bf2d83c965ad8ee6");
  // The same inputs with 4096 rounds instead of 1 give an entirely different key, so the round
  // count must agree on both sides.
  EXPECT_EQ(toHex(pbkdf2("password", salt, 4096, 20)), "4b26e5f19ecd8cad1b1bff6b7839d8b12183b633");
}

TEST(CryptoTest, PublishedCipherBlocks) {
  const Bytes key = hex("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4");
  const Bytes iv = hex("000102030405060708090a0b0c0d0e0f");
  const Bytes plain =
      hex("6bc1bee22e409f96e93d7e117393172aae2d8a571e03ac9c9eb76fac45af8e51"
          "30c81c46a35ce411e5fbc1191a0a52eff69f2445df4f9b17ad2b417be66c3710");
  const Bytes enciphered = aesEncrypt(text(plain), key, iv);
  // Only the first 128 digits, 64 bytes, are compared. The plain text fills its blocks exactly, so
  // padding adds one more block of 16 bytes that is not part of the known result.
  EXPECT_EQ(toHex(enciphered).substr(0, 128),
            "f58c4c04d6e5f1ba779eabfb5f7bfbd69cfc4e967edb808d679f777bc6702c7d"
            "39f23369a9d9bacfa530e26304231461b2eb05e2c39be9fcda6c19078c6a9d1b");
  EXPECT_EQ(aesDecrypt(enciphered, key, iv), text(plain));
}

TEST(CryptoTest, DamagedCipherTextThrows) {
  const Bytes key(32, 1), iv(16, 2);
  Bytes data = aesEncrypt("a text of more than one block", key, iv);
  // The 29 characters are padded to 32 bytes. One byte less is no longer a multiple of the block
  // size.
  EXPECT_THROW(aesDecrypt(std::span(data).first(data.size() - 1), key, iv), std::runtime_error);
  // Even an empty text is enciphered to one block of padding, so no data at all cannot be valid.
  EXPECT_THROW(aesDecrypt({}, key, iv), std::runtime_error);
  // A wrong key shows only in broken padding, which can by chance look right. Fixed keys and a
  // fixed IV keep the outcome the same in every run.
  EXPECT_THROW(aesDecrypt(data, Bytes(32, 3), iv), std::runtime_error);
  // A key of 16 bytes is refused; the functions take 32.
  EXPECT_THROW(aesEncrypt("", Bytes(16), iv), std::runtime_error);
}

// Made with the openssl command line.
TEST(CryptoTest, RequestEncipheredByAnotherProgram) {
  // The digest supplies the 32 bytes that the cipher needs as its key.
  const Bytes key = sha256("0123456789abcdef0123456789abcdef0123456789abcdef0123456789abcdef");
  EXPECT_EQ(toBase64(aesEncrypt(R"({"g":"00000000-0000-4000-8000-000000000000","s":250})", key,
                                hex("a7c21e94f03b58d62e0f1b9c47a3d815"))),
            "L/B51uSQI/RuZknFVNP3XGRjS61Aa3UHnHg19KlFOdLCaoo2zWBYpFBR+sGG3rq1lsRuvCFVZzf4sjzJJ83dvA==");
}

TEST(CryptoTest, Base64) {
  // The lengths cover every remainder by three: one byte left over gives "==", two give "=", none
  // gives no padding.
  const std::pair<const char*, const char*> published[] = {{"", ""},
                                                           {"f", "Zg=="},
                                                           {"fo", "Zm8="},
                                                           {"foo", "Zm9v"},
                                                           {"foob", "Zm9vYg=="},
                                                           {"fooba", "Zm9vYmE="},
                                                           {"foobar", "Zm9vYmFy"}};
  for (const auto& [plain, encoded] : published) {
    EXPECT_EQ(toBase64(std::string_view(plain)), encoded);
    EXPECT_EQ(text(fromBase64(encoded)), plain);
  }
  // These bytes split into the six-bit values 62, 63, 60 and 0, which brings in both special
  // characters, "+" and "/".
  EXPECT_EQ(toBase64(hex("fbff00")), "+/8A");
  // The decoder is strict: missing or surplus padding, data after the padding, the "-" of the URL
  // alphabet, blanks and line breaks all throw.
  for (const char* broken : {"Zg=", "Zg", "Z===", "Zg==Zg==", "Zm9-", "Zm 9", "====", "Zm\n="}) {
    EXPECT_THROW(fromBase64(broken), std::runtime_error) << broken;
  }
}

// A space becomes %20, not "+", and escapes go by byte: the two bytes of one accented letter give
// two of them.
TEST(CryptoTest, UrlTexts) { EXPECT_EQ(urlEncode("aZ9-_.~ +&=/\xC3\xA9"), "aZ9-_.~%20%2B%26%3D%2F%C3%A9"); }

TEST(CryptoTest, IdsAreRandomAndWellFormed) {
  std::set<std::string> ids;
  for (int i = 0; i < 100; ++i) ids.insert(newUuid());
  EXPECT_EQ(ids.size(), 100u);
  // The fixed 4 and the choice of 8, 9, a or b mark the version and variant of a random UUID.
  const std::regex form("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}");
  for (const std::string& id : ids) EXPECT_TRUE(std::regex_match(id, form)) << id;
}

}  // namespace
}  // namespace base
