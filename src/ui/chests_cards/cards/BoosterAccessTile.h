#pragma once

#include "ui/chests_cards/cards/CardAccessTile.h"

namespace engine {
class Picture;
}

namespace KTV {

// The small tile of a booster or vehicle: how often it can still go out, and whether it goes now.
class BoosterAccessTile : public CardAccessTile {
 public:
  static constexpr float NORMAL_TEXT_SIZE = 66;
  static constexpr float REWARD_TEXT_SIZE = 92;

  void UpdateBoosterLayoutAnimated();
  void PrepareBoosterUnlockAnimation();
  void AnimateBoosterUnlock();

  void InitializeScale() override {}  // that of the template
  void InitializeCardLayout(bool isReward, int newCards) override;

 private:
  friend void describe(engine::Type<BoosterAccessTile>& type);
  void ShowBadge();

  engine::Object* notificationIndicator_ = nullptr;
  engine::Label* notificationText_ = nullptr;
  engine::Image *backgroundImage_ = nullptr, *rotateImage_ = nullptr;
  engine::Color normalColor_, selectedColor_;
  engine::Image* notificationImage_ = nullptr;
  engine::Picture *activeNotification_ = nullptr, *inactiveNotification_ = nullptr;
  bool isActive_ = false;
  int currentBoosterCount_ = 0;
};

}  // namespace KTV
