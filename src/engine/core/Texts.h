#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Event.h"
#include "engine/core/Content.h"
#include "engine/core/Format.h"

namespace engine {

// What the game says, in the player's language: content/texts/<language>.json5 maps terms like 'errors/no_internet' to
// texts. A term that the language lacks is taken from English; one that English lacks too is logged once and shows
// itself. The empty term is an empty text.
class Texts {
 public:
  static std::string get(std::string_view term);
  template <class... Args>
  static std::string format(std::string_view term, const Args&... values) {
    return engine::format(get(term), values...);
  }
  static bool has(std::string_view term);

  static std::string language();                       // the system's, or English when the game doesn't speak it
  static void setLanguage(std::string_view language);  // an empty one: the system's again
  static std::vector<std::string> languages();
  // Advice may read differently for other hands: with the endings '_pad' and '_keys' in use, 'hint/jump' is the text of
  // 'hint/jump_pad', else of 'hint/jump_keys', else its own.
  static void setEndings(std::vector<std::string> endings);
  static base::Event<>& changed();  // other words: whoever shows texts asks for them anew

  static bool isMetric();  // whether the player's region measures in metres

 private:
  struct State;
  static State& state();
};

// A text that follows the player's language, or one that stands as it is. Content writes the first kind with a '$':
// '$label/play'. Code that sets a text never needs to mind that sign: "$4.99" is a price.
class LocalText {
 public:
  LocalText() = default;
  LocalText(std::string text) : text_(std::move(text)) {}
  LocalText(const char* text) : text_(text) {}
  static LocalText ofTerm(std::string term) {
    LocalText result(std::move(term));
    result.isTerm_ = true;
    return result;
  }

  std::string get() const { return isTerm_ ? Texts::get(text_) : text_; }
  template <class... Args>
  std::string format(const Args&... values) const {
    return engine::format(get(), values...);
  }
  bool isTerm() const { return isTerm_; }
  bool empty() const { return text_.empty(); }
  const std::string& source() const { return text_; }  // the term or the text

 private:
  std::string text_;
  bool isTerm_ = false;
};

template <>
struct ContentValue<LocalText> : detail::PlainValue<LocalText> {
  static void read(LocalText& out, const Content& in, Linker&) {
    const std::string text = in.text();
    out = text.starts_with('$') ? LocalText::ofTerm(text.substr(1)) : LocalText(text);
  }
};

}  // namespace engine
