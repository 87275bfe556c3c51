#pragma once

#include <map>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "game/framework/Types.h"
#include "ui/framework/ScreenUtils.h"
#include "ui/framework/Types.h"

namespace engine {
class Picture;
}
namespace kvlib {
class LevelCompletedMapReward;
}

namespace KTV {

class MapObject;
class MapRewardShaker;
class UILevelSelectButton;
class UIStarReplayContainer;

// The levels of an island, seen from near: a button for each of them, and which one the player is about to play. A
// tap on a button begins its level.
class MapObjectLevels : public engine::Component {
 public:
  static constexpr int WORLD_TOTAL_STARS = 24;  // of a full world
  // A place beside the road where the reward of a level lies.
  struct MapRewardInfo {
    int levelIx = 0;
    engine::UiRect* mapRewardPlaceholder = nullptr;
    MapRewardShaker* shaker = nullptr;
  };

  KTV::World* World() const { return world_; }  // none before the map was laid out
  int SelectedLevelIx() const { return selectedLevelIx_; }
  const std::vector<UILevelSelectButton*>& LevelButtons() const { return levelButtons_; }
  const std::vector<MapRewardInfo>& MapRewards() const { return mapRewards_; }

  void Initalize(KTV::World* world, int selectedLevelIx);
  engine::Tween ReloadData(bool animated);
  void SetSelectedLevelIx(int levelIx);  // the player's choice
  void SetSelectedLevelIxInternal(int levelIx);
  void AnimateUnlockedButton();
  bool CheckIfIsLatestLevel(int levelIx) const;
  void MarkAllLevelsSeen();
  void DeactivateShake();
  void SetColorCoding(engine::Color btnTextColor, engine::Color roadColor);

  // What lies on the island now; kept by whoever presents the rewards.
  std::map<int, MapReward*> RewardsByLevelIx;
  std::map<const kvlib::LevelCompletedMapReward*, MapReward*> RewardsByReward;

  void onCreate() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<MapObjectLevels>& type);
  const Level& LevelAt(int levelIx) const;
  engine::Tween ReloadButton(int levelIx, bool isLatest, bool isInstant) const;
  void PlaceHero();
  void OnOrientationChanged(ScreenOrientation) { PlaceHero(); }
  void ShowProgress() const;

  std::vector<UILevelSelectButton*> levelButtons_;
  std::vector<UIStarReplayContainer*> levelStars_;  // in the order of the buttons
  MapObject* mapObject_ = nullptr;
  engine::Only<RunningTutorialsInfo> runningTutorialsInfo_;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  std::vector<MapRewardInfo> mapRewards_;
  engine::UiRect* hero_ = nullptr;  // stands where the player goes on
  float heroHeight_ = 0;            // above the middle of that button
  // Seen on the island from afar: a lamp for each level, which burns once it is won, and all stars together.
  engine::Object* lamps_ = nullptr;
  engine::Picture *lampOn_ = nullptr, *lampOff_ = nullptr;
  engine::Label* starsText_ = nullptr;

  KTV::World* world_ = nullptr;
  int selectedLevelIx_ = -1;
};
void describe(engine::Type<MapObjectLevels::MapRewardInfo>& type);

}  // namespace KTV
