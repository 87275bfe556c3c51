#pragma once

#include "ui/chests_cards/cards/CardDataTile.h"

namespace KTV {

// The large tile of a booster or vehicle: how many the player has, the one that is going out now included.
class BoosterDataTile : public CardDataTile {
 public:
  void InitializeCardLayout(bool isRewardTile, bool animated) override;
  void InitalizeRewardCount(int rewardCount);
  engine::Image* CardImage() const { return cardImage_; }
  engine::Object* NotificationIndicator() const { return notificationIndicator_; }

 private:
  friend void describe(engine::Type<BoosterDataTile>& type);
  void ShowCount(int count);
  engine::Object* notificationIndicator_ = nullptr;
  engine::Label* notificationText_ = nullptr;
  engine::Image *backgroundImage_ = nullptr, *rotateImage_ = nullptr;
};

}  // namespace KTV
