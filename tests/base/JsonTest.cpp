/*
 * Checks the JSON writer, the strict parser and the more lenient one for files written by hand, as
 * well as the value type they share. The writer has one form for each value, so random documents
 * can be tested by writing, reading and writing again. Damaged text may only end in a JsonError.
 * Objects must keep the order of their keys through changes, and holders of one value see each
 * other's changes until a copy is made.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <random>

#include "base/Json.h"
#include "base/Log.h"

namespace base {
namespace {

TEST(JsonTest, WritesEveryKindInItsOneForm) {
  // Floats are written with 7 significant digits and doubles with 15, which is why 0.1 + 0.2 gives
  // 0.3 and 16777216 gives 1.677722E+07. Doubles take an exponent from 1e15 upwards and below
  // 0.0001. Text values escape everything beyond ASCII, with a pair of escapes for an emoji and
  // one U+FFFD for each undecodable byte, whereas keys keep such letters as they are.
  const std::pair<Json, const char*> cases[] = {
      {Json(), "null"},
      {true, "true"},
      {INT32_MIN, "-2147483648"},
      {int64_t{INT64_MAX}, "9223372036854775807"},
      {2.0f, "2"},
      {0.1f, "0.1"},
      {16777216.0f, "1.677722E+07"},
      {-0.0, "0"},
      {2.5, "2.5"},
      {1e20, "1E+20"},
      {0.00001, "1E-05"},
      {0.0001, "0.0001"},
      {123456789012345.0, "123456789012345"},
      {1e15, "1E+15"},
      {0.1 + 0.2, "0.3"},
      {"\xC3\xA9\"\\/\t\r\n\b\x7F", R"("\u00E9\"\\/\t\r\n\u0008)"
                                    "\x7F\""},
      {"\xF0\x9F\x98\x80", R"("\uD83D\uDE00")"},
      {"a\xF0\x9F\xFF", R"("a\uFFFD\uFFFD\uFFFD")"},
      {Json::list({1, Json::list(), "x"}), R"([1,[],"x"])"},
      {Json::object({{"b", 1}, {"a", Json::object()}}), R"({"b":1,"a":{}})"},
      {Json::object({{"q\"\\\x01\xC3\xA9", 1}}), "{\"q\\\"\\\\\\u0001\xC3\xA9\":1}"},
  };
  for (const auto& [value, text] : cases) EXPECT_EQ(writeJson(value), text);
}

TEST(JsonTest, NumbersWithoutValueBecomeZeroAndAreLogged) {
  int errors = 0;
  Log::mute(true);
  Log::listen([&](Log::Level level, const std::string&) { errors += level == Log::Level::Error; });
  // JSON has no form for these two values. Each becomes 0 so that the document stays readable, and
  // each is logged as an error.
  EXPECT_EQ(writeJson(Json::list({std::nan(""), std::numeric_limits<float>::infinity()})), "[0,0]");
  Log::listen(nullptr);
  Log::mute(false);
  EXPECT_EQ(errors, 2);
}

TEST(JsonTest, ReadsStrictJson) {
  // Whole numbers are read as int64_t, and as double when they are too large for it. Of two equal
  // keys the last value counts. Half a surrogate pair becomes U+FFFD. The largest double, rounded
  // to 15 digits, lies just beyond the range, so it is brought back to the maximum instead of
  // being refused or read as infinite.
  const std::pair<const char*, Json> cases[] = {
      {" { \"a\" : 1 , \"b\" : [ 2.0, -3e2, true, null ] } ",
       Json::object({{"a", int64_t{1}}, {"b", Json::list({2.0, -300.0, true, nullptr})}})},
      {R"("\uD83D\uDE00")", "\xF0\x9F\x98\x80"},
      {R"("\uD83Dx\uDE00\uD83D\u0041")",
       "\xEF\xBF\xBDx\xEF\xBF\xBD\xEF\xBF\xBD"
       "A"},  // halves of pairs
      {R"({"a":1,"a":2})", Json::object({{"a", int64_t{2}}})},
      {"99999999999999999999", 1e20},
      {"1.79769313486232E+308", std::numeric_limits<double>::max()},
      {"-1e-999", 0.0},
  };
  for (const auto& [text, value] : cases) EXPECT_EQ(parseJson(text), value) << text;
}

TEST(JsonTest, RefusesEverythingElse) {
  // So many open brackets would exhaust the stack of a parser that recursed without a limit. It
  // has to throw before that.
  const std::string deep(100'000, '[');
  for (const char* text : {"",        "{",   "[1,]",     "{\"a\":1,}", "{a:1}",       "'a'",      "[1 2]",
                           "01",      "1.",  ".5",       "+1",         "- 1",         "1e",       "nul",
                           "truex",   "\"a", "\"a\nb\"", R"("\x41")",  R"("\u12G4")", R"("\u12)", "1 2",
                           "// c\n1", "NaN", "{\"a\"}",  "[",          deep.c_str()}) {
    EXPECT_THROW(parseJson(text), JsonError) << std::string(text).substr(0, 20);
  }
}

TEST(JsonTest, ContentFilesMayBeWrittenByHand) {
  // Bare names, single quotes, comments and commas before a closing bracket are all accepted here,
  // though parseJson refuses them.
  const Json read = parseJson5(
      "// a level\n{ name: 'Old \\'Mill\\'', /* two\nlines */ waves: [1, 2,],\n  \"a b\": {}, }", "level.json5");
  EXPECT_EQ(
      read,
      Json::object({{"name", "Old 'Mill'"}, {"waves", Json::list({int64_t{1}, int64_t{2}})}, {"a b", Json::object()}}));
  EXPECT_EQ(read.line(), 2);
  EXPECT_EQ(read.entries()[1].line, 3);
  EXPECT_EQ(read.find("a b")->line(), 4);

  const std::pair<const char*, const char*> mistakes[] = {
      {"{\n a: 1,\n a: 2 }", "f.json5:3: \"a\" is given twice"},
      {"{\n a: 1\n b: 2 }", "f.json5:3: expected ',' or '}'"},
      {"{\n/* open", "f.json5:2: a comment without an end"},
  };
  for (const auto& [text, message] : mistakes) {
    try {
      parseJson5(text, "f.json5");
      ADD_FAILURE() << text;
    } catch (const JsonError& error) {
      EXPECT_STREQ(error.what(), message);
    }
  }
}

// A document of every kind of value, drawn at random.
Json randomValue(std::mt19937& random, int depth) {
  // The last two kinds are the list and the object. At depth 0 they cannot be drawn, which ends
  // the recursion.
  const int kind = static_cast<int>(random() % (depth ? 9 : 7));
  switch (kind) {
    case 0:
      return {};
    case 1:
      return random() % 2 == 0;
    case 2:
      return static_cast<int32_t>(random());
    case 3:
      return static_cast<int64_t>(random()) << (random() % 32);
    case 4:
      // The draw is below 2^32, so after the shift by at least 10 the value is at most 2^22, about
      // 4.2 million, and has no more than seven digits before the point.
      return std::ldexp(static_cast<float>(random()),
                        -10 - static_cast<int>(random() % 150));  // longer ones lose their kind
    // The exponent runs from -1040 to 959. Even the largest draw stays below 2^991, so the value
    // is never infinite, while the smallest ones reach the denormal range.
    case 5:
      return std::ldexp(static_cast<double>(random()), static_cast<int>(random() % 2000) - 1040);
    case 6: {
      std::string text;
      // Any bytes may come up, so many of these texts are not valid UTF-8.
      for (size_t i = random() % 12; i > 0; --i) text += static_cast<char>(random());
      return text;
    }
    default: {
      Json result = kind == 7 ? Json::list() : Json::object();
      for (size_t i = random() % 40; i > 0; --i) {
        if (kind == 7) {
          result.push(randomValue(random, depth - 1));
        } else {
          // Keys are one ASCII character repeated up to three times and never contain a zero byte.
          // Some come up twice, and then set() replaces the earlier value.
          result.set(std::string(1 + random() % 3, static_cast<char>(random() % 127 + 1)),
                     randomValue(random, depth - 1));
        }
      }
      return result;
    }
  }
}

TEST(JsonTest, WhatWasWrittenReadsBackAndIsWrittenTheSame) {
  std::mt19937 random(7);
  for (int i = 0; i < 300; ++i) {
    const std::string text = writeJson(randomValue(random, 3));
    // Texts are compared, not values, because writing may round: 0.1 + 0.2 comes back as 0.3. From
    // then on nothing may change. ASSERT_TRUE keeps a failure from printing both texts in full.
    ASSERT_TRUE(writeJson(parseJson(text)) == text) << text.substr(0, 500);
  }
}

TEST(JsonTest, WhatIsNestedTooDeeplyDoesNotMakeTheRestUnreadable) {
  // These 500 levels can be read on their own, but inside two more objects they make 502. Whatever
  // becomes of the deep part, "a" must still be readable.
  const std::string deep = std::string(500, '[') + std::string(500, ']');
  Log::mute(true);
  const Json read = parseJson(writeJson(Json::object({{"a", 1}, {"b", Json::object({{"c", parseJson(deep)}})}})));
  Log::mute(false);
  EXPECT_EQ(read.get("a"), Json(int64_t{1}));
}

TEST(JsonTest, BrokenTextsNeverDoMoreThanThrow) {
  std::mt19937 random(11);
  const std::string pieces = "{}[]\",:\\u0e-.\x01\xFF";
  const std::string whole = R"({"a":[1,2.5,"x\t\u00E9"],"b":null,"c":{"d":-1E+20,"e":true}})";
  for (int i = 0; i < 20'000; ++i) {
    std::string text = whole;
    for (int changes = 1 + static_cast<int>(random() % 3); changes > 0; --changes) {
      text[random() % text.size()] = pieces[random() % pieces.size()];
    }
    // A damaged text may still be valid, so both outcomes pass. Any other exception would leave
    // the loop and fail the test.
    try {
      writeJson(parseJson(text));
    } catch (const JsonError&) {
    }
  }
}

// Objects against a plain list of pairs, at sizes that rise and fall across the key table's threshold.
TEST(JsonTest, ObjectsKeepTheirOrderThroughAnyChanges) {
  std::mt19937 random(3);
  Json object = Json::object();
  std::vector<std::pair<std::string, int>> expected;
  for (int i = 0; i < 20'000; ++i) {
    // Up to 300 different keys in the first half and only 24 in the second, so the object is large
    // at first and stays small later.
    const std::string key = std::to_string(random() % (i < 10'000 ? 300 : 24));
    if (i == 10'000) {
      // Some of these keys are not there, and removing them must do nothing.
      for (int old = 0; old < 300; ++old) object.remove(std::to_string(old));
      expected.clear();
    }
    const auto it = std::find_if(expected.begin(), expected.end(), [&](const auto& pair) { return pair.first == key; });
    if (random() % 2) {
      object.set(key, i);
      if (it == expected.end()) {
        expected.emplace_back(key, i);
      } else {
        // Setting a key again keeps its place. Only a key that was removed and then set goes to
        // the end.
        it->second = i;
      }
    } else {
      ASSERT_EQ(object.remove(key), it != expected.end());
      if (it != expected.end()) expected.erase(it);
    }
    ASSERT_EQ(object.size(), expected.size());
  }
  const Json copy = object.copy();
  for (size_t i = 0; i < expected.size(); ++i) {
    EXPECT_EQ(object.entries()[i].key, expected[i].first);
    EXPECT_EQ(copy.get(expected[i].first), Json(expected[i].second));
  }
}

TEST(JsonTest, HoldersShareOneNodeAndACopyStandsAlone) {
  Json document = Json::object({{"inner", Json::object({{"n", 1}})}});
  // get() hands out the same node, so the change below shows in the document. The copy was made
  // before it and reaches down to the inner object, so it keeps 1.
  Json inner = document.get("inner");
  const Json copy = document.copy();
  inner.set("n", 2);
  EXPECT_EQ(writeJson(document), R"({"inner":{"n":2}})");
  EXPECT_EQ(writeJson(copy), R"({"inner":{"n":1}})");
  // same() asks whether two holders share one node, not whether their contents are equal.
  EXPECT_TRUE(inner.same(document.get("inner")));
  EXPECT_FALSE(copy.same(document));
}

}  // namespace
}  // namespace base
