#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

union SDL_Event;
struct _SDL_GameController;

namespace engine {

// The gamepads that are plugged in, at any time. All of them serve the one player.
class Gamepads {
 public:
  ~Gamepads() { closeAll(); }
  // Buttons are 0 or 1; sticks -1 to 1, right and up, exactly 0 at rest.
  using Changed = std::function<void(const std::string& name, float value)>;
  void read(const SDL_Event& event, const Changed& changed);
  void closeAll();

  bool canVibrate() const;  // the last one that was used
  void vibrate(float strong, float weak, float seconds) const;

 private:
  struct Pad {
    _SDL_GameController* device = nullptr;
    float sticks[4] = {};  // as they are: left x, left y, right x, right y
  };
  void unplug(int32_t id, const Changed& changed);

  std::map<int32_t, Pad> pads_;
  int32_t last_ = -1;
};

}  // namespace engine
