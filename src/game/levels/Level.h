#pragma once

#include <optional>

#include "GCore/core/LevelBinderInterface.h"
#include "GCore/core/WorldInterface.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "game/framework/Types.h"
#include "game/levels/Wave.h"

namespace KTV {

// A configured level, and its run: steps through its waves, opens and closes the way forward, and reports its end to
// the game core. Two files: the record (Level.cpp) and the run (LevelRun.cpp).
class Level : public engine::Asset, public kvlib::LevelInterface {
 public:
  using Action = std::function<void()>;

  // For the game core.
  void setBinder(kvlib::LevelBinderInterface* binder) override { levelBinderInterface_ = binder; }
  int getVersion() override { return version_; }
  bool isBoosterlessLevel() override;
  KTV::LevelType getLevelType() override { return levelType_; }
  kvlib::LevelBinderInterface* getCampaignUnlockerLevel() override;
  int getGoldReward() override;
  int getCrystalsReward() override { return 0; }
  std::vector<kvlib::ICardMeta> getCardsReward() override;
  virtual int getBaseDifficulty();

  void Initialize(int levelIndex, int totalIndex);

  // The run. `spawnController` hosts its routines; they end when it stops them.
  void StartLevel(engine::Component& spawnController, Action levelCompleteAction, bool isTutorial);
  void Reset();
  bool IsAnyWaveSpawning() const;
  bool TryCompleteObjective(const Action& levelCompleteAction);
  void CompleteLevel(const Action& levelCompleteAction);
  void UpdateDynamicBarriers(bool isLast);
  void EndLevel(bool isCompleted, int starsCount);
  void SetEndLevelResultCallback(std::function<void(std::shared_ptr<kvlib::EndLevelResult>)> callback);

  // Configuration.
  Level* AltLevel() const { return altLevel_; }
  KTV::EnemyDifficultyConfigurator* EnemyDifficultyConfigurator() const { return enemyDifficultyConfigurator_; }
  SceneInfo* GameplayScene();  // of the alternative outside Normal difficulty, which then plays for this level's binder
  engine::Only<EnemyVisualDatabase> VisualDatabase() const { return {}; }
  KTV::TutorialControllerInfo* TutorialControllerInfo() const;  // its own lesson; none once that was understood
  void OnTutorialComplete() const;
  LevelObjectiveBase* LevelObjective() const;
  KTV::LevelType LevelType() const { return levelType_; }
  PlayerSkinType PlayerSkin() const { return playerSkin_; }
  KTV::CampaignDifficulty CampaignDifficulty() const { return difficulty_; }
  const std::string& PlayAmbientPlaylist() const { return playAmbientPlaylist_; }
  bool PlaylistIsNonInterrupted() const { return playlistIsNonInterrupted_; }

  // The game core's word; the first four only for bound levels.
  bool HasLevelBinderInterface() const { return levelBinderInterface_ != nullptr; }
  kvlib::LevelBinderInterface* LevelBinderInterface() const { return levelBinderInterface_; }
  bool IsLocked() const { return levelBinderInterface_->isLocked(); }
  bool IsComplete() const { return levelBinderInterface_->isComplete(); }
  int Stars() const { return levelBinderInterface_->getStars(); }
  std::vector<kvlib::ICard*> ActiveBoosters() const { return levelBinderInterface_->getActiveBoosters(); }
  float DifficultyRatio() const;
  float EnemiesCountMultiplier() const;
  float PreliminaryDamageRatio() const;

  // The run so far. Waves keep their address as long as the level runs.
  const std::vector<Wave*>& Waves();
  void SetEndlessWaves(std::vector<std::unique_ptr<Wave>> waves);
  void AddEndlessWave(std::unique_ptr<Wave> wave);
  int StartWaveIndex() const { return startWaveIndex_; }
  void SetStartWaveIndex(int index) { startWaveIndex_ = index; }
  int CurrentWaveIndex() const { return currentWaveIndex_; }
  bool IsWaitingForTrigger() const { return isWaitingForTrigger_; }
  bool HasCompletedAllWaves() const { return hasCompletedAllWaves_; }
  bool IsFightWon();  // everybody has come and fallen, though the last one may still be falling
  int LevelIndex() const { return levelIndex_; }
  void SetLevelIndex(int index) { levelIndex_ = index; }
  int LevelTotalIndex() const { return levelTotalIndex_; }
  float LevelProgressPercentage();
  float TotalLevelHealth();
  float CurrentLevelDamageDone();
  float CurrentDuration() const;

  void onEnable() override;

 private:
  friend void describe(engine::Type<Level>& type);
  engine::Routine run(base::Ref<engine::Component> spawnController, Action levelCompleteAction);
  void playCompleteSound(float delay);
  void showRapidTapHint(bool show) const;

  int version_ = 0;
  Level* altLevel_ = nullptr;
  KTV::EnemyDifficultyConfigurator* enemyDifficultyConfigurator_ = nullptr;
  SceneInfo* gameplayScene_ = nullptr;
  KTV::TutorialControllerInfo* tutorialControllerInfo_ = nullptr;
  TutorialMessageType tutorialTeaches_{};  // none: it comes each time
  LevelObjectiveBase* levelObjective_ = nullptr;
  KTV::LevelType levelType_ = KTV::LevelType::Normal;
  PlayerSkinType playerSkin_{};
  KTV::CampaignDifficulty difficulty_ = KTV::CampaignDifficulty::Normal;
  std::string playAmbientPlaylist_;
  bool playlistIsNonInterrupted_ = false;
  engine::Only<AudioController> audioController_;
  std::string completeLevelSound_ = "[None]";
  Level* unlockByLevel_ = nullptr;
  // A level can teach the player to tap for automatic aim, from the start of one wave until the way to another opens.
  engine::Only<FingerTutorialData> fingerTutorialData_;
  bool hasAutoAimTutorial_ = false;
  int startTutorialWaveIndex_ = -1, stopTutorialWaveIndex_ = -1;
  std::vector<Wave> waves_;

  kvlib::LevelBinderInterface* levelBinderInterface_ = nullptr;
  int startWaveIndex_ = 0;
  int currentWaveIndex_ = 0;
  bool isWaitingForTrigger_ = false;
  std::optional<bool> isWayForwardOpen_;
  bool hasCompletedAllWaves_ = false;
  float baseLevelDifficultyRatio_ = 1;
  bool hasRestartedChallengeWaves_ = false;
  double startLevelTime_ = 0;
  std::vector<std::unique_ptr<Wave>> endlessWaves_;
  std::vector<Wave*> allWaves_;
  int levelIndex_ = 0;
  int levelTotalIndex_ = 0;
};

}  // namespace KTV
