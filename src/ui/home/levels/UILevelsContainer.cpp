/*
 * Fills a set of level buttons with one page of a world. PopulateWithWorld stores the world and
 * the index of the page's first level, then ReloadData reads both to set up the buttons, so a
 * later refresh of the same page can call ReloadData alone.
 */
#include "ui/home/levels/UILevelsContainer.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/UiRect.h"
#include "game/levels/Level.h"
#include "game/levels/World.h"
#include "ui/framework/widgets/UILevelSelectButton.h"

namespace KTV {

void describe(engine::Type<UILevelsContainer>& type) {
  using T = UILevelsContainer;
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("layloutElement", &T::layloutElement_).fromOwnObject().required();
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("worldNameText", &T::worldNameText_);
  type.field("levelSelectButtons", &T::levelSelectButtons_).fromChildren().required();
}
static engine::Registered<UILevelsContainer> registered;

float UILevelsContainer::GetWidth() const { return layloutElement_->minSize(engine::Axis::Horizontal); }

void UILevelsContainer::PopulateWithWorld(KTV::World& world, int page, bool isCurrentWorld,
                                          const Level* playButtonLevel, bool isSelectedWorld) {
  w_ = &world;
  // Page 2 starts at level 16. The step is LEVELS_PER_PAGE but ReloadData walks the buttons it
  // has, so pages join without gaps or repeats as long as there are eight buttons.
  startLevelIx_ = page * LEVELS_PER_PAGE;
  ReloadData(playButtonLevel, isCurrentWorld, isSelectedWorld);
}

void UILevelsContainer::ReloadData(const Level* playButtonLevel, bool isCurrentWorld, bool isSelectedWorld) {
  // Alpha 0 hides the page, yet its buttons are still filled below.
  canvasGroup_->setAlpha(isSelectedWorld ? 1 : 0);
  const std::vector<Level*>& levels = w_->Levels();
  for (size_t i = 0; i < levelSelectButtons_.size(); ++i) {
    const size_t levelIx = static_cast<size_t>(startLevelIx_) + i;
    UILevelSelectButton& button = *levelSelectButtons_[i];
    button.object().setActive(levelIx < levels.size());  // the last page may have room left
    if (levelIx >= levels.size()) continue;
    const Level& level = *levels[levelIx];
    // Indexes are compared below, not pointers, so isCurrentWorld has to rule out a level of
    // another world at the same index.
    const bool isLocked = w_->IsLocked() || level.IsLocked();
    const bool isNext = isCurrentWorld && playButtonLevel && level.LevelIndex() == playButtonLevel->LevelIndex() &&
                        !playButtonLevel->IsComplete();
    using State = LevelSelectButtonState;
    // A lock wins over being next.
    const State state = isLocked ? State::Locked : isNext ? State::UnlockedAndFocused : State::Unlocked;
    button.Initialize(state, false, true, level.LevelTotalIndex(), state == State::Unlocked ? level.Stars() : 0);
  }
}

}  // namespace KTV
