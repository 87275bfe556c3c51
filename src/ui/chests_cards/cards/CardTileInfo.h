#pragma once

#include <map>
#include <string>
#include <vector>

#include "GCore/core/Types.h"
#include "engine/core/Asset.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/Types.h"

namespace engine {
class Picture;
}

namespace KTV {

struct CardTileInfoItem {
  std::string cardId;
  engine::LocalText cardName, cardNameMultiple, cardDesc;  // 'cards/<id>', with _many and _desc, unless given
  engine::Picture* cardSprite = nullptr;
};
void describe(engine::Type<CardTileInfoItem>& type);

struct BoosterTileInfoItem {
  std::string boosterId;
  engine::Picture* boosterMapImage = nullptr;
};
void describe(engine::Type<BoosterTileInfoItem>& type);

// What the interface shows and says of each card. Asking for one that content doesn't name is an error.
class CardTileInfo : public engine::Asset {
 public:
  engine::Picture* GetCardSpriteById(const std::string& cardId) const;
  engine::Picture* GetBoosterMapSprite(const std::string& boosterId) const;  // the card's unless the map has its own
  std::string GetCardNameText(const kvlib::ICard& card) const;
  static std::string GetRarityText(const kvlib::ICard& card);
  std::string GetCardMultipleNameText(const kvlib::ICard& card) const;
  std::string GetCardDescText(const kvlib::ICard& card) const;
  float GetLevelUpProgressNormalized(kvlib::ICard& card) const;  // not positive at the highest level
  std::string GetCardsCountText(kvlib::ICard& card) const;
  bool IsReadyForUpgrade(kvlib::ICard& card) const;
  std::string GetCardLevelText() const;  // takes the level as {0}

  void onEnable() override;

 private:
  friend void describe(engine::Type<CardTileInfo>& type);
  const CardTileInfoItem& Item(const std::string& cardId) const;

  engine::Only<Inventory> loadout_;
  std::vector<CardTileInfoItem> cardTileInfoItems_;  // weapons and gear add themselves
  std::vector<BoosterTileInfoItem> mapBoostersInfoItems_;
  engine::LocalText maxedLocString_;
  std::map<std::string, const CardTileInfoItem*, std::less<>> cardsByIds_;
  std::map<std::string, const BoosterTileInfoItem*, std::less<>> boostersByIds_;
};

}  // namespace KTV
