#pragma once

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class AudioController;
class UIArcadeGameOverCardSequence;
class UIArcadeParticleMovementData;
class UIGameResultContainer;
class UIPurchaseSuccessContainer;
class UITrooperAssetLoader;

// The result outside the campaign: how far or how long in the missions, what an arena or challenge gave. Opened with a
// UIGameOverWonScreenData.
class UIArcadeGameOverWonScreen : public UIBaseMainScreen {
 public:
  void OnTap();
  void OpenLeaderboard();

  void Initialize(UIInstanceBase* uiInstance) override;
  void OnEnter(const std::any& data) override;
  void PerformBack() override;

 protected:
  void OnEnterAnimationCompleted() override;
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIArcadeGameOverWonScreen>& type);
  void ShowMission(kvlib::LevelType type);
  void AskForRecord(kvlib::LevelType type);
  void StandOnPodium(int rank);  // 0: unknown
  void ShowRewards(kvlib::LevelType type);
  void OnRewardsShown();
  void ShowCards();
  void FlyMedals();

  engine::Only<SceneTransitionController> sceneTransitionController_;
  engine::Object *arcadeUiRect_ = nullptr, *eventsRectTransfrom_ = nullptr;  // one of them is shown
  engine::Object *missionOnPodium_ = nullptr, *missionOverHim_ = nullptr;    // its places, by where he stands
  UIArcadeGameOverCardSequence* cardSequence_ = nullptr;
  UIGameResultContainer* gameResultContainer_ = nullptr;
  UIPurchaseSuccessContainer* goldContainer_ = nullptr;
  UITrooperAssetLoader* uiTrooperAssetLoader_ = nullptr;
  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::Label *objectiveText_ = nullptr, *titleText_ = nullptr, *scoreText_ = nullptr;
  engine::Label *placeText_ = nullptr, *recordText_ = nullptr;
  engine::LocalText placeStr_, recordStr_, newRecordStr_;  // {0} = a place; the own best and its place
  engine::UiRect* figure_ = nullptr;
  std::vector<engine::Vec2> podium_;  // where the first one stands, the second one and so on; last, whoever comes later
  engine::Object *leaderboardButton_ = nullptr, *arenaEmblem_ = nullptr, *challengeEmblem_ = nullptr;
  std::string rewardSound_, receiveGoldSound_;
  engine::LocalText arenaTitleStr_, challengeTitleStr_, arenaDescStr_, challengeDescStr_, endlessRejimTitle_,
      defenceRejimTitle_;
  engine::Only<UIArcadeParticleMovementData> arcadeParticleMovementData_;
  engine::ParticleSystem* medals_ = nullptr;
  engine::UiRect *startPoint_ = nullptr, *endPoint_ = nullptr;
  engine::Only<AudioController> sounds_;

  std::shared_ptr<kvlib::EndLevelResult> result_;
  bool entryAnimationCompleted_ = false;
  bool goldShown_ = false;
  int visit_ = 0;
};

}  // namespace KTV
