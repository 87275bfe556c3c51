#include "ui/home/friends/FBRewardPanels.h"

#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Label.h"
#include "game/framework/AudioController.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/friends/FacebookLogin.h"
#include "ui/level/results/rewards/UINewPurchaseSuccessContainer.h"

namespace KTV {

constexpr int CRYSTALS_OF_A_PIECE = 10;  // that flies
constexpr float SOUND_SPACING = 0.5f;

void describe(engine::Type<FBRewardPanel>& type) {
  using T = FBRewardPanel;
  type.field("purchaseSuccessContainer", &T::purchaseSuccessContainer_).fromChildren().required();
  type.field("receiveCrystalsSound", &T::receiveCrystalsSound_);
}
void describe(engine::Type<FBLoginCompletePanel>& type) { type.base<FBRewardPanel>(); }
void describe(engine::Type<FBInviteCompletePanel>& type) { type.base<FBRewardPanel>(); }
void describe(engine::Type<FBRequestPanel>& type) {
  using T = FBRequestPanel;
  type.base<FBRewardPanel>();
  type.field("loadingPanel", &T::loadingPanel_).required();
  type.field("loginButton", &T::loginButton_).required();
  type.field("requestText", &T::requestText_).required();
  type.field("requestWithRewardDesc", &T::requestWithRewardDesc_);
  type.field("requestWithoutRewardDesc", &T::requestWithoutRewardDesc_);
  type.method("OnLoginButtonClick", &T::OnLoginButtonClick);
}
static engine::Registered<FBLoginCompletePanel> registeredLogin;
static engine::Registered<FBInviteCompletePanel> registeredInvite;
static engine::Registered<FBRequestPanel> registeredRequest;

void FBRewardPanel::Initialize(int count) {
  count_ = count;
  purchaseSuccessContainer_->InitalizeWithCrystals(count, false, {});
}

void FBRewardPanel::AnimateReward(Action completeCB) {
  const float duration = purchaseSuccessContainer_->GetAnimDuration(count_ / CRYSTALS_OF_A_PIECE);
  audioController_->StartRepeatingSound(receiveCrystalsSound_, duration, SOUND_SPACING);
  engine::callAfter(duration, [completeCB = std::move(completeCB)] {
    if (completeCB) completeCB();
  }).owner(*this);
}

void FBRequestPanel::Initialize(int count) {
  FBRewardPanel::Initialize(count);
  purchaseSuccessContainer_->object().setActive(count > 0);
  requestText_->setText(count > 0 ? requestWithRewardDesc_.format(count) : requestWithoutRewardDesc_.get());
  loadingPanel_->StopLoading();
  loginButton_->setActive(true);
}

void FBRequestPanel::OnLoginButtonClick() {
  loginButton_->setActive(false);
  loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_BLUE);
  LoginToFacebook([self = base::Ref(this)](bool status, bool showReward) {
    if (!self) return;
    self->loadingPanel_->StopLoading();
    if (!status) {
      self->loginButton_->setActive(true);
    } else if (showReward) {
      self->AnimateReward({});
    }
  });
}

}  // namespace KTV
