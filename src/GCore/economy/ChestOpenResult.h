#pragma once

#include "GCore/core/ICardMeta.h"
#include "GCore/core/Types.h"

namespace kvlib {

// What an opened chest gave.
class ChestOpenResult : public std::enable_shared_from_this<ChestOpenResult> {
 public:
  ChestOpenResult() = default;
  ChestOpenResult(int gold, int crystals, int medals, int xp);  // the rewards of mission cycles

  bool canDoubleCards() const { return static_cast<bool>(cardDoubler); }
  int getDoubleCardsPriceInCrystals() const { return doublePriceCrystls; }
  std::shared_ptr<QuickPurchase> doubleCards(GCore& core);

  std::string chestId;  // only with a doubler
  int chestTier = 0;
  Rarity chestRarity = Rarity::Common;
  bool isStarChest = false, isRankUpChest = false, isXPChest = false, isMedalsChest = false, isEventChest = false;
  std::vector<ICardMeta> cardsMeta;
  std::string doubleAnswer, doubleGTGroup, doubleReward;  // of the offer to double the cards
  Action<ChestOpenResult&> cardDoubler;                   // none when doubling isn't offered
  int doublePriceCrystls = 0;
  int gold = 0, crystals = 0, tokens = 0, xp = 0, medals = 0;
};

}  // namespace kvlib
