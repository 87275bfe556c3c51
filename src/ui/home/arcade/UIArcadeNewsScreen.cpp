/*
 * Announces a newly opened arena or new challenges and takes the player to the arcade map. Showing
 * the news already marks it as seen, while news_ keeps the flags so that OnGo can still hand them
 * to the map.
 */
#include "ui/home/arcade/UIArcadeNewsScreen.h"

#include "engine/ui/Label.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/arcade/UIArcadeMapScreen.h"

namespace KTV {

void describe(engine::Type<UIArcadeNewsScreen>& type) {
  using T = UIArcadeNewsScreen;
  type.base<UIBaseMainScreen>();
  type.field("title", &T::title_).required();
  type.field("story", &T::story_).required();
  type.field("arena", &T::arena_).required();
  type.field("challenges", &T::challenges_).required();
  type.field("arenaTitle", &T::arenaTitle_);
  type.field("arenaStory", &T::arenaStory_);
  type.field("challengesTitle", &T::challengesTitle_);
  type.field("challengesStory", &T::challengesStory_);
  type.method("OnGo", &T::OnGo);
}
static engine::Registered<UIArcadeNewsScreen> registered;

bool UIArcadeNewsScreen::HasNews() {
  const UIArcadeMapScreenData news = UIArcadeMapScreen::News();
  // New events alone don't open this screen, though News reports them too.
  return news.isFirstTimeArena || news.isFirstTimeChallenge;
}

void UIArcadeNewsScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  news_ = NeededData<UIArcadeMapScreenData>(data);
  const bool isArena = news_.isFirstTimeArena;  // the later one: whoever has both new knows enough with it
  title_->setText(isArena ? arenaTitle_ : challengesTitle_);
  story_->setText(isArena ? arenaStory_ : challengesStory_);
  arena_->setActive(isArena);
  challenges_->setActive(!isArena);
  // Marks whatever the record holds: with arena and challenges both new, just the arena is shown
  // but both count as seen. HasNews must therefore be asked before the screen opens.
  UIArcadeMapScreen::MarkSeen(news_);  // also for who stays at home
}

void UIArcadeNewsScreen::OnGo() {
  // Stops a second press while the screen is already closing.
  if (!IsInteractable()) return;
  CloseSelf();
  Manager()->ToggleScreen(uiInstance_->Screens().Get<UIHomeScreen>(), uiInstance_->Screens().Get<UIArcadeMapScreen>(),
                          news_, true);
}

}  // namespace KTV
