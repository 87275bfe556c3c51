#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioController;
class UINewPurchaseSuccessContainer;

// Crystals for a player who brings his friends.
class FBRewardPanel : public engine::Component {
 public:
  virtual void Initialize(int count);
  void AnimateReward(Action completeCB);

 protected:
  friend void describe(engine::Type<FBRewardPanel>& type);
  engine::Only<AudioController> audioController_;
  UINewPurchaseSuccessContainer* purchaseSuccessContainer_ = nullptr;
  std::string receiveCrystalsSound_ = "diamonds";
  int count_ = 0;
};
void describe(engine::Type<FBRewardPanel>& type);

class FBLoginCompletePanel : public FBRewardPanel {};
void describe(engine::Type<FBLoginCompletePanel>& type);

class FBInviteCompletePanel : public FBRewardPanel {};
void describe(engine::Type<FBInviteCompletePanel>& type);

// Asks him to sign in, as long as there is one with a reward.
class FBRequestPanel : public FBRewardPanel {
 public:
  void Initialize(int count) override;  // 0: he had his reward
  void OnLoginButtonClick();

 private:
  friend void describe(engine::Type<FBRequestPanel>& type);
  LoadingPanel* loadingPanel_ = nullptr;
  engine::Object* loginButton_ = nullptr;
  engine::Label* requestText_ = nullptr;
  engine::LocalText requestWithRewardDesc_, requestWithoutRewardDesc_;
};
void describe(engine::Type<FBRequestPanel>& type);

}  // namespace KTV
