#pragma once

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class UserInfo;

// A new rank, with a chest for it. Ranks come without a chest today, and then it closes at once.
class UIRankUpScreen : public UIBaseMainScreen {
 public:
  void SetChest(std::shared_ptr<kvlib::Chest> chest) { chest_ = std::move(chest); }  // before it opens
  void OnTap();

  void OnEnter(const std::any& data) override;
  void PerformBack() override {}

 protected:
  void OnEnterAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UIRankUpScreen>& type);
  void DropChest();
  void Pulse();
  engine::Only<UserInfo> userInfo_;
  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::Only<OpenChestScreenBroker> openChestScreenBroker_;
  engine::Only<SceneTransitionController> sceneTransitionController_;
  engine::ParticleSystem* rankUpParticles_ = nullptr;
  engine::Label* messageText_ = nullptr;
  engine::LocalText levelUpText_;
  engine::UiRect *chestPlaceholder_ = nullptr, *zoomRect_ = nullptr;
  std::string chestShowSound_, rankUpSound_;

  std::shared_ptr<kvlib::Chest> chest_;
  std::shared_ptr<kvlib::ChestOpenResult> chestOpenResult_;
  engine::LifeRef<UIChestObject> chestObject_;
};

}  // namespace KTV
