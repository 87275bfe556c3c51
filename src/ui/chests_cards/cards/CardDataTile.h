#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "game/framework/pools/ISpawnable.h"
#include "ui/framework/Types.h"

namespace KTV {

class UICardBarShineEffect;

// The large tile of a card, in its details and out of a chest: its name, its level, and how near the next one is.
class CardDataTile : public engine::Component, public ISpawnable {
 public:
  void Initialize(kvlib::ICard& card, bool isRewardTile, bool animated);
  void ReloadIsNew() { InitializeIsNew(); }
  virtual void InitializeIsNew();
  virtual void InitializeCardLayout(bool isRewardTile, bool animated);
  virtual void InitializeWithGold(int amount) { ShowAmount(amount); }
  virtual void InitializeWithCrystals(int amount) { ShowAmount(amount); }
  virtual void InitalizeWithTokens(int amount) { ShowAmount(amount); }

  void PrepareForOpenAnimation(float duration);
  // Without `isEquiped` it stays large, and its user calls ScaleDown().
  engine::Tween AnimateBounceBig(bool isEquiped, Action afterScaleCB = {}, Action completeCB = {});
  void ScaleDown(Action completeCB = {});
  // Empties the bar after an upgrade and turns to the new level.
  void ResetUpgradeFillBar(Action onNumberChangeCB, Action progressBarAnimationComplete);
  void Reset();  // ends all of these where they stand

  kvlib::ICard* CardInfo() const { return cardInfo_; }
  engine::CanvasGroup& CanvasGroup() const { return *canvasGroup_; }
  engine::UiRect& UiRect() const { return *uiRect_; }

  void OnSpawn() override {}
  void OnDespawn() override {}

 protected:
  friend void describe(engine::Type<CardDataTile>& type);
  void ShowPicture();

  engine::CanvasGroup* canvasGroup_ = nullptr;
  engine::UiRect* uiRect_ = nullptr;
  engine::Only<KTV::CardTileInfo> cardTileInfo_;
  engine::Only<UIInstanceMain> uIInstanceMain_;
  engine::Image *disabledStateOverlayImage_ = nullptr, *cardImage_ = nullptr, *cardLevelUpProgressImage_ = nullptr,
                *upgradeImage_ = nullptr;
  engine::UiRect* levelTextRT_ = nullptr;
  engine::Label *cardsCountText_ = nullptr, *cardLevelText_ = nullptr, *cardNameText_ = nullptr;
  engine::LocalText lockedStr_;
  engine::Object *container_ = nullptr, *isNewObj_ = nullptr;
  engine::Canvas* canvas_ = nullptr;
  UICardBarShineEffect* barShine_ = nullptr;
  kvlib::ICard* cardInfo_ = nullptr;

 private:
  void ShowAmount(int amount);
  void ShowLevel();
  engine::Tween resetUpgradeFillBarSeq_, cardUpgradeSeq_, animateBounceSequence_;
};
void describe(engine::Type<CardDataTile>& type);

}  // namespace KTV
