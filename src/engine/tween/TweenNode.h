#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Owner.h"
#include "engine/tween/Tween.h"

namespace engine::detail {

// A tween's clock: turns the time since it was made into a round and the share of the way. The kinds show that share.
struct TweenNode {
  TweenNode();
  virtual ~TweenNode();

  virtual void begin() {}  // its first turn: reads the start values
  virtual void show(float share, bool speaks) = 0;
  virtual void showStart() {}                            // as before its turn
  virtual void nextRound(bool speaks) { (void)speaks; }  // the old one ends
  virtual float measure() const { return duration; }     // of one round, also before it begins
  virtual void setStart(const Numbers& start) { (void)start; }

  // Shows the moment at `to` seconds after it was made. Speaking, it calls what lies on the way.
  void moveTo(double to, bool speaks);
  void complete();
  virtual void kill(const base::Referable& whose);  // if it is its target or owner
  bool isOver() const { return dead || (done && !nested); }
  float length() const { return delay + measure() * static_cast<float>(std::max(rounds, 1)); }

  float delay = 0;
  float duration = 0;
  int rounds = 1;  // -1: endless
  Loop loop = Loop::Restart;
  Ease ease = Ease::Linear;
  float overshoot = OVERSHOOT;
  Curve curve;  // instead of the ease
  bool unscaled = false;
  float timeScale = 1;
  Owner target, owner;  // it ends with either
  std::function<void()> onStart, onUpdate, onComplete;

  double position = 0;
  int64_t round = 0;
  bool begun = false;    // knows its start values
  bool started = false;  // its delay is over
  bool done = false;
  bool dead = false;
  bool nested = false;  // a sequence moves it
  uint32_t slot;        // by which its names find it
};

// Up to four numbers on their way.
struct ValueTween : TweenNode {
  void begin() override;
  void show(float share, bool speaks) override;
  void showStart() override;
  float measure() const override;
  void setStart(const Numbers& values) override;
  virtual Numbers at(float share) const;

  std::function<Numbers()> get;
  std::function<void(const Numbers&)> set;
  Numbers start{}, end{};
  bool startGiven = false;
  bool relative = false;
  bool speedBased = false;
  bool shorterWay = false;  // an angle
};

// Waits, then acts.
struct CallTween : TweenNode {
  void show(float share, bool speaks) override;
  std::function<void()> action;
};

struct SequenceTween : TweenNode {
  void show(float share, bool speaks) override;
  void showStart() override { move(-1, false); }
  void nextRound(bool speaks) override;
  void insert(float at, std::unique_ptr<TweenNode> node);
  void move(float time, bool speaks);
  void kill(const base::Referable& whose) override;

  struct Child {
    float at;
    std::unique_ptr<TweenNode> node;
  };
  std::vector<Child> children;  // in order of time
  float lastAppended = 0;
  float time = -1;
};

// All tweens that run by themselves, and how their names find them.
struct TweenList {
  struct Slot {
    TweenNode* node = nullptr;
    uint32_t generation = 1;
  };
  std::vector<Slot> slots{1};  // the first names none
  std::vector<uint32_t> freeSlots;
  std::vector<std::unique_ptr<TweenNode>> running;
  int steps = 0;  // under way: nothing may be destroyed

  static TweenList& get();
  Tween start(std::unique_ptr<TweenNode> node);
  std::unique_ptr<TweenNode> take(TweenNode& node);  // out of those that run by themselves
  void sweep();
};

}  // namespace engine::detail
