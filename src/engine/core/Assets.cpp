#include "engine/core/Assets.h"

#include <algorithm>
#include <memory>
#include <unordered_map>

#include "base/Log.h"
#include "engine/core/App.h"
#include "engine/core/Files.h"
#include "engine/core/Type.h"

namespace engine {

namespace {

struct Store {
  std::vector<std::unique_ptr<Asset>> owned;
  std::vector<Asset*> all;
  std::unordered_map<std::string, Asset*> byName;
  int failures = 0;
};
Store& store() {
  static Store& assets = *new Store;
  return assets;
}

struct Opened {
  std::string file;
  int line = 1;
  Asset* asset = nullptr;
  const TypeInfo* type = nullptr;
  std::unique_ptr<Linker> linker;
  std::vector<const TypeInfo::Field*> given;
};

// A file holds one asset under the name of its class: { GameController: { ... } }.
std::unique_ptr<Asset> read(Opened& opened) {
  const base::Json json = base::parseJson5(readFile(opened.file), opened.file);
  const Content in{json, opened.file, 1};
  if (in.fields().size() != 1) in.fail("expected one asset: { ClassName: { ... } }");
  const auto& entry = in.fields()[0];
  const TypeInfo* type = TypeInfo::find(entry.key);
  if (!type || !type->isAsset()) {
    std::vector<std::string> known;
    for (const TypeInfo* each : TypeInfo::all()) {
      if (each->isAsset()) known.push_back(each->name());
    }
    in.of(entry).failUnknown("there is no kind of asset '" + entry.key + "'", entry.key, known);
  }
  std::unique_ptr<Asset> asset = type->makeAsset();
  opened.line = entry.line;
  opened.type = type;
  opened.linker = std::make_unique<Linker>(nullptr);
  const Content values = in.of(entry);
  for (const auto& field : values.fields()) {
    const TypeInfo::Field& found = detail::fieldFor(*type, values, field);
    found.read(type->self(*asset), values.of(field), *opened.linker);
    opened.given.push_back(&found);
  }
  return asset;
}

void link(Opened& opened) {
  opened.linker->link();
  const TypeInfo& type = opened.asset->type();
  void* self = type.self(*opened.asset);
  for (const TypeInfo::Field& field : type.fields()) {
    const bool given = std::find(opened.given.begin(), opened.given.end(), &field) != opened.given.end();
    if (field.wire && !given) field.wire(self, nullptr);
    if (!field.missing || given || !field.missing(self)) continue;
    const base::Json none;
    Content{none, opened.file, opened.line}.fail(type.name() + " needs '" + field.name + "'");
  }
}

std::string hook(const Asset& asset, const char* name) {
  return asset.type().name() + "." + name + " of '@" + asset.name() + "'";
}

}  // namespace

void Assets::loadAll() {
  Store& assets = store();
  std::vector<Opened> opened;
  for (const std::string& name : App::get().contentFiles("assets", ".json5")) {
    Opened each{App::get().contentFile("assets/" + name + ".json5")};
    std::unique_ptr<Asset> asset;
    if (!base::guarded("asset", [&] { asset = read(each); })) {
      ++assets.failures;
      continue;
    }
    asset->name_ = name;
    asset->type_ = each.type;
    each.asset = asset.get();
    assets.byName[name] = asset.get();
    assets.all.push_back(asset.get());
    assets.owned.push_back(std::move(asset));
    opened.push_back(std::move(each));
  }
  for (Asset* asset : assets.all) base::guarded(hook(*asset, "onCreate"), [&] { asset->onCreate(); });
  for (Opened& each : opened) {
    if (!base::guarded("asset", [&] { link(each); })) ++assets.failures;
  }
  for (Asset* asset : assets.all) base::guarded(hook(*asset, "onEnable"), [&] { asset->onEnable(); });
}

void Assets::unloadAll() {
  Store& assets = store();
  for (Asset* asset : assets.all) base::guarded(hook(*asset, "onDisable"), [&] { asset->onDisable(); });
  assets.byName.clear();
  assets.all.clear();
  assets.owned.clear();
  assets.failures = 0;
}

Asset* Assets::find(std::string_view name) {
  auto it = store().byName.find(std::string(name));
  return it == store().byName.end() ? nullptr : it->second;
}

const std::vector<Asset*>& Assets::all() { return store().all; }
int Assets::failures() { return store().failures; }

}  // namespace engine
