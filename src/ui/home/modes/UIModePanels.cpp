/*
 * Fills the panels for the campaign, the arcade and the online events. Each Initalize sets the
 * texts and reports through completeCB whether the mode can be played. Campaign and arcade answer
 * true before they return; the online panel answers when its state has loaded, and not at all if
 * the panel or the hub scene has gone by then. Callers therefore mustn't count on an answer.
 */
#include "ui/home/modes/UIModePanels.h"

#include "GCore/core/GCore.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/MissionState.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneInfoController.h"
#include "game/levels/CoreEnums.h"
#include "game/levels/Level.h"
#include "game/levels/World.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/widgets/LoadingPanel.h"
#include "ui/home/LevelName.h"
#include "ui/home/UIHomeRejimContainer.h"

namespace KTV {

constexpr float FADE_DELAY = 0.1f, FADE_DURATION = 0.3f;

// Not registered itself; the panels below register and take these fields over as their base.
void describe(engine::Type<UIModePanelBase>& type) {
  using T = UIModePanelBase;
  type.field("modeTitleText", &T::modeTitleText_).required();
  type.field("descTitleText", &T::descTitleText_).required();
  type.field("titleStr", &T::titleStr_);
  type.field("descStr", &T::descStr_);
}
void describe(engine::Type<UIModePanelCampaign>& type) { type.base<UIModePanelBase>(); }
static engine::Registered<UIModePanelCampaign> registeredCampaign;

void describe(engine::Type<UIModePanelArcade>& type) { type.base<UIModePanelBase>(); }
static engine::Registered<UIModePanelArcade> registeredArcade;

void describe(engine::Type<UIModePanelOnlineEvent>& type) {
  using T = UIModePanelOnlineEvent;
  type.base<UIModePanelBase>();
  type.field("modeButton", &T::modeButton_).fromOwnObject().required();
  type.field("canvasGroup", &T::canvasGroup_).required();
  type.field("loadingPanel", &T::loadingPanel_).fromChildren().required();
  type.field("rejimType", &T::rejimType_);
  type.field("daysLeft", &T::daysLeft_);
  type.field("expiresInStr", &T::expiresInStr_);
}
static engine::Registered<UIModePanelOnlineEvent> registeredOnline;

void UIModePanelCampaign::Initalize(Result completeCB) {
  kvlib::LevelBinder* newest = kvlib::GCore::get().getNewestLevelForType(kvlib::LevelType::Normal);
  modeTitleText_->setText(titleStr_);
  // The index counts from zero, so 6 is shown as level 7. Without a newest level the 0 stands in
  // and level 1 is shown.
  descTitleText_->setText(LevelName(descStr_, (newest ? newest->getTotalIndex() : 0) + 1));
  completeCB(true);
}

void UIModePanelArcade::Initalize(Result completeCB) {
  int done = 0, all = 0;
  for (const World* world :
       {LevelController::Instance()->ChallengesWorld(), LevelController::Instance()->ArenaWorld()}) {
    for (const Level* level : world->Levels()) {
      // A finished level adds 1, an open one 0. With 3 of 10 done in one world and 2 of 5 in the
      // other, the text gets 5 and 15.
      done += level->IsComplete();
      ++all;
    }
  }
  modeTitleText_->setText(titleStr_);
  descTitleText_->setText(descStr_.format(done, all));
  completeCB(true);
}

void UIModePanelOnlineEvent::Initalize(Result completeCB) {
  // Locked and invisible until the answer comes, so that nobody can press a mode whose mission
  // isn't known yet.
  modeButton_->setInteractable(false);
  canvasGroup_->setInteractable(false);
  canvasGroup_->setAlpha(0);
  loadingPanel_->StartLoadingWithColor(LoadingPanel::LoadingColor::LC_WHITE);
  kvlib::GCore::get().getRejimManager().loadState(
      rejimType_, [self = base::Ref(this), completeCB = std::move(completeCB)](const kvlib::RejimState& state) {
        // The answer may come after the panel is destroyed or the player has left the hub. self
        // must be tested first, as the second test already reads through it.
        if (!self || !self->sceneInfoController_->IsCurrentSceneHub()) return;
        self->loadingPanel_->StopLoading();
        // On failure the loading sign is gone but the panel stays hidden and locked; only the
        // caller learns of it.
        if (!state.status) return completeCB(false);
        self->modeButton_->setInteractable(true);
        self->canvasGroup_->setInteractable(true);
        engine::tweenAlpha(*self->canvasGroup_, 1, FADE_DURATION)
            .delay(FADE_DELAY)
            .unscaled(TimeController::DevIgnoreUITimeScale);
        // Has to be set before the title is written and the countdown starts, since both read it.
        self->missionState_ = state.getMissionState();
        self->modeTitleText_->setText(self->titleStr_.format(self->missionState_->cycle));
        completeCB(true);
        // The panel may be filled again while an earlier countdown still runs, and two would write
        // to the same label.
        self->stop(self->countdown_);
        self->countdown_ = self->start(self->CountDown());
      });
}

engine::Routine UIModePanelOnlineEvent::CountDown() {
  // The time is asked for anew each second. When it reaches zero the last text stays, and the
  // panel isn't locked by it.
  while (missionState_->getTimeLeft() > 0) {
    descTitleText_->setText(MissionTimeText(missionState_->getTimeLeft(), daysLeft_, expiresInStr_));
    co_await engine::seconds(1);
  }
}

}  // namespace KTV
