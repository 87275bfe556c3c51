#pragma once

#include "ui/chests_cards/cards/CardDataTile.h"

namespace KTV {

// Carries one thing out of an opened chest: follows the chest's card, flies to the middle, waits, and fades.
class UIOpenChestAssetDataTile : public CardDataTile {
 public:
  static constexpr float SPEED_UP_TIME_SCALE = 5, HIDE_TIME = 0.1f;

  void InitializeWithGold(int amount) override { ShowCount(amount); }
  void InitializeWithCrystals(int amount) override { ShowCount(amount); }
  void InitalizeWithTokens(int amount) override { ShowCount(amount); }
  void UpdateCardsCount(int count);
  void HideOverlay();  // turns it face up
  void ShowOverlay();
  void UpdateProperiesFromChest(engine::Vec3 position, engine::Vec2 scale, float angle, float alpha);
  void TranslateToAnchorPos(engine::Vec2 endPos, float duration, Action onTranslateCB = {});
  void SpeedUpTranslate();
  void Hide();
  void DisposeImmediately();
  engine::Label* CardsCount() const { return cardsCount_; }

  void OnSpawn() override;
  void OnDespawn() override;

 private:
  friend void describe(engine::Type<UIOpenChestAssetDataTile>& type);
  void ShowCount(int amount);
  engine::Label* cardsCount_ = nullptr;
  engine::Image* cardBackImage_ = nullptr;  // may be none
  engine::Object* content_ = nullptr;
  bool followPositionFromChest_ = true;
  engine::Tween translateTween_, hideTween_;
};

}  // namespace KTV
