#pragma once

#include <string>

#include "base/Event.h"
#include "engine/core/Asset.h"

namespace KTV {

// The sound that a button makes.
enum class TweenButtonSound { None = 0, Click = 1, Fault = 2 };

// What the screens need of the game's sound.
class AudioControllerBase : public engine::Asset {
 public:
  base::Event<bool> OnAudioStateChange;  // sound was switched on or off

  virtual void PlayUIClick(TweenButtonSound btnSound) = 0;
  virtual void PlayUISound(const std::string& soundGroup) = 0;
  void TriggerAudioStateChanged(bool state) { OnAudioStateChange.raise(state); }
};

}  // namespace KTV
