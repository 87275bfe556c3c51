/*
 * Writes a Json tree as compact text, depth first, with every method appending to one string.
 * String values come out in pure ASCII, with escapes for the rest, while keys keep their bytes.
 * What the text cannot carry is replaced and logged instead of stopping the write: containers that
 * lie too deep become null, infinities and NaN become 0. The depth limit is the reader's own, so
 * the two must change together.
 */
#include <charconv>
#include <cmath>

#include "base/JsonNode.h"
#include "base/Log.h"

namespace base {

namespace {

class JsonWriter {
 public:
  std::string text;

  void write(const Json& value, int depth = 0) {
    switch (value.kind()) {
      case Json::Kind::Null:
        text += "null";
        break;
      case Json::Kind::Bool:
        text += value.asBool() ? "true" : "false";
        break;
      case Json::Kind::Int32:
      case Json::Kind::Int64:
        writeInteger(value.asInt64());
        break;
      case Json::Kind::Float:
        writeReal(value.asDouble(), FLOAT_DIGITS);
        break;
      case Json::Kind::Double:
        writeReal(value.asDouble(), DOUBLE_DIGITS);
        break;
      case Json::Kind::String:
        writeText(value.asString());
        break;
      case Json::Kind::List:
        writeEntries('[', value, ']', depth);
        break;
      case Json::Kind::Object:
        writeEntries('{', value, '}', depth);
        break;
    }
  }

 private:
  // A float widened to double shows its error: 0.1f is 0.100000001490116 with 15 digits, but 0.1
  // with 7.
  static constexpr int FLOAT_DIGITS = 7, DOUBLE_DIGITS = 15;

  void writeEntries(char open, const Json& value, char close, int depth) {
    // Entries of a container at depth 500 would lie at 501, which the reader refuses. An empty
    // container has none and is still written.
    if (depth == Json::Node::DEEPEST && value.size() > 0) {  // nobody could read the whole text again
      Log::error("Values that were nested too deeply were left out");
      text += "null";
      return;
    }
    text += open;
    bool first = true;
    for (const Json::Entry& entry : value.entries()) {
      if (!first) text += ',';
      first = false;
      if (value.isObject()) writeKey(entry.key);
      write(entry.value, depth + 1);
    }
    text += close;
  }

  void writeInteger(int64_t value) {
    char digits[24];
    // to_chars adds no closing zero, so the end it returns sets the length. The longest value
    // takes 20 characters with its sign.
    text.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
  }

  void writeReal(double value, int precision) {
    if (!std::isfinite(value)) {
      Log::error("A number without a value was written as 0");
      value = 0;
    }
    if (value == 0) value = 0;  // a negative zero would come back as another text
    char digits[40];
    // The general format drops trailing zeros and changes to an exponent for large and tiny
    // values: 2.0 gives "2", which reads back as an integer, and 1e20 gives "1E+20" after the loop
    // below.
    const char* end = std::to_chars(digits, digits + sizeof digits, value, std::chars_format::general, precision).ptr;
    for (const char* digit = digits; digit != end; ++digit) text += *digit == 'e' ? 'E' : *digit;
  }

  // Keys keep their characters, save those that would end or break the text.
  void writeKey(std::string_view key) {
    text += '"';
    for (char c : key) {
      if (static_cast<unsigned char>(c) < 0x20 || c == '"' || c == '\\') {
        writeEscape(static_cast<unsigned char>(c));
      } else {
        text += c;
      }
    }
    text += "\":";
  }

  void writeText(std::string_view value) {
    text += '"';
    for (size_t at = 0; at < value.size();) {
      const auto c = static_cast<unsigned char>(value[at]);
      if (c >= 0x20 && c < 0x80 && c != '"' && c != '\\') {
        text += value[at++];
      } else if (c < 0x80) {
        writeEscape(c);
        ++at;
      } else {
        // codePoint() moves the position itself, by at least one byte, so the loop also gets past
        // broken text.
        const uint32_t point = codePoint(value, at);
        if (point >= 0x10000) {
          // Beyond 16 bits a character needs two escapes: for 0x1F600 the remainder 0xF600 splits
          // into D83D and DE00.
          writeUnit(0xD800 + ((point - 0x10000) >> 10));
          writeUnit(0xDC00 + ((point - 0x10000) & 0x3FF));
        } else {
          writeUnit(point);
        }
      }
    }
    text += '"';
  }

  void writeEscape(unsigned char c) {
    switch (c) {
      case '"':
        text += "\\\"";
        break;
      case '\\':
        text += "\\\\";
        break;
      case '\t':
        text += "\\t";
        break;
      case '\r':
        text += "\\r";
        break;
      case '\n':
        text += "\\n";
        break;
      default:
        writeUnit(c);
    }
  }

  void writeUnit(uint32_t unit) {
    static constexpr char DIGITS[] = "0123456789ABCDEF";
    text += "\\u";
    // Four digits from the highest down; bits above the sixteenth would be lost, so callers split
    // larger values first.
    for (int shift = 12; shift >= 0; shift -= 4) text += DIGITS[(unit >> shift) & 15];
  }

  // Reads one character of more than one byte and moves on; a broken one reads as U+FFFD.
  static uint32_t codePoint(std::string_view value, size_t& at) {
    const auto first = static_cast<unsigned char>(value[at++]);
    const int more = first >= 0xF0 && first < 0xF5   ? 3
                     : first >= 0xE0 && first < 0xF0 ? 2
                     : first >= 0xC2 && first < 0xE0 ? 1
                                                     : 0;
    if (!more) return 0xFFFD;
    // The mask keeps the payload of the first byte: 0x1F, 0x0F or 0x07 for one, two or three more
    // bytes.
    uint32_t point = first & (0x3F >> more);
    size_t next = at;
    for (int i = 0; i < more; ++i, ++next) {
      // The position stays right behind the first byte, so the others are read afresh: E2 41 gives
      // U+FFFD and then "A".
      if (next >= value.size() || (value[next] & 0xC0) != 0x80) return 0xFFFD;
      point = point << 6 | (value[next] & 0x3F);
    }
    static constexpr uint32_t LEAST[] = {0, 0x80, 0x800, 0x10000};
    // Refuses characters written longer than needed, such as E0 80 80 for zero, and halves of
    // pairs.
    if (point < LEAST[more] || point > 0x10FFFF || (point >= 0xD800 && point < 0xE000)) return 0xFFFD;
    at = next;
    return point;
  }
};

}  // namespace

std::string writeJson(const Json& value) {
  JsonWriter writer;
  writer.write(value);
  // A member is not moved by a plain return, so without the move the whole text would be copied.
  return std::move(writer.text);
}

}  // namespace base
