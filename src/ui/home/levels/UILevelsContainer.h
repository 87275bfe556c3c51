/*
 * Shows one page of a world as a set of level buttons whose contents come from PopulateWithWorld.
 * That call has to come before ReloadData, which reads the stored world and start index;
 * afterwards ReloadData may be repeated when progress or selection changes.
 */
#pragma once

#include <vector>

#include "engine/core/Component.h"
#include "game/framework/Types.h"
#include "ui/framework/Types.h"

namespace engine {
class LayoutElement;
}

namespace KTV {

class UILevelSelectButton;

// One page of a world's levels.
class UILevelsContainer : public engine::Component {
 public:
  static constexpr int LEVELS_PER_PAGE = 8;

  void PopulateWithWorld(KTV::World& world, int page, bool isCurrentWorld, const Level* playButtonLevel,
                         bool isSelectedWorld);
  void ReloadData(const Level* playButtonLevel, bool isCurrentWorld, bool isSelectedWorld);
  void OnLevelSelectButtonPressed(int) {}
  float GetWidth() const;

  engine::UiRect& UiRect() const { return *uiRect_; }
  KTV::World* World() const { return w_; }
  engine::Label* WorldNameText() const { return worldNameText_; }
  engine::CanvasGroup& CanvasGroup() const { return *canvasGroup_; }
  const std::vector<UILevelSelectButton*>& LevelSelectButtons() const { return levelSelectButtons_; }

 private:
  friend void describe(engine::Type<UILevelsContainer>& type);
  engine::UiRect* uiRect_ = nullptr;
  engine::LayoutElement* layloutElement_ = nullptr;
  engine::CanvasGroup* canvasGroup_ = nullptr;
  engine::Label* worldNameText_ = nullptr;
  std::vector<UILevelSelectButton*> levelSelectButtons_;
  // Null until the first PopulateWithWorld, so World() may return null before it.
  KTV::World* w_ = nullptr;
  // First level of the page, counted from 0 within the world: 8 for page 1.
  int startLevelIx_ = 0;
};

}  // namespace KTV
