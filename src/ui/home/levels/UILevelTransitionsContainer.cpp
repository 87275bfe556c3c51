#include "ui/home/levels/UILevelTransitionsContainer.h"

#include "engine/core/Type.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/World.h"
#include "ui/framework/widgets/UILevelSelectButton.h"
#include "ui/home/levels/UILevelsContainer.h"

namespace KTV {

void describe(engine::Type<UILevelTransitionsContainer>& type) {
  using T = UILevelTransitionsContainer;
  type.field("uiRect", &T::uiRect_).fromOwnObject().required();
  type.field("uiWorldSelectLevelObj", &T::uiWorldSelectLevelObj_).required();
  type.part(&T::turn_);
}
static engine::Registered<UILevelTransitionsContainer> registered;

static std::string KeyOf(int worldIx, int page) { return std::to_string(worldIx) + "_" + std::to_string(page); }

static int PagesOf(const World& world) {
  return (static_cast<int>(world.Levels().size()) + UILevelsContainer::LEVELS_PER_PAGE - 1) /
         UILevelsContainer::LEVELS_PER_PAGE;
}

void UILevelTransitionsContainer::PopulateWithWorlds(std::vector<World*> worlds, int currentWorldIx,
                                                     int currentLevelGroupIx, const Level* playButtonLevel) {
  worlds_ = std::move(worlds);
  for (const auto& [key, page] : idToLevelContainer_) PoolManager::Despawn(page->object());
  idToLevelContainer_.clear();
  for (World* world : worlds_) {
    for (int page = 0; page < PagesOf(*world); ++page) {
      idToLevelContainer_[KeyOf(world->WorldIndex(), page)] =
          &PoolManager::Spawn(*uiWorldSelectLevelObj_, &uiRect_->object());
    }
  }
  ReloadData(currentWorldIx, currentLevelGroupIx, playButtonLevel, currentWorldIx);
}

void UILevelTransitionsContainer::ReloadData(int currentWorldIx, int currentLevelGroupIx, const Level* playButtonLevel,
                                             int playButtonWorldIx) {
  currentWorldIx_ = currentWorldIx;
  currentLevelGroupIx_ = currentLevelGroupIx;
  for (World* world : worlds_) {
    const int worldIx = world->WorldIndex();
    worldLevelGroups_[worldIx] = PagesOf(*world);
    for (int i = 0; i < worldLevelGroups_[worldIx]; ++i) {
      UILevelsContainer& page = *Page(worldIx, i);
      page.PopulateWithWorld(*world, i, worldIx == playButtonWorldIx, playButtonLevel, worldIx == currentWorldIx);
      const bool isCurrent = worldIx == currentWorldIx && i == currentLevelGroupIx;
      PageTurn::Place(page.CanvasGroup(), 0, page.CanvasGroup().alpha(), isCurrent);
    }
  }
}

int UILevelTransitionsContainer::PageCount(int worldIx) const {
  const auto count = worldLevelGroups_.find(worldIx);
  return count == worldLevelGroups_.end() ? 0 : count->second;
}

UILevelsContainer* UILevelTransitionsContainer::Page(int worldIx, int page) const {
  const auto found = idToLevelContainer_.find(KeyOf(worldIx, page));
  return found == idToLevelContainer_.end() ? nullptr : found->second;
}

TweenButton* UILevelTransitionsContainer::GetButtonAtIndex(int ix) const {
  return GetCurrentLevelsContainer()->LevelSelectButtons().at(static_cast<size_t>(ix))->TweenButton();
}

void UILevelTransitionsContainer::OnNextPage(bool& isNextWorld) {
  isNextWorld = false;
  if (isInChangeAnimation_ || !HasNextPage()) return;
  isNextWorld = !HasNextLevelGroup();
  if (isNextWorld) return Turn(currentWorldIx_ + 1, 0, true);
  Turn(currentWorldIx_, currentLevelGroupIx_ + 1, true);
}

void UILevelTransitionsContainer::OnPrevPage(bool& isPrevWorld) {
  isPrevWorld = false;
  if (isInChangeAnimation_ || !HasPrevPage()) return;
  isPrevWorld = currentLevelGroupIx_ == 0;
  if (isPrevWorld) return Turn(currentWorldIx_ - 1, PageCount(currentWorldIx_ - 1) - 1, false);
  Turn(currentWorldIx_, currentLevelGroupIx_ - 1, false);
}

void UILevelTransitionsContainer::Turn(int worldIx, int page, bool onwards) {
  isInChangeAnimation_ = true;
  UILevelsContainer& from = *GetCurrentLevelsContainer();
  currentWorldIx_ = worldIx;
  currentLevelGroupIx_ = page;
  turn_.Play(from.CanvasGroup(), GetCurrentLevelsContainer()->CanvasGroup(), onwards,
             [this] { isInChangeAnimation_ = false; });
}

}  // namespace KTV
