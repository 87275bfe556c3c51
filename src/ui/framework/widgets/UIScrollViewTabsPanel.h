#pragma once

#include <optional>
#include <vector>

#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace KTV {

// One tab, with a highlight and a dot for news.
class UIScrollViewTabButton : public engine::Component {
 public:
  static constexpr float SELECTED_FADE_TIME = 0.1f;

  void SetSelected(bool selected);
  void SetNotificationIndicatorActive(bool active);
  void ReleaseImageTween();
  KTV::TweenButton* TweenButton() const { return tweenButton_; }

  void onStart() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<UIScrollViewTabButton>& type);
  KTV::TweenButton* tweenButton_ = nullptr;
  engine::Image *backgroundImage_ = nullptr, *notificationIndicator_ = nullptr;
  engine::Tween imageTween_;
};

// A tab and the section that it shows.
struct UIScrollViewTabConfig {
  static constexpr float TAB_ROUNDING_OFFSET = -0.01f;
  UIScrollViewTabButton* btnTab = nullptr;
  engine::UiRect* panelInScrollView = nullptr;
  float PinpointSectionPosition = -1;                // the scroll position that shows the section
  float HighlightSectionWhenScrollingPosition = -1;  // from which on its tab is the lit one
};
void describe(engine::Type<UIScrollViewTabConfig>& type);

// Leads with a row of tabs through the sections of a long list, and lights the tab of the section that is seen.
class UIScrollViewTabsPanel : public engine::Component {
 public:
  void Refresh();  // after the layout of the list changed
  void Initialize(int tabToFocusIndex);
  void ScrollToSectionWithIndex(int tabToFocusIndex);
  void ResetScrollPosition(bool animate);
  bool IsLinked() const { return isLinked_; }
  ScrollView* LinkedScrollView() const { return linkedScrollView_; }
  UIScrollViewTabButton* GetSelectedButton(float normalizedPositionX, int& btnIX) const;
  const std::vector<UIScrollViewTabConfig>& Tabs() const { return tabsConfig_; }

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<UIScrollViewTabsPanel>& type);
  void OnScrollValueChanged(engine::Vec2 normalizedValue);
  void OnTabClick(int index);
  void Select(UIScrollViewTabButton* button);

  bool isManualSwitch_ = false;
  std::optional<float> tappedPosition_;  // where the list stands since a tab was tapped
  ScrollView* linkedScrollView_ = nullptr;
  std::vector<UIScrollViewTabConfig> tabsConfig_;
  UIBaseMainScreen* screen_ = nullptr;  // may be none
  bool isLinked_ = false;
  UIScrollViewTabButton* btnSelected_ = nullptr;
};

}  // namespace KTV
