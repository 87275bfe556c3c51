/*
 * Keeps the preferences as one JSON object in memory and writes the whole of it after each real
 * change. Every access goes through store(), which loads the file on first use and whenever its
 * path changes. The typed getters return the caller's default when the key is absent or holds
 * another type.
 */
#include "engine/core/Preferences.h"

#include <filesystem>
#include <fstream>

#include "base/Log.h"
#include "engine/core/App.h"
#include "engine/core/Files.h"

namespace engine {

namespace {

struct Store {
  std::string file;
  base::Json values = base::Json::object();
};

// Read anew whenever the player's folder is another one.
Store& store() {
  static Store store;
  // Without an app the path is empty, as in a new Store. Values then live in memory only, and
  // save() skips them.
  const std::string file = App::exists() ? App::get().dataFolder() + "preferences.json" : "";
  if (file == store.file) return store;
  // The path is noted before reading, so a missing or broken file leaves an empty object and isn't
  // tried again at each access.
  store = {file, base::Json::object()};
  if (!std::filesystem::exists(file)) return store;
  base::guarded("preferences", [&] {
    const base::Json values = base::parseJson(readFile(file));
    if (values.isObject()) store.values = values;
  });
  return store;
}

void save(const Store& store) {
  if (store.file.empty()) return;
  // Written beside and then renamed, so a write that breaks off leaves the old file whole.
  const std::string beside = store.file + ".new";
  std::ofstream out(beside, std::ios::binary | std::ios::trunc);
  out << base::writeJson(store.values);
  out.close();
  std::error_code error;
  // close() has flushed by now, so `out` also tells of failures in the last bytes.
  if (out) std::filesystem::rename(beside, store.file, error);
  if (!out || error) base::Log::error("The preferences could not be saved to " + store.file);
}

}  // namespace

base::Json Preferences::get(std::string_view key) { return store().values.get(key); }

std::string Preferences::text(std::string_view key, std::string_view otherwise) {
  const base::Json value = get(key);
  return value.isString() ? value.asString() : std::string(otherwise);
}

double Preferences::number(std::string_view key, double otherwise) {
  const base::Json value = get(key);
  return value.isNumber() ? value.asDouble() : otherwise;
}

bool Preferences::flag(std::string_view key, bool otherwise) {
  const base::Json value = get(key);
  return value.isBool() ? value.asBool() : otherwise;
}

void Preferences::set(std::string_view key, base::Json value) {
  Store& known = store();
  // An equal value causes no write.
  if (const base::Json* old = known.values.find(key); old && *old == value) return;
  known.values.set(key, value);
  save(known);
}

void Preferences::remove(std::string_view key) {
  Store& known = store();
  if (known.values.remove(key)) save(known);
}

}  // namespace engine
