#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace engine {

// One value that a pattern shows. Its kind decides how it looks without a format: 12, 0.5, a text as it stands.
class FormatValue {
 public:
  enum class Kind : uint8_t { Integer, Real, Text };

  template <std::integral T>
  FormatValue(T value) : kind_(Kind::Integer), integer_(static_cast<int64_t>(value)) {}
  FormatValue(float value) : kind_(Kind::Real), digits_(7), real_(value) {}
  FormatValue(double value) : kind_(Kind::Real), digits_(15), real_(value) {}
  FormatValue(std::string_view value) : kind_(Kind::Text), text_(value) {}
  FormatValue(const std::string& value) : kind_(Kind::Text), text_(value) {}
  FormatValue(const char* value) : kind_(Kind::Text), text_(value) {}

  // `how` is empty or one of: N0 (12,345), N2; D2 (07); 00 (07); 0.00 (0.50). The same in every language.
  std::string text(std::string_view how) const;

 private:
  Kind kind_;
  int digits_ = 0;  // that a real number of its type holds
  int64_t integer_ = 0;
  double real_ = 0;
  std::string_view text_;
};

// Fills a pattern like "{0:00}:{1:00}" or "{0:N0} gold". {{ and }} stand for single braces. A place without a value
// stays in the text and is logged: a translator's slip must not stop the game.
std::string formatList(std::string_view pattern, std::initializer_list<FormatValue> values);

template <class... Args>
std::string format(std::string_view pattern, const Args&... values) {
  return formatList(pattern, {FormatValue(values)...});
}

}  // namespace engine
