#pragma once

#include "engine/core/Component.h"

namespace KTV {

class UIInstanceMain;

// Tells on the home screen what became of the player's save: the log alone would let him play on and lose it all.
class SaveNotices : public engine::Component {
 public:
  void onFrame() override;

 private:
  friend void describe(engine::Type<SaveNotices>& type);
  void Tell(const char* term);

  UIInstanceMain* uiInstanceMain_ = nullptr;
  bool isWarned_ = false;  // once a visit
};

}  // namespace KTV
