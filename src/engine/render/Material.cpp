#include "engine/render/Material.h"

#include <unordered_map>

#include "base/Log.h"
#include "engine/core/App.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Files.h"
#include "engine/core/Type.h"
#include "engine/render/Look.h"

namespace engine {

void describe(Enum<Blend>& blend) { nameAsInCode(blend); }

namespace {

struct Shared {
  Material material;
  bool loaded = false;
};
std::unordered_map<std::string, Shared>& shared() {
  static auto* materials = new std::unordered_map<std::string, Shared>;
  return *materials;
}

std::string fileOf(const std::string& name) {
  return App::exists() ? App::get().contentFile("materials/" + name + ".json5") : "";
}

Material::State read(const std::string& name) {
  const std::string file = fileOf(name);
  if (file.empty()) throw std::runtime_error("no file materials/" + name + ".json5");
  const base::Json text = base::parseJson5(readFile(file), file);
  const Content content{text, file, 1};
  Linker linker(nullptr);
  Material::State state;
  for (const base::Json::Entry& entry : content.fields()) {
    const Content value = content.of(entry);
    if (entry.key == "program") {
      state.program = value.text();
      if (state.program != "plain" && state.program != "dissolve")
        value.fail("there is no program '" + state.program + "'");
    } else if (entry.key == "blend") {
      ContentValue<Blend>::read(state.blend, value, linker);
    } else if (!entry.key.starts_with('_')) {
      value.fail("a material has no '" + entry.key + "'");
    } else if (value.value.isString()) {
      state.make(entry.key).color = detail::readColor(value);
    } else {
      state.make(entry.key).number = static_cast<float>(value.number());
    }
  }
  return state;
}

void load(const std::string& name, Shared& shared) {
  shared.loaded = true;
  base::guarded("material '" + name + "'", [&] { shared.material.state() = read(name); });
}

}  // namespace

Material::Material() : state_(std::make_unique<State>()) {}
Material::~Material() = default;

Material* Material::get(const std::string& name) {
  Shared& found = shared()[name];
  if (!found.loaded) load(name, found);
  return &found.material;
}

void Material::reload() {
  for (auto& [name, each] : shared()) {
    each.material.state() = {};
    each.loaded = false;
    if (!fileOf(name).empty()) load(name, each);
  }
}

std::unique_ptr<Material> Material::copy() const {
  auto result = std::make_unique<Material>();
  *result->state_ = *state_;
  return result;
}

float Material::number(std::string_view property) const {
  const State::Property* found = state_->find(property);
  return found ? found->number : 0;
}
Color Material::color(std::string_view property) const {
  const State::Property* found = state_->find(property);
  return found ? found->color : Color{};
}
void Material::set(std::string_view property, float value) { state_->make(property).number = value; }
void Material::set(std::string_view property, Color value) { state_->make(property).color = value; }
const std::string& Material::program() const { return state_->program; }

const Material::State::Property* Material::State::find(std::string_view name) const {
  for (const Property& property : properties) {
    if (property.name == name) return &property;
  }
  return nullptr;
}

Material::State::Property& Material::State::make(std::string_view name) {
  if (const Property* found = find(name)) return const_cast<Property&>(*found);
  properties.push_back({std::string(name), 0, {}});
  return properties.back();
}

Look Look::of(const Material* material, std::span<const PropertyOverride> overrides, const Color& ambient) {
  Look look;
  const auto number = [&](std::string_view name, float otherwise = 0) {
    for (const PropertyOverride& each : overrides) {
      if (each.property == name) return each.value;
    }
    const Material::State::Property* found = material ? material->state().find(name) : nullptr;
    return found ? found->number : otherwise;
  };
  const auto color = [&](std::string_view name, Color otherwise) {
    const Material::State::Property* found = material ? material->state().find(name) : nullptr;
    return found ? found->color : otherwise;
  };
  constexpr Color NIGHT = Color::hex(0x1b1326), LIGHT = Color::hex(0xfff3cf);
  const auto lay = [&](std::string_view amount, std::string_view colorName, Color otherwise) {
    const float a = clamp01(number(amount));
    if (a == 0) return;
    const Color c = color(colorName, otherwise);
    Color& o = look.overlay;
    o = {lerp(o.r, c.r, a), lerp(o.g, c.g, a), lerp(o.b, c.b, a), lerp(o.a, 1, a)};
  };
  lay("_LerpCoef", "_LerpColor", NIGHT);
  lay("_DotMix", "_DotColor", LIGHT);
  lay("_Mix", "_MixColor", LIGHT);
  const float emission = number("_EmissionPower");
  look.light = {std::max(ambient.r, emission), std::max(ambient.g, emission), std::max(ambient.b, emission)};
  look.dissolves = material && material->state().program == "dissolve";
  if (look.dissolves) {
    look.dissolveHeight = number("_DissolveHeight");
    look.dissolveDirection = number("_DissolveDirection", 1);
    look.dissolveSpread = std::max(number("_DissolveSpread", 2), 0.01f);
    look.dissolveColor = color("_DissolveColor", Color::hex(0xf2a541));
  }
  return look;
}

}  // namespace engine
