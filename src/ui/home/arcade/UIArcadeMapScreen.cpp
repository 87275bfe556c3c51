/*
 * Opens the arcade map, tells it what is new and carries out a deep link. The optional record
 * given to OnEnter waits in sd_ until the map is loaded; only then can the map be set up, sent to
 * an island and the news marked as seen.
 */
#include "ui/home/arcade/UIArcadeMapScreen.h"

#include "GCore/core/GCore.h"
#include "GCore/core/LevelBinder.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/map/Map.h"

namespace KTV {

void describe(engine::Type<UIArcadeMapScreen>& type) { type.base<UIMapScreen>(); }
static engine::Registered<UIArcadeMapScreen> registered;

UIArcadeMapScreenData UIArcadeMapScreen::News() {
  kvlib::GCore& core = kvlib::GCore::get();
  bool isFirstChallenge = false;
  // Only the flag it fills counts as news; the returned value isn't used, so further challenge
  // levels alone raise nothing here.
  core.hasUnlockedNewChallengeLevels(isFirstChallenge);
  return {core.hasUnlockedArena(), isFirstChallenge, !core.hasSeenEvents()};
}

void UIArcadeMapScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  const auto* record = DataAs<UIArcadeMapScreenData>(data);
  // Opening without a record is allowed and clears the one from the last visit.
  sd_ = record ? std::optional(*record) : std::nullopt;
  LoadMap(UIAssetType::ARCADE_MAP_CONTAINER);
}

void UIArcadeMapScreen::OnMapLoadedComplete() {
  UIMapScreen::OnMapLoadedComplete();
  // Without a record the type is ADL_NONE, which matches none of the deep links below.
  const UIArcadeMapScreenData data = sd_.value_or(UIArcadeMapScreenData(ARCADE_DL_TYPE::ADL_NONE));
  Map& map = *Map::GetMap();
  // Comes before the deep links, which need a map that is set up. Mind the order of the flags:
  // challenge, then arena, then event.
  map.Initalize(true, true, data.isFirstTimeChallenge, data.isFirstTimeArena, data.isFirstTimeEvent);
  sceneTransitionController_->OnMapOpened();
  if (data.deeplink_type == ARCADE_DL_TYPE::ADL_CHALLANGE) map.DeepLinkToChallange();
  if (data.deeplink_type == ARCADE_DL_TYPE::ADL_ARENA) map.DeepLinkToArena();
  if (data.deeplink_type == ARCADE_DL_TYPE::ADL_DAILY) map.DeepLinkToDaily();
  if (data.deeplink_type == ARCADE_DL_TYPE::ADL_WEEKLY) map.DeepLinkToWeekly();
  MarkSeen(data);
}

void UIArcadeMapScreen::MarkSeen(const UIArcadeMapScreenData& news) {
  kvlib::GCore& core = kvlib::GCore::get();
  const auto markSeen = [&core](kvlib::LevelType type) {
    // There may be no newest level of this type, and then nothing is marked.
    if (kvlib::LevelBinder* newest = core.getNewestLevelForType(type)) newest->getWorldObj()->setLevelsSeen();
  };
  if (news.isFirstTimeArena) markSeen(kvlib::LevelType::Arena);
  if (news.isFirstTimeChallenge) markSeen(kvlib::LevelType::Challenge);
  // Asked again because the same news can come twice: the news screen marks it, then hands the
  // record to this screen.
  if (news.isFirstTimeEvent && !core.hasSeenEvents()) core.setSeenEvents();
}

void UIArcadeMapScreen::PerformBack() {
  if (!MayLeave()) return;
  // The scene changes in the callback, after the map has closed.
  CloseMap(0, [this] {
    CloseSelf();
    playerStatusInstance_->Screens().Get<UIPlayerStatusScreen>()->OnPreOpenHomeScreen();
    sceneTransitionController_->OnOpenHomeScreen();
  });
}

}  // namespace KTV
