#pragma once

#include "engine/core/Component.h"
#include "engine/core/Texts.h"
#include "ui/framework/Types.h"

namespace kvlib {
class LevelBinderInterface;
}

namespace KTV {

class TweenButton;

// The arena: which fight comes next, what it pays, or what it waits for.
class ArenaContainer : public engine::Component {
 public:
  void OnScreenEnter(int currentIx, int arenasCount, kvlib::LevelBinderInterface& binder);

 private:
  friend void describe(engine::Type<ArenaContainer>& type);
  engine::Label *totalArenasCountText_ = nullptr, *currentArenaCountText_ = nullptr;
  CardAccessTile* goldRewardTile_ = nullptr;
  TweenButton* playButton_ = nullptr;
  engine::Label* lockedText_ = nullptr;
  engine::LocalText lockedTextStr_;  // {0} = a world, {1} = its level
};

}  // namespace KTV
