/*
 * Turns a text into a Json tree by recursive descent, with one position that runs through a view
 * of the text. The read methods start on the first character of their piece and stop just behind
 * its last one, while the callers skip the blanks between pieces. One flag chooses the dialect:
 * content files add comments, single quotes, bare keys, a comma before the closing bracket and
 * line numbers in the nodes. The first error throws a JsonError through the whole descent, so a
 * caller gets a complete tree or none.
 */
#include <charconv>
#include <limits>

#include "base/Json.h"
#include "base/JsonNode.h"

namespace base {

// Reads both dialects: the strict one of saved games and messages, and that of content files.
class JsonReader {
 public:
  // Both views are kept without a copy, so the text and the file name must stay alive until read()
  // is done.
  JsonReader(std::string_view text, std::string_view file, bool content)
      : text_(text), file_(file), content_(content) {}

  Json read() {
    skipBlanks();
    Json result = readValue(0);
    skipBlanks();
    if (at_ < text_.size()) fail("the text goes on after its end");
    return result;
  }

 private:
  [[noreturn]] void fail(const std::string& what) const {
    std::string place = content_ ? std::string(file_) + ":" + std::to_string(line_) + ": "
                                 : "JSON, character " + std::to_string(at_ + 1) + ": ";
    throw JsonError(place + what);
  }

  char peek() const { return at_ < text_.size() ? text_[at_] : '\0'; }
  bool take(char c) {
    // At the end peek() gives zero, just as for a zero byte in the text, so the position is
    // checked as well.
    if (peek() != c || at_ >= text_.size()) return false;
    ++at_;
    return true;
  }

  void skipBlanks() {
    while (at_ < text_.size()) {
      const char c = text_[at_];
      if (c == '\n') {
        ++line_;
        ++at_;
      } else if (c == ' ' || c == '\t' || c == '\r') {
        ++at_;
      } else if (content_ && c == '/') {
        skipComment();
      } else {
        return;
      }
    }
  }

  void skipComment() {
    const std::string_view rest = text_.substr(at_);
    if (rest.starts_with("//")) {
      // Stops on the line break and not behind it, so that skipBlanks() counts it; without one,
      // npos is cut to the length of the text.
      at_ = std::min(text_.find('\n', at_), text_.size());
    } else if (rest.starts_with("/*")) {
      const size_t end = text_.find("*/", at_ + 2);
      if (end == std::string_view::npos) fail("a comment without an end");
      line_ += static_cast<int>(std::count(text_.begin() + at_, text_.begin() + end, '\n'));
      at_ = end + 2;
    } else {
      fail("unexpected '/'");
    }
  }

  Json readValue(int depth) {
    // The outermost value has depth 0, so one at depth 500 is still read and one at 501 fails.
    if (depth > Json::Node::DEEPEST) fail("nested too deeply");
    const char c = peek();
    if (c == '{') return readObject(depth);
    if (c == '[') return readList(depth);
    if (c == '"' || (content_ && c == '\'')) return Json(readText());
    if (c == '-' || isDigit(c)) return readNumber();
    if (takeWord("true")) return Json(true);
    if (takeWord("false")) return Json(false);
    if (takeWord("null")) return Json();
    fail(at_ < text_.size() ? "expected a value" : "the text ends too early");
  }

  bool takeWord(std::string_view word) {
    if (!text_.substr(at_).starts_with(word)) return false;
    // The word must end here: "nullable" is no null with something behind it.
    if (at_ + word.size() < text_.size() && isNameCharacter(text_[at_ + word.size()])) return false;
    at_ += word.size();
    return true;
  }

  Json readObject(int depth) {
    Json object = Json::object();
    Json::Node& node = object.node(Json::Kind::Object);
    if (content_) node.line = line_;
    ++at_;
    skipBlanks();
    while (!take('}')) {
      const int keyLine = content_ ? line_ : 0;
      const std::string key = readKey();
      // Checked before the value is read, so the error names the line of the second key.
      if (content_ && node.find(key) != Json::Node::ABSENT) fail("\"" + key + "\" is given twice");
      skipBlanks();
      if (!take(':')) fail("expected ':' after a key");
      skipBlanks();
      node.set(key, readValue(depth + 1), keyLine);
      endElement('}');
    }
    return object;
  }

  Json readList(int depth) {
    Json list = Json::list();
    Json::Node& node = list.node(Json::Kind::List);
    if (content_) node.line = line_;
    ++at_;
    skipBlanks();
    while (!take(']')) {
      const int elementLine = content_ ? line_ : 0;
      Json element = readValue(depth + 1);
      node.entries.push_back({{}, std::move(element), elementLine});
      endElement(']');
    }
    return list;
  }

  // After an element: a comma and the next one, or the closing bracket.
  void endElement(char close) {
    skipBlanks();
    if (take(',')) {
      skipBlanks();
      // The loops of readObject() and readList() begin by taking the closing bracket, which lets
      // content files end with a comma. Strict text must be stopped here, as those loops could not
      // tell "[1,]" from "[1]".
      if (!content_ && peek() == close) fail("a comma before the end");
    } else if (peek() != close) {
      fail(std::string("expected ',' or '") + close + "'");
    }
  }

  std::string readKey() {
    if (peek() == '"' || (content_ && peek() == '\'')) return readText();
    const size_t start = at_;
    // A bare key may contain digits but not begin with one; if nothing was taken, the check below
    // fails.
    if (content_ && !isDigit(peek())) {
      while (at_ < text_.size() && isNameCharacter(text_[at_])) ++at_;
    }
    if (at_ == start) fail("expected a key");
    return std::string(text_.substr(start, at_ - start));
  }

  static bool isDigit(char c) { return c >= '0' && c <= '9'; }
  static bool isNameCharacter(char c) {
    // Bytes with the top bit set belong to UTF-8 characters beyond ASCII, which bare keys may thus
    // contain undecoded.
    return isDigit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_' || c == '$' || (c & 0x80);
  }

  Json readNumber() {
    const size_t start = at_;
    take('-');
    // A leading zero stands alone: in "012" the 1 is left over and fails as "not a number".
    if (!take('0')) skipDigits();
    bool real = false;
    if (take('.')) {
      real = true;
      skipDigits();
    }
    if (take('e') || take('E')) {
      real = true;
      if (!take('+')) take('-');
      skipDigits();
    }
    if (isNameCharacter(peek()) || peek() == '.') fail("not a number");
    const char* first = text_.data() + start;
    const char* last = text_.data() + at_;
    if (!real) {
      int64_t value = 0;
      // A whole number beyond 64 bits falls through and becomes a double: 9223372036854775808 is
      // read as 2^63.
      if (std::from_chars(first, last, value).ec == std::errc()) return Json(value);
    }
    double value = 0;
    if (std::from_chars(first, last, value).ec == std::errc::result_out_of_range) {
      // The largest double, rounded to 15 digits, lies just beyond the range: what was saved must load.
      const std::string_view digits = text_.substr(start, at_ - start).substr(*first == '-');
      // from_chars reports too large and too small alike and leaves the value untouched, so the
      // text has to decide. The sign is already cut off, hence the minus in "1e-400" is that of
      // the exponent: it stands right behind the e, at 2, and the number is tiny. With neither an
      // e nor a minus, npos + 1 is 0 and differs from npos, so a very long whole number counts as
      // too large.
      const bool tiny = digits.starts_with("0.") || digits.find_first_of("eE") + 1 == digits.find('-');
      value = tiny ? 0 : std::numeric_limits<double>::max();
      if (*first == '-') value = -value;
    }
    return Json(value);
  }

  void skipDigits() {
    if (!isDigit(peek())) fail("expected a digit");
    while (isDigit(peek())) ++at_;
  }

  std::string readText() {
    const char quote = text_[at_++];
    std::string result;
    for (;;) {
      const size_t start = at_;
      // Takes whole runs between escapes. Without the cast, bytes from 0x80 on would be negative
      // where char is signed and pass for control characters.
      while (at_ < text_.size() && text_[at_] != quote && text_[at_] != '\\' &&
             static_cast<unsigned char>(text_[at_]) >= 0x20) {
        ++at_;
      }
      result.append(text_, start, at_ - start);
      if (at_ >= text_.size()) fail("a text without an end");
      if (text_[at_] == quote) break;
      if (text_[at_] != '\\') fail("a control character in a text");
      ++at_;
      readEscape(result);
    }
    ++at_;
    return result;
  }

  void readEscape(std::string& out) {
    const char c = peek();
    ++at_;
    switch (c) {
      case '"':
      case '\\':
      case '/':
        out += c;
        return;
      case 'b':
        out += '\b';
        return;
      case 'f':
        out += '\f';
        return;
      case 'n':
        out += '\n';
        return;
      case 'r':
        out += '\r';
        return;
      case 't':
        out += '\t';
        return;
      case 'u':
        appendUtf8(out, readCodePoint());
        return;
      default:
        break;
    }
    if (content_ && c == '\'') {
      out += c;
    } else if (content_ && c == '\n') {
      ++line_;  // the text goes on in the next line
    } else {
      // Back to the character behind the backslash, so that the error points at it. The end of the
      // text comes here too, since peek() gives zero there.
      --at_;
      fail("an unknown escape");
    }
  }

  uint32_t readUnit() {
    uint32_t unit = 0;
    const std::string_view digits = text_.substr(std::min(at_, text_.size()), 4);
    const char* end = digits.data() + digits.size();
    // All four digits must be used up: in "12G4" from_chars stops at the G, short of the end.
    if (digits.size() < 4 || std::from_chars(digits.data(), end, unit, 16).ptr != end) fail("expected four hex digits");
    at_ += 4;
    return unit;
  }

  // Another client may have cut a name in the middle of a pair: half a pair must not cost the whole document.
  uint32_t readCodePoint() {
    const uint32_t first = readUnit();
    if (first < 0xD800 || first >= 0xE000) return first;
    // A low half that comes first, or a high half with no escape behind it, has no partner.
    if (first >= 0xDC00 || !text_.substr(at_).starts_with("\\u")) return 0xFFFD;
    const size_t back = at_;
    at_ += 2;
    const uint32_t second = readUnit();
    // Each half carries ten bits: D83D and DE00 give 0x10000 + 0xF400 + 0x200 = 0x1F600.
    if (second >= 0xDC00 && second < 0xE000) return 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00);
    // The second escape was no low half and is read again on its own: D83D followed by 0041 gives
    // U+FFFD and then "A".
    at_ = back;
    return 0xFFFD;
  }

  // The first byte tells the length and each further one carries six bits: U+20AC becomes E2 82
  // AC.
  static void appendUtf8(std::string& out, uint32_t point) {
    if (point < 0x80) {
      out += static_cast<char>(point);
    } else if (point < 0x800) {
      out += static_cast<char>(0xC0 | point >> 6);
      out += static_cast<char>(0x80 | (point & 0x3F));
    } else if (point < 0x10000) {
      out += static_cast<char>(0xE0 | point >> 12);
      out += static_cast<char>(0x80 | (point >> 6 & 0x3F));
      out += static_cast<char>(0x80 | (point & 0x3F));
    } else {
      out += static_cast<char>(0xF0 | point >> 18);
      out += static_cast<char>(0x80 | (point >> 12 & 0x3F));
      out += static_cast<char>(0x80 | (point >> 6 & 0x3F));
      out += static_cast<char>(0x80 | (point & 0x3F));
    }
  }

  std::string_view text_;
  std::string_view file_;
  bool content_;
  size_t at_ = 0;
  int line_ = 1;
};

Json parseJson(std::string_view text) { return JsonReader(text, "", false).read(); }

Json parseJson5(std::string_view text, std::string_view file) { return JsonReader(text, file, true).read(); }

}  // namespace base
