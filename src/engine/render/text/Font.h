#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Content.h"

namespace engine {

class Face;
class Picture;

// A typeface with those that help out where it lacks letters, from content/fonts.json5: 'heading' for headings,
// captions and figures, 'text' for running text. Measures without a graphics context.
class Font {
 public:
  static Font* get(const std::string& name);  // with any font of the system when its own are missing; never none
  static Font* text() { return get("text"); }

  // The picture that <sprite=N> shows; none when content/fonts.json5 has no such number.
  static Picture* picture(int number);

  const std::string& name() const { return name_; }
  float capHeight() const;  // of a capital letter, for a size of 1

  // The face for most of a text's letters, and the one for a letter that this one may lack. None on a system without
  // fonts.
  Face* faceFor(const std::vector<uint32_t>& characters) const;
  Face* faceFor(uint32_t character, Face* preferred) const;

 private:
  friend class FontTable;
  std::string name_;
  std::vector<Face*> faces_;                          // its own
  const std::vector<std::string>* others_ = nullptr;  // names of the system's fonts for all other letters
};

template <>
struct ContentValue<Font*> : detail::PlainValue<Font*> {
  static void read(Font*& out, const Content& in, Linker&) { out = in.value.isNull() ? nullptr : Font::get(in.text()); }
};

}  // namespace engine
