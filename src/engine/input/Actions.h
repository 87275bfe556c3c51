#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace engine {

// Named actions, the keys, buttons and axes that feed them, and what all of these do in the current frame.
class Actions {
 public:
  // Reads { 'Fire': ['mouse left', 'key space'], 'Horizontal Left': ['-key a', 'key d', 'pad leftx'], ... }.
  // A source is one of: key NAME, mouse left|right|middle, wheel up|down, pad NAME, stick NAME x|y, touch NAME (a
  // button or a stick while a finger is on it), pointer x|y. A '-' turns its direction round. Throws a ContentError.
  void load(const std::string& file);

  void beginFrame();  // forgets the presses of the last one
  void set(const std::string& source, float value);
  void press(const std::string& source);  // and release at once
  void rest(std::string_view kind);       // every source of that kind: 'pad'; an empty one: all

  float axis(std::string_view action) const;
  bool isHeld(std::string_view action) const { return find(action).held; }
  bool wentDown(std::string_view action) const { return find(action).held && !find(action).heldBefore; }
  bool wentUp(std::string_view action) const { return !find(action).held && find(action).heldBefore; }
  void endEvents();  // works out the actions from what was set

  bool wasPressed(const std::string& source) const;  // in this frame

 private:
  struct Source {
    float value = 0;
    int pressed = 0;  // in this frame; -1 into its negative direction
  };
  struct Binding {
    const Source* source;
    float sign;
  };
  struct Action {
    std::vector<Binding> bindings;
    float value = 0;
    bool held = false, heldBefore = false;
  };
  const Action& find(std::string_view action) const;

  std::unordered_map<std::string, Source> sources_;  // never removed: bindings point to them
  std::unordered_map<std::string, Action> actions_;
  mutable std::unordered_set<std::string> unknown_;  // logged already
};

}  // namespace engine
