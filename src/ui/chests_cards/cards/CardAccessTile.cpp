#include "ui/chests_cards/cards/CardAccessTile.h"

#include "engine/core/Type.h"
#include "engine/render/Material.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/chests_cards/cards/CardDataTile.h"

namespace KTV {

void describe(engine::Type<CardAccessTile>& type) {
  using T = CardAccessTile;
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("dataTileTemplate", &T::dataTileTemplate_);
  type.field("cardImage", &T::cardImage_);
  type.field("cardBackgrounImage", &T::cardBackgrounImage_);
  type.field("cardsCountText", &T::cardsCountText_);
  type.field("enabledStateCardImageMaterial", &T::enabledStateCardImageMaterial_);
  type.field("disabledStateCardImageMaterial", &T::disabledStateCardImageMaterial_);
  type.field("enabledStateBackgroundImageMaterial", &T::enabledStateBackgroundImageMaterial_);
  type.field("disabledStateBackgroundImageMaterial", &T::disabledStateBackgroundImageMaterial_);
  type.field("equippedImage", &T::equippedImage_);
}
static engine::Registered<CardAccessTile> registered;

}  // namespace KTV
