/*
 * Fills patterns with values: formatList() copies the pattern and hands what follows a place's
 * colon to FormatValue::text(). For a number that picks a format, gets the digits from split() and
 * lets Digits join sign, padding, commas and fraction. Without a format, or with an unknown one,
 * the number comes out plain.
 */
#include "engine/core/Format.h"

#include <charconv>
#include <cmath>
#include <cstdio>

#include "base/Log.h"

namespace engine {

namespace {

bool isAll(std::string_view text, std::string_view allowed) {
  return !text.empty() && text.find_first_not_of(allowed) == std::string_view::npos;
}

// The number in the part of a format behind its letter; 0 when there is none.
int places(std::string_view digits) {
  int result = 0;
  // A number too large for an int leaves result at 0.
  std::from_chars(digits.data(), digits.data() + digits.size(), result);
  return std::clamp(result, 0, 15);
}

// The sign is kept apart from the digits, so padding doesn't count it: -7 padded to three becomes
// -007.
struct Digits {
  bool negative = false;
  std::string whole, fraction;

  void padTo(int least) {
    if (static_cast<int>(whole.size()) < least) whole.insert(0, static_cast<size_t>(least) - whole.size(), '0');
  }
  std::string text(bool grouped) const {
    std::string result = negative ? "-" : "";
    for (size_t i = 0; i < whole.size(); ++i) {
      // A comma goes before a digit when a multiple of three digits is left: 12345 has three left
      // at i = 2, giving 12,345.
      if (grouped && i && (whole.size() - i) % 3 == 0) result += ',';
      result += whole[i];
    }
    return fraction.empty() ? result : result + "." + fraction;
  }
};

Digits split(double value, int decimals) {
  char buffer[400];
  const int length = std::snprintf(buffer, sizeof buffer, "%.*f", decimals, std::abs(value));
  const std::string_view text(buffer, static_cast<size_t>(length));
  const size_t point = text.find('.');
  Digits result;
  result.whole = text.substr(0, point);
  if (point != std::string_view::npos) result.fraction = text.substr(point + 1);
  // The sign is decided after rounding: -0.004 with two decimals leaves only zeros and loses it.
  result.negative = value < 0 && text.find_first_of("123456789") != std::string_view::npos;  // never "-0"
  return result;
}

Digits split(int64_t value, int decimals) {
  Digits result;
  result.negative = value < 0;
  // The minus is cut from the text instead of negating the value, because the lowest int64_t has
  // no positive counterpart.
  result.whole = std::to_string(value).substr(value < 0 ? 1 : 0);
  result.fraction.assign(static_cast<size_t>(decimals), '0');
  return result;
}

}  // namespace

std::string FormatValue::text(std::string_view how) const {
  if (kind_ == Kind::Text) return std::string(text_);
  const bool integer = kind_ == Kind::Integer;
  if (!integer && !std::isfinite(real_)) return std::isnan(real_) ? "NaN" : real_ > 0 ? "Infinity" : "-Infinity";
  // Integers don't pass through double, which would round large ones.
  const auto digits = [&](int decimals) { return integer ? split(integer_, decimals) : split(real_, decimals); };

  if (how.starts_with('N') && (how.size() == 1 || isAll(how.substr(1), "0123456789"))) {
    return digits(how.size() == 1 ? 2 : places(how.substr(1))).text(true);
  }
  if (how.starts_with('D') && integer && (how.size() == 1 || isAll(how.substr(1), "0123456789"))) {
    Digits result = digits(0);
    result.padTo(places(how.substr(1)));
    return result.text(false);
  }
  if (isAll(how, "0.")) {
    // Zeros before the point set the least number of digits, those behind it the decimals. For
    // "0.00" point is 1 and 4 - 2 = 2 decimals remain, so 0.5 gives 0.50; "00" has no point and
    // turns 7 into 07.
    const size_t point = std::min(how.find('.'), how.size());
    Digits result = digits(static_cast<int>(how.size() - std::min(point + 1, how.size())));
    result.padTo(static_cast<int>(point));
    return result.text(false);
  }
  if (!how.empty()) base::Log::error("'" + std::string(how) + "' is no format for this number");
  if (integer) return std::to_string(integer_);
  char buffer[40];
  // Limiting the digits to what the type holds shows 0.1f as 0.1, not with the noise of its
  // conversion to double.
  const char* end = std::to_chars(buffer, buffer + sizeof buffer, real_, std::chars_format::general, digits_).ptr;
  return std::string(buffer, static_cast<size_t>(end - buffer));
}

std::string formatList(std::string_view pattern, std::initializer_list<FormatValue> values) {
  std::string result;
  size_t at = 0;
  while (at < pattern.size()) {
    const char c = pattern[at];
    // Doubled braces are looked for first, so "{{0}}" becomes the text {0} and not a value.
    if ((c == '{' || c == '}') && at + 1 < pattern.size() && pattern[at + 1] == c) {
      result += c;
      at += 2;
      continue;
    }
    if (c != '{') {
      result += c;
      ++at;
      continue;
    }
    // Without a closing brace end is the pattern's size: the rest is logged, copied as it stands,
    // and the loop ends.
    const size_t end = std::min(pattern.find('}', at), pattern.size());
    const std::string_view inside = pattern.substr(at + 1, end - at - 1);
    size_t index = values.size();
    const auto [stop, error] = std::from_chars(inside.data(), inside.data() + inside.size(), index);
    const std::string_view how = inside.substr(static_cast<size_t>(stop - inside.data()));
    if (error == std::errc() && index < values.size() && end < pattern.size() && (how.empty() || how[0] == ':')) {
      result += values.begin()[index].text(how.empty() ? how : how.substr(1));
    } else {
      base::Log::error("Nothing to put into {" + std::string(inside) + "} of '" + std::string(pattern) + "'");
      result += pattern.substr(at, end + 1 - at);
    }
    at = end + 1;
  }
  return result;
}

}  // namespace engine
