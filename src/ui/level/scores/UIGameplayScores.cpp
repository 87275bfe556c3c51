/*
 * Looks up the next score to beat in a list.
 */
#include "ui/level/scores/UIGameplayScores.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<UIGameplayScores> registered;

// Takes the first higher entry, which is the nearest only if fBScores_ ascends: 200 in 100, 200,
// 300 gives 300, and 300 gives null. The pointer leads into the list.
const kvlib::FBScore* UIGameplayScores::GetNextFBScore(int currentScore) const {
  const auto next = std::find_if(fBScores_.begin(), fBScores_.end(),
                                 [currentScore](const kvlib::FBScore& each) { return each.score > currentScore; });
  return next == fBScores_.end() ? nullptr : &*next;
}

}  // namespace KTV
