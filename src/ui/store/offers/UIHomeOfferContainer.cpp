#include "ui/store/offers/UIHomeOfferContainer.h"

#include "GCore/core/GCore.h"
#include "GCore/core/LevelBinder.h"
#include "engine/core/Type.h"
#include "game/framework/TimeController.h"
#include "ui/store/offers/UIHomeOfferPanel.h"

namespace KTV {

void describe(engine::Type<UIHomeOfferContainer>& type) {
  type.field("firstSlotPanel", &UIHomeOfferContainer::firstSlotPanel_).required();
  type.field("secondSlotPanel", &UIHomeOfferContainer::secondSlotPanel_).required();
}
static engine::Registered<UIHomeOfferContainer> registered;

void UIHomeOfferContainer::Initalize() {
  kvlib::LevelBinder* newest = kvlib::GCore::get().getNewestLevelForType(kvlib::LevelType::Normal);
  if (!newest || newest->getTotalIndex() <= OFFER_LEVEL_LIMIT) {
    for (UIHomeOfferPanel* panel : {firstSlotPanel_, secondSlotPanel_}) panel->object().parent()->setActive(false);
    return;
  }
  firstSlotPanel_->Initalize(kvlib::OfferSlot::HomeSlot1);
  TimeController::ExecuteDelayedAction(this, [this] { secondSlotPanel_->Initalize(kvlib::OfferSlot::HomeSlot2); });
}

void UIHomeOfferContainer::OnScreenExit() {
  firstSlotPanel_->OnScreenExit();
  secondSlotPanel_->OnScreenExit();
}

}  // namespace KTV
