#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "game/framework/Types.h"
#include "ui/framework/Types.h"

namespace kvlib {
class LevelBinderInterface;
}

namespace KTV {

class LevelObjectiveBase;
class TweenButton;
class UICardSpawner;

// The challenges: what the next one asks for, what is lent to the player for it, and what it gives.
class ChallangesContainer : public engine::Component {
 public:
  void OnScreenEnter(int currentIx, int challengesCount, const LevelObjectiveBase* objective,
                     kvlib::LevelBinderInterface& binder);
  void OnScreenExit();
  void ReloadCards();

  CardAccessTile *WeaponCard = nullptr, *GearCard = nullptr, *InGameGearCard = nullptr;  // none while they aren't shown

 private:
  friend void describe(engine::Type<ChallangesContainer>& type);
  void ShowObjective(const LevelObjectiveBase& objective);
  CardAccessTile* ShowEquipment(const std::string& cardId);

  engine::Only<UICardSpawner> uICardSpawner_;
  engine::Label *totalChallangesCount_ = nullptr, *currentChallangeCountText_ = nullptr, *levelObjectiveText_ = nullptr;
  engine::UiRect *cardRewardsContainer_ = nullptr, *equipmentPlaceholder_ = nullptr;
  TweenButton* playButton_ = nullptr;
  engine::Label* lockedText_ = nullptr;
  engine::LocalText lockedTextStr_;  // {0} = an act, {1} = its level
  engine::CanvasGroup *dataCanvasGroup_ = nullptr, *completedCanvasGroup_ = nullptr;
  std::vector<CardAccessTile*> rewardCards_;
};

}  // namespace KTV
