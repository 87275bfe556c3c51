/*
 * Presents a won level and takes the player home. OnEnter stores the result, settles tutorial
 * progress, fills the texts and schedules the chest if there is a new one. After the entry
 * animation the stars and the banner play, then the reward container shows its first item; from
 * there on taps move it forward. When it is through, OnRewardsShown either switches to the home
 * screen or hands the chest to the broker that opens home with it.
 */
#include "ui/level/results/UIGameOverWonScreen.h"

#include "GCore/core/EndLevelResult.h"
#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/LevelBinderInterface.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/SlotsMaster.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/BoosterController.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/levels/Level.h"
#include "game/levels/tutorial/TutorialTypes.h"
#include "ui/chests_cards/chests/UIChestObject.h"
#include "ui/chests_cards/chests/UIChestSpawner.h"
#include "ui/framework/OpenChestScreenBroker.h"
#include "ui/framework/ScreenData.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UIStarsManager.h"
#include "ui/level/results/UIGameOverSequencePanel.h"
#include "ui/level/results/UIGameOverWonResultPanel.h"
#include "ui/level/results/UIGameResultContainer.h"
#include "ui/level/results/UIStarsResultContainer.h"

namespace KTV {

// An index counted from 0: the objective text adds 1, so this level is shown as 8.
constexpr int BOOSTERS_TUTORIAL_LEVEL = 7;

void describe(engine::Type<UIGameOverWonScreen>& type) {
  using T = UIGameOverWonScreen;
  type.base<UIBaseMainScreen>();
  type.field("sequencePanel", &T::sequencePanel_).fromChildren().required();
  type.field("gameResultContainer", &T::gameResultContainer_).fromChildren().required();
  type.field("starsContainer", &T::starsContainer_).fromChildren().required();
  type.field("hero", &T::hero_).required();
  type.field("objectiveText", &T::objectiveText_).required();
  type.field("objectiveDescStr", &T::objectiveDescStr_);
  type.field("titleText", &T::titleText_).required();
  type.field("wonStr", &T::wonStr_);
  type.field("actWonStr", &T::actWonStr_);
  type.field("feast", &T::feast_).required();
  // Played when a chest is handed on to the home screen, not when it drops into this one.
  type.field("chestJumpSound", &T::chestJumpSound_);
  type.method("OnTap", &T::OnTap);
}
static engine::Registered<UIGameOverWonScreen> registered;

void UIGameOverWonScreen::Initialize(UIInstanceBase* uiInstance) {
  UIBaseMainScreen::Initialize(uiInstance);
  gameResultContainer_->SetParticleSystemsActive(false);
}

void UIGameOverWonScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  entryAnimationCompleted_ = false;
  sequencePanel_->Reset();
  starsContainer_->ResetStars();
  starsContainer_->PrepareStarContainers();
  hero_->tracks().set(0, "win");
  result_ = NeededData<UIGameOverWonScreenData>(data).EndLevelResult;
  starsManager_->OnGameOverStars(result_->stars);

  const bool isTutorialLevel = result_->level && result_->level->getTotalIndex() == BOOSTERS_TUTORIAL_LEVEL;
  // Winning this level closes the tutorial part that the lost screen checks before it offers its
  // buttons.
  if (isTutorialLevel) Complete(TutorialPart::EqiupDroneBstrLvl7);
  // Runs once, on the first win after UpgradeGranade is done: completing EquipAllBoosters makes
  // the condition false for later wins.
  if (!IsDone(TutorialPart::EquipAllBoosters) && IsDone(TutorialPart::UpgradeGranade)) {
    Complete(TutorialPart::EquipAllBoosters);
    for (const char* id : {BoosterController::DRONE, BoosterController::TURRET}) {
      kvlib::GCore::get().getInventory().getCardById(id)->boosterAddActivationsComradesLetsGiveToGive();
    }
  }

  gameResultContainer_->object().setActive(true);
  gameResultContainer_->Prepare(result_->gold, result_->crystals, result_->xp, result_->medals);
  LevelController& levels = *LevelController::Instance();
  // The level number needs both a current level and a level in the result; without either, the
  // text falls back to 1.
  const bool hasLevel = levels.CurrentLevel() && result_->level;
  // A boss level counts as the end of an act: it switches the feast on and puts the world's name
  // into the title.
  const bool isActWon = levels.CurrentLevel() && levels.CurrentLevel()->LevelType() == LevelType::Boss;
  feast_->setActive(isActWon);
  titleText_->setText(isActWon ? actWonStr_.format(levels.WorldOfCurrentLevel()->DisplayName().get()) : wonStr_.get());
  // Index 0 is shown as 1 and index 7 as 8.
  objectiveText_->setText(objectiveDescStr_.format(hasLevel ? result_->level->getTotalIndex() + 1 : 1));
  if (result_->hasNewChest) {
    // Spawning is put off, so SpawnChest has to check again whether the chest and the screen are
    // still there.
    TimeController::ExecuteDelayedAction(this, base::method<&UIGameOverWonScreen::SpawnChest>(this));
  }
}

void UIGameOverWonScreen::SpawnChest() {
  const std::shared_ptr<kvlib::Chest> chest =
      kvlib::GCore::get().getSlotsMaster().getChestAtSlot(kvlib::ChestSlot::Temp);
  // If this returns early, spawnedChest_ stays empty and the container finishes as if there were
  // no chest.
  if (!chest || !IsOpen()) return;
  spawnedChest_ =
      uIChestSpawner_->Spawn(*gameResultContainer_->ChestPanel()->CanvasGroupRT(), UIChestSpawner::SCALE_NORMAL);
  spawnedChest_->Initalize(chest.get());
  // Kept inactive until the container reaches the chest stage and switches it on.
  spawnedChest_->object().setActive(false);
}

void UIGameOverWonScreen::OnEnterAnimationCompleted() {
  UIBaseMainScreen::OnEnterAnimationCompleted();
  // The stars play alongside the banner, and nothing waits for them: taps are unlocked by the end
  // of the banner sequence.
  starsContainer_->AnimateStars(result_->stars, {});
  sequencePanel_->StartSequence(0, [this] {
    entryAnimationCompleted_ = true;
    // The callback is left empty on purpose of order: a result without rewards or chest then stays
    // open until the first tap, which brings the real callback.
    gameResultContainer_->AnimateNextStage(result_, spawnedChest_.get(), {});
  });
}

void UIGameOverWonScreen::OnTap() {
  if (!IsInteractable() || !entryAnimationCompleted_) return;
  gameResultContainer_->AnimateNextStage(result_, spawnedChest_.get(),
                                         [this](bool hasChest) { OnRewardsShown(hasChest); });
}

void UIGameOverWonScreen::OnRewardsShown(bool hasChest) {
  UIHomeScreen* home = uiInstance_->Screens().Get<UIHomeScreen>();
  // Without a chest there is nothing to carry over, so home simply takes this screen's place.
  if (!hasChest) return Manager()->ToggleScreen(this, home, {}, true);
  audioController_->PlayUISound(chestJumpSound_);
  // Filled by hadChestAtTempSlot but not read afterwards; just its return value picks between the
  // two openings.
  kvlib::Rarity rarity{};
  int tier = 0;
  const bool isFlying =
      result_->hadChestAtTempSlot(rarity, tier)
          ? openChestScreenBroker_->OpenScreenWithHalfAnimation(Manager(), this, home, this, home->ChestPlaceholder(),
                                                                spawnedChest_.get(), {}, result_)
          : openChestScreenBroker_->OpenScreenWithClosedChest(Manager(), this, home, this, home->ChestPlaceholder(),
                                                              spawnedChest_.get(), {}, false);
  if (!isFlying) return Manager()->ToggleScreen(this, home, {}, true);  // it will stand there all the same
  // The chest now belongs to the flight. Dropping the reference keeps OnExitAnimationCompleted
  // from despawning it on the way; if no flight started, the reference stays and the chest is
  // despawned there.
  spawnedChest_ = {};
}

void UIGameOverWonScreen::OnExitAnimationCompleted() {
  UIBaseMainScreen::OnExitAnimationCompleted();
  gameResultContainer_->ResetParticleSystemsPosition();
  gameResultContainer_->SetParticleSystemsActive(false);
  // Stopped movers and switched-off glows come first, then the container itself; OnEnter switches
  // it on again.
  gameResultContainer_->object().setActive(false);
  uIChestSpawner_->Despawn(spawnedChest_.get());
  spawnedChest_ = {};
}

void UIGameOverWonScreen::TutorialHack() {
  // at(0) throws on an empty list, so the current world must have at least one level.
  const std::vector<Level*>& levels = LevelController::Instance()->CurrentWorld()->Levels();
  auto result = std::make_shared<kvlib::EndLevelResult>(nullptr, true, 0, 0, 0, levels.at(0)->Stars(), true,
                                                        kvlib::Text(), kvlib::Text());
  // The chest in the temporary slot may be missing; its timer is reset before the screen opens and
  // looks the chest up.
  if (const auto chest = kvlib::GCore::get().getSlotsMaster().getChestAtSlot(kvlib::ChestSlot::Temp)) {
    chest->tutorialChestResetTimer();
  }
  Manager()->OpenScreen(this, UIGameOverWonScreenData(std::move(result)), true);
}

}  // namespace KTV
