#pragma once

#include <memory>
#include <vector>

#include "GCore/economy/BaseOffer.h"
#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "engine/render/text/TextLayout.h"
#include "ui/framework/ScreenData.h"

namespace engine {
class Picture;
}

namespace KTV {

class TryLevelToCardLinker;
class UIAssetLoaderBase;
class UITryTrooperGunData;
class UIXpCacheData;
class UserInfo;

// What one kind of offer says up close.
struct OfferToContentData {
  UIOfferType offerType = UIOfferType::NONE;
  engine::LocalText titleStr;  // takes the amount of a currency
  engine::Color titleColor = engine::TextPaint().color;
  engine::LocalText descStr;
  engine::Color descColor = engine::TextPaint().color;
  engine::Picture* closeButtonSprite = nullptr;
  engine::Button* offerBuyButton = nullptr;
  engine::Color backgroundColor{1, 1, 1, 1};
};

// An offer of the home screen up close: what it gives, for how long, and one price in crystals or money. A hero can be
// tried out first.
class UIHomeOfferLargePanel : public engine::Component {
 public:
  virtual void Initalize(UIOfferType offerType, std::shared_ptr<kvlib::BaseOffer> baseOffer);
  void InitalizeWithTryOffer();  // the one whose hero was tried out
  virtual void OnScreenExit();
  void OnPurchaseClick();  // for crystals
  void OnRealMoneyButtonClick();
  void OnTryButtonPressed();
  void OnCloseButtonClick();

 protected:
  friend void describe(engine::Type<UIHomeOfferLargePanel>& type);
  engine::Only<UIInstanceMain> uiInstance_;
  engine::Only<UIXpCacheData> xpCacheData_;
  engine::Label *titleText_ = nullptr, *descText_ = nullptr;

 private:
  void InitBaseLayout();
  void LoadPicture();
  void RealMoneyButtonSetup();
  void CrystalsButtonSetup();
  engine::Routine CountDown();
  void SetButtonsEnabled(bool enabled);
  void ShowMoneyWaits(bool waits);
  void OnPurchaseConfirmedClick(bool confirmed);
  void OnFinalPurchaseSuccess(bool success);
  void CloseWithWord(const char* term, bool isError);
  bool IsShown() const;
  Level* TryLevel() const;  // none: the offer has no hero, or there is no level for him

  engine::Only<OpenOfferScreenBroker> offerScreenBroker_;
  engine::Only<UITryTrooperGunData> tryTrooperGunData_;
  engine::Only<UIInstancePlayerStatus> uiInstancePlayerStats_;
  engine::Only<SceneTransitionController> sceneTransitionController_;
  engine::Only<TryLevelToCardLinker> tryLevelToCardLinker_;
  engine::Only<UserInfo> userInfo_;
  std::vector<OfferToContentData> offerTextData_;
  engine::Label *timerText_ = nullptr, *discountText_ = nullptr, *crystalsPriceText_ = nullptr,
                *realMoneyPriceText_ = nullptr;
  engine::LocalText discountStr_, tierString_;
  engine::Image *backgroundImage_ = nullptr, *closeButtonImage_ = nullptr;
  engine::Object *discountObj_ = nullptr, *tryButton_ = nullptr;
  engine::CanvasGroup* buttonsCanvasGroup_ = nullptr;
  engine::Button *crystalsButton_ = nullptr, *realMoneyButton_ = nullptr, *closeButton_ = nullptr;
  LoadingPanel* loadingPanel_ = nullptr;
  UIAssetLoaderBase* uiAssetLoaderBase_ = nullptr;  // none: the panel has its picture

  UIOfferType offerType_ = UIOfferType::NONE;
  std::shared_ptr<kvlib::BaseOffer> offer_;
  std::shared_ptr<kvlib::QuickPurchase> qp_;
  engine::RoutineHandle countdown_;
};
void describe(engine::Type<UIHomeOfferLargePanel>& type);

}  // namespace KTV
