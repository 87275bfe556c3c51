/*
 * Replaces the running scene with one read from a content file, either at once or through a queue
 * that the main loop works off. A queued scene is read in one frame and put up in a later one, one
 * request at a time. In both ways reading comes before the old scene is destroyed, so a scene that
 * can't be read leaves the old one running.
 */
#include "engine/core/Scenes.h"

#include <deque>

#include "engine/core/App.h"
#include "engine/core/ContentFailure.h"
#include "engine/core/Files.h"
#include "engine/core/SceneLoading.h"
#include "engine/core/TreeReader.h"
#include "engine/core/World.h"

namespace engine {

namespace {

struct Request {
  std::string name;
  std::function<void(bool)> done;
  std::unique_ptr<Object> tree;  // once it was read
};

std::string activeName;
std::deque<Request>& requests() {
  static auto& list = *new std::deque<Request>;
  return list;
}

std::unique_ptr<Object> read(const std::string& name) {
  const std::string file = App::get().contentFile("scenes/" + name + ".json5");
  if (file.empty()) throw ContentError("there is no scene '" + name + "'");
  std::unique_ptr<Object> tree = readTree(readFile(file), file, "");
  if (!tree->components().empty()) throw ContentError(file + ":1: a scene holds only objects, under 'in'");
  return tree;
}

void replace(const std::string& name, std::unique_ptr<Object> tree) {
  World& world = World::get();
  world.destroyScene(false);
  // Set before the objects enter, so code that runs then already gets the new name from active().
  activeName = name;
  // Only the children enter the world. The root from the file is a mere container and ends with
  // this function.
  world.enterChildren(*tree);
}

}  // namespace

void Scenes::load(std::string_view name) {
  const std::string wanted(name);
  std::unique_ptr<Object> tree = read(wanted);
  replace(wanted, std::move(tree));
}

void Scenes::loadOverFrames(std::string_view name, std::function<void(bool loaded)> done) {
  requests().push_back({std::string(name), std::move(done), nullptr});
}

void SceneLoading::advance() {
  if (requests().empty()) return;
  // A deque keeps this reference valid when replace() runs code that queues more scenes at the
  // back.
  Request& next = requests().front();
  if (!next.tree) {  // this frame reads it, the next one puts it up
    const auto readNext = [&] { next.tree = read(next.name); };
    // Success ends this frame's work. After a failure the tree is still none, and the request
    // finishes below with `loaded` false.
    if (base::guarded("scene", [&] { ContentFailure::remember(ContentFailure::scene, readNext); })) return;
  }
  const bool loaded = next.tree != nullptr;
  if (loaded) replace(next.name, std::move(next.tree));
  // Taken out of the queue before `done` runs, so the callback may queue another scene and
  // isLoading() no longer counts this one.
  const Request request = std::move(next);
  requests().pop_front();
  if (request.done) base::guarded("end of loading scene '" + request.name + "'", [&] { request.done(loaded); });
}

void SceneLoading::reset() {
  // Waiting requests are dropped without a call to their `done`.
  requests().clear();
  activeName.clear();
}

const std::string& Scenes::active() { return activeName; }
bool Scenes::isLoading() { return !requests().empty(); }

void Scenes::unload() {
  World::get().destroyScene(false);
  activeName.clear();
}

void Scenes::eachRoot(const std::function<void(Object&)>& visit) {
  for (Object* root : World::get().allRoots()) {
    // Destroyed roots can stay listed until the frame's end.
    if (!root->isDestroyed()) visit(*root);
  }
}

}  // namespace engine
