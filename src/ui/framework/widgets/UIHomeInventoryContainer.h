#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace engine {
class Picture;
}

namespace KTV {

// One button of the home screen's row, with a dot for news and a place in a row of three and of four.
class UIInventoryButtonTile : public engine::Component {
 public:
  void UpdateIndicatorImage(bool active);
  void InitializeWithItems(int items);
  engine::Tween TransitionToItemState(int items, bool isInstant);
  engine::Sequence TransitionBaseItemToState(int items,
                                             bool isInstant);  // that of the base, which a row of three lacks

  void onStart() override;

 private:
  friend void describe(engine::Type<UIInventoryButtonTile>& type);
  float PositionFor(int items) const { return items == 4 ? fourItemXPos_ : treeItemXPos_; }

  engine::CanvasGroup* canvasGroup_ = nullptr;  // may be none
  engine::UiRect* uiRect_ = nullptr;
  engine::Image* indicatorImage_ = nullptr;
  bool isRedIndicator_ = false;
  engine::Picture *greenNotification_ = nullptr, *redNotification_ = nullptr;
  float treeItemXPos_ = 0, fourItemXPos_ = 0;
};

// The dots of the home screen's buttons.
class UIHomeInventoryContainer : public engine::Component {
 public:
  void ReloadData();
  void UpdateRedNotifications();

 private:
  friend void describe(engine::Type<UIHomeInventoryContainer>& type);
  engine::Only<UIInstanceMain> uIInstanceMain_;
  UIInventoryButtonTile *weaponTile_ = nullptr, *gearTile_ = nullptr, *storeTile_ = nullptr, *dailyTile_ = nullptr;
};

}  // namespace KTV
