#include "ui/store/UICurrencyUpdaterData.h"

#include "GCore/economy/QuickPurchase.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/framework/widgets/UIGraphParticleMover.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/store/UIProductParticleCountData.h"
#include "ui/store/offers/UIConvertScreen.h"

namespace KTV {

using Currency = kvlib::PurchaseCurrency;
constexpr float PARTICLE_DELAY = 0.05f, SCATTER_DURATION = 0.3f, MOVE_FACTOR = 1.1f, OTHER_DURATION = 0.1f;

static engine::Registered<UICurrencyUpdaterData> registered;

UICurrencyUpdaterData::UICurrencyUpdaterData()
    : crystals_{Currency::Crystals, &UIPlayerStatusScreen::UpdateCrystalsAmount,
                &UIPlayerStatusScreen::UpdateCrystalsAmountAnimated},
      gold_{Currency::Gold, &UIPlayerStatusScreen::UpdateGoldAmount, &UIPlayerStatusScreen::UpdateGoldAmountAnimated},
      tokens_{Currency::Tokens, &UIPlayerStatusScreen::UpdateTokensAmount,
              &UIPlayerStatusScreen::UpdateTokensAmountAnimated} {}

UIPlayerStatusScreen* UICurrencyUpdaterData::statusBar() const {
  return uiInstancePlayerStatus_->Manager() ? uiInstancePlayerStatus_->Screens().Get<UIPlayerStatusScreen>() : nullptr;
}

void UICurrencyUpdaterData::OnQuickPurchaseScreenOpen(std::shared_ptr<kvlib::QuickPurchase> qp,
                                                      std::shared_ptr<kvlib::MetaProduct> loadedProduct) {
  qp_ = std::move(qp);
  loadedProduct_ = std::move(loadedProduct);
}

void UICurrencyUpdaterData::Update(Counter& counter, int amount) {
  UIPlayerStatusScreen* bar = statusBar();
  if (!bar || counter.isAnimating) return;
  if (!qp_) return (bar->*counter.set)(amount);
  if (qp_->getCurrency() != counter.currency) return Count(counter, amount, {0, OTHER_DURATION});
  Count(counter, amount, MagicDurationCalculation());
  uIInstanceMain_->Screens().Get<UIConvertScreen>()->OnPurchaseSuccessAnimation();
}

UICurrencyUpdaterData::Timing UICurrencyUpdaterData::MagicDurationCalculation() const {
  const int count = productParticleCountData_->GetParticleCountFromQuickPurchase(*qp_, loadedProduct_.get());
  const float flight =
      static_cast<float>(count) * PARTICLE_DELAY + particleMoveData_->duration * MOVE_FACTOR + SCATTER_DURATION;
  const float delay = particleMoveData_->duration + SCATTER_DURATION;
  return {delay, flight - delay};
}

// The status bar passes over a count while it still flashes from the one before. So it isn't asked when it has ended:
// after that time the counter shows the balance, whatever came meanwhile.
void UICurrencyUpdaterData::Count(Counter& counter, int amount, Timing timing) {
  counter.isAnimating = true;
  const auto count = [this, &counter, amount, timing] {
    if (UIPlayerStatusScreen* bar = statusBar()) (bar->*counter.count)(amount, timing.duration, {});
  };
  if (timing.delay > 0) {
    engine::callAfter(timing.delay, count).owner(*this).unscaled();
  } else {
    count();
  }
  engine::callAfter(timing.delay + timing.duration,
                    [this, &counter] {
                      counter.isAnimating = false;
                      qp_ = nullptr;
                      if (UIPlayerStatusScreen* bar = statusBar()) (bar->*counter.set)(-1);
                    })
      .owner(*this)
      .unscaled();
}

}  // namespace KTV
