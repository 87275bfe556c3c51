#pragma once

#include "engine/core/Texts.h"
#include "game/framework/Types.h"
#include "game/player/SpikeHeight.h"

namespace engine {
class Picture;
}

namespace KTV {

// A playable hero or vehicle: what the menus show of it, which controls it offers, and its character in the level.
// An element of the skin controller's list.
class PlayerSkin {
 public:
  void FindWhatBearsItsName();  // a hero's words, pictures and sound, unless they are given
  // Loads the character if there is none. Then either hides it or sends it into the level.
  void InitializeInstance(bool disableObject, std::function<void()> completeCB = {});
  void OnDeselectSkin();  // drops the character

  const std::string& TrooperId() const { return trooperId_; }  // empty for vehicles
  KTV::PlayerSkinType PlayerSkinType() const { return playerSkinType_; }
  engine::Picture* UIPlayerSkinHead() const { return uiPlayerSkinHead_; }
  engine::Picture* UITimelineSprite() const { return uiTimelinePlayerIcon_; }
  engine::Picture* UPPlayerSkinOffer() const { return uiPlayerSkinOffer_; }
  KTV::UIAssetType UIAssetType() const { return uiAssetType_; }
  KTV::UIAssetType UITrooperDetailsAssetType() const { return uiTrooperDetailsAssetType_; }
  const engine::LocalText& UISkinName() const { return skinName_; }
  const engine::LocalText& UISkinDesc() const { return skinDesc_; }
  const engine::LocalText& UISkinUltimateDesc() const { return skinUltimateDesc_; }
  const std::string& UISelectSound() const { return selectSound_; }
  float AdditionalWidth() const { return additionalWidth_; }
  CardUpgradeInfoBase* ArmorUpgradeInfo() const { return armorUpgradeInfo_; }
  SpikeHeight SkinSpikeHeight() const { return skinSpikeHeight_; }
  bool HasMoveInput() const { return hasMoveInput_; }
  bool HasJumpInput() const { return hasJumpInput_; }
  bool HasGearInput() const { return hasGearInput_; }
  bool HasGoForwardMessage() const { return hasGoForwardMessage_; }
  bool HasDodgeInput() const { return hasDodgeInput_; }
  GearBase* Ultimate() const { return ultimate_; }
  bool HasUltimate() const { return ultimate_ != nullptr; }
  PlayerControllerBase* PlayerInstance() const;  // none while it isn't loaded
  void SetPlayerInstance(PlayerControllerBase* instance);

 private:
  friend void describe(engine::Type<PlayerSkin>& type);
  std::string trooperId_;
  KTV::PlayerSkinType playerSkinType_{};
  TrooperLoader* trooperLoader_ = nullptr;
  KTV::UIAssetType trooperAsset_{};
  engine::Picture* uiPlayerSkinHead_ = nullptr;
  engine::Picture* uiTimelinePlayerIcon_ = nullptr;
  KTV::UIAssetType uiAssetType_{};
  KTV::UIAssetType uiTrooperDetailsAssetType_{};
  engine::LocalText skinName_, skinDesc_, skinUltimateDesc_;
  engine::Picture* uiPlayerSkinOffer_ = nullptr;
  std::string selectSound_;
  float additionalWidth_ = 0;
  CardUpgradeInfoBase* armorUpgradeInfo_ = nullptr;
  SpikeHeight skinSpikeHeight_ = SpikeHeight::Low;
  bool hasMoveInput_ = true, hasJumpInput_ = false, hasGearInput_ = true, hasGoForwardMessage_ = true,
       hasDodgeInput_ = true;
  GearBase* ultimate_ = nullptr;
  base::Ref<engine::Component> playerInstance_;
};
void describe(engine::Type<PlayerSkin>& type);

}  // namespace KTV
