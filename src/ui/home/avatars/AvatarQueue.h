#pragma once

#include <memory>

#include "ui/home/avatars/AvatarWebLoader.h"

namespace KTV {

// Portraits that wait for each other, so that only a few load at a time.
class AvatarQueue {
 public:
  static constexpr int MOST_AT_ONCE = 3;

  AvatarQueue();
  ~AvatarQueue() { Cancel(); }
  void Load(URLPlusCacheKey portrait, AvatarWebLoader::DownloadComplete completeCB);
  void Cancel();  // nobody wants what is on its way

 private:
  struct State;
  static void Go(const std::shared_ptr<State>& state);
  std::shared_ptr<State> state_;
};

}  // namespace KTV
