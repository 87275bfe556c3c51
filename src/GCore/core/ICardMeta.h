#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// One card in a reward: how many copies, and of boosters how many activations.
class ICardMeta {
 public:
  explicit ICardMeta(ICard& card, int count = 0) : card_(&card), count_(count) {}
  ICard& card() const { return *card_; }
  int getCount() const { return count_; }
  ICardMeta& setCount(int count) {
    count_ = count;
    return *this;
  }
  int getBoosterCount() const { return boosterCount_; }
  ICardMeta& setBoosterCount(int count);  // fails unless the card is a booster or a vehicle
  float getDistribution() const { return distribution_; }
  void setDistribution(float dist) { distribution_ = dist; }

 private:
  ICard* card_;
  int count_;
  int boosterCount_ = 0;
  float distribution_ = 0;  // its weight while loot is drawn
};

}  // namespace kvlib
