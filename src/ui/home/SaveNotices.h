#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"

namespace KTV {

class UIInstanceMain;

// Tells on the home screen what became of the player's save: the log alone would let him play on and lose it all.
class SaveNotices : public engine::Component {
 public:
  void onFrame() override;

 private:
  void Tell(const char* term);

  engine::Only<UIInstanceMain> uiInstanceMain_;
  bool isWarned_ = false;  // once a visit
};

}  // namespace KTV
