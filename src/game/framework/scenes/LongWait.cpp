#include "game/framework/scenes/LongWait.h"

#include "base/Log.h"

namespace KTV {

void LongWait::For(const std::string& what) {
  if (reminder_ && what == what_) return;
  Over();
  what_ = what;
  reminder_ = engine::tweenValue(0.0f, 1.0f, PATIENCE, [](float) {}).unscaled().onComplete([this] {
    base::Log::info("Still waiting for " + what_);
    reminder_ = {};
    For(what_);
  });
}

void LongWait::Over() {
  reminder_.kill();
  reminder_ = {};
}

}  // namespace KTV
