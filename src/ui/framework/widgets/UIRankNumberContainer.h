#pragma once

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

// The player's rank as a number.
class UIRankNumberContainer : public engine::Component {
 public:
  void PopulateWithRank(int rank, bool animated, Action completeCB);  // not animated, there is no callback

 private:
  friend void describe(engine::Type<UIRankNumberContainer>& type);
  engine::Label* rankNumberText_ = nullptr;
};

}  // namespace KTV
