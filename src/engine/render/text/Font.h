#pragma once

#include <memory>
#include <string>

#include "engine/core/Content.h"

namespace engine {

class Picture;

// A typeface with those that help out where it lacks letters, from content/fonts.json5: 'heading' for headings,
// captions and figures, 'text' for running text. Measures without a graphics context.
class Font {
 public:
  static Font* get(const std::string& name);  // any font of the system when its own are missing; never none
  static Font* text() { return get("text"); }

  // The picture that `<sprite=N>` shows; none when content/fonts.json5 has no such number.
  static Picture* picture(int number);

  const std::string& name() const { return name_; }
  float capHeight() const;  // of a capital letter, for a size of 1

  ~Font();
  struct State;  // the layout's and the glyph store's
  State& state() const { return *state_; }

 private:
  friend class FontLoader;
  explicit Font(std::string name);
  std::string name_;
  std::unique_ptr<State> state_;
};

template <>
struct ContentValue<Font*> : detail::PlainValue<Font*> {
  static void read(Font*& out, const Content& in, Linker&) { out = in.value.isNull() ? nullptr : Font::get(in.text()); }
};

}  // namespace engine
