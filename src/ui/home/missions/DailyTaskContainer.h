#pragma once

#include "engine/core/Only.h"
#include "ui/home/missions/MissionTaskContainer.h"

namespace KTV {

class CardAccessTile;
class UICardSpawner;

// The mission of the day. It is fought with what it brings: a weapon, gear and sometimes something that lies about.
class DailyTaskContainer : public MissionTaskContainer {
 public:
  void InitWithMissionState(std::shared_ptr<kvlib::MissionState> missionState, bool hasPlayPrice,
                            kvlib::PurchaseCurrency currency, int price) override;
  void ReloadCards();
  void OnScreenExit() override;
  engine::CanvasGroup* DailyTaskCanvasGroup() const { return canvasGroup_; }

 private:
  friend void describe(engine::Type<DailyTaskContainer>& type);
  void DespawnCards();

  engine::Only<UICardSpawner> uICardSpawner_;
  engine::Object* equipmentPlaceholder_ = nullptr;
  std::vector<CardAccessTile*> cards_;
};
void describe(engine::Type<DailyTaskContainer>& type);

}  // namespace KTV
