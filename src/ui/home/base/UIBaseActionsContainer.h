#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

class UIDefenceData;

struct BaseLevelToDesc {
  int level = 0;
  engine::LocalText desc;
};

// What is said about the base at its level, and the button for the next one.
class UIBaseActionsContainer : public engine::Component {
 public:
  void InitalizeWithLevel(int level, int price);  // 0: there is no next one
  void AnimateChange(Action changeCB, Action completeCB);
  void CancelAnimateChange();
  void SetBuying(bool isBuying);  // a spinner instead of the button
  TweenButton* PurchaseButton() const { return priceBtn_; }

 private:
  friend void describe(engine::Type<UIBaseActionsContainer>& type);
  void SetY(float y);
  engine::UiRect* uiRect_ = nullptr;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  std::vector<BaseLevelToDesc> levelToDesc_;
  engine::Label *levelText_ = nullptr, *descText_ = nullptr, *priceText_ = nullptr, *dmgText_ = nullptr;
  engine::LocalText levelStr_, priceStr_;
  TweenButton* priceBtn_ = nullptr;
  engine::CanvasGroup* purchaseCanvasGroup_ = nullptr;
  LoadingPanel* loadingPanel_ = nullptr;
  engine::Only<UIDefenceData> defenceData_;
  std::vector<engine::Image*> steps_;  // one for each level
  engine::Color builtColor_, openColor_;
  engine::Sequence sequence_;
  float initYPos_ = 0;
  bool isBuying_ = false;
};

}  // namespace KTV
