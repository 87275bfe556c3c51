/*
 * Reads the layer names at first use and keeps them until forget(). Lookups search that list, and
 * a name's place in it is the layer's number. Without an app or a layer file the list is just
 * Default.
 */
#include "engine/core/Layers.h"

#include <algorithm>
#include <optional>

#include "base/Json.h"
#include "base/Log.h"
#include "engine/core/App.h"
#include "engine/core/Content.h"
#include "engine/core/Files.h"

namespace engine {

namespace {

std::optional<std::vector<std::string>> loaded;

std::vector<std::string> read() {
  std::vector<std::string> result;
  const std::string file = App::exists() ? App::get().contentFile("layers.json5") : "";
  if (file.empty()) return {"Default"};
  const base::Json json = base::parseJson5(readFile(file), file);
  const Content in{json, file, 1};
  for (const auto& entry : in.list(1, Layers::MOST)) result.push_back(in.of(entry).text());
  return result;
}

}  // namespace

const std::vector<std::string>& Layers::names() {
  if (!loaded) {
    // Set before the read: if that throws, there is still one layer, and later calls don't try the
    // file again until forget().
    loaded = std::vector<std::string>{"Default"};
    base::guarded("layers", [] { loaded = read(); });
  }
  return *loaded;
}

int Layers::find(std::string_view name) {
  const auto& list = names();
  auto it = std::find(list.begin(), list.end(), name);
  return it == list.end() ? -1 : static_cast<int>(it - list.begin());
}

int Layers::of(std::string_view name) {
  const int layer = find(name);
  if (layer < 0) base::Log::error("there is no layer '" + std::string(name) + "'");
  return std::max(0, layer);
}

uint32_t Layers::mask(std::initializer_list<std::string_view> names) {
  uint32_t result = 0;
  // An unknown name counts as layer 0 here, because of() never gives -1, which would be no valid
  // shift.
  for (const std::string_view name : names) result |= 1u << of(name);
  return result;
}

void Layers::forget() { loaded.reset(); }

}  // namespace engine
