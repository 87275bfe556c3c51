#pragma once

#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Content.h"
#include "game/framework/Types.h"

namespace KTV {

class EnemyCommand;

// In content a command, or [delay, command]. Without a delay it follows in the frame in which the one before it is
// done.
struct CommandStep {
  float delay = -1;
  EnemyCommand* command = nullptr;
};

// Commands that follow each other, each after its delay in seconds. One below -0.1 runs in the frame in which the one
// before it is done, one from there to 0 in the next frame.
class CommandSequence : public engine::Asset {
 public:
  CommandSequence() = default;
  CommandSequence(bool loop, std::vector<CommandStep> steps) : loop_(loop), steps_(std::move(steps)) { onLinked(); }

  bool Loop() const { return loop_; }
  const std::vector<EnemyCommand*>& Commands() const { return commands_; }
  const std::vector<float>& Delays() const { return delays_; }  // one for each command

  void onLinked() override;

 private:
  friend void describe(engine::Type<CommandSequence>& type);
  bool loop_ = false;
  std::vector<CommandStep> steps_;
  std::vector<EnemyCommand*> commands_;
  std::vector<float> delays_;
};

}  // namespace KTV

template <>
struct engine::ContentValue<KTV::CommandStep> : engine::detail::PlainValue<KTV::CommandStep> {
  static void read(KTV::CommandStep& out, const Content& in, Linker& linker);
};
