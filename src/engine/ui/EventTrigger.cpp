#include "engine/ui/EventTrigger.h"

namespace engine {

void describe(Type<EventTrigger>& type) {
  type.field("enter", &EventTrigger::enter_);
  type.field("exit", &EventTrigger::exit_);
  type.field("down", &EventTrigger::down_);
  type.field("up", &EventTrigger::up_);
  type.field("click", &EventTrigger::click_);
}
static Registered<EventTrigger> registered;

void EventTrigger::raise(Kind kind, PointerEvent& event) {
  const Binding* const bound[] = {&enter_, &exit_, &down_, &up_, &click_};
  const Binding& own = *bound[static_cast<size_t>(kind)];
  if (own) own();
  on(kind).raise(event);
}

}  // namespace engine
