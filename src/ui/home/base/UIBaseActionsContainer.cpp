#include "ui/home/base/UIBaseActionsContainer.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/UIDefenceData.h"

namespace KTV {

constexpr float CHANGE_DURATION = 0.2f, CHANGE_DISTANCE = 90;

void describe(engine::Type<BaseLevelToDesc>& type) {
  type.field("level", &BaseLevelToDesc::level);
  type.field("desc", &BaseLevelToDesc::desc);
}

void describe(engine::Type<UIBaseActionsContainer>& type) {
  using T = UIBaseActionsContainer;
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("levelToDesc", &T::levelToDesc_);
  type.field("levelText", &T::levelText_).required();
  type.field("descText", &T::descText_).required();
  type.field("priceText", &T::priceText_).required();
  type.field("dmgText", &T::dmgText_).required();
  type.field("levelStr", &T::levelStr_);
  type.field("priceStr", &T::priceStr_);
  type.field("priceBtn", &T::priceBtn_).required();
  type.field("purchaseCanvasGroup", &T::purchaseCanvasGroup_).required();
  type.field("loadingPanel", &T::loadingPanel_).fromChildren().required();
  type.field("steps", &T::steps_);
  type.field("builtColor", &T::builtColor_);
  type.field("openColor", &T::openColor_);
}
static engine::Registered<UIBaseActionsContainer> registered;

void UIBaseActionsContainer::InitalizeWithLevel(int level, int price) {
  for (const BaseLevelToDesc& each : levelToDesc_) {
    if (each.level == level) descText_->setText(each.desc);
  }
  levelText_->setText(levelStr_.format(level));
  priceText_->setText(priceStr_.format(price));
  priceBtn_->object().setActive(price != 0);
  const int damage = defenceData_->GetCurrentDefenceDMG(level), gain = defenceData_->GetNextCurrentDefenceDMG(level);
  dmgText_->setText(gain <= 0 ? engine::format("{0:N0}", damage)
                              : engine::format("{0:N0} <color=#F277DA>+{1:N0}</color>", damage, gain));
  for (size_t i = 0; i < steps_.size(); ++i) {
    steps_[i]->setColor(static_cast<int>(i) < level ? builtColor_ : openColor_);
  }
}

void UIBaseActionsContainer::SetBuying(bool isBuying) {
  if (std::exchange(isBuying_, isBuying) == isBuying) return;
  priceBtn_->setInteractable(!isBuying);
  purchaseCanvasGroup_->setAlpha(isBuying ? 0 : 1);
  if (isBuying) {
    loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_PURPLE);
  } else {
    loadingPanel_->StopLoading();
  }
}

void UIBaseActionsContainer::SetY(float y) { uiRect_->setAnchoredPosition({uiRect_->anchoredPosition().x, y}); }

// Out at the top with the old level, in from below with the new one.
void UIBaseActionsContainer::AnimateChange(Action changeCB, Action completeCB) {
  CancelAnimateChange();
  initYPos_ = uiRect_->anchoredPosition().y;
  const auto moveTo = [this](float y) {
    return engine::tween<float>(
        *uiRect_, [this] { return uiRect_->anchoredPosition().y; }, [this](float now) { SetY(now); }, y,
        CHANGE_DURATION);
  };
  sequence_ = engine::sequence();
  sequence_.insert(0, engine::tweenAlpha(*canvasGroup_, 0, CHANGE_DURATION));
  sequence_.insert(0, moveTo(initYPos_ + CHANGE_DISTANCE));
  sequence_.callAt(CHANGE_DURATION, [this, changeCB = std::move(changeCB)] {
    SetY(initYPos_ - CHANGE_DISTANCE);
    if (changeCB) changeCB();
  });
  sequence_.insert(CHANGE_DURATION + 0.01f, engine::tweenAlpha(*canvasGroup_, 1, CHANGE_DURATION));
  sequence_.insert(CHANGE_DURATION + 0.01f, moveTo(initYPos_));
  sequence_.onComplete([completeCB = std::move(completeCB)] {
    if (completeCB) completeCB();
  });
  sequence_.unscaled(TimeController::DevIgnoreUITimeScale).owner(*this);
}

void UIBaseActionsContainer::CancelAnimateChange() {
  if (!sequence_.running()) return;
  sequence_.kill();
  SetY(initYPos_);
  canvasGroup_->setAlpha(1);
}

}  // namespace KTV
