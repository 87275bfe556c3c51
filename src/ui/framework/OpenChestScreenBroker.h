#pragma once

#include <memory>
#include <string>

#include "GCore/core/Types.h"
#include "engine/core/Only.h"
#include "ui/framework/ScreenBrokerBase.h"

namespace engine {
class TrackEntry;
}

namespace KTV {

class AudioControllerBase;

// Lets a chest jump from its slot or a reward panel into the screen that opens it. The screens change when the chest
// takes off; one without such an animation changes them at once.
class OpenChestScreenBroker : public ScreenBrokerBase<UIChestObject> {
 public:
  // While another one is being opened the chest goes back to its pool; what it held is the player's all the same.
  bool OpenScreenWithOpenedChest(ScreenManagerBase* manager, ScreenAnimated* fromScreen, ScreenAnimated* openScreen,
                                 ScreenAnimated* closeScreen, engine::UiRect* objTargetParent, UIChestObject* chest,
                                 std::shared_ptr<kvlib::ChestOpenResult> chestOpenResult);
  // The chest won in a level.
  bool OpenScreenWithHalfAnimation(ScreenManagerBase* manager, ScreenAnimated* fromScreen, ScreenAnimated* openScreen,
                                   ScreenAnimated* closeScreen, engine::UiRect* objTargetParent, UIChestObject* chest,
                                   Action onChangeScreenCB, std::shared_ptr<kvlib::EndLevelResult> endLevelResult);
  bool OpenScreenWithClosedChest(ScreenManagerBase* manager, ScreenAnimated* fromScreen, ScreenAnimated* openScreen,
                                 ScreenAnimated* closeScreen, engine::UiRect* objTargetParent, UIChestObject* chest,
                                 Action onChangeScreenCB, bool isEventsChest);

  bool HadChestAtTempSlot();  // before the level; fills the two below
  kvlib::Rarity OldTempSlotRarity() const { return oldTempSlotRarity_; }
  int OldTempSlotTier() const { return oldTempSlotTier_; }
  bool IsEventsChest() const { return isEventsChest_; }
  std::shared_ptr<kvlib::ChestOpenResult> ChestOpenResult;
  bool IsRankUpChest = false;

  void Release() override;
  void ReleaseWithoutClose();
  void RemoveEventOnAnimationComplete();

 protected:
  void DoOpen(ScreenAnimated* fromScreen) override;
  void DoClose() override;

 private:
  friend void describe(engine::Type<OpenChestScreenBroker>& type);
  void PlaySound(const std::string& sound) const;
  void Listen(bool listens);  // to what the chest's figure does
  void OnAnimationStarted(engine::TrackEntry& entry);
  void OnAnimationEvent(engine::TrackEntry& entry, const std::string& event);
  void ChangeScreens();
  void OnArrived();
  void ReparentWhenIdle();

  std::string jumpClosedAnimaitonName_, jumpUpAnimaitonName_, jumpStartEvent_;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Only<AudioControllerBase> ac_;
  std::string chestJumpSound_, openChestSound_;
  base::Ref<ScreenAnimated> fromScreen_;
  bool chestOpened_ = false;
  Action onChangeScreenCB_;
  std::shared_ptr<kvlib::EndLevelResult> endLevelResult_;
  kvlib::Rarity oldTempSlotRarity_ = kvlib::Rarity::Common;
  int oldTempSlotTier_ = 0;
  bool isEventsChest_ = false;
  std::string overrideAnimationName_;
  bool areScreensChanged_ = false;
};

}  // namespace KTV
