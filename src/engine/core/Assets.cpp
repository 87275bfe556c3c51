#include "engine/core/Assets.h"

#include <algorithm>
#include <memory>
#include <set>
#include <unordered_map>

#include "base/Log.h"
#include "engine/core/App.h"
#include "engine/core/Checked.h"
#include "engine/core/ContentFailure.h"
#include "engine/core/Files.h"
#include "engine/core/Type.h"

namespace engine {

namespace {

struct Store {
  std::vector<std::unique_ptr<Asset>> owned;  // in order of reading, those written in place too
  std::vector<Asset*> named;
  std::unordered_map<std::string, Asset*> byName;
  int failures = 0;
  uint32_t version = 1;
};
Store& store() {
  static Store& assets = *new Store;
  return assets;
}

std::string place(const Asset& asset, const char* hook) {
  return asset.type().name() + "." + hook + " of '@" + asset.name() + "'";
}

// Of the mistakes, the first one is most often why the others are there.
template <class F>
bool succeeds(F read) {
  std::string failure;
  if (base::guarded("asset", [&] { ContentFailure::remember(failure, read); })) return true;
  if (ContentFailure::asset.empty()) ContentFailure::asset = failure;
  return false;
}

}  // namespace

// One file: { ClassName: { ... } } under the file's name and, under `in`, more of them by names of their own.
class AssetFile {
 public:
  AssetFile(std::string name, std::string file) : name_(std::move(name)), file_(std::move(file)) {
    linker_.assets = Linker::AssetsOfFile{
        name_ + "/", [this](const Content& in) -> Asset& { return read(in, name_ + ":" + std::to_string(in.line)); }};
  }

  void read() {
    const base::Json json = base::parseJson5(readFile(file_), file_);
    const Content in{json, file_, 1};
    for (const auto& entry : in.fields()) {
      if (entry.key != "in") continue;
      for (const auto& each : in.of(entry).fields()) {
        names_.push_back(name_ + "/" + each.key);
        named_.push_back(&read(in.of(each), names_.back()));
      }
    }
    if (in.value.has("in") && in.value.size() == 1) return;
    names_.push_back(name_);
    named_.push_back(&read(in, name_, "in"));
  }

  void keep() {  // it could be read whole
    Store& assets = store();
    ++assets.version;
    for (size_t i = 0; i < named_.size(); ++i) assets.byName[names_[i]] = named_[i];
    assets.named.insert(assets.named.end(), named_.begin(), named_.end());
    for (Entry& entry : entries_) assets.owned.push_back(std::move(entry.asset));
  }

  void link() { linker_.link(); }
  void inherit(const std::vector<std::unique_ptr<AssetFile>>& files) {
    for (Entry& entry : entries_) inherit(entry, files);
  }
  bool fill() const {
    bool filled = true;
    for (const Entry& entry : entries_) filled &= succeeds([&] { fill(entry); });
    return filled;
  }

 private:
  struct Entry {
    std::unique_ptr<Asset> asset;
    Asset* self;
    int line;
    std::vector<const TypeInfo::Field*> given;
    Asset* used = nullptr;  // whose values it takes where it has none of its own
    bool isInherited = false;

    bool gives(const TypeInfo::Field& field) const {
      return std::find(given.begin(), given.end(), &field) != given.end();
    }
  };

  Asset& read(const Content& in, const std::string& name, std::string_view without = "") {
    const base::Json::Entry* found = nullptr;
    for (const auto& entry : in.fields()) {
      if (entry.key == without) continue;
      if (found) in.of(entry).fail("one asset is expected here: { ClassName: { ... } }");
      found = &entry;
    }
    if (!found) in.fail("an asset is expected here: { ClassName: { ... } }");
    const Content values = in.of(*found);
    const TypeInfo* type = TypeInfo::find(found->key);
    if (!type || !type->isAsset()) {
      std::vector<std::string> known;
      for (const TypeInfo* each : TypeInfo::all()) {
        if (each->isAsset()) known.push_back(each->name());
      }
      values.failUnknown("there is no kind of asset '" + found->key + "'", found->key, known);
    }
    std::unique_ptr<Asset> made = type->makeAsset();
    Asset& asset = *made;
    asset.name_ = name;
    asset.type_ = type;
    const size_t index = entries_.size();
    entries_.push_back({std::move(made), &asset, values.line, {}});
    for (const auto& entry : values.fields()) {
      if (entry.key == "use") {
        linker_.refer(values.of(entry), type->name(), [this, index, type](base::Referable& candidate) {
          auto* used = dynamic_cast<Asset*>(&candidate);
          if (!used || &used->type() != type) return false;
          entries_[index].used = used;
          return true;
        });
        continue;
      }
      const TypeInfo::Field& field = detail::fieldFor(*type, values, entry);
      field.read(type->self(asset), values.of(entry), linker_);
      entries_[index].given.push_back(&field);
    }
    return asset;
  }

  static void inherit(Entry& entry, const std::vector<std::unique_ptr<AssetFile>>& files) {
    if (!entry.used || std::exchange(entry.isInherited, true)) return;
    for (const auto& file : files) {  // what it uses may use another one itself
      for (Entry& other : file->entries_) {
        if (other.self == entry.used) inherit(other, files);
      }
    }
    const TypeInfo& type = entry.self->type();
    for (const TypeInfo::Field& field : type.fields()) {
      if (!entry.gives(field)) field.copy(type.self(*entry.used), type.self(*entry.self), Remap());
    }
  }

  void fill(const Entry& entry) const {
    const TypeInfo& type = entry.self->type();
    void* self = type.self(*entry.self);
    for (const TypeInfo::Field& field : type.fields()) {
      if (field.wireValue && !entry.gives(field)) field.wire(self, nullptr);
    }
    for (const TypeInfo::Field& field : type.fields()) {
      if (entry.used || entry.gives(field) || !field.missingValue) continue;
      if (field.missing(self)) fail(entry, " needs '" + field.name + "'");
    }
    const auto* checked = dynamic_cast<const Checked*>(entry.self);
    const std::string fault = checked ? checked->fault() : "";
    if (!fault.empty()) fail(entry, ": " + fault);
  }

  [[noreturn]] void fail(const Entry& entry, const std::string& what) const {
    const base::Json none;
    Content{none, file_, entry.line}.fail(entry.self->type().name() + what);
  }

  std::string name_, file_;
  Linker linker_{nullptr};
  std::vector<Entry> entries_;
  std::vector<std::string> names_;
  std::vector<Asset*> named_;
};

void Assets::loadAll() {
  Store& assets = store();
  ContentFailure::asset.clear();
  std::vector<std::unique_ptr<AssetFile>> files;
  for (const std::string& name : App::get().contentFiles("assets", ".json5")) {
    auto file = std::make_unique<AssetFile>(name, App::get().contentFile("assets/" + name + ".json5"));
    if (succeeds([&] { file->read(); })) {
      file->keep();
      files.push_back(std::move(file));
    } else {
      ++assets.failures;
    }
  }
  for (const auto& asset : assets.owned) base::guarded(place(*asset, "onCreate"), [&] { asset->onCreate(); });
  std::set<const AssetFile*> broken;
  for (const auto& file : files) {
    if (!succeeds([&] { file->link(); })) broken.insert(file.get());
  }
  for (const auto& file : files) file->inherit(files);
  for (const auto& file : files) {
    if (!file->fill()) broken.insert(file.get());
  }
  assets.failures += static_cast<int>(broken.size());
  for (const auto& asset : assets.owned) base::guarded(place(*asset, "onLinked"), [&] { asset->onLinked(); });
  for (const auto& asset : assets.owned) base::guarded(place(*asset, "onEnable"), [&] { asset->onEnable(); });
}

void Assets::unloadAll() {
  Store& assets = store();
  for (const auto& asset : assets.owned) base::guarded(place(*asset, "onDisable"), [&] { asset->onDisable(); });
  ++assets.version;
  assets.byName.clear();
  assets.named.clear();
  assets.owned.clear();
  assets.failures = 0;
}

Asset* Assets::find(std::string_view name) {
  auto it = store().byName.find(std::string(name));
  return it == store().byName.end() ? nullptr : it->second;
}

const std::vector<Asset*>& Assets::all() { return store().named; }
uint32_t Assets::version() { return store().version; }
int Assets::failures() { return store().failures; }

}  // namespace engine
