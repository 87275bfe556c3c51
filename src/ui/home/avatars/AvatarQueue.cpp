/*
 * Lets a few portraits load at once and keeps the others in line. Load and every finished request
 * call Go, which fills the free places. The state is shared with the callbacks, so they can
 * outlive the queue.
 */
#include "ui/home/avatars/AvatarQueue.h"

#include <deque>

namespace KTV {

struct AvatarQueue::State {
  struct Job {
    URLPlusCacheKey portrait;
    AvatarWebLoader::DownloadComplete completeCB;
  };
  std::deque<Job> waiting;
  int loading = 0;
  int round = 0;  // raised when everything is called off
};

AvatarQueue::AvatarQueue() : state_(std::make_shared<State>()) {}

void AvatarQueue::Load(URLPlusCacheKey portrait, AvatarWebLoader::DownloadComplete completeCB) {
  state_->waiting.push_back({std::move(portrait), std::move(completeCB)});
  Go(state_);
}

void AvatarQueue::Cancel() {
  state_->waiting.clear();
  // What is loading can't be stopped and keeps its place until it ends; its round, say 0 against 1
  // now, no longer matches, so its callback is skipped.
  ++state_->round;
}

void AvatarQueue::Go(const std::shared_ptr<State>& state) {
  while (state->loading < MOST_AT_ONCE && !state->waiting.empty()) {
    const State::Job job = std::move(state->waiting.front());
    state->waiting.pop_front();
    ++state->loading;
    AvatarWebLoader::SendWebRequest(job.portrait.url, job.portrait.cacheKey,
                                    [state, round = state->round, completeCB = job.completeCB](Avatar avatar) {
                                      // Frees the place whether or not the answer is still wanted,
                                      // or cancelled loads would block the queue.
                                      --state->loading;
                                      Go(state);
                                      if (round == state->round) completeCB(std::move(avatar));
                                    });
  }
}

}  // namespace KTV
