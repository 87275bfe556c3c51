#include <gtest/gtest.h>

#include <deque>
#include <functional>

#include "base/Random.h"
#include "game/enemies/minds/CommandSequence.h"
#include "game/enemies/minds/CommandSequenceExec.h"
#include "game/enemies/minds/EnemyCommand.h"

using namespace KTV;

namespace {

using Log = std::vector<std::string>;

// Says what is done with it. It runs for some updates, is done at once (0) or is refused (-1).
class Step : public EnemyCommand {
 public:
  Step(std::string name, int updates, Log& log) : name_(std::move(name)), updates_(updates), log_(log) {}

  bool Execute(EnemyController*) override {
    if (updates_ < 0) return false;
    log_.push_back("do " + name_);
    left_ = updates_;
    if (also) also();
    return true;
  }
  bool OnUpdate(EnemyController*, float) override { return left_-- > 0; }
  bool IsInstantaneous(EnemyController*) const override { return updates_ == 0; }
  void Dispose(EnemyController*) override { log_.push_back("end " + name_); }

  std::function<void()> also;

 private:
  std::string name_;
  int updates_, left_ = 0;
  Log& log_;
};

// What a sequence must do, told again in the plainest way.
struct Reference {
  struct Command {
    std::string name;
    int updates;
    float delay;
  };
  void update(float seconds) {
    while (true) {
      if (at == commands.size() && loops) at = 0, waited = 0;
      if (at == commands.size()) return;
      const Command& command = commands[at];
      if (left >= 0) {
        if (left-- > 0) return;
      } else {
        waited += seconds;
        if (waited < command.delay) return;
        waited = 0;
        if (command.updates >= 0) log.push_back("do " + command.name);
        if (command.updates > 0) {
          left = command.updates - 1;  // one update comes with the start
          return;
        }
      }
      left = -1;
      log.push_back("end " + command.name);
      if (++at == commands.size()) return void(++rounds);
      if (commands[at].delay >= -0.1f) return;
      seconds = 0;
    }
  }
  void dispose() {
    if (at < commands.size()) log.push_back("end " + commands[at].name);
  }

  bool loops = false;
  std::vector<Command> commands;
  size_t at = 0;
  float waited = 0;
  int left = -1, rounds = 0;
  Log log;
};

}  // namespace

TEST(CommandSequences, RunLikeTheirRules) {
  base::SeededRandom random(7);
  for (int round = 0; round < 500; ++round) {
    SCOPED_TRACE("round " + std::to_string(round));
    Reference expected;
    Log log;
    std::deque<Step> commands;
    std::vector<CommandStep> steps;
    expected.loops = random.range(0, 2);
    for (int i = random.range(0, 5); i > 0; --i) {
      const float delays[] = {-1, 0, 0, 0.1f};
      const Reference::Command command{std::to_string(i), random.range(-1, 4), delays[random.range(0, 4)]};
      expected.commands.push_back(command);
      steps.push_back({command.delay, &commands.emplace_back(command.name, command.updates, log)});
    }
    CommandSequence sequence(expected.loops, steps);
    CommandSequenceExec runner;
    runner.AddGlobalSequence(&sequence, nullptr);
    for (int frame = random.range(0, 30); frame > 0; --frame) {
      const float seconds = frame % 3 ? 0.04f : 0;
      runner.OnUpdate(nullptr, seconds);
      expected.update(seconds);
      ASSERT_EQ(log, expected.log);
      ASSERT_TRUE(runner.HasSequencesCompleted(expected.rounds, 0));
      ASSERT_FALSE(runner.HasSequencesCompleted(expected.rounds + 1, 0));
    }
    runner.Dispose(nullptr);
    expected.dispose();
    ASSERT_EQ(log, expected.log);
  }
}

TEST(CommandSequences, ACommandMayFillItsOwnSlotOrEndItsRunner) {
  Log log;
  Step next("next", 0, log), first("first", 0, log), after("after", 0, log);
  CommandSequence second(false, {{0, &next}}), sequence(false, {{0, &first}, {-1, &after}});
  CommandSequenceExec runner;
  first.also = [&] { runner.AddGlobalSequence(0, &second, nullptr); };
  runner.AddGlobalSequence(&sequence, nullptr);
  runner.OnUpdate(nullptr, 0.1f);
  EXPECT_EQ(log, (Log{"do first", "end first"}));
  runner.OnUpdate(nullptr, 0.1f);
  EXPECT_EQ(log, (Log{"do first", "end first", "do next", "end next"}));

  log.clear();
  first.also = [&] { runner.Dispose(nullptr); };
  runner.AddGlobalSequence(0, &sequence, nullptr);
  runner.AddGlobalSequence(1, &second, nullptr);
  runner.OnUpdate(nullptr, 0.1f);
  EXPECT_EQ(log, (Log{"do first", "end first", "end next"}));
  EXPECT_TRUE(runner.HasSequencesCompleted(5, -1));
}

TEST(CommandSequences, OneThatFailsIsLeftOut) {
  Log log;
  Step broken("broken", 3, log), after("after", 0, log);
  broken.also = [] { throw std::runtime_error("no such bone"); };
  CommandSequence sequence(false, {{0, &broken}, {-1, &after}});
  CommandSequenceExec runner;
  runner.AddGlobalSequence(&sequence, nullptr);
  runner.OnUpdate(nullptr, 0);
  EXPECT_EQ(log, (Log{"do broken", "end broken", "do after", "end after"}));
}
