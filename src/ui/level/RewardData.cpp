/*
 * Fills a batch of rewards and answers what is to be shown next. Each setter stores its reward and
 * resets the matching flag or counter, so the presentation sees it as still to come. Lists are
 * walked by a counter that is also the index of the next item.
 */
#include "ui/level/RewardData.h"

#include <algorithm>

namespace KTV {

namespace {

// Null past the end; otherwise a pointer into the list, valid until that list is replaced.
template <class List>
auto at(const List& list, size_t index) -> const typename List::value_type* {
  return index < list.size() ? &list[index] : nullptr;
}

}  // namespace

void RewardData::InitalizeWithCrystalsAndGoldAndTokens(int crystals, int gold, int tokens) {
  crystalsCount_ = crystals;
  goldCount_ = gold;
  tokensCount_ = tokens;
  // An amount of zero counts as shown: with 0, 50 and 0 only the gold is left to present.
  CrystalsShown = crystals == 0;
  GoldShown = gold == 0;
  TokensShown = tokens == 0;
  IsClaimable = false;
}

void RewardData::SetXP(int xp) {
  xpCount_ = xp;
  if (xp > 0) XPShown = false;
}

void RewardData::SetSingleChest(std::shared_ptr<kvlib::Chest> chest) {
  if (!chest) return;
  chest_ = std::move(chest);
  SingleChestShown = false;
}

void RewardData::SetChestOpenResults(List<std::shared_ptr<kvlib::ChestOpenResult>> results) {
  chestOpenResults_ = std::move(results);
  // The count is an index into the list and has to restart with it.
  shownChestsCount_ = 0;
}

void RewardData::SetCard(kvlib::ICard* card, int cardLevel) {
  if (!card) return;
  card_ = card;
  cardLevel_ = cardLevel;
  SingleCardShown = false;
}

void RewardData::SetCards(List<kvlib::ICardMeta> cardMetas) {
  cardMetas_ = std::move(cardMetas);
  shownCardsCount_ = 0;
}

void RewardData::SetTroopers(List<std::string> troopers) {
  troopers_ = std::move(troopers);
  shownTroopersCount_ = 0;
  ShouldReloadTroopers = true;
}

std::shared_ptr<kvlib::ChestOpenResult> RewardData::GetNextChest() const {
  const auto* next = at(chestOpenResults_, shownChestsCount_);
  return next ? *next : nullptr;
}
const kvlib::ICardMeta* RewardData::GetNextCard() const { return at(cardMetas_, shownCardsCount_); }
const std::string* RewardData::GetNextTrooperId() const { return at(troopers_, shownTroopersCount_); }

// With 3 results and 1 seen, 3 - 1 - 1 = 1 waits behind the current one. The casts to int matter,
// as the result is -1 when all are seen.
int RewardData::ChestCounter() const {
  return static_cast<int>(chestOpenResults_.size()) - static_cast<int>(shownChestsCount_) - 1;
}

bool RewardData::HasBoosterInCards() const {
  return std::any_of(cardMetas_.begin(), cardMetas_.end(),
                     [](const kvlib::ICardMeta& meta) { return meta.getBoosterCount() > 0; });
}

}  // namespace KTV
