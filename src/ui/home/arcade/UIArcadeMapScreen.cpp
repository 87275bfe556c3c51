#include "ui/home/arcade/UIArcadeMapScreen.h"

#include "GCore/core/GCore.h"
#include "GCore/core/LevelBinder.h"
#include "engine/ui/Canvas.h"
#include "game/framework/input/DragCorrector.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIPlayerStatusScreen.h"
#include "ui/home/map/Map.h"
#include "ui/home/map/MapCanvas.h"

namespace KTV {

void describe(engine::Type<UIArcadeMapScreen>& type) {
  type.base<UIBaseMainScreen>();
  type.field("sceneTransitionController", &UIArcadeMapScreen::sceneTransitionController_).onlyAsset().required();
}
static engine::Registered<UIArcadeMapScreen> registered;

void UIArcadeMapScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  if (DragCorrector* corrector = DragCorrector::Instance()) corrector->setEnabled(true);
  if (const Map* map = Map::GetMap(); map && !map->IsArcade()) map->MapCanvas()->object().setActive(false);
  sceneTransitionController_->OnMapOpened();
  if (const auto* record = DataAs<UIArcadeMapScreenData>(data)) Show(*record);
}

void UIArcadeMapScreen::Show(const UIArcadeMapScreenData& data) const {
  if (Map* map = Map::GetMap()) {
    if (data.deeplink_type == ARCADE_DL_TYPE::ADL_CHALLANGE) map->DeepLinkToChallange();
    if (data.deeplink_type == ARCADE_DL_TYPE::ADL_ARENA) map->DeepLinkToArena();
    if (data.deeplink_type == ARCADE_DL_TYPE::ADL_DAILY) map->DeepLinkToDaily();
    if (data.deeplink_type == ARCADE_DL_TYPE::ADL_WEEKLY) map->DeepLinkToWeekly();
  }
  kvlib::GCore& core = kvlib::GCore::get();
  const auto markSeen = [&core](kvlib::LevelType type) {
    if (kvlib::LevelBinder* newest = core.getNewestLevelForType(type)) newest->getWorldObj()->setLevelsSeen();
  };
  if (data.isFirstTimeArena) markSeen(kvlib::LevelType::Arena);
  if (data.isFirstTimeChallenge) markSeen(kvlib::LevelType::Challenge);
  if (data.isFirstTimeEvent && !core.hasSeenEvents()) core.setSeenEvents();
}

void UIArcadeMapScreen::OnExit() {
  if (DragCorrector* corrector = DragCorrector::Instance()) corrector->setEnabled(false);
  UIBaseMainScreen::OnExit();
}

void UIArcadeMapScreen::CloseMap(float duration, Action completeCB) {
  sceneTransitionController_->OnMapClosed(duration, std::move(completeCB));
}

void UIArcadeMapScreen::PerformBack() {
  if (!IsInteractable() || !sceneTransitionController_->CanStartTransition()) return;
  CloseMap(0, [this] {
    CloseSelf();
    playerStatusInstance_->Screens().PlayerStatusScreen()->OnPreOpenHomeScreen();
    sceneTransitionController_->OnOpenHomeScreen();
  });
}

}  // namespace KTV
