#pragma once

#include "base/Event.h"
#include "engine/core/Type.h"
#include "engine/ui/Selectable.h"

namespace engine {

// Calls whoever listens when it's clicked, or submitted by keyboard or gamepad. In short: `click: 'OnYes'` or
// `click: ['OnTab', 3]`, a method of the object itself or of one above it.
class Button : public Selectable, public IPointerClickHandler, public ISubmitHandler {
 public:
  base::Event<>& clicked() { return clicked_; }
  bool canBeSelected() const override;  // not when it does nothing

  void onPointerClick(PointerEvent& event) override;
  void onSubmit() override;

 private:
  friend void describe(Type<Button>& type);
  void press();
  Routine showPress();

  base::Event<> clicked_;
  Binding click_;
};

}  // namespace engine
