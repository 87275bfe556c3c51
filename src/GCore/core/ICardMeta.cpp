#include "GCore/core/ICardMeta.h"

#include <stdexcept>

#include "GCore/core/ICard.h"

namespace kvlib {

ICardMeta& ICardMeta::setBoosterCount(int count) {
  if (card_->canEquip()) {
    throw std::runtime_error("Card " + card_->getId() + " is not a booster. Can't set boosterCount.");
  }
  boosterCount_ = count;
  return *this;
}

}  // namespace kvlib
