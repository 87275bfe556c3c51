#pragma once

#include "engine/core/Only.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class UIAssetLoaderBase;
class UIBaseActionsContainer;
class UIBaseContainer;
class UserInfo;

// The player's base: what stands, what it does when he defends it, and what the next level costs. Opened with a
// UIHomeBaseScreenData, or nothing.
class UIBaseDetailsPopupScreen : public UIBaseMainScreen {
 public:
  void OnPurchaseClick();
  void OnPurchaseConfirmedClick(bool confirm);
  void OnFinalPurchaseSuccess(bool success);

  void OnEnter(const std::any& data) override;
  void OnFocusGained() override;
  void PerformBack() override { CloseSelf(); }

 protected:
  void OnEnterAnimationCompleted() override;
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIBaseDetailsPopupScreen>& type);
  void ShowLevel();
  void AnimateUpgrade();
  engine::Routine ShowWhatWasBought();
  engine::Only<UserInfo> userInfo_;
  UIBaseActionsContainer* baseActionsContainer_ = nullptr;
  UIAssetLoaderBase* assetLoaderBase_ = nullptr;
  base::Ref<UIBaseContainer> baseContainer_;  // none until its picture has come
  bool afterPurchase_ = false;                // the new level was bought elsewhere, and is built before his eyes
};

}  // namespace KTV
