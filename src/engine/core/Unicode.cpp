/*
 * Converts text between UTF-8 and UTF-16 and tells white space, putting U+FFFD in place of
 * malformed input instead of failing. toUtf16 leaves all checking of bytes to nextCharacter, while
 * toUtf8 pairs the surrogates itself. No state is kept between calls.
 */
#include "engine/core/Unicode.h"

namespace engine {

// Needs `at` below the text's size, for the first byte is read unchecked. A broken sequence moves
// `at` by one byte only, so what follows is tried anew: E2 82 at the text's end gives U+FFFD
// twice.
uint32_t nextCharacter(std::string_view text, size_t& at) {
  const auto first = static_cast<unsigned char>(text[at++]);
  if (first < 0x80) return first;
  const int more = first >= 0xF0 && first < 0xF5   ? 3
                   : first >= 0xE0 && first < 0xF0 ? 2
                   : first >= 0xC2 && first < 0xE0 ? 1
                                                   : 0;
  if (!more) return 0xFFFD;
  uint32_t character = first & (0x3Fu >> more);
  size_t next = at;
  for (int i = 0; i < more; ++i, ++next) {
    if (next >= text.size() || (text[next] & 0xC0) != 0x80) return 0xFFFD;
    character = character << 6 | (text[next] & 0x3Fu);
  }
  // The least value for each count of further bytes. E0 80 80 decodes to 0, below 0x800, and is
  // refused as an overlong form.
  constexpr uint32_t LEAST[] = {0, 0x80, 0x800, 0x10000};
  if (character < LEAST[more] || character > 0x10FFFF || (character >= 0xD800 && character < 0xE000)) return 0xFFFD;
  at = next;
  return character;
}

std::u16string toUtf16(std::string_view text) {
  std::u16string result;
  result.reserve(text.size());
  for (size_t at = 0; at < text.size();) {
    const uint32_t character = nextCharacter(text, at);
    if (character < 0x10000) {
      result += static_cast<char16_t>(character);
    } else {
      // U+1F600 less 0x10000 is 0xF600, which splits into D83D and DE00.
      result += static_cast<char16_t>(0xD800 + ((character - 0x10000) >> 10));
      result += static_cast<char16_t>(0xDC00 + ((character - 0x10000) & 0x3FF));
    }
  }
  return result;
}

std::string toUtf8(std::u16string_view units) {
  std::string result;
  result.reserve(units.size());
  for (size_t i = 0; i < units.size(); ++i) {
    uint32_t character = units[i];
    if (character >= 0xD800 && character < 0xE000) {
      // A high surrogate counts only with a low one right behind it, which ++i then consumes. A
      // lone one becomes U+FFFD.
      const bool paired = character < 0xDC00 && i + 1 < units.size() && (units[i + 1] & 0xFC00) == 0xDC00;
      character = paired ? 0x10000 + ((character & 0x3FF) << 10) + (units[++i] & 0x3FFu) : 0xFFFD;
    }
    if (character < 0x80) {
      result += static_cast<char>(character);
      continue;
    }
    const int more = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    constexpr unsigned LEAD[] = {0, 0xC0, 0xE0, 0xF0};
    // U+20AC has two further bytes: the lead is E0 | 2 = E2, then come 82 and AC.
    result += static_cast<char>(LEAD[more] | character >> (6 * more));
    for (int i = more - 1; i >= 0; --i) result += static_cast<char>(0x80 | (character >> (6 * i) & 0x3F));
  }
  return result;
}

bool isWhiteSpace(uint32_t c) {
  return (c >= 9 && c <= 13) || c == 0x20 || c == 0x85 || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) ||
         c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
}

}  // namespace engine
