/*
 * Reads the sorting layers and the mask of unlit object layers from the content folder, then
 * translates between a layer's name, its number and its settings. The lookups go through get(),
 * which reads on first use and keeps the result until reload() drops it. A number is the layer's
 * place in the list plus `first`, so 'Default' comes out as 0 wherever it stands.
 */
#include "engine/render/SortingLayers.h"

#include <algorithm>
#include <memory>

#include "base/Log.h"
#include "engine/core/App.h"
#include "engine/core/Files.h"
#include "engine/core/Layers.h"
#include "engine/core/Type.h"

namespace engine {
namespace {

struct Rendering {
  std::vector<SortingLayers::Layer> sortingLayers;  // back to front
  std::vector<std::string> unlitObjects;
  int first = 0;  // number of the first one
  uint32_t unlitMask = 0;
};

constexpr const char* DEFAULT = "Default";

}  // namespace

void describe(Type<SortingLayers::Layer>& type) {
  type.field("name", &SortingLayers::Layer::name).required();
  type.field("lit", &SortingLayers::Layer::lit);
  type.field("lights", &SortingLayers::Layer::lights);
  type.field("reached", &SortingLayers::Layer::reached);
}

namespace {

void describe(Type<Rendering>& type) {
  type.field("sortingLayers", &Rendering::sortingLayers);
  type.field("unlitObjects", &Rendering::unlitObjects);
}

Rendering read() {
  Rendering result;
  const std::string file = App::exists() ? App::get().contentFile("rendering.json5") : "";
  if (!file.empty()) {
    const base::Json text = base::parseJson5(readFile(file), file);
    Linker linker(nullptr);
    ContentValue<Rendering>::read(result, Content{text, file, 1}, linker);
  }
  auto& layers = result.sortingLayers;
  const auto named = [](const SortingLayers::Layer& layer) { return layer.name == DEFAULT; };
  // A list without 'Default' gets it at the end, in front of the others. From here on the list is
  // not empty, which at() relies on.
  if (std::none_of(layers.begin(), layers.end(), named)) layers.push_back({DEFAULT});
  // For Back, Default, Front this is -1: Back has -1, Default 0 and Front 1.
  result.first = -static_cast<int>(std::find_if(layers.begin(), layers.end(), named) - layers.begin());
  for (const std::string& name : result.unlitObjects) result.unlitMask |= 1u << Layers::of(name);
  return result;
}

std::unique_ptr<Rendering> rendering;

const Rendering& get() {
  if (!rendering) {
    // Set before reading, so a file that fails is not read again on the next call. A failed read()
    // assigns nothing: `first` stays 0, which suits a list of 'Default' alone.
    rendering = std::make_unique<Rendering>();
    if (!base::guarded("rendering.json5", [] { *rendering = read(); })) rendering->sortingLayers = {{DEFAULT}};
  }
  return *rendering;
}

}  // namespace

int SortingLayers::find(std::string_view name, int otherwise) {
  const auto& layers = get().sortingLayers;
  for (size_t i = 0; i < layers.size(); ++i) {
    if (layers[i].name == name) return get().first + static_cast<int>(i);
  }
  return otherwise;
}

int SortingLayers::first() { return get().first; }
int SortingLayers::last() { return get().first + static_cast<int>(get().sortingLayers.size()) - 1; }

const SortingLayers::Layer& SortingLayers::at(int number) {
  const auto& layers = get().sortingLayers;
  // With three layers from -1 on, the number 5 becomes index 6 and is held at 2.
  return layers[static_cast<size_t>(std::clamp(number - get().first, 0, static_cast<int>(layers.size()) - 1))];
}

uint32_t SortingLayers::unlitObjects() { return get().unlitMask; }
// References from at() end here; the next lookup reads the file again.
void SortingLayers::reload() { rendering.reset(); }

void ContentValue<SortingLayer>::read(SortingLayer& out, const Content& in, Linker&) {
  // Can't be mistaken for a layer's number, while -1 could be one.
  constexpr int NONE = INT32_MIN;
  const std::string name = in.text();
  out.number = SortingLayers::find(name, NONE);
  if (out.number != NONE) return;
  std::vector<std::string> known;
  for (const auto& layer : get().sortingLayers) known.push_back(layer.name);
  in.failUnknown("no sorting layer '" + name + "'", name, known);
}

}  // namespace engine
