/*
 * Declares the panels that stand below a card's details, each a component whose pointers start as
 * null and are filled through its describe() function. A panel must therefore be set up by the
 * engine before it is given a card. The advert and purchase panels also keep the card and a
 * callback between calls, so they are given a card before their buttons are used.
 */
#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

class CardAdGroupTestHelper;
class TryLevelToCardLinker;

// The price of an upgrade, or that more copies are needed.
class UICardDetailUpgradeBtnPanel : public engine::Component {
 public:
  void Initalize(kvlib::ICard& card);

 private:
  friend void describe(engine::Type<UICardDetailUpgradeBtnPanel>& type);
  // A format text that takes the gold cost.
  engine::LocalText upgradeGoldStr_;
  engine::Label* upgradeGoldText_ = nullptr;
  engine::Object* goldRequiredContainerRT_ = nullptr;
  engine::Label* notEnoughCardsForUpgradeTxt_ = nullptr;
};

// Upgrades for an advert.
class UICardDetailAdUpgradeBtnPanel : public engine::Component {
 public:
  using Watched = std::function<void(bool status)>;
  void Initalize(kvlib::ICard& card, Watched onAdWatchedCB);
  void OnAdButtonClick();
  void WatchADCancel();

 private:
  friend void describe(engine::Type<UICardDetailAdUpgradeBtnPanel>& type);
  engine::Only<CardAdGroupTestHelper> adGroupTestHelper_;
  LoadingPanel* loadingPanel_ = nullptr;
  TweenButton *adButton_ = nullptr, *normalUpgradeButton_ = nullptr;
  // Not owned. It is also compared when an advert ends, to tell whether the same card is still
  // shown.
  kvlib::ICard* card_ = nullptr;
  Watched onAdWatchedCB_;
  // Held from the click until the wait ends, and used as the guard against a second click.
  engine::Tween watchADTween_;
};

// Takes a weapon or gear along, or says that it comes along.
class UICardDetailEquipPanel : public engine::Component {
 public:
  void PopulateWithData(kvlib::ICard& card);
  void onCreate() override;

 private:
  friend void describe(engine::Type<UICardDetailEquipPanel>& type);
  engine::Object *equipButtonCont_ = nullptr, *equipedRT_ = nullptr;
};

// For cards that are sold; none is for now.
class UICardDetailPurchasePanel : public engine::Component {
 public:
  void Initalize(kvlib::ICard& card, std::function<void(bool success)> onPurchaseCB, bool canTry);
  void OnPurchaseClick();
  void OnTryButtonClick();

 private:
  friend void describe(engine::Type<UICardDetailPurchasePanel>& type);
  // Listens only from a try click until the inventory has closed.
  void OnInventoryClosed(ScreenBase* screen);
  engine::Only<CardTileInfo> cardTileInfo_;
  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Only<UIInstancePlayerStatus> uiInstancePlayerStats_;
  engine::Only<SceneTransitionController> sceneTransitionController_;
  engine::Only<TryLevelToCardLinker> tryLevelToCardLinker_;
  engine::Object* tryButtonContainer_ = nullptr;
  engine::Label* tryText_ = nullptr;
  engine::LocalText tryString_;
  // Not owned, and read again after the try delay, so the card must live until then.
  kvlib::ICard* card_ = nullptr;
  std::function<void(bool)> onPurchaseCB_;
};

}  // namespace KTV
