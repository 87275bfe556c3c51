#pragma once

#include "GCore/core/Types.h"
#include "engine/tween/Tween.h"
#include "ui/framework/Types.h"

namespace engine {
class Picture;
}

namespace KTV {

// What one line of a card's figures says.
struct CardStat {
  engine::Picture* icon = nullptr;
  std::string desc;
  int value = 0;
  int upgradeValue = 0;  // what the next level adds; 0 or less: nothing to tell
  std::string upgradeValuePrefix = "+";
  int pos = 0;  // lines below others count later
  std::string valuePrefix, valuePostfix;
};

// One figure of a card, with the gain of the next level beside it.
class UICardDetailStatsRow : public engine::Component {
 public:
  void Initalize(kvlib::ICard& card, const CardStat& stat, bool animated);
  void ForceInitalize(kvlib::ICard& card, const CardStat& stat);  // shows the gain whatever the card
  void Reset();

 private:
  friend void describe(engine::Type<UICardDetailStatsRow>& type);
  engine::Object* imageParentObj_ = nullptr;
  engine::Image* image_ = nullptr;
  engine::Label* descText_ = nullptr;
  NumberAnimator* valueText_ = nullptr;
  engine::Label* upgradeValueText_ = nullptr;
  engine::Tween animTween_;
};

}  // namespace KTV
