#pragma once

#include "ui/chests_cards/cards/CardAccessTile.h"

namespace KTV {

// The small tile of a hero: his head and name, in the dark while he is locked.
class SkinAccessTile : public CardAccessTile {
 public:
  void InitWithSkin(KTV::PlayerSkin& playerSkin, bool isReward);  // a reward looks owned and has no name
  void UpdateMaterial(bool isReward);
  void ReloadSkinEquipped() override;
  KTV::PlayerSkin* PlayerSkin() const { return playerSkin_; }

 private:
  friend void describe(engine::Type<SkinAccessTile>& type);
  void ShowEquipped(bool ifCurrent);
  bool wholeFigure_ = false;  // instead of his head
  KTV::PlayerSkin* playerSkin_ = nullptr;
};

}  // namespace KTV
