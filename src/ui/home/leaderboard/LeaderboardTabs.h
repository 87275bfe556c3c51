#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

enum class LeaderboardTab { All = 0, Friends = 1 };
enum class LeaderboardPeriodTab { Current = 0, Prev = 1 };

// Against everybody or against friends. The choice holds from visit to visit.
class LeaderboardTabs : public engine::Component {
 public:
  void OnFriendTabClick() { Select(LeaderboardTab::Friends); }
  void OnAllTabClick() { Select(LeaderboardTab::All); }
  LeaderboardTab SelectedTab() const { return selectedTab_; }

 private:
  friend void describe(engine::Type<LeaderboardTabs>& type);
  void Select(LeaderboardTab tab);

  UILeaderboardPopupScreen* leaderboardPopupScreen_ = nullptr;
  engine::Object *friendsActive_ = nullptr, *allActive_ = nullptr;  // what shows on the open one
  LeaderboardTab selectedTab_ = LeaderboardTab::All;
};

// This mission or the last one.
class LeaderboardPeriodTabs : public engine::Component {
 public:
  void OnScreenEnter() { Show(LeaderboardPeriodTab::Current); }
  void OnCurrentTabClick() { Select(LeaderboardPeriodTab::Current); }
  void OnPrevTabClick() { Select(LeaderboardPeriodTab::Prev); }
  LeaderboardPeriodTab SelectedTab() const { return selectedTab_; }

 private:
  friend void describe(engine::Type<LeaderboardPeriodTabs>& type);
  void Show(LeaderboardPeriodTab tab);
  void Select(LeaderboardPeriodTab tab);

  UILeaderboardPopupScreen* leaderboardPopupScreen_ = nullptr;
  engine::Object *currentActive_ = nullptr, *prevActive_ = nullptr;
  LeaderboardPeriodTab selectedTab_ = LeaderboardPeriodTab::Current;
};

}  // namespace KTV
