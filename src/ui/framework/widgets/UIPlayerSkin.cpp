#include "ui/framework/widgets/UIPlayerSkin.h"

#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/framework/PlayerSkinController.h"

namespace KTV {

void describe(engine::Type<UIPlayerSkin>& type) {
  using T = UIPlayerSkin;
  type.field("skeletonGraphic", &T::skeletonGraphic_).fromChildren();
  type.field("headIdleAnimation", &T::headIdleAnimation_);
  type.field("uiIdleAnimation", &T::uiIdleAnimation_);
  type.field("uiSelectedAnimation", &T::uiSelectedAnimation_);
  type.field("uiAngryAnimation", &T::uiAngryAnimation_);
}
static engine::Registered<UIPlayerSkin> skinRegistered;

void describe(engine::Type<PlayerSkinToUI>& type) {
  using T = PlayerSkinToUI;
  type.field("skeletonAnimation", &T::skeletonAnimation_).fromChildren().required();
  type.field("headIdleAnimation", &T::headIdleAnimation_);
  type.field("uiIdleAnimation", &T::uiIdleAnimation_);
  type.field("uiSelectedAnimation", &T::uiSelectedAnimation_);
  type.field("uiAngryAnimation", &T::uiAngryAnimation_);
}
static engine::Registered<PlayerSkinToUI> toUIRegistered;

void PlayerSkinToUI::onCreate() { OnScreenExitAnimationCompleted(); }

void PlayerSkinToUI::OnScreenExitAnimationCompleted() { skeletonAnimation_->object().setActive(false); }

void describe(engine::Type<PromoVideoUISetter>& type) { type.field("objects", &PromoVideoUISetter::objects_); }
static engine::Registered<PromoVideoUISetter> promoRegistered;

void PromoVideoUISetter::onEnable() {
  for (engine::Object* each : objects_) each->setActive(false);
}

}  // namespace KTV
