#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/Component.h"
#include "game/framework/Types.h"
#include "ui/home/levels/PageTurn.h"

namespace KTV {

class TweenButton;
class UILevelsContainer;

// All levels of all worlds, a page at a time.
class UILevelTransitionsContainer : public engine::Component {
 public:
  void PopulateWithWorlds(std::vector<World*> worlds, int currentWorldIx, int currentLevelGroupIx,
                          const Level* playButtonLevel);
  void ReloadData(int currentWorldIx, int currentLevelGroupIx, const Level* playButtonLevel, int playButtonWorldIx);
  // Turn the page, unless one is being turned or there is none. The flag says that another world begins with it.
  void OnNextPage(bool& isNextWorld);
  void OnPrevPage(bool& isPrevWorld);

  bool HasNextWorld() const { return currentWorldIx_ + 1 < static_cast<int>(worlds_.size()); }
  bool HasNextLevelGroup() const { return currentLevelGroupIx_ + 1 < PageCount(currentWorldIx_); }
  bool HasNextPage() const { return HasNextWorld() || HasNextLevelGroup(); }
  bool HasPrevPage() const { return currentWorldIx_ > 0 || currentLevelGroupIx_ > 0; }
  UILevelsContainer* GetCurrentLevelsContainer() const { return Page(currentWorldIx_, currentLevelGroupIx_); }
  TweenButton* GetButtonAtIndex(int ix) const;
  int CurrentWorldIx() const { return currentWorldIx_; }
  int CurrentLevelGroupIx() const { return currentLevelGroupIx_; }

 private:
  friend void describe(engine::Type<UILevelTransitionsContainer>& type);
  int PageCount(int worldIx) const;
  UILevelsContainer* Page(int worldIx, int page) const;  // none out of range
  void Turn(int worldIx, int page, bool onwards);

  engine::UiRect* uiRect_ = nullptr;
  UILevelsContainer* uiWorldSelectLevelObj_ = nullptr;  // a template
  PageTurn turn_;
  std::vector<World*> worlds_;
  int currentWorldIx_ = -1, currentLevelGroupIx_ = -1;
  std::map<int, int> worldLevelGroups_;                           // how many pages a world has
  std::map<std::string, UILevelsContainer*> idToLevelContainer_;  // '2_0': the first page of the third world
  bool isInChangeAnimation_ = false;
};

}  // namespace KTV
