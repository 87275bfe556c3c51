/*
 * Fills in what a skin shows in the menus and manages the life of its character. Texts, pictures
 * and the sound that were not given are looked up under the trooper's id. The character is loaded
 * on demand through the trooper loader, kept by reference, and then either hidden or initialized.
 * Deselecting unloads it, so the next InitializeInstance loads it again.
 */
#include "game/player/PlayerSkin.h"

#include "base/Log.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Type.h"
#include "engine/render/Picture.h"
#include "game/player/CardUpgradeInfoBase.h"
#include "game/player/PlayerControllerBase.h"
#include "game/player/PlayerSkinType.h"
#include "game/player/TrooperLoader.h"
#include "game/player/gear/GearBase.h"
#include "ui/framework/widgets/UIAssetType.h"

namespace KTV {

void describe(engine::Enum<SpikeHeight>& names) { engine::nameAsInCode(names); }

void describe(engine::Type<PlayerSkin>& type) {
  using T = PlayerSkin;
  type.field("trooperId", &T::trooperId_);
  type.field("playerSkinType", &T::playerSkinType_).required();
  type.field("trooperLoader", &T::trooperLoader_).required();
  type.field("trooperAsset", &T::trooperAsset_).required();
  type.field("uiPlayerSkinHead", &T::uiPlayerSkinHead_);
  type.field("uiTimelinePlayerIcon", &T::uiTimelinePlayerIcon_);
  type.field("uiAssetType", &T::uiAssetType_);
  type.field("uiTrooperDetailsAssetType", &T::uiTrooperDetailsAssetType_);
  type.field("skinName", &T::skinName_);
  type.field("skinDesc", &T::skinDesc_);
  type.field("skinUltimateDesc", &T::skinUltimateDesc_);
  type.field("uiPlayerSkinOffer", &T::uiPlayerSkinOffer_);
  type.field("selectSound", &T::selectSound_);
  type.field("additionalWidth", &T::additionalWidth_);
  type.field("armorUpgradeInfo", &T::armorUpgradeInfo_).required();
  type.field("skinSpikeHeight", &T::skinSpikeHeight_);
  type.field("hasMoveInput", &T::hasMoveInput_);
  type.field("hasJumpInput", &T::hasJumpInput_);
  type.field("hasGearInput", &T::hasGearInput_);
  type.field("hasGoForwardMessage", &T::hasGoForwardMessage_);
  type.field("hasDodgeInput", &T::hasDodgeInput_);
  type.field("ultimate", &T::ultimate_);
}

void PlayerSkin::FindWhatBearsItsName() {
  if (trooperId_.empty()) return;
  // An id of "a" gives the terms "heroes/a", "heroes/a_desc" and "heroes/a_ultimate". A text that
  // is already set is kept.
  const auto findText = [this](engine::LocalText& text, const char* ending) {
    if (text.empty()) text = engine::LocalText::ofTerm("heroes/" + trooperId_ + ending);
  };
  findText(skinName_, "");
  findText(skinDesc_, "_desc");
  findText(skinUltimateDesc_, "_ultimate");
  if (!uiPlayerSkinHead_) uiPlayerSkinHead_ = engine::Picture::get("ui/faces/" + trooperId_);
  if (!uiPlayerSkinOffer_) uiPlayerSkinOffer_ = engine::Picture::get("ui/heroes/" + trooperId_ + "_whole");
  if (selectSound_.empty()) selectSound_ = trooperId_;
}

PlayerControllerBase* PlayerSkin::PlayerInstance() const {
  // The reference holds a plain component. The cast is valid because SetPlayerInstance takes
  // nothing but a PlayerControllerBase.
  return static_cast<PlayerControllerBase*>(playerInstance_.get());
}
void PlayerSkin::SetPlayerInstance(PlayerControllerBase* instance) { playerInstance_ = instance; }

void PlayerSkin::InitializeInstance(bool disableObject, std::function<void()> completeCB) {
  // Shared by both paths below: a character that is already there, and one that has just been
  // loaded. The load callback keeps its own copy, so it doesn't depend on this call's locals.
  const auto finish = [this, disableObject, completeCB = std::move(completeCB)] {
    if (disableObject) {
      PlayerInstance()->object().setActive(false);
    } else {
      PlayerInstance()->Initialize();
    }
    if (completeCB) completeCB();
  };
  if (PlayerInstance()) return finish();
  // The loader is emptied first, so that the new character doesn't join an earlier one.
  trooperLoader_->UnloadTrooper();
  trooperLoader_->LoadTrooper(trooperAsset_, [this, finish](engine::Object& spawnedAsset) {
    SetPlayerInstance(spawnedAsset.get<PlayerControllerBase>());
    // Without a controller the skin stays without an instance, and completeCB is not called.
    if (!PlayerInstance()) {
      base::Log::error("The hero '" + spawnedAsset.name() + "' has no player controller");
      return;
    }
    finish();
  });
}

void PlayerSkin::OnDeselectSkin() {
  // With no character there is nothing to drop, so the loader is left alone.
  if (!PlayerInstance()) return;
  trooperLoader_->UnloadTrooper();
  SetPlayerInstance(nullptr);
}

}  // namespace KTV
