#include "engine/input/Gamepads.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float DEAD_ZONE = 0.2f;  // within which a stick rests

float share(Sint16 value) { return std::max(static_cast<float>(value) / 32767.0f, -1.0f); }

}  // namespace

void Gamepads::read(const SDL_Event& event, const Changed& changed) {
  switch (event.type) {
    case SDL_CONTROLLERDEVICEADDED: {
      SDL_GameController* device = SDL_GameControllerOpen(event.cdevice.which);
      if (!device) break;
      const SDL_JoystickID id = SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(device));
      if (pads_.contains(id)) {
        SDL_GameControllerClose(device);  // opened a second time
      } else {
        pads_[id].device = device;
      }
      break;
    }
    case SDL_CONTROLLERDEVICEREMOVED:
      unplug(event.cdevice.which, changed);
      break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP: {
      const auto button = static_cast<SDL_GameControllerButton>(event.cbutton.button);
      const char* name = SDL_GameControllerGetStringForButton(button);
      if (!name) break;
      last_ = event.cbutton.which;
      changed(name, event.type == SDL_CONTROLLERBUTTONDOWN ? 1 : 0);
      break;
    }
    case SDL_CONTROLLERAXISMOTION: {
      const auto axis = static_cast<SDL_GameControllerAxis>(event.caxis.axis);
      const float value = share(event.caxis.value);
      const auto found = pads_.find(event.caxis.which);
      if (found == pads_.end()) break;
      if (std::abs(value) > DEAD_ZONE) last_ = event.caxis.which;
      if (axis > SDL_CONTROLLER_AXIS_RIGHTY) {  // triggers
        changed(SDL_GameControllerGetStringForAxis(axis), value);
        break;
      }
      // The two axes of a stick rest together, so that a slight push to the side doesn't bend an aim.
      Pad& pad = found->second;
      pad.sticks[axis] = value;
      const int x = axis & ~1, y = x + 1;
      const float length = std::hypot(pad.sticks[x], pad.sticks[y]);
      const float scale = length > DEAD_ZONE ? std::min((length - DEAD_ZONE) / (1 - DEAD_ZONE), 1.0f) / length : 0;
      changed(SDL_GameControllerGetStringForAxis(static_cast<SDL_GameControllerAxis>(x)), pad.sticks[x] * scale);
      changed(SDL_GameControllerGetStringForAxis(static_cast<SDL_GameControllerAxis>(y)), -pad.sticks[y] * scale);
      break;
    }
    default:
      break;
  }
}

void Gamepads::unplug(int32_t id, const Changed& changed) {
  const auto found = pads_.find(id);
  if (found == pads_.end()) return;
  if (found->second.device) SDL_GameControllerClose(found->second.device);
  pads_.erase(found);
  // Whatever was held on it is let go.
  for (int i = 0; i < SDL_CONTROLLER_BUTTON_MAX; ++i) {
    changed(SDL_GameControllerGetStringForButton(static_cast<SDL_GameControllerButton>(i)), 0);
  }
  for (int i = 0; i < SDL_CONTROLLER_AXIS_MAX; ++i) {
    changed(SDL_GameControllerGetStringForAxis(static_cast<SDL_GameControllerAxis>(i)), 0);
  }
}

void Gamepads::closeAll() {
  for (auto& [id, pad] : pads_) {
    if (pad.device) SDL_GameControllerClose(pad.device);
  }
  pads_.clear();
}

bool Gamepads::canVibrate() const {
  const auto pad = pads_.find(last_);
  return pad != pads_.end() && pad->second.device && SDL_GameControllerHasRumble(pad->second.device);
}

void Gamepads::vibrate(float strong, float weak, float seconds) const {
  const auto level = [](float value) { return static_cast<Uint16>(std::clamp(value, 0.0f, 1.0f) * 65535.0f); };
  const auto pad = pads_.find(last_);
  if (pad == pads_.end()) return;
  SDL_GameControllerRumble(pad->second.device, level(strong), level(weak),
                           static_cast<Uint32>(std::lround(std::max(seconds, 0.0f) * 1000)));
}

}  // namespace engine
