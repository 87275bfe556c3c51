/*
 * Joins a configured list of levels to the game core, which knows the player's progress. A binder
 * arrives through setBinder, and questions about locks, completion and unseen levels are passed on
 * to it, with no copy kept here. So setBinder must come before those calls.
 */
#pragma once

#include "GCore/core/LevelBinderInterface.h"
#include "GCore/core/WorldInterface.h"
#include "engine/core/Texts.h"
#include "game/framework/Types.h"

namespace KTV {

// An ordered list of levels with its names. Never copied: the game core keeps its address.
class World : public kvlib::WorldInterface {
 public:
  World() = default;
  World(const World&) = delete;
  World& operator=(const World&) = delete;

  std::string getId() override { return id_; }
  std::vector<kvlib::LevelInterface*> getLevels() override;
  // The pointer is kept but not owned, so the binder must outlive its use here.
  void setBinder(kvlib::WorldBinderInterface* binder) override { worldBinderInterface_ = binder; }
  void startSimulation(int levelIndex, int hitPercentage) override;

  // The count goes in and out: call it for the worlds in their order, with the same variable, for
  // the numbers to run on.
  void Initialize(int worldIndex, int& totalLevelCount);  // numbers its levels

  const engine::LocalText& DisplayName() const { return displayName_; }
  const engine::LocalText& DisplayNameShort() const { return displayNameShort_; }
  const engine::LocalText& DisplayActName() const { return displayActName_; }
  const std::string& PlayAmbientPlaylist() const { return playAmbientPlaylist_; }
  bool IsEnabled() const { return isEnabled_; }
  const std::vector<Level*>& Levels() const { return levels_; }
  int WorldIndex() const { return worldIndex_; }

  bool IsLocked() const { return worldBinderInterface_->isLocked(); }
  bool IsComplete() const { return worldBinderInterface_->isComplete(); }
  std::vector<kvlib::LevelBinderInterface*> UnseenLevels() const {
    return worldBinderInterface_->getUnlockedAndUnseenLevels();
  }
  void MarkAllLevelsSeen() { worldBinderInterface_->setLevelsSeen(); }
  // Compares addresses, not ids.
  bool IsSame(const kvlib::WorldBinderInterface* binder) const { return binder == worldBinderInterface_; }

 private:
  friend void describe(engine::Type<World>& type);
  std::string id_;
  engine::LocalText displayName_, displayNameShort_, displayActName_;
  std::string playAmbientPlaylist_;
  bool isEnabled_ = true;
  // The order matters, as Initialize and startSimulation go by position.
  std::vector<Level*> levels_;
  // 0 until Initialize sets it.
  int worldIndex_ = 0;
  kvlib::WorldBinderInterface* worldBinderInterface_ = nullptr;
};
void describe(engine::Type<World>& type);

}  // namespace KTV
