#pragma once

#include "GCore/economy/TimelineGoodie.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

class SkinAccessTile;
class UICardSpawner;

// What stands at a milestone of a timeline. Each kind of reward has a class of its own.
class UITimelineGoodieItemReward : public engine::Component {
 public:
  virtual void Initalize(kvlib::TimelineGoodie& goodie);
  virtual void UpdateChestsAlpha(float alpha, float duration) {}
  void SetGoodieConsumed() { consumedImage_->setActive(true); }
  engine::Tween AnimateConsumedBounce(Action afterScaleCB, Action completeCB);
  static engine::Sequence Bounce(engine::Object& object, Action afterScaleCB, Action completeCB);

 protected:
  friend void describe(engine::Type<UITimelineGoodieItemReward>& type);
  engine::Label *titleText_ = nullptr, *valueText_ = nullptr;
  engine::Object *consumedImage_ = nullptr, *zoomContainer_ = nullptr;  // the mark of one that was taken
  engine::UiRect* place_ = nullptr;                                     // where its widget stands; may be none
};
void describe(engine::Type<UITimelineGoodieItemReward>& type);

class UITimelineGoodieItemCard : public UITimelineGoodieItemReward {
 public:
  void Initalize(kvlib::TimelineGoodie& goodie) override;

 private:
  friend void describe(engine::Type<UITimelineGoodieItemCard>& type);
  engine::Only<UICardSpawner> uiCardSpawner_;
  engine::Only<CardTileInfo> cardTileInfo_;
};

class UITimelineGoodieItemBooster : public UITimelineGoodieItemReward {
 public:
  void Initalize(kvlib::TimelineGoodie& goodie) override;

 private:
  friend void describe(engine::Type<UITimelineGoodieItemBooster>& type);
  engine::Only<UICardSpawner> uiCardSpawner_;
  engine::Only<CardTileInfo> cardTileInfo_;
  engine::LocalText levelStr_;
};

class UITimelineGoodieItemChest : public UITimelineGoodieItemReward {
 public:
  void Initalize(kvlib::TimelineGoodie& goodie) override;
  void UpdateChestsAlpha(float alpha, float duration) override;

 private:
  friend void describe(engine::Type<UITimelineGoodieItemChest>& type);
  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::LocalText xpChestStr_, medalsChestStr_, tierStr_;
  engine::LifeRef<UIChestObject> chest_;
};

class UITimelineGoodieItemGold : public UITimelineGoodieItemReward {
 public:
  void Initalize(kvlib::TimelineGoodie& goodie) override;

 private:
  friend void describe(engine::Type<UITimelineGoodieItemGold>& type);
  engine::LocalText goldStr_;
};

class UITimelineGoodieItemTrooper : public UITimelineGoodieItemReward {
 public:
  void Initalize(kvlib::TimelineGoodie& goodie) override;

 private:
  friend void describe(engine::Type<UITimelineGoodieItemTrooper>& type);
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::Image* trooperImage_ = nullptr;
};

}  // namespace KTV
