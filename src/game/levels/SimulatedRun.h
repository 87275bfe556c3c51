#pragma once

#include "engine/core/Component.h"
#include "game/player/AutomaticPlayer.h"

namespace KTV {

// One level that plays itself for the balancing tool: from wherever the game is into it, and through it. The core tells
// the tool how it went.
class SimulatedRun : public engine::Component {
 public:
  static void start(World& world, Level& level, int hitPercentage);
  void onFrame() override;

 private:
  static constexpr float MOST_SECONDS = 600;  // then the player counts as fallen

  static bool isAtRest();
  void enter();

  World* world_ = nullptr;
  Level* level_ = nullptr;
  std::optional<AutomaticPlayer> player_;
  enum class Stage { Waits, Enters, Plays } stage_ = Stage::Waits;
  float time_ = 0, nextTick_ = 0;
};

}  // namespace KTV
