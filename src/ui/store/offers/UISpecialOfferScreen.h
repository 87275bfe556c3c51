#pragma once

#include "engine/core/Only.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class UIAssetLoaderBase;
class UIHomeOfferLargePanel;
enum class UIOfferType;

// One offer, as large as the screen: of the home screen, or what waits for those who signed up early, who must take it.
// Opened with a UIOfferScreenData.
class UISpecialOfferScreen : public UIBaseMainScreen {
 public:
  void DoClose();  // as soon as the offer has flown into its place
  void DisableButtonInput();
  void EnableButtonInput();
  void StopLoading() { UpdateInteractableState(true, true); }

  void OnEnter(const std::any& data) override;
  void PerformBack() override;

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UISpecialOfferScreen>& type);
  engine::Routine CloseOnceLanded();
  void ShowPreregOffer(std::shared_ptr<kvlib::MetaProduct> product);
  UIHomeOfferLargePanel* TemplateFor(UIOfferType offerType) const;  // none for NONE

  engine::Only<OpenOfferScreenBroker> openOfferScreenBroker_;
  engine::UiRect* offersContainer_ = nullptr;
  UIAssetLoaderBase* uIAssetLoaderBase_ = nullptr;
  UIHomeOfferLargePanel *generalOfferPanel_ = nullptr, *trooperGunOfferPanel_ = nullptr, *cardOfferPanel_ = nullptr;
  std::string offerSound_;

  UIHomeOfferLargePanel* homeOfferLargePanel_ = nullptr;
  bool mustBeClaimed_ = false;
  engine::RoutineHandle closing_;
};

}  // namespace KTV
