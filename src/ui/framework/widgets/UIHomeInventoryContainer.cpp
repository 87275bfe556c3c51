#include "ui/framework/widgets/UIHomeInventoryContainer.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "ui/chests_cards/chests/UINotificationManager.h"
#include "ui/framework/UIInstanceMain.h"

namespace KTV {

constexpr float MOVE_DURATION = 0.3f;

void describe(engine::Type<UIInventoryButtonTile>& type) {
  using T = UIInventoryButtonTile;
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject();
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("indicatorImage", &T::indicatorImage_).required();
  type.field("isRedIndicator", &T::isRedIndicator_);
  type.field("greenNotification", &T::greenNotification_);
  type.field("redNotification", &T::redNotification_);
  type.field("treeItemXPos", &T::treeItemXPos_);
  type.field("fourItemXPos", &T::fourItemXPos_);
}
static engine::Registered<UIInventoryButtonTile> tileRegistered;

void UIInventoryButtonTile::onStart() {
  indicatorImage_->setPicture(isRedIndicator_ ? redNotification_ : greenNotification_);
  UpdateIndicatorImage(false);
}

void UIInventoryButtonTile::UpdateIndicatorImage(bool active) { indicatorImage_->object().setActive(active); }

void UIInventoryButtonTile::InitializeWithItems(int items) { uiRect_->setAnchoredX(PositionFor(items)); }

engine::Tween UIInventoryButtonTile::TransitionToItemState(int items, bool isInstant) {
  const float duration = isInstant ? 0 : MOVE_DURATION;
  engine::UiRect& rect = *uiRect_;
  return engine::tween<float>(
             rect, [&rect] { return rect.anchoredPosition().x; }, [&rect](float x) { rect.setAnchoredX(x); },
             PositionFor(items), duration)
      .delay(duration)
      .ease(engine::Ease::OutBounce);
}

engine::Sequence UIInventoryButtonTile::TransitionBaseItemToState(int items, bool isInstant) {
  const engine::Sequence sequence = engine::sequence().insert(0, TransitionToItemState(items, isInstant));
  if (!canvasGroup_) return sequence;
  const bool isShown = items == 4;
  const float duration = isInstant ? 0 : MOVE_DURATION;
  canvasGroup_->setInteractable(isShown);
  return sequence.insert(0, engine::tweenAlpha(*canvasGroup_, isShown ? 1 : 0, duration).delay(duration));
}

void describe(engine::Type<UIHomeInventoryContainer>& type) {
  using T = UIHomeInventoryContainer;
  type.field("weaponTile", &T::weaponTile_).required();
  type.field("gearTile", &T::gearTile_).required();
  type.field("storeTile", &T::storeTile_).required();
  type.field("dailyTile", &T::dailyTile_).required();
}
static engine::Registered<UIHomeInventoryContainer> registered;

void UIHomeInventoryContainer::ReloadData() {
  const UINotificationManager& news = *uIInstanceMain_->UINotificationManager();
  weaponTile_->UpdateIndicatorImage(news.ICardHasNotification(kvlib::ObjectType::Weapon));
  gearTile_->UpdateIndicatorImage(news.ICardHasNotification(kvlib::ObjectType::Gear));
  UpdateRedNotifications();
}

void UIHomeInventoryContainer::UpdateRedNotifications() {
  const UINotificationManager& news = *uIInstanceMain_->UINotificationManager();
  storeTile_->UpdateIndicatorImage(news.StoreHasNotification());
  dailyTile_->UpdateIndicatorImage(news.DailyHasNotification());
}

}  // namespace KTV
