/*
 * Reads typed values out of message data and throws, with the key in the text, when a required one
 * is missing or of another kind.
 */
#include "NativeComm/components/Data.h"

#include <stdexcept>

#include "base/Crypto.h"

namespace NativeComm::components {

std::string getText(const Json& data, std::string_view key) {
  const Json* value = data.find(key);
  if (!value || !value->isString()) throw std::runtime_error("'" + std::string(key) + "' is no text");
  return value->asString();
}

Text findText(const Json& data, std::string_view key) {
  const Json* value = data.find(key);
  // A value that is neither null nor text still throws, through getText.
  return value && !value->isNull() ? Text(getText(data, key)) : Text();
}

Json getList(const Json& data, std::string_view key) {
  const Json* value = data.find(key);
  if (!value || !value->isList()) throw std::runtime_error("'" + std::string(key) + "' is no list");
  return *value;
}

std::vector<std::string> getTexts(const Json& data, std::string_view key) {
  std::vector<std::string> result;
  for (const Json::Entry& entry : getList(data, key).entries()) result.push_back(entry.value.asString());
  return result;
}

void setIfGiven(Json& data, std::string_view key, const Text& text) {
  // None leaves the key out, while an empty text is set.
  if (text) data.set(key, *text);
}

std::string fromBase64Text(std::string text) {
  // Line breaks and blanks go before decoding: "QUJD", a line break and "REVG" become "QUJDREVG",
  // which decodes to "ABCDEF".
  std::erase_if(text, [](char c) { return c == '\n' || c == '\r' || c == ' ' || c == '\t'; });
  const base::Bytes bytes = base::fromBase64(text);
  return {bytes.begin(), bytes.end()};
}

}  // namespace NativeComm::components
