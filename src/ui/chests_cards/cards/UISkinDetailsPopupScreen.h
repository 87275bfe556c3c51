#pragma once

#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

class TryLevelToCardLinker;
class UITrooperAssetLoader;

// How far the player is from the reward that frees a hero.
class UITrooperLockedStatePanel : public engine::Component {
 public:
  void Initalize(const std::string& trooperId);

 private:
  friend void describe(engine::Type<UITrooperLockedStatePanel>& type);
  engine::Label* lockedText_ = nullptr;
  engine::LocalText lockedTextXPStr_, lockedTextMedalsStr_;
};

// A hero up close: his story and his great blow, and the way into the fight with him. Opened with a PlayerSkin*.
class UISkinDetailsPopupScreen : public UIBaseMainScreen {
 public:
  void OnEnter(const std::any& data) override;
  void PerformBack() override { CloseSelf(); }
  void OnSelectButtonClick();
  void OnTryButtonClick();
  KTV::UITrooperAssetLoader* UITrooperAssetLoader() const { return trooperAssetLoader_; }

 protected:
  void OnExitAnimationCompleted() override;

 private:
  friend void describe(engine::Type<UISkinDetailsPopupScreen>& type);
  void ReloadData();

  engine::Only<PlayerSkinControllerInfo> playerSkinControllerInfo_;
  engine::Label *skinNameText_ = nullptr, *skinDescText_ = nullptr, *skinUltimateDescText_ = nullptr,
                *ultimateDMGText_ = nullptr;
  engine::Object *selectContainer_ = nullptr, *selectButton_ = nullptr, *selectedText_ = nullptr;
  LoadingPanel* loadingPanel_ = nullptr;
  engine::Object *lockedContainer_ = nullptr, *tryButton_ = nullptr;
  UITrooperLockedStatePanel* lockedStatePanel_ = nullptr;
  KTV::UITrooperAssetLoader* trooperAssetLoader_ = nullptr;
  engine::Only<TryLevelToCardLinker> tryLevelToCardLinker_;
  engine::Only<SceneTransitionController> sceneTransitionController_;

  KTV::PlayerSkin* playerSkin_ = nullptr;
};

}  // namespace KTV
