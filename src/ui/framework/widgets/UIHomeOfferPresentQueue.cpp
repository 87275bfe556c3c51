#include "ui/framework/widgets/UIHomeOfferPresentQueue.h"

#include "GCore/core/GCore.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/economy/BaseOffer.h"
#include "engine/core/Type.h"
#include "game/levels/tutorial/TutorialController.h"
#include "ui/framework/OpenOfferScreenBroker.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/store/offers/UIHomeOfferPanel.h"
#include "ui/store/offers/UISpecialOfferScreen.h"

namespace KTV {

constexpr int MODES_TUTORIAL = 650, MODES_LEVEL = 9;

static engine::Registered<UIHomeOfferPresentQueue> registered;

void UIHomeOfferPresentQueue::OnOfferShow(UIOfferType uIOfferType, std::shared_ptr<kvlib::BaseOffer> offer,
                                          UIHomeOfferPanel* offerPanel) {
  if (MayShow()) return Show(offerPanel);
  for (const PendingHomeOffer& each : pendingOffers_) {
    if (each.offer->getOfferId() == offer->getOfferId()) return;
  }
  pendingOffers_.push_back({uIOfferType, std::move(offer), offerPanel});
}

bool UIHomeOfferPresentQueue::MayShow() const {
  kvlib::GCore& core = kvlib::GCore::get();
  for (const int step : {200, 300, 400}) {
    if (!core.hasCompletedTutorial(step)) return false;
  }
  UIHomeScreen* home = uiInstanceMain_->Screens().Get<UIHomeScreen>();
  if (offerShown_ || home->IsTutorialRunning() || !uiInstanceMain_->Manager()->IsScreenOnTop(home)) return false;
  kvlib::LevelBinder* newest = core.getNewestLevelForType(kvlib::LevelType::Normal);
  return core.hasCompletedTutorial(MODES_TUTORIAL) || !newest || newest->getTotalIndex() <= MODES_LEVEL;
}

void UIHomeOfferPresentQueue::Show(UIHomeOfferPanel* offerPanel) {
  offerShown_ = true;
  stop(presentation_);
  presentation_ = start(ShowOffer(offerPanel));
}

engine::Routine UIHomeOfferPresentQueue::ShowOffer(base::Ref<UIHomeOfferPanel> offerPanel) {
  UIScreenManagerMain* manager = uiInstanceMain_->Manager();
  co_await engine::waitWhile([manager] { return manager->IsAnyScreenAnimating(); });
  UIHomeScreen* home = uiInstanceMain_->Screens().Get<UIHomeScreen>();
  // The one before may still be on its way back. A place that hides has nothing to show any more.
  while (offerPanel && offerPanel->isActive() && manager->IsScreenOnTop(home) &&
         !offerScreenBroker_->Open(manager, home, uiInstanceMain_->Screens().Get<UISpecialOfferScreen>(), nullptr,
                                   home->HomeOfferContainerPos(), offerPanel.get())) {
    co_await engine::nextFrame();
  }
}

// Those that ran out or were bought meanwhile are passed over.
void UIHomeOfferPresentQueue::PresentNextOfferIfNeeded() {
  if ((!offerShown_ && pendingOffers_.empty()) || !UIInstanceMain::isActive) return;
  const bool isShowing =
      uiInstanceMain_->Manager()->IsScreenOpen(uiInstanceMain_->Screens().Get<UISpecialOfferScreen>());
  offerShown_ = !pendingOffers_.empty() && !isShowing;
  while (offerShown_ && !pendingOffers_.empty()) {
    const PendingHomeOffer next = pendingOffers_.front();
    pendingOffers_.pop_front();
    if (!next.offer->isOfferValid()) continue;
    if (next.homeOfferPanel) Show(next.homeOfferPanel.get());
    return;
  }
}

}  // namespace KTV
