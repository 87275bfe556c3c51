#include "ui/store/offers/UIHomeOfferPanel.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"

namespace KTV {

void describe(engine::Type<UIHomeOfferPanel>& type) {
  type.field("canvasGroup", &UIHomeOfferPanel::canvasGroup_).fromOwnObject().required();
}
static engine::Registered<UIHomeOfferPanel> registered;

}  // namespace KTV
