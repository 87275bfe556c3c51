#pragma once

#include <map>

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "game/player/PlayerSkin.h"

namespace KTV {

// Knows every playable hero and vehicle and which one is current; brings its character into the scene. One lives for
// the whole process.
class PlayerSkinController : public engine::Component {
 public:
  using Action = std::function<void()>;

  PlayerSkin* CurrentPlayerSkin() const { return currentPlayerSkin_; }
  bool IsInitalized() const { return isInitalized_; }  // the first character has been loaded
  PlayerSkin& MechSkin() const;
  PlayerSkin& TankSkin() const;
  const std::map<std::string, PlayerSkin*>& PlayerSkinByTrooperId() const { return playerSkinByTrooperId_; }
  const std::map<PlayerSkinType, PlayerSkin*>& PlayerSkinsByPlayerSkinTypes() const {
    return playerSkinsByPlayerSkinTypes_;
  }
  bool IsCurrentPlayerSkinTrooper() const;
  // Vehicles lend the ultimate of the trooper who drives them.
  PlayerSkin* CurrentPlayerSkinForUltimateCheck() const;

  // `Brann` stands for the player's chosen trooper in all of these.
  PlayerSkin& GetCurrentTrooperSkin() const;
  PlayerSkin& CheckCurrentPlayerSkin(PlayerSkinType playerSkinType) const;
  void SetCurrentPlayerSkin(PlayerSkinType playerSkinType, Action completeCB = {});
  engine::Skeleton* GetSkeletonAnimation(PlayerSkinType playerSkinType) const;  // none while it isn't loaded

  void onCreate() override;
  void onDestroy() override;

 private:
  friend void describe(engine::Type<PlayerSkinController>& type);
  void CachePlayerSkins();
  engine::Routine loadFirst();
  void onGameInitialization();
  PlayerSkin& instead(const std::string& missing) const;

  std::vector<PlayerSkin> playerSkins_;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::Only<RunningTutorialsInfo> runningTutorialsInfo_;
  engine::Only<SceneTransitionController> sceneTransitionController_;
  std::map<PlayerSkinType, PlayerSkin*> playerSkinsByPlayerSkinTypes_;
  std::map<std::string, PlayerSkin*> playerSkinByTrooperId_;
  PlayerSkin* currentPlayerSkin_ = nullptr;
  bool isInitalized_ = false;
};

// The way to the one PlayerSkinController.
class PlayerSkinControllerInfo : public engine::Asset {
 public:
  KTV::PlayerSkinController* PlayerSkinController() const { return playerSkinController_.get(); }
  void Initialize(KTV::PlayerSkinController* playerSkinController) { playerSkinController_ = playerSkinController; }

 private:
  base::Ref<KTV::PlayerSkinController> playerSkinController_;
};

}  // namespace KTV
