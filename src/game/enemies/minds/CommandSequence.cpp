/*
 * Splits the steps read from content into a list of commands and a list of delays that share their
 * indices.
 */
#include "game/enemies/minds/CommandSequence.h"

#include "engine/core/Type.h"
#include "game/enemies/minds/EnemyCommand.h"

namespace KTV {

void describe(engine::Type<CommandSequence>& type) {
  type.field("loop", &CommandSequence::loop_);
  type.field("steps", &CommandSequence::steps_).required();
}
static engine::Registered<CommandSequence> registered;

void CommandSequence::onLinked() {
  // Emptied first, so linking again doesn't append the steps twice.
  commands_.clear();
  delays_.clear();
  for (const CommandStep& step : steps_) {
    // Skipping both the command and its delay keeps the two lists in step.
    if (!step.command) continue;  // a broken one was reported when it was read
    commands_.push_back(step.command);
    delays_.push_back(step.delay);
  }
}

}  // namespace KTV

void engine::ContentValue<KTV::CommandStep>::read(KTV::CommandStep& out, const Content& in, Linker& linker) {
  // A bare command leaves the delay as it was, -1 in a new step; [0.5, command] sets it to 0.5.
  if (!in.value.isList()) return ContentValue<KTV::EnemyCommand*>::read(out.command, in, linker);
  const auto& parts = in.list(2, 2);
  out.delay = static_cast<float>(in.of(parts[0]).number());
  ContentValue<KTV::EnemyCommand*>::read(out.command, in.of(parts[1]), linker);
}
