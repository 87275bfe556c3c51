#pragma once

#include <memory>
#include <string_view>

#include "NativeComm/Types.h"

// Reading the data of a message. What is required and missing, or of another kind, is an error.
namespace NativeComm::components {

std::string getText(const Json& data, std::string_view key);
Text findText(const Json& data, std::string_view key);  // none when absent or null
Json getList(const Json& data, std::string_view key);
std::vector<std::string> getTexts(const Json& data, std::string_view key);
void setIfGiven(Json& data, std::string_view key, const Text& text);
std::string fromBase64Text(std::string text);  // phones break its lines

template <class T>
Json toList(const std::vector<T>& values) {
  Json result = Json::list();
  for (const T& value : values) result.push(value);
  return result;
}

// The records of a list of dictionaries.
template <class T>
std::vector<T> getRecords(const Json& data, std::string_view key) {
  std::vector<T> result;
  for (const Json::Entry& entry : getList(data, key).entries()) result.emplace_back(entry.value);
  return result;
}
template <class T>
std::vector<std::shared_ptr<T>> getSharedRecords(const Json& data, std::string_view key) {
  std::vector<std::shared_ptr<T>> result;
  for (const Json::Entry& entry : getList(data, key).entries()) result.push_back(std::make_shared<T>(entry.value));
  return result;
}

}  // namespace NativeComm::components
