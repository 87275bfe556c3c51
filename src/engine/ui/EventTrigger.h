/*
 * Passes five kinds of pointer events on to listeners, with a separate list for each kind, so that
 * code can hear an object's pointers without a handler class of its own. Each handler calls
 * raise() with its kind, and on() hands out the list at the same index.
 */
#pragma once

#include <array>

#include "base/Event.h"
#include "engine/core/Type.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/UiElement.h"

namespace engine {

// Lets code and content hear what pointers do to any object:
//   EventTrigger: { down: 'OnFireStarted', up: 'OnFireEnded' }
class EventTrigger : public UiElement,
                     public IPointerEnterHandler,
                     public IPointerExitHandler,
                     public IPointerDownHandler,
                     public IPointerUpHandler,
                     public IPointerClickHandler {
 public:
  // The values are indices into listeners_, so another kind needs a larger array too.
  enum class Kind : uint8_t { Enter, Exit, Down, Up, Click };
  using Listeners = base::Event<PointerEvent&>;
  Listeners& on(Kind kind) { return listeners_[static_cast<size_t>(kind)]; }

  void onPointerEnter(PointerEvent& event) override { raise(Kind::Enter, event); }
  void onPointerExit(PointerEvent& event) override { raise(Kind::Exit, event); }
  void onPointerDown(PointerEvent& event) override { raise(Kind::Down, event); }
  void onPointerUp(PointerEvent& event) override { raise(Kind::Up, event); }
  void onPointerClick(PointerEvent& event) override { raise(Kind::Click, event); }

 private:
  friend void describe(Type<EventTrigger>& type);
  void raise(Kind kind, PointerEvent& event);
  // One list per Kind, in the order of the enum.
  std::array<Listeners, 5> listeners_;
  Binding enter_, exit_, down_, up_, click_;
};

}  // namespace engine
