/*
 * Declares a purchase result screen that hangs on the enter and exit hooks of the base screen and
 * takes taps through OnTap. Widgets, texts and sound names come first among the fields. The state
 * of a single showing follows them: the opening data, the result on show, the chest object and the
 * step counter.
 */
#pragma once

#include <optional>

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class AudioController;
class SpecialOfferResultHelper;
class StoreVisualData;
class UIPurchaseSuccessContainer;
class UIUpgradeWeaponSuccessContainer;

// What was bought, in the older manner: an offer's things one by one, anything else at once. Opened with a
// UIPurchaseSuccessScreenData; the screen of all rewards does its work today.
class UIInAppPurchaseSuccessScreen : public UIBaseMainScreen {
 public:
  static constexpr int DAILY_PARTICLE_COUNT = 3;
  void OnTap();
  // The KTV:: is needed because this method has the same name as the class it returns. Inside the
  // class the bare name means the method, so the type must be qualified here and at the field
  // below.
  KTV::SpecialOfferResultHelper* SpecialOfferResultHelper() const { return specialOfferResultHelper_; }

  void OnEnter(const std::any& data) override;
  void OnExit() override;
  // Empty on purpose of behaviour: a back request neither closes the screen nor skips a step.
  void PerformBack() override {}

 protected:
  void OnEnterAnimationCompleted() override;
  void OnExitAnimationCompleted() override;

 private:
  // A friend, so that it can form pointers to the private members.
  friend void describe(engine::Type<UIInAppPurchaseSuccessScreen>& type);
  using Result = std::shared_ptr<kvlib::ProductPurchaseResult>;
  void ShowThings();
  void ShowProduct();
  void DropChest();
  void RunStage();
  void StageNextThing();
  void StageProduct();
  void OpenChest();
  void PlayCurrency(const std::string& sound, int pieces);
  Action Unlock();

  engine::Only<StoreVisualData> storeVisualData_;
  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::Only<AudioController> sounds_;
  UIPurchaseSuccessContainer* purchaseSuccessContainer_ = nullptr;
  KTV::SpecialOfferResultHelper* specialOfferResultHelper_ = nullptr;
  UIUpgradeWeaponSuccessContainer* upgradeWeaponSuccessContainer_ = nullptr;
  engine::Label *inAppProductText_ = nullptr, *titleText_ = nullptr;
  engine::LocalText purchaseSuccessString_, dailyGoldString_, claimedString_;
  engine::UiRect* chestPlaceholder_ = nullptr;
  engine::ParticleSystem* chestDropPS_ = nullptr;
  std::string successfulBuySound_, successfulBuyCrystalsSound_, successfulBuyChestSound_, happySoundGeneric_,
      happySoundChest_, receiveGoldSound_, receiveCrystalsSound_;
  float happySoundDelay_ = 1;

  // Empty until a value is assigned, so test it before reading through it.
  std::optional<UIPurchaseSuccessScreenData> screenData_;
  Result productPurchaseResult_;  // the one on show
  engine::LifeRef<UIChestObject> uiChestObject_;
  int currentStep_ = 0;
  bool isScreenInteractable_ = true;
  bool isLevelUpPack_ = false, hasThings_ = false;
};

}  // namespace KTV
