#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "game/player/SpikeHeight.h"

namespace KTV {

class Spike01Controller;

// A spike in the ground that bars the way while the level keeps it closed. It also rises behind a player who has passed
// it.
class DynamicPlayerBarrier : public engine::Component {
 public:
  void ForceInit();
  void BlockPlayer();
  void UnblockPlayer();
  void OpenWayForward();  // only one that lies ahead
  void CloseWayForward() { BlockPlayer(); }
  SpikeHeight GetSpikeHeight() const;
  bool IsDisabled() const { return isDisabled_; }
  void SetIsDisabled(bool disabled) { isDisabled_ = disabled; }

  void onEnable() override;
  void onLateFrame() override;
  void onDisable() override;
  void onQuit() override { spike_ = {}; }

 private:
  friend void describe(engine::Type<DynamicPlayerBarrier>& type);
  const PlayerSkin& skin() const;
  bool overrideSpikeHeight_ = false;
  SpikeHeight spikeHeightOverride_ = SpikeHeight::Low;
  bool blockBehindPlayer_ = true;
  engine::Only<GameController> gameController_;
  engine::Only<DynamicPlayerBarriersInfo> dynamicPlayerBarriersInfo_;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::LifeRef<Spike01Controller> spike_;
  bool isBlockingPlayer_ = false;
  bool hasPassed_ = false;
  bool isDisabled_ = false;
};

}  // namespace KTV
