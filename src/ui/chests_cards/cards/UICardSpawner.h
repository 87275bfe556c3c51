/*
 * Declares the source of card and booster tiles, together with the rows in which content pairs a
 * rarity or booster with its templates. Content fills the lists of rows, and Initalize copies them
 * into maps that the spawn methods search. Spawned tiles are references to pooled objects, so
 * callers give card tiles back through the despawn methods and don't delete them.
 */
#pragma once

#include <map>

#include "GCore/core/ICard.h"
#include "engine/core/Asset.h"
#include "ui/framework/Types.h"

namespace KTV {

class BoosterAccessTile;

struct RarityToCardWithCount {
  kvlib::Rarity rarity{};
  CardAccessTile* cardAccessTile = nullptr;
};
void describe(engine::Type<RarityToCardWithCount>& type);

struct RarityToDataCard {
  kvlib::Rarity rarity{};
  CardDataTile* cardDataTile = nullptr;
};
void describe(engine::Type<RarityToDataCard>& type);

struct BoosterToCardWithCount {
  std::string boosterID;
  BoosterAccessTile* cardAccessTile = nullptr;
  BoosterDataTile* cardDataTile = nullptr;
  // The description doesn't require these two, so they may be null.
  CardAccessTile *offerAccessTile = nullptr, *offerResultAccessTile = nullptr;
};
void describe(engine::Type<BoosterToCardWithCount>& type);

// Hands out the tiles of cards and takes them back. Asking for a rarity or booster that content doesn't name is an
// error.
class UICardSpawner : public engine::Asset {
 public:
  // The size asked of the pool for each rarity's template.
  static constexpr int DEFAULT_POOL_SIZE = 5;

  void Initalize();
  CardAccessTile& SpawnCard(kvlib::Rarity rarity, engine::Object& parent, bool allowCardHighlight);
  CardAccessTile& SpawnChallengeCard(kvlib::Rarity rarity, engine::Object& parent, bool allowCardHighlight);
  BoosterAccessTile& SpawnBoosterCard(const std::string& boosterID, engine::Object& parent);
  CardAccessTile& SpawnGoldCard(engine::Object& parent);
  // The parent may be null, unlike that of the access tiles.
  CardDataTile& SpawnDataCard(kvlib::Rarity rarity, engine::Object* parent);
  BoosterDataTile& SpawnBoosterDataCard(const std::string& boosterID, engine::Object* parent);
  void DespawnCard(CardAccessTile* tile);  // it may be none
  void DespawnDataCard(CardDataTile* tile);
  CardAccessTile* GoldAccessTile() const { return goldAccessTile_; }

 private:
  friend void describe(engine::Type<UICardSpawner>& type);
  // Defined in the source file, so it can be used only from there.
  template <class Tile>
  Tile& spawn(const Tile& original, engine::Object& parent, bool allowCardHighlight);

  std::vector<RarityToCardWithCount> rarityToCardWithCountList_, rarityToChallengeCard_;
  std::vector<RarityToDataCard> rarityToDataCard_;
  std::vector<BoosterToCardWithCount> boosterToCardWithCount_;
  CardAccessTile* goldAccessTile_ = nullptr;

  // The maps hold the same template pointers as the lists above. They are filled once, so a later
  // change to a list isn't seen.
  std::map<kvlib::Rarity, CardAccessTile*> rarityToCardWithCount_, rarityToChallengeCardDict_;
  std::map<kvlib::Rarity, CardDataTile*> rarityToCardData_;
  std::map<std::string, BoosterAccessTile*, std::less<>> boosterToCardWithCountDict_;
  std::map<std::string, BoosterDataTile*, std::less<>> boosterToCardDatTileWithCountDict_;
  bool inited_ = false;
};

}  // namespace KTV
