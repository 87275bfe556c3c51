#pragma once

#include "engine/core/Object.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/chests_cards/chests/row/UIChestAssignSlotBase.h"

namespace KTV {

class UIStarChestParticles;
class UIStarsManager;

// The chest that opens with the stars of the campaign and has no timer. Stars that were won fly into its counter; until
// then they don't count. After the last one that the campaign has stars for, it says that all are won.
class UIStarChestAssignSlot : public UIChestAssignSlotBase {
 public:
  void ReloadData() override;
  void ReloadStarsInstant() { ReloadData(); }
  void PopulateEmptyChestSlot() override;
  void OpenChestWithResult(const Chest& chest, const Result& result) override;
  void UpdateChestAlphaWithDuration(float alpha, float duration) override;

  void OnContainerButtonClick();
  void OnOpenSlot();
  void ReceiveStars(int value, float duration);  // `value`: with those that are still to fly
  int GetCurrentChestStars() const;
  void OnScreenExit();
  KTV::UIChestObject* UIChestObject() const { return spawnedChestObject_.get(); }

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<UIStarChestAssignSlot>& type);
  engine::Routine ShakeWhileReady();
  void ShowState(bool isOpen);
  void ShowOpening(bool isOpening) override;

  engine::Label* starsLabel_ = nullptr;
  KTV::TweenButton* openButton_ = nullptr;
  engine::Object *closedState_ = nullptr, *openState_ = nullptr, *allWonState_ = nullptr, *chestButton_ = nullptr;
  engine::Only<UIChestSpawner> uIChestSpawner_;
  engine::UiRect* spawnChestObjectParent_ = nullptr;
  LoadingPanel* loadingPanel_ = nullptr;
  engine::Label* starChestTitleLabel_ = nullptr;
  engine::LocalText starChestNumberStr_;
  UIDotColorImagesContainer* starDotImageContainer_ = nullptr;
  NumberAnimator* starCountNumberAnimator_ = nullptr;
  UIStarChestParticles* uiStarChestParticles_ = nullptr;
  engine::Only<UIStarsManager> starsManager_;
  std::string homeStarsSound_;

  engine::LifeRef<KTV::UIChestObject> spawnedChestObject_;
  engine::RoutineHandle readyShake_;
};

}  // namespace KTV
