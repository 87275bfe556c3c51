/*
 * Turns the state of device inputs, the sources, into named actions as the content file binds
 * them. A frame has a fixed order: beginFrame forgets the last presses, set, press and rest feed
 * the sources, and endEvents sums them into each action's value and held state. Queries of actions
 * then read that result, while wasPressed looks at a source directly.
 */
#include "engine/input/Actions.h"

#include <SDL_gamecontroller.h>
#include <SDL_keyboard.h>

#include <algorithm>
#include <cmath>

#include "base/Log.h"
#include "engine/core/Content.h"
#include "engine/core/Files.h"

namespace engine {

namespace {

constexpr float PRESSED = 0.5f;  // from here on an axis counts as a pressed button

// Whether anything can ever feed a source of this name.
bool exists(const std::string& source) {
  // Only the first blank splits, so 'stick left x' has the kind 'stick' and the name 'left x'.
  // Without a blank no source is valid, not even for touch.
  const size_t blank = source.find(' ');
  if (blank == std::string::npos) return false;
  const std::string kind = source.substr(0, blank), name = source.substr(blank + 1);
  if (kind == "key") return SDL_GetScancodeFromName(name.c_str()) != SDL_SCANCODE_UNKNOWN;
  if (kind == "mouse") return name == "left" || name == "right" || name == "middle";
  if (kind == "wheel") return name == "up" || name == "down";
  if (kind == "pad") {
    return SDL_GameControllerGetButtonFromString(name.c_str()) != SDL_CONTROLLER_BUTTON_INVALID ||
           SDL_GameControllerGetAxisFromString(name.c_str()) != SDL_CONTROLLER_AXIS_INVALID;
  }
  if (kind == "pointer") return name == "x" || name == "y";
  if (kind == "stick") return name.ends_with(" x") || name.ends_with(" y");
  return kind == "touch";
}

}  // namespace

void Actions::load(const std::string& file) {
  actions_.clear();
  const base::Json root = base::parseJson5(readFile(file), file);
  const Content in{root, file, 1};
  for (const base::Json::Entry& entry : in.fields()) {
    Action& action = actions_[entry.key];
    const Content list = in.of(entry);
    for (const base::Json::Entry& each : list.list()) {
      const Content binding = list.of(each);
      std::string source = binding.text();
      const bool turned = source.starts_with('-');
      if (turned) source.erase(0, 1);
      if (!exists(source)) binding.fail("there is no '" + source + "' on any device");
      // Bindings point into sources_, so its entries must keep their address and stay there as
      // long as actions refer to them. A leading '-' makes the source push the action the other
      // way.
      action.bindings.push_back({&sources_[source], turned ? -1.0f : 1.0f});
    }
  }
}

void Actions::beginFrame() {
  for (auto& [name, source] : sources_) source.pressed = 0;
}

void Actions::set(const std::string& name, float value) {
  Source& source = sources_[name];
  // Notes only the crossing: going from 0.4 to 0.6 is a press, going on to 0.7 is none. A release
  // within the frame leaves the note in place.
  if (value >= PRESSED && source.value < PRESSED) source.pressed = 1;
  if (value <= -PRESSED && source.value > -PRESSED) source.pressed = -1;
  source.value = value;
}

// For inputs without a lasting state: the value ends at 0, but the noted press lets endEvents
// count it for this frame. A source already at 0.5 or more gets no new press from it.
void Actions::press(const std::string& source) {
  set(source, 1);
  set(source, 0);
}

void Actions::rest(std::string_view kind) {
  for (auto& [name, source] : sources_) {
    // Leaves `pressed` alone, so a press from this frame still counts. The kind is a mere prefix,
    // and an empty one rests every source.
    if (name.starts_with(kind)) source.value = 0;
  }
}

void Actions::endEvents() {
  for (auto& [name, action] : actions_) {
    action.heldBefore = action.held;
    action.held = false;
    float sum = 0;
    for (const Binding& binding : action.bindings) {
      // A press that ended within the frame still counts for it.
      const auto pressed = static_cast<float>(binding.source->pressed);
      const float value = (binding.source->value == 0 ? pressed : binding.source->value) * binding.sign;
      sum += value;
      // The second test catches an axis that peaked and fell back to, say, 0.2 within the frame.
      // Each binding is judged alone, so two opposite keys give the value 0 and still hold the
      // action.
      if (value >= PRESSED || pressed * binding.sign > 0) action.held = true;
    }
    action.value = std::clamp(sum, -1.0f, 1.0f);
  }
}

float Actions::axis(std::string_view action) const { return find(action).value; }

bool Actions::wasPressed(const std::string& source) const {
  const auto found = sources_.find(source);
  // Looks up without adding an entry, so a source never bound or fed is simply not pressed. Only
  // presses in the positive direction count.
  return found != sources_.end() && found->second.pressed > 0;
}

const Actions::Action& Actions::find(std::string_view name) const {
  static const Action resting;
  const std::string key(name);
  const auto found = actions_.find(key);
  if (found != actions_.end()) return found->second;
  // Insertion succeeds once for a name, so a query repeated in each frame logs a single error.
  if (unknown_.insert(key).second) base::Log::error("content/input.json5 knows no action '" + key + "'");
  return resting;
}

}  // namespace engine
