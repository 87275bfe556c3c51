#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// Texts are UTF-8. Where characters are counted or taken one by one, they count as 16-bit units: a letter is one, a
// symbol from beyond the usual scripts two.
std::u16string toUtf16(std::string_view text);
std::string toUtf8(std::u16string_view units);
bool isWhiteSpace(uint32_t character);

// Reads the character at `at` and moves behind it; a broken one reads as U+FFFD.
uint32_t nextCharacter(std::string_view text, size_t& at);

}  // namespace engine
