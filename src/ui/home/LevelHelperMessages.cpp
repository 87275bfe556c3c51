#include "ui/home/LevelHelperMessages.h"

#include "base/Random.h"
#include "engine/core/Type.h"

namespace KTV {

void describe(engine::Type<LevelHelperMessages>& type) {
  type.field("zeroStarStrings", &LevelHelperMessages::zeroStarStrings_);
  type.field("oneStarStrings", &LevelHelperMessages::oneStarStrings_);
  type.field("twoStarStrings", &LevelHelperMessages::twoStarStrings_);
  type.field("threeStarStrings", &LevelHelperMessages::threeStarStrings_);
}
static engine::Registered<LevelHelperMessages> registered;

void LevelHelperMessages::Initalize() {
  if (inited_) return;
  inited_ = true;
  const std::vector<engine::LocalText>* lists[] = {&zeroStarStrings_, &oneStarStrings_, &twoStarStrings_,
                                                   &threeStarStrings_};
  for (size_t i = 0; i < counters_.size(); ++i) {
    const int count = static_cast<int>(lists[i]->size());
    counters_[i] = count > 1 ? static_cast<size_t>(base::sharedRandom().range(0, count - 1)) : 0;
  }
}

std::string LevelHelperMessages::GetRandomStringWithStars(int stars) {
  Initalize();
  const std::vector<engine::LocalText>* lists[] = {&zeroStarStrings_, &oneStarStrings_, &twoStarStrings_,
                                                   &threeStarStrings_};
  const size_t row = stars >= 1 && stars <= 3 ? static_cast<size_t>(stars) : 0;
  if (lists[row]->empty()) return {};
  const std::string text = lists[row]->at(counters_[row]).get();
  counters_[row] = (counters_[row] + 1) % lists[row]->size();
  return text;
}

}  // namespace KTV
