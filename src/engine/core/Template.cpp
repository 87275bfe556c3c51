/*
 * Loads trees of objects from content files, keeps them in memory by path and copies them into the
 * running world. open() enters a path before it reads the file, so a template that leads back to
 * itself meets its own unfinished entry instead of being read without end. While reading,
 * TreeReader calls back into use() for the templates that a text names, so loads nest. Failures
 * are kept as entries too.
 */
#include "engine/core/Template.h"

#include <algorithm>

#include "base/Log.h"
#include "engine/core/App.h"
#include "engine/core/Files.h"
#include "engine/core/TreeReader.h"
#include "engine/core/World.h"

namespace engine {

namespace {

struct Loaded {
  std::string path;
  ContentTree tree;
  std::string error;  // it can't be loaded: every further try says so again
};

std::vector<std::unique_ptr<Loaded>>& templates() {  // in order of loading
  static auto& list = *new std::vector<std::unique_ptr<Loaded>>;
  return list;
}
std::unordered_map<std::string, Loaded*>& templatesByPath() {
  static auto& map = *new std::unordered_map<std::string, Loaded*>;
  return map;
}

// Removes `first` and everything loaded after it. Nested loads stand later in the list: when a
// fails after it loaded b and c, all three go, and b and c are read anew when next asked for.
// `first` itself is destroyed here.
void forgetFrom(const Loaded& first) {  // what was loaded meanwhile may refer to it
  auto& list = templates();
  auto it = std::find_if(list.begin(), list.end(), [&](const auto& each) { return each.get() == &first; });
  for (auto each = it; each != list.end(); ++each) templatesByPath().erase((*each)->path);
  list.erase(it, list.end());
}

const ContentTree& use(const std::string& path, const Content& in);

Loaded& open(const std::string& path) {
  if (auto it = templatesByPath().find(path); it != templatesByPath().end()) {
    if (!it->second->error.empty()) throw ContentError(it->second->error);
    return *it->second;
  }
  Loaded& loaded = *templates().emplace_back(std::make_unique<Loaded>());
  loaded.path = path;
  templatesByPath()[path] = &loaded;
  std::string error;
  try {
    const std::string file = App::get().contentFile("templates/" + path + ".json5");
    if (file.empty()) throw ContentError("there is no template '" + path + "'");
    TreeReader reader(loaded.tree, use);
    reader.read(readFile(file), file, path);
    reader.finish();
    return loaded;
  } catch (const std::exception& problem) {
    // Just the message is kept: the entry is dropped below, once the reader, which refers to its
    // tree, is gone.
    error = problem.what();
  }
  forgetFrom(loaded);
  Loaded& broken = *templates().emplace_back(std::make_unique<Loaded>());
  broken.path = path;
  broken.error = error;
  templatesByPath()[path] = &broken;
  throw ContentError(error);
}

// Puts the place that names the template in front of the error, so a failure deep in a chain tells
// each step.
const ContentTree& use(const std::string& path, const Content& in) {
  Loaded* loaded = nullptr;
  try {
    loaded = &open(path);
  } catch (const ContentError& error) {
    in.fail("template '" + path + "' can't be used: " + error.what());
  }
  if (!loaded->tree.ready) in.fail("template '" + path + "' uses or refers to this one itself");
  return loaded->tree;
}

}  // namespace

Object& Template::load(std::string_view path) {
  Loaded& loaded = open(std::string(path));
  // While a tree is being linked its objects already stand, so `read` is enough to hand out the
  // root; use() copies fields and needs `ready`.
  if (!loaded.tree.read) throw ContentError("it uses the one that refers to it");
  return *loaded.tree.root;
}

Object* Template::find(std::string_view path) noexcept {
  Object* result = nullptr;
  base::guarded("template", [&] { result = &load(path); });
  return result;
}

// The tree isn't entered among the templates: the same text read twice gives two trees, each owned
// by its caller.
std::unique_ptr<Object> readTree(std::string_view json5, const std::string& file, std::string name) {
  ContentTree tree;
  TreeReader reader(tree, use);
  reader.read(json5, file, std::move(name));
  reader.finish();
  return std::move(tree.root);
}

std::unique_ptr<Object> Template::read(std::string_view json5, std::string_view file) {
  return readTree(json5, std::string(file), std::string(file));
}

Object& Template::instantiate(const Object& original, Vec3 position, Quat rotation, Object* parent) {
  World::Tree trees;
  trees.push_back(World::make(original.name(), true));
  Object& result = *trees.front();
  Remap remap;
  // Also copies the original's position and rotation, so it has to come before the two setters.
  copyTree(original, result, remap);
  result.setPosition(position);
  result.setRotation(rotation);
  World::get().enter(std::move(trees), parent);
  return result;
}

void Template::addShortForm(std::string key, ShortForm form) {
  TreeReader::shortForms()[std::move(key)] = std::move(form);
}

void Template::forgetAll() {
  // The map's pointers lead into the list, so it goes first. Objects that load() handed out end
  // with the list.
  templatesByPath().clear();
  templates().clear();
}

}  // namespace engine
