#pragma once

#include "GCore/core/RejimManager.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/Types.h"

namespace KTV {

class SceneInfoController;

// One way to fight in the choice of modes.
class UIModePanelBase : public engine::Component {
 public:
  using Result = std::function<void(bool canBePlayed)>;
  virtual void Initalize(Result completeCB) {}

 protected:
  friend void describe(engine::Type<UIModePanelBase>& type);
  engine::Label *modeTitleText_ = nullptr, *descTitleText_ = nullptr;
  engine::LocalText titleStr_, descStr_;
};
void describe(engine::Type<UIModePanelBase>& type);

class UIModePanelCampaign : public UIModePanelBase {
 public:
  void Initalize(Result completeCB) override;
};
void describe(engine::Type<UIModePanelCampaign>& type);

// Arena and challenges: how many of them are done.
class UIModePanelArcade : public UIModePanelBase {
 public:
  void Initalize(Result completeCB) override;
};

// One whose mission comes from the game's server and ends at a time.
class UIModePanelOnlineEvent : public UIModePanelBase {
 public:
  void Initalize(Result completeCB) override;
  void OnScreenExit() { stop(countdown_); }

 private:
  friend void describe(engine::Type<UIModePanelOnlineEvent>& type);
  engine::Routine CountDown();

  engine::Only<SceneInfoController> sceneInfoController_;
  TweenButton* modeButton_ = nullptr;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  LoadingPanel* loadingPanel_ = nullptr;
  kvlib::RejimManager::RejimiType rejimType_ = kvlib::RejimManager::RejimiType::EnemyTerritories;
  engine::LocalText daysLeft_, expiresInStr_;
  std::shared_ptr<kvlib::MissionState> missionState_;
  engine::RoutineHandle countdown_;
};
void describe(engine::Type<UIModePanelOnlineEvent>& type);

}  // namespace KTV
