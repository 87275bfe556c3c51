#include "ui/framework/widgets/UIScrollViewTabsPanel.h"

#include <cmath>
#include <limits>

#include "engine/core/Type.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "game/framework/TimeController.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIBaseMainScreen.h"
#include "ui/framework/widgets/ScrollView.h"

namespace KTV {

// --- one tab ---

void describe(engine::Type<UIScrollViewTabButton>& type) {
  using T = UIScrollViewTabButton;
  type.field("tweenButton", &T::tweenButton_).fromOwnObject().required();
  type.field("backgroundImage", &T::backgroundImage_).fromOwnObject().required();
  type.field("notificationIndicator", &T::notificationIndicator_).required();
}
static engine::Registered<UIScrollViewTabButton> buttonRegistered;

void UIScrollViewTabButton::onStart() { SetNotificationIndicatorActive(false); }
void UIScrollViewTabButton::onDisable() { ReleaseImageTween(); }
void UIScrollViewTabButton::ReleaseImageTween() { imageTween_.kill(); }

void UIScrollViewTabButton::SetNotificationIndicatorActive(bool active) {
  notificationIndicator_->object().setActive(active);
}

void UIScrollViewTabButton::SetSelected(bool selected) {
  ReleaseImageTween();
  imageTween_ = engine::tweenAlpha(*backgroundImage_, selected ? 1 : 0, SELECTED_FADE_TIME)
                    .unscaled(TimeController::DevIgnoreUITimeScale);
}

// --- the row ---

constexpr float SAME_POSITION = 0.005f;  // of the list's whole way

void describe(engine::Type<UIScrollViewTabConfig>& type) {
  type.field("btnTab", &UIScrollViewTabConfig::btnTab);
  type.field("panelInScrollView", &UIScrollViewTabConfig::panelInScrollView);
}

void describe(engine::Type<UIScrollViewTabsPanel>& type) {
  using T = UIScrollViewTabsPanel;
  type.field("linkedScrollView", &T::linkedScrollView_).required();
  type.field("tabsConfig", &T::tabsConfig_).required();
  type.field("screen", &T::screen_).fromParents();
}
static engine::Registered<UIScrollViewTabsPanel> registered;

void UIScrollViewTabsPanel::onEnable() {
  linkedScrollView_->changed().add(base::method<&UIScrollViewTabsPanel::OnScrollValueChanged>(this));
}

void UIScrollViewTabsPanel::onDisable() {
  linkedScrollView_->changed().remove(base::method<&UIScrollViewTabsPanel::OnScrollValueChanged>(this));
  for (const UIScrollViewTabConfig& tab : tabsConfig_) tab.btnTab->TweenButton()->clicked().clear();
}

// Where each section begins and when its tab lights up, in parts of the way that the content can scroll.
void UIScrollViewTabsPanel::Refresh() {
  const float content = linkedScrollView_->content()->width();
  const float view = linkedScrollView_->viewport().width();
  const float spacing = linkedScrollView_->ContentLayoutGroup()->spacing();
  float way = std::max(content - view, 0.0f);
  if (way == 0) way = std::numeric_limits<float>::max();
  const float half = view / 2;
  const engine::Edges& covered = linkedScrollView_->content()->covered();
  const float clear = view - covered.low.x - covered.high.x;  // of a notch
  const auto clamp01 = [](float value) { return std::clamp(value, 0.0f, 1.0f); };

  UIScrollViewTabConfig* previous = nullptr;
  for (UIScrollViewTabConfig& tab : tabsConfig_) {
    const float width = tab.panelInScrollView->width();
    const float centre = tab.panelInScrollView->anchoredPosition().x;
    const float left = centre - width / 2;
    const float widthBefore = previous ? previous->panelInScrollView->width() : 0;
    const float start = clear > width ? centre - clear / 2 : left - spacing;
    tab.PinpointSectionPosition = clamp01((start - covered.low.x) / way);

    float highlight = clamp01(widthBefore / way);
    if (left > half) {
      highlight = (left - half) / way;
      if (highlight > 1 || centre + half > content) highlight = (centre - view) / way;
    }
    if (previous) {
      float& pinpointBefore = previous->PinpointSectionPosition;
      const float highlightBefore = previous->HighlightSectionWhenScrollingPosition;
      if (highlight <= highlightBefore) {
        highlight = widthBefore / way + std::min(highlightBefore, pinpointBefore);
        if (highlight > 1) highlight = clamp01(1 / static_cast<float>(tabsConfig_.size()) + highlightBefore);
      }
      if (highlight <= pinpointBefore) pinpointBefore = highlightBefore;
    }
    tab.HighlightSectionWhenScrollingPosition = highlight;
    previous = &tab;
  }
  for (UIScrollViewTabConfig& tab : tabsConfig_) {
    if (tab.panelInScrollView->object().isActive()) {
      tab.HighlightSectionWhenScrollingPosition += UIScrollViewTabConfig::TAB_ROUNDING_OFFSET;
    }
  }
  isLinked_ = true;
}

void UIScrollViewTabsPanel::Initialize(int tabToFocusIndex) {
  for (size_t i = 0; i < tabsConfig_.size(); ++i) {
    base::Event<>& clicked = tabsConfig_[i].btnTab->TweenButton()->clicked();
    clicked.clear();
    clicked.add([this, i] { OnTabClick(static_cast<int>(i)); });
  }
  linkedScrollView_->setHorizontalNormalizedPosition(0);
  ScrollToSectionWithIndex(tabToFocusIndex);
  OnScrollValueChanged(linkedScrollView_->normalizedPosition());  // which may be where it stood before
}

void UIScrollViewTabsPanel::ScrollToSectionWithIndex(int tabToFocusIndex) {
  isManualSwitch_ = false;  // the way to a tapped tab ends here, without a word
  tappedPosition_.reset();
  const float position = tabsConfig_.at(static_cast<size_t>(tabToFocusIndex)).PinpointSectionPosition;
  linkedScrollView_->ScrollToNormalizedPosition(position, 0, engine::Ease::InOutSine, {});
}

void UIScrollViewTabsPanel::ResetScrollPosition(bool animate) {
  if (animate) {
    ScrollToSectionWithIndex(0);
  } else {
    linkedScrollView_->setHorizontalNormalizedPosition(0);
  }
}

void UIScrollViewTabsPanel::OnTabClick(int index) {
  const UIScrollViewTabConfig& tab = tabsConfig_[static_cast<size_t>(index)];
  isManualSwitch_ = true;
  tappedPosition_ = tab.PinpointSectionPosition;
  Select(tab.btnTab);
  linkedScrollView_->ScrollToNormalizedPosition(tab.PinpointSectionPosition, ScrollView::SPEED_SCROLL_TIME_BASED,
                                                engine::Ease::OutQuad, [this] { isManualSwitch_ = false; });
  if (screen_) screen_->OnTabSelected(index);
}

void UIScrollViewTabsPanel::Select(UIScrollViewTabButton* button) {
  if (btnSelected_) btnSelected_->SetSelected(false);
  btnSelected_ = button;
  btnSelected_->SetSelected(true);
}

void UIScrollViewTabsPanel::OnScrollValueChanged(engine::Vec2 normalizedValue) {
  if (linkedScrollView_->IsDragging()) isManualSwitch_ = false;  // a finger has ended the way to the tapped tab
  if (isManualSwitch_ || !isLinked_) return;
  // Where it has led to, more than one section may be in view: the tapped tab stays lit until the list moves on.
  if (tappedPosition_ && std::abs(normalizedValue.x - *tappedPosition_) < SAME_POSITION) return;
  tappedPosition_.reset();
  int index = 0;
  UIScrollViewTabButton* seen = GetSelectedButton(normalizedValue.x, index);
  if (seen == btnSelected_) return;
  if (screen_) screen_->OnTabSelected(index);
  Select(seen);
}

UIScrollViewTabButton* UIScrollViewTabsPanel::GetSelectedButton(float normalizedPositionX, int& btnIX) const {
  for (btnIX = static_cast<int>(tabsConfig_.size()) - 1; btnIX > 0; --btnIX) {
    const UIScrollViewTabConfig& tab = tabsConfig_[static_cast<size_t>(btnIX)];
    const bool isReached = tab.HighlightSectionWhenScrollingPosition <= normalizedPositionX;
    if (isReached && tab.btnTab->object().isActive()) return tab.btnTab;
  }
  return tabsConfig_.front().btnTab;
}

}  // namespace KTV
