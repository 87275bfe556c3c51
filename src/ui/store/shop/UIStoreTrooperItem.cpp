/*
 * Shows one hero by his id and can make him bounce. Initalize fills picture and name from the
 * player skin found under that id; AnimateBounce then plays four scale steps on the whole object
 * and reports the end through a callback.
 */
#include "ui/store/shop/UIStoreTrooperItem.h"

#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/TimeController.h"

namespace KTV {

constexpr float STEP = 1.0f / 15;

void describe(engine::Type<UIStoreTrooperItem>& type) {
  using T = UIStoreTrooperItem;
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("trooperImage", &T::trooperImage_).required();
  type.field("trooperName", &T::trooperName_).required();
}
static engine::Registered<UIStoreTrooperItem> registered;

// The id must be among the skins, since the entry found is dereferenced without a check.
void UIStoreTrooperItem::Initalize(const std::string& trooperID) {
  const PlayerSkin& skin = *playerSkinControllerInfo_->PlayerSkinController()->PlayerSkinByTrooperId().at(trooperID);
  trooperImage_->setPicture(skin.UPPlayerSkinOffer());
  trooperName_->setText(skin.UISkinName());
}

void UIStoreTrooperItem::AnimateBounce(Action completeCB) {
  // An earlier bounce is stopped first, or two sequences would pull at the same scale.
  bounce_.kill();
  bounce_ = engine::sequence();
  // The last step is 1.0, so a bounce that runs to its end leaves the item at normal size; four
  // steps of 1/15 take about 0.27 seconds.
  for (const float scale : {1.12f, 0.86f, 1.24f, 1.0f}) bounce_.append(engine::tweenScale(object(), scale, STEP));
  bounce_.owner(*this).unscaled(TimeController::DevIgnoreUITimeScale).onComplete([completeCB = std::move(completeCB)] {
    if (completeCB) completeCB();
  });
}

}  // namespace KTV
