#include "ui/level/results/UIArcadeGameOverWonScreen.h"

#include "GCore/core/EndLevelResult.h"
#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/core/LevelBinderInterface.h"
#include "GCore/core/MissionState.h"
#include "GCore/core/RejimManager.h"
#include "GCore/economy/Troopers.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioController.h"
#include "game/framework/PlayerSkinController.h"
#include "game/framework/TimeController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/widgets/UIArcadeParticleMovementData.h"
#include "ui/framework/widgets/UIAssetLoaderBase.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/leaderboard/LeaderboardRow.h"
#include "ui/home/leaderboard/UILeaderboardPopupScreen.h"
#include "ui/level/results/UIArcadeGameOverCardSequence.h"
#include "ui/level/results/UIGameResultContainer.h"
#include "ui/level/results/rewards/UIPurchaseSuccessContainer.h"

namespace KTV {

using kvlib::LevelType;
constexpr int GOLD_PIECES = 20;
constexpr float GOLD_FADE = 0.4f, GOLD_SOUND_SPACING = 0.5f;

void describe(engine::Type<UIArcadeGameOverWonScreen>& type) {
  using T = UIArcadeGameOverWonScreen;
  type.base<UIBaseMainScreen>();
  type.field("arcadeUiRect", &T::arcadeUiRect_).required();
  type.field("eventsRectTransfrom", &T::eventsRectTransfrom_).required();
  type.field("missionOnPodium", &T::missionOnPodium_).required();
  type.field("missionOverHim", &T::missionOverHim_).required();
  type.field("cardSequence", &T::cardSequence_).fromChildren().required();
  type.field("gameResultContainer", &T::gameResultContainer_).fromChildren().required();
  type.field("goldContainer", &T::goldContainer_).fromChildren().required();
  type.field("uiTrooperAssetLoader", &T::uiTrooperAssetLoader_).fromChildren().required();
  type.field("objectiveText", &T::objectiveText_).required();
  type.field("titleText", &T::titleText_).required();
  type.field("scoreText", &T::scoreText_).required();
  type.field("placeText", &T::placeText_).required();
  type.field("recordText", &T::recordText_).required();
  type.field("placeStr", &T::placeStr_);
  type.field("recordStr", &T::recordStr_);
  type.field("newRecordStr", &T::newRecordStr_);
  type.field("figure", &T::figure_).required();
  type.field("podium", &T::podium_).required();
  type.field("arenaEmblem", &T::arenaEmblem_).required();
  type.field("challengeEmblem", &T::challengeEmblem_).required();
  type.field("leaderboardButton", &T::leaderboardButton_).required();
  type.field("rewardSound", &T::rewardSound_);
  type.field("receiveGoldSound", &T::receiveGoldSound_);
  type.field("arenaTitleStr", &T::arenaTitleStr_);
  type.field("challengeTitleStr", &T::challengeTitleStr_);
  type.field("arenaDescStr", &T::arenaDescStr_);
  type.field("challengeDescStr", &T::challengeDescStr_);
  type.field("endlessRejimTitle", &T::endlessRejimTitle_);
  type.field("defenceRejimTitle", &T::defenceRejimTitle_);
  type.field("medals", &T::medals_).required();
  type.field("startPoint", &T::startPoint_).required();
  type.field("endPoint", &T::endPoint_).required();
  type.method("OnTap", &T::OnTap);
  type.method("OpenLeaderboard", &T::OpenLeaderboard);
  type.method("PerformBack", &T::PerformBack);
}
static engine::Registered<UIArcadeGameOverWonScreen> registered;

static bool IsMission(LevelType type) { return type == LevelType::Endless || type == LevelType::Defense; }

void UIArcadeGameOverWonScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  gameResultContainer_->SetParticleSystemsActive(false);
}

void UIArcadeGameOverWonScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  result_ = NeededData<UIGameOverWonScreenData>(data).EndLevelResult;
  UIHomeScreen::AfterOnlineModes = true;
  UIHomeScreen::IsFirstDefenceCycle = CurrentMode() == Mode::DefendYourHome && result_->isNewCycle;
  const PlayerSkin& hero = *playerSkinControllerInfo_->PlayerSkinController()->PlayerSkinByTrooperId().at(
      kvlib::GCore::get().getTroopers().getCurrentTrooper());
  uiTrooperAssetLoader_->OnScreenEnter(uiInstance_, this, hero.UITrooperDetailsAssetType(), {});
  entryAnimationCompleted_ = false;
  medals_->object().setActive(false);
  const LevelType type = result_->level ? result_->level->getLevelType() : LevelType::Normal;
  const bool isMission = IsMission(type), hasRewards = type == LevelType::Arena || type == LevelType::Challenge;
  eventsRectTransfrom_->setActive(isMission);
  arcadeUiRect_->setActive(hasRewards);
  leaderboardButton_->setActive(isMission);
  arenaEmblem_->setActive(type == LevelType::Arena);
  challengeEmblem_->setActive(type == LevelType::Challenge);
  StandOnPodium(isMission ? result_->leaderboardRank : 1);
  gameResultContainer_->object().setActive(hasRewards);
  goldShown_ = !hasRewards;
  goldContainer_->object().setActive(hasRewards && result_->gold > 0);
  goldContainer_->CanvasGroup()->setAlpha(0);
  titleText_->setText("Mission Success");
  ++visit_;
  if (isMission) ShowMission(type);
  if (isMission) AskForRecord(type);
  if (hasRewards) ShowRewards(type);
}

void UIArcadeGameOverWonScreen::ShowMission(LevelType type) {
  if (type == LevelType::Defense) {
    titleText_->setText(defenceRejimTitle_);
    scoreText_->setText(
        engine::format(engine::Texts::get("label/weekly_result_text"), result_->duration / 60, result_->duration % 60));
    return;
  }
  titleText_->setText(endlessRejimTitle_);
  const char* unit =
      UIInstanceMain::isMetric ? "label/daily_result_metric_format_text" : "label/daily_result_imperial_format_text";
  scoreText_->setText(engine::format(engine::Texts::get(unit), result_->distanceInMeters));
}

// The best run of this mission, which may be an older one.
void UIArcadeGameOverWonScreen::AskForRecord(LevelType type) {
  const int rank = result_->leaderboardRank;
  placeText_->setText(rank > 0 ? placeStr_.format(rank) : "");
  recordText_->setText(result_->isHighScore ? newRecordStr_.get() : "");
  kvlib::FBManager& missions = kvlib::GCore::get().getFBManager();
  const std::shared_ptr<kvlib::MissionState> mission = missions.getLastMissionState();
  if (result_->isHighScore || !mission) return;
  const auto answer = [self = base::Ref(this), visit = visit_](bool isOk, bool,
                                                               const std::shared_ptr<kvlib::FBScore>& mine, auto&&) {
    if (!self || visit != self->visit_ || !isOk || !mine || mine->score <= 0) return;
    self->recordText_->setText(self->recordStr_.format(LeaderboardRow::ScoreText(*mine), mine->rank));
  };
  missions.loadScores(mission->missionType, mission->cycle, false, answer);
}

void UIArcadeGameOverWonScreen::StandOnPodium(int rank) {
  const size_t last = podium_.size() - 1;  // beside it
  const size_t place = rank > 0 ? std::min(static_cast<size_t>(rank - 1), last) : last;
  figure_->setAnchoredPosition(podium_[place]);
  eventsRectTransfrom_->setParent(place == last ? missionOverHim_ : missionOnPodium_, false);
}

void UIArcadeGameOverWonScreen::ShowRewards(LevelType type) {
  titleText_->setText(type == LevelType::Arena ? arenaTitleStr_ : challengeTitleStr_);
  objectiveText_->setText(type == LevelType::Arena ? arenaDescStr_ : challengeDescStr_);
  gameResultContainer_->Prepare(result_->gold, result_->crystals, result_->xp, result_->medals, "+{0:N0}");
}

void UIArcadeGameOverWonScreen::OnEnterAnimationCompleted() {
  UIBaseMainScreen::OnEnterAnimationCompleted();
  entryAnimationCompleted_ = true;
  if (arcadeUiRect_->isActive()) gameResultContainer_->AnimateNextStage(result_, nullptr, {});
  FlyMedals();
}

void UIArcadeGameOverWonScreen::FlyMedals() {
  UpdateInteractableState(false, false);
  arcadeParticleMovementData_->Animate(medals_, startPoint_, endPoint_, [self = base::Ref(this)] {
    if (!self || !self->IsOpen()) return;
    self->medals_->stop();  // they have arrived
    self->UpdateInteractableState(true, true);
  });
}

void UIArcadeGameOverWonScreen::OnTap() {
  if (!IsInteractable() || !entryAnimationCompleted_) return;
  if (gameResultContainer_->object().isActive()) {
    return gameResultContainer_->AnimateNextStage(result_, nullptr, [this](bool) { OnRewardsShown(); });
  }
  if (result_->gold > 0 && !goldShown_) {
    goldShown_ = true;
    sounds_->StartRepeatingSound(receiveGoldSound_, goldContainer_->GetAnimDuration(GOLD_PIECES), GOLD_SOUND_SPACING);
    return ShowCards();
  }
  if (!result_->cardsReward.empty()) return cardSequence_->ShowNextCard(false);
  PerformBack();
}

void UIArcadeGameOverWonScreen::OnRewardsShown() {
  gameResultContainer_->object().setActive(false);
  if (result_->gold > 0 || !result_->cardsReward.empty()) {  // they take its place
    arenaEmblem_->setActive(false);
    challengeEmblem_->setActive(false);
  }
  if (result_->gold > 0) {
    audioController_->PlayUISound(rewardSound_);
    goldContainer_->ShowWithGoldCount(result_->gold);
    engine::tweenAlpha(*goldContainer_->CanvasGroup(), 1, GOLD_FADE).unscaled(TimeController::DevIgnoreUITimeScale);
    return;
  }
  goldShown_ = true;
  ShowCards();
}

// They take the place of the gold; when the last one has been seen, the way leads home.
void UIArcadeGameOverWonScreen::ShowCards() {
  if (result_->cardsReward.empty()) return;
  goldContainer_->object().setActive(false);
  cardSequence_->InitalizeWithCardMetas(result_->cardsReward, [this] { PerformBack(); });
}

void UIArcadeGameOverWonScreen::PerformBack() {
  if (!IsOpen()) return;
  CloseSelf();
  sceneTransitionController_->OnOpenHomeScreen();
}

void UIArcadeGameOverWonScreen::OpenLeaderboard() {
  if (!IsInteractable()) return;
  Manager()->ToggleScreen(this, uiInstance_->Screens().Get<UILeaderboardPopupScreen>(),
                          kvlib::GCore::get().getFBManager().getLastMissionState(), true);
}

void UIArcadeGameOverWonScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  goldContainer_->object().setActive(false);
  cardSequence_->OnExitScreen();
  uiTrooperAssetLoader_->OnScreenExit();
  gameResultContainer_->ResetParticleSystemsPosition();
  gameResultContainer_->SetParticleSystemsActive(false);
  gameResultContainer_->object().setActive(false);
  medals_->object().setActive(false);
}

}  // namespace KTV
