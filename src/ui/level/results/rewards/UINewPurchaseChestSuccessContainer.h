#pragma once

#include "GCore/core/Types.h"
#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

class AudioControllerBase;

// A chest that was won or bought: it drops in, then jumps into the screen that opens it.
class UINewPurchaseChestSuccessContainer : public engine::Component {
 public:
  using Result = std::shared_ptr<kvlib::ChestOpenResult>;
  void Initalize(std::shared_ptr<kvlib::Chest> chest, Action completeCB);
  void Initalize(Result chestOpenResult, int chestIndex, Action completeCB);  // how many more follow
  void AnimateMultipleChestWithOpenChestResult(Action completeCB);            // once it has been looked at
  void AnimateSingleChest();
  void OnOpenChestAnimComplete();
  void onCreate() override;

 private:
  friend void describe(engine::Type<UINewPurchaseChestSuccessContainer>& type);
  void PlayIntro(Action completeCB);
  bool Open(const Result& result);

  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Only<UIInstancePlayerStatus> uiInstancePlayerStatus_;
  engine::UiRect* chestPlaceholder_ = nullptr;
  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::Only<OpenChestScreenBroker> openChestScreenBroker_;
  engine::ParticleSystem* chestDropPS_ = nullptr;
  engine::Label* chestCounter_ = nullptr;
  engine::Only<AudioControllerBase> audioController_;
  std::string happySoundChest_;

  engine::LifeRef<UIChestObject> uiChestObject_;
  std::shared_ptr<kvlib::Chest> chest_;
  Result chestOpenResult_;
  Action storedOpenChestCB_;
};

}  // namespace KTV
