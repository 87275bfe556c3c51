#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "game/framework/pools/ISpawnable.h"
#include "ui/framework/Types.h"

namespace KTV {

// The small tile of a card in rows and grids: its picture, how many copies there are for the next level, and marks for
// what is new, worn or ready to be upgraded. Which of these parts a template has is its own affair.
class CardAccessTile : public engine::Component, public ISpawnable {
 public:
  void Initialize(kvlib::ICard& card, bool isReward, int newCards);
  void InitializeWithGold(int amount, bool isBigTextEnabled) { ShowAmount(amount, isBigTextEnabled); }
  void InitalizeWithTokens(int amount, bool isBigTextEnabled) { ShowAmount(amount, isBigTextEnabled); }
  void InitalizeWithCrystals(int amount, bool isBigTextEnabled) { ShowAmount(amount, isBigTextEnabled); }
  void InitalizeForChallenge(kvlib::ICard& card, bool showCanUpgrade, bool showBorder);
  void InitalizeForDailyGift(kvlib::ICard& card);
  void InitalizeForOffer(kvlib::ICard& card, int count, bool isBigTextEnabled);
  void InitalizeBoosterLocked(kvlib::ICard& card);
  engine::Tween AnimateBounce(Action afterScaleCB = {}, Action completeCB = {});

  kvlib::ICard* CardInfo = nullptr;
  engine::Label* CardsCountText() const { return cardsCountText_; }
  engine::Label* BigCardTextCount() const { return cardsCountBigText_; }
  engine::CanvasGroup& CanvasGroup() const { return *canvasGroup_; }
  KTV::TweenButton* TweenButton() const { return tweenButton_; }
  engine::UiRect& UiRect() const { return *uiRect_; }
  engine::Image* CardBackgrounImage() const { return cardBackgrounImage_; }
  // The large one that it grows into.
  const CardDataTile& DataTileTemplate() const { return *dataTileTemplate_; }
  void SetDataTileTemplate(CardDataTile& original) { dataTileTemplate_ = &original; }

  void OnSpawn() override;
  void onFrame() override;
  void OnDespawn() override;
  virtual void InitializeScale();
  virtual void InitializeIsNew();
  virtual void InitializeCardLayout(bool isReward, int newCards);
  virtual void ReloadSkinEquipped() {}  // for the tiles of heroes

 protected:
  friend void describe(engine::Type<CardAccessTile>& type);
  void ShowPicture(bool isReward = false);
  void UseEnabledMaterials();

  engine::Only<UIInstanceMain> uiInstance_;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  KTV::TweenButton* tweenButton_ = nullptr;
  engine::Only<KTV::CardTileInfo> cardTileInfo_;
  engine::UiRect* uiRect_ = nullptr;
  CardDataTile* dataTileTemplate_ = nullptr;
  engine::Image *cardImage_ = nullptr, *cardBackgrounImage_ = nullptr;
  engine::Object* progressBarParent_ = nullptr;
  engine::Image* cardLevelUpProgressImage_ = nullptr;
  engine::Label *cardsCountText_ = nullptr, *cardsCountBigText_ = nullptr;
  engine::Material *enabledStateCardImageMaterial_ = nullptr, *disabledStateCardImageMaterial_ = nullptr,
                   *enabledStateBackgroundImageMaterial_ = nullptr, *disabledStateBackgroundImageMaterial_ = nullptr;
  engine::Object* cardUnlockPurchaseObj_ = nullptr;
  engine::Image* upgradeImage_ = nullptr;
  engine::Object* upgradeNotification_ = nullptr;
  engine::Object* isNewObj_ = nullptr;
  engine::Image* equippedImage_ = nullptr;
  bool showsEquipped_ = false;  // as the card is at the moment
  engine::Label* cardLevelText_ = nullptr;
  engine::LocalText lockedStr_, newStr_;  // instead of a level: he lacks it; he gets it now

 private:
  void ShowAmount(int amount, bool isBigTextEnabled);
  void ShowCountText(bool isBigTextEnabled);
  void ShowUpgrade(bool canUpgrade);
  engine::Tween animateBounceSequence_;
};
void describe(engine::Type<CardAccessTile>& type);

}  // namespace KTV
