#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioControllerBase;
class MapObjectLevels;

// What the levels of an island bring when they are first won lies beside the road. Once won, it goes to the hero.
class MapRewardShow : public engine::Component {
 public:
  void Show();
  void Collect();

 private:
  friend void describe(engine::Type<MapRewardShow>& type);
  static bool IsFreshlyWon(const World& world, int levelIx);  // since the player was here before
  void Clear();
  void GoToHero(MapReward& reward);

  MapObjectLevels* levels_ = nullptr;
  engine::UiRect* hero_ = nullptr;
  engine::Only<AudioControllerBase> audioController_;
  std::string collectSound_;
};

}  // namespace KTV
