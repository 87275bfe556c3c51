#include "engine/render/text/RichText.h"

#include <charconv>

#include "engine/core/Unicode.h"
#include "engine/render/text/Font.h"

namespace engine {

namespace {

template <class T, class... How>
bool readAll(std::string_view text, T& out, How... how) {
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), out, how...);
  return error == std::errc() && end == text.data() + text.size();
}

constexpr uint32_t OBJECT = 0xFFFC;  // stands for a picture among characters

}  // namespace

RichText::RichText(std::string_view text, float textSize, bool rich) : textSize_(textSize) {
  characters.reserve(text.size());
  for (size_t at = 0; at < text.size();) {
    if (rich && text[at] == '<') {
      const size_t end = text.find('>', at);
      if (end != std::string_view::npos && readTag(text.substr(at + 1, end - at - 1))) {
        at = end + 1;
        continue;
      }
    }
    Character character;
    character.code = nextCharacter(text, at);
    if (character.code == '\r') continue;
    character.unit = length;
    character.size = sizes_.back();
    character.color = colorsInside_.back();
    characters.push_back(character);
    length += character.code < 0x10000 ? 1 : 2;
  }
}

bool RichText::readTag(std::string_view tag) {
  if (tag == "/size" || tag == "/color") {
    if (tag == "/size" && sizes_.size() > 1) sizes_.pop_back();
    if (tag == "/color" && colorsInside_.size() > 1) colorsInside_.pop_back();
    return true;
  }
  if (tag.starts_with("size=")) {
    float size = 0;
    if (!readAll(tag.substr(5), size) || !(size > 0)) return false;
    sizes_.push_back(size < 1 ? size : size / textSize_);
    return true;
  }
  if (tag.starts_with("color=#") && (tag.size() == 13 || tag.size() == 15)) {
    uint32_t value = 0;
    if (!readAll(tag.substr(7), value, 16)) return false;
    const float alpha = tag.size() == 15 ? static_cast<float>(value & 255) / 255.0f : 1.0f;
    colorsInside_.push_back(static_cast<uint16_t>(colors.size()));
    colors.push_back(Color::hex(tag.size() == 15 ? value >> 8 : value, alpha));
    return true;
  }
  if (tag.starts_with("sprite=")) {
    int number = 0;
    Picture* picture = readAll(tag.substr(7), number) ? Font::picture(number) : nullptr;
    if (!picture) return false;
    characters.push_back({OBJECT, length++, sizes_.back(), colorsInside_.back(), picture});
    return true;
  }
  return false;
}

}  // namespace engine
