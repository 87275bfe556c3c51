#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "game/framework/Types.h"
#include "ui/home/levels/PageTurn.h"

namespace engine {
class LayoutElement;
}

namespace KTV {

// The name of a world above its levels.
class UILevelsTitleContainer : public engine::Component {
 public:
  void PopulateWithWorld(KTV::World& world);
  float GetWidth() const;
  engine::CanvasGroup& CanvasGroup() const { return *canvasGroup_; }
  KTV::World* World() const { return w_; }

 private:
  friend void describe(engine::Type<UILevelsTitleContainer>& type);
  engine::UiRect* uiRect_ = nullptr;
  engine::LayoutElement* layloutElement_ = nullptr;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  engine::Label* worldNameText_ = nullptr;
  KTV::World* w_ = nullptr;
};

// The names of all worlds, which turn with the pages of their levels. Whoever turns knows that there is another one.
class UILevelTitleTransitionsContainer : public engine::Component {
 public:
  void PopulateWithWorlds(const std::vector<World*>& worlds);
  void UpdateTitles(int ix);
  void ReloadData();
  void OnNextPage() { Turn(currentIx_ + 1, true); }
  void OnPrevPage() { Turn(currentIx_ - 1, false); }
  int CurrentIx() const { return currentIx_; }

 private:
  friend void describe(engine::Type<UILevelTitleTransitionsContainer>& type);
  void Turn(int ix, bool onwards);
  engine::UiRect* uiRect_ = nullptr;
  UILevelsTitleContainer* uiWorldSelectLevelObj_ = nullptr;  // a template
  PageTurn turn_;
  int currentIx_ = 0;
  std::vector<UILevelsTitleContainer*> titleContainers_;
};

}  // namespace KTV
