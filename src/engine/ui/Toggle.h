#pragma once

#include "base/Event.h"
#include "engine/core/Type.h"
#include "engine/ui/Selectable.h"

namespace engine {

// Switches something on and off with each click.
class Toggle : public Selectable, public IPointerClickHandler, public ISubmitHandler {
 public:
  bool isOn() const { return on_; }
  void setOn(bool on);   // tells the listeners when it changes
  void showOn(bool on);  // without a word
  base::Event<bool>& changed() { return changed_; }

  void onCreate() override;
  void onPointerClick(PointerEvent& event) override;
  void onSubmit() override;

 private:
  friend void describe(Type<Toggle>& type);
  bool on_ = false;
  Object* onObject_ = nullptr;   // shown only while it's on
  Object* offObject_ = nullptr;  // and while it's off
  base::Event<bool> changed_;
  Binding change_;
};

}  // namespace engine
