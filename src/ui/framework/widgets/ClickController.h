#pragma once

#include "base/Event.h"
#include "engine/core/Type.h"
#include "ui/framework/Types.h"

namespace KTV {

// Tells one, two and three quick taps apart. Content binds methods to the four events by their names.
class ClickController : public engine::Component {
 public:
  base::Event<> onAtLeastOneClick, onSingleClick, onDoubleClick, onTripleClick;

  void onStart() override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<ClickController>& type);
  void onClick();
  engine::Routine RaiseLater(int clicks);

  float timeLimit_ = 0.25f;  // seconds
  engine::Binding atLeastOneClick_, singleClick_, doubleClick_, tripleClick_;
  int clickCount_ = 0;
  engine::RoutineHandle delayedClick_;
};

}  // namespace KTV
