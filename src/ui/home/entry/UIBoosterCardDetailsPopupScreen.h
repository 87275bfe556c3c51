#pragma once

#include "GCore/core/ICard.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class BoosterDataTile;
class UICardSpawner;

// What a booster or vehicle does, by the id of its card.
struct BoosterToDesc {
  std::string boosterId;
  engine::LocalText desc;
};

// A booster or vehicle up close, and more of it: for tokens, or for an advert. Opened with its kvlib::ICard*.
class UIBoosterCardDetailsPopupScreen : public UIBaseMainScreen {
 public:
  void BuyBooster() { Buy(&kvlib::ICard::boosterBuyActivation); }
  void BuyFiveBoosters() { Buy(&kvlib::ICard::boosterBuyMultipleActivations); }
  void OnBoosterAdWatch();
  void EquipBooster(Action equipComplete = {});
  void PlayEquipBoosterSound() const;
  void PlayUnequipBoosterSound() const;
  void UpdateBoosterData();

  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void OnExit() override;
  void PerformBack() override { CloseSelf(); }

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIBoosterCardDetailsPopupScreen>& type);
  using Offer = std::shared_ptr<kvlib::QuickPurchase> (kvlib::ICard::*)(kvlib::PurchaseSource source);
  void Buy(Offer offer);
  void BoosterPurchaseSuccess();
  void Activate();  // at most one vehicle at a time
  void UpdateAdContainer();
  kvlib::PurchaseSource GetPurchaseSource() const;

  engine::Only<UICardSpawner> uICardSpawner_;
  engine::Only<CardTileInfo> cardTileInfo_;
  engine::UiRect* tilePlaceholder_ = nullptr;
  engine::Label *tmpBoosterName_ = nullptr, *tmpBoosterDesc_ = nullptr;
  engine::Object* buyContainer_ = nullptr;
  engine::Label *buyText_ = nullptr, *buyFiveText_ = nullptr;
  engine::LocalText buyForGoldLocalizedString_;
  std::string equipBoosterSound_, unequipBoosterSound_, buyBoosterSound_;
  engine::ParticleSystem* buyBoosterParticleSystem_ = nullptr;
  engine::Object* adsContainer_ = nullptr;
  LoadingPanel *loadingPanel_ = nullptr, *totalLoadingPanel_ = nullptr;
  engine::CanvasGroup* itemsCanvasGroup_ = nullptr;
  std::vector<BoosterToDesc> descriptions_;
  engine::Label *onePeaceText_ = nullptr, *fivePeaceText_ = nullptr, *levelTxt_ = nullptr;
  engine::LocalText onePeaceString_, fivePeaceString_, levelStr_;

  kvlib::ICard* card_ = nullptr;
  BoosterDataTile* dataTile_ = nullptr;
  engine::Tween adWatchTween_;
  int request_ = 0;  // an answer that comes after the next visit began is nobody's
};

}  // namespace KTV
