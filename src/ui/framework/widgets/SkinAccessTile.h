#pragma once

#include "ui/chests_cards/cards/CardAccessTile.h"

namespace KTV {

// The tile of a hero: his head and name, in the dark while he is locked. On the stage he stands there whole, with what
// he waits for, and the one who goes out stands on a box.
class SkinAccessTile : public CardAccessTile {
 public:
  void InitWithSkin(KTV::PlayerSkin& playerSkin, bool isReward);  // a reward looks owned and has no name
  void UpdateMaterial(bool isReward);
  void ReloadSkinEquipped() override;
  KTV::PlayerSkin* PlayerSkin() const { return playerSkin_; }

 private:
  friend void describe(engine::Type<SkinAccessTile>& type);
  void ShowEquipped(bool ifCurrent);
  std::string StateOf(bool isCurrent) const;
  bool wholeFigure_ = false;                         // instead of his head
  engine::Object *box_ = nullptr, *lock_ = nullptr;  // these may be none
  engine::UiRect* stand_ = nullptr;
  float boxHeight_ = 0;
  engine::Label* stateText_ = nullptr;
  engine::LocalText readyStr_, currentStr_, lockedXPStr_, lockedMedalsStr_;  // the last two take what is needed
  KTV::PlayerSkin* playerSkin_ = nullptr;
};

}  // namespace KTV
