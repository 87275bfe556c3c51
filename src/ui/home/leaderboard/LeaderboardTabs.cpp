#include "ui/home/leaderboard/LeaderboardTabs.h"

#include "engine/core/Object.h"
#include "engine/core/Type.h"
#include "ui/home/leaderboard/UILeaderboardPopupScreen.h"

namespace KTV {

void describe(engine::Type<LeaderboardTabs>& type) {
  using T = LeaderboardTabs;
  type.field("leaderboardPopupScreen", &T::leaderboardPopupScreen_).fromParents().required();
  type.field("friendsActive", &T::friendsActive_).required();
  type.field("allActive", &T::allActive_).required();
  type.method("OnFriendTabClick", &T::OnFriendTabClick);
  type.method("OnAllTabClick", &T::OnAllTabClick);
}
static engine::Registered<LeaderboardTabs> registered;

void LeaderboardTabs::Select(LeaderboardTab tab) {
  if (tab == selectedTab_ || !leaderboardPopupScreen_->IsInteractable()) return;
  selectedTab_ = tab;
  friendsActive_->setActive(tab == LeaderboardTab::Friends);
  allActive_->setActive(tab == LeaderboardTab::All);
  leaderboardPopupScreen_->OnLeaderboardTabChange(tab);
}

void describe(engine::Type<LeaderboardPeriodTabs>& type) {
  using T = LeaderboardPeriodTabs;
  type.field("leaderboardPopupScreen", &T::leaderboardPopupScreen_).fromParents().required();
  type.field("currentActive", &T::currentActive_).required();
  type.field("prevActive", &T::prevActive_).required();
  type.method("OnCurrentTabClick", &T::OnCurrentTabClick);
  type.method("OnPrevTabClick", &T::OnPrevTabClick);
}
static engine::Registered<LeaderboardPeriodTabs> registeredPeriod;

void LeaderboardPeriodTabs::Show(LeaderboardPeriodTab tab) {
  selectedTab_ = tab;
  currentActive_->setActive(tab == LeaderboardPeriodTab::Current);
  prevActive_->setActive(tab == LeaderboardPeriodTab::Prev);
}

void LeaderboardPeriodTabs::Select(LeaderboardPeriodTab tab) {
  if (tab == selectedTab_ || !leaderboardPopupScreen_->IsInteractable()) return;
  Show(tab);
  leaderboardPopupScreen_->OnLeaderboardPeriodTabChange(tab);
}

}  // namespace KTV
