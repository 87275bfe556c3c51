/*
 * Keeps a chest's cards and the index of the last one shown, which new data sets back to -1, so
 * the first offer is index 0.
 */
#include "ui/chests_cards/cards/details/InstantCardUpgradeStorage.h"

#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<InstantCardUpgradeStorage> registered;

void InstantCardUpgradeStorage::StoreBrokerData(std::vector<kvlib::ICardMeta> cardsMeta) {
  cardsMeta_ = std::move(cardsMeta);
  shownUpgradeCardIx_ = -1;
}

const kvlib::ICardMeta& InstantCardUpgradeStorage::GetCurrentDisplayOffer() const {
  return cardsMeta_.at(static_cast<size_t>(shownUpgradeCardIx_ + 1));
}

}  // namespace KTV
