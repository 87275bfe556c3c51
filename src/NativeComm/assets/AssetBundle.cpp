/*
 * Packs named files into one string of bytes and reads such a string back. pack() writes the first
 * line, the table and the contents; the constructor checks them and fills files_ with views into
 * bytes_, so that load() copies no content. Because of these views bytes_ must not change once the
 * object is built.
 */
#include "NativeComm/assets/AssetBundle.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>

#include "base/Json.h"

namespace NativeComm::assets {

namespace {

constexpr std::string_view MAGIC = "BUNDLE1\n";

std::string lowerCase(std::string_view text) {
  std::string result(text);
  std::transform(result.begin(), result.end(), result.begin(), [](unsigned char c) { return std::tolower(c); });
  return result;
}

}  // namespace

AssetBundle::AssetBundle(std::string bytes) : bytes_(std::move(bytes)) {
  std::string_view rest = bytes_;
  if (!rest.starts_with(MAGIC)) throw std::runtime_error("this is no bundle");
  rest.remove_prefix(MAGIC.size());
  const size_t end = rest.find('\n');
  if (end == std::string_view::npos) throw std::runtime_error("a bundle without its table");
  const base::Json table = base::parseJson(rest.substr(0, end));
  rest.remove_prefix(end + 1);
  for (const base::Json::Entry& entry : table.entries()) {
    const int64_t offset = entry.value.at(0).asInt64();
    const int64_t length = entry.value.at(1).asInt64();
    const auto size = static_cast<int64_t>(rest.size());
    // Compared by subtraction, because offset + length could overflow with a broken table. With 5
    // bytes of contents [3, 2] passes, while [3, 3] fails, as 3 > 5 - 3.
    if (offset < 0 || length < 0 || offset > size || length > size - offset) {
      throw std::runtime_error("a bundle that ends too early");
    }
    // Names that differ in case alone share one key; the later entry of the table wins.
    files_[lowerCase(entry.key)] = rest.substr(offset, length);
  }
}

std::string AssetBundle::pack(const std::map<std::string, std::string>& files) {
  base::Json table = base::Json::object();
  std::string contents;
  for (const auto& [name, content] : files) {
    // The offset is the size before this file is added: "abc" and then "de" give [0, 3] and [3,
    // 2].
    table.set(name, base::Json::list({static_cast<int64_t>(contents.size()), static_cast<int64_t>(content.size())}));
    contents += content;
  }
  return std::string(MAGIC) + base::writeJson(table) + "\n" + contents;
}

std::optional<std::string_view> AssetBundle::load(std::string_view name) const {
  const auto found = files_.find(lowerCase(name));
  return found == files_.end() ? std::nullopt : std::optional<std::string_view>(found->second);
}

std::vector<std::string> AssetBundle::names() const {
  std::vector<std::string> result;
  for (const auto& [name, content] : files_) result.push_back(name);
  return result;
}

}  // namespace NativeComm::assets
