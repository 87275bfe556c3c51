#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Routine.h"

namespace engine {

// All running routines, in order of their start. One that ends itself from inside is only marked and freed once it
// stands still.
class Routines {
 public:
  static Routines& get();

  RoutineHandle start(Component& host, Routine routine);
  void stop(RoutineHandle routine);
  void stopAll(Component& host);
  bool isRunning(RoutineHandle routine);
  void step();  // once a frame

 private:
  struct Run {
    uint64_t id;
    Component* host;
    Routine::Frame frame;  // none once it was freed
    int64_t waitsSince = 0;
    bool busy = false;
    bool ended = false;
  };
  Run* find(uint64_t id);
  void advance(uint64_t id);
  void settle(uint64_t id);  // after foreign code ran in it
  void free(Run& run);

  std::vector<Run> runs_;  // ids rise
  uint64_t lastId_ = 0;
};

}  // namespace engine
