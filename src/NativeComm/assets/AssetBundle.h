#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace NativeComm::assets {

// A file that holds other files by name: a line "BUNDLE1", a line with a JSON object {name: [offset, length]}, and the
// contents, from whose begin the offsets count. Names are found whatever the case of their letters.
class AssetBundle {
 public:
  // Throws a std::runtime_error when the bytes are no whole bundle.
  explicit AssetBundle(std::string bytes);
  AssetBundle(const AssetBundle&) = delete;
  AssetBundle& operator=(const AssetBundle&) = delete;
  static std::string pack(const std::map<std::string, std::string>& files);

  // The content of one file, good as long as the bundle; none when it holds no such file.
  std::optional<std::string_view> load(std::string_view name) const;
  std::vector<std::string> names() const;

 private:
  std::string bytes_;
  std::map<std::string, std::string_view, std::less<>> files_;
};

// Everybody who needs a bundle shares it; it goes when its last requester has unloaded it.
using Bundle = std::shared_ptr<const AssetBundle>;

}  // namespace NativeComm::assets
