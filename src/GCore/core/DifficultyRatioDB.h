#pragma once

namespace kvlib {

// A table of difficulty ratios. It is empty: how hard a level is follows from the presets of its binder.
class DifficultyRatioDB {};

// Works over such a table, and has nothing to do there yet.
class DifficultyOperator {
 public:
  explicit DifficultyOperator(const DifficultyRatioDB&) {}
};

}  // namespace kvlib
