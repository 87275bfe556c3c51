#include "ui/home/levels/UILevelTitleTransitionsContainer.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/UiRect.h"
#include "game/framework/LevelController.h"
#include "game/framework/pools/PoolManager.h"

namespace KTV {

void describe(engine::Type<UILevelsTitleContainer>& type) {
  using T = UILevelsTitleContainer;
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("layloutElement", &T::layloutElement_).fromOwnObject().required();
  type.field("canvasGroup", &T::canvasGroup_).fromOwnObject().required();
  type.field("worldNameText", &T::worldNameText_).fromChildren().required();
}
static engine::Registered<UILevelsTitleContainer> titleRegistered;

float UILevelsTitleContainer::GetWidth() const { return layloutElement_->minSize(engine::Axis::Horizontal); }

void UILevelsTitleContainer::PopulateWithWorld(KTV::World& world) {
  w_ = &world;
  worldNameText_->setText(world.DisplayName());
}

void describe(engine::Type<UILevelTitleTransitionsContainer>& type) {
  using T = UILevelTitleTransitionsContainer;
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("uiWorldSelectLevelObj", &T::uiWorldSelectLevelObj_).required();
  type.part(&T::turn_);
}
static engine::Registered<UILevelTitleTransitionsContainer> registered;

void UILevelTitleTransitionsContainer::PopulateWithWorlds(const std::vector<World*>& worlds) {
  for (UILevelsTitleContainer* title : titleContainers_) PoolManager::Despawn(title->object());
  titleContainers_.clear();
  for (int ix = 0; ix < static_cast<int>(worlds.size()); ++ix) {
    titleContainers_.push_back(&PoolManager::Spawn(*uiWorldSelectLevelObj_, &uiRect_->object()));
    UpdateTitles(ix);
    const bool isCurrent = titleContainers_.back()->World() == LevelController::Instance()->CurrentWorld();
    if (isCurrent) currentIx_ = ix;
    PageTurn::Place(titleContainers_.back()->CanvasGroup(), isCurrent ? 0 : turn_.offsetX * static_cast<float>(ix), 1,
                    isCurrent);
  }
}

void UILevelTitleTransitionsContainer::UpdateTitles(int ix) {
  const size_t place = static_cast<size_t>(ix);
  titleContainers_.at(place)->PopulateWithWorld(*LevelController::Instance()->Worlds().at(place));
}

void UILevelTitleTransitionsContainer::ReloadData() {
  for (int ix = 0; ix < static_cast<int>(titleContainers_.size()); ++ix) {
    UILevelsTitleContainer& title = *titleContainers_[static_cast<size_t>(ix)];
    const bool isCurrent = title.World() == LevelController::Instance()->CurrentWorld();
    if (isCurrent) currentIx_ = ix;
    PageTurn::Place(title.CanvasGroup(), 0, isCurrent ? 1 : 0, isCurrent);
  }
}

void UILevelTitleTransitionsContainer::Turn(int ix, bool onwards) {
  const auto groupAt = [this](int place) -> engine::CanvasGroup& {
    return titleContainers_.at(static_cast<size_t>(place))->CanvasGroup();
  };
  turn_.Play(groupAt(currentIx_), groupAt(ix), onwards, [this, ix] { currentIx_ = ix; });
}

}  // namespace KTV
