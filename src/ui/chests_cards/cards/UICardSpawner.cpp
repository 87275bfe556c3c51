/*
 * Lends out card and booster tiles as copies of templates, using PoolManager's pools. The
 * described lists are turned into lookup maps by Initalize, which every public spawn method calls
 * first, so callers need no set-up of their own. A spawn finds the template, takes a copy from the
 * pool and places it under the parent. The despawn methods give tiles back, and a later spawn may
 * hand the same ones out again.
 */
#include "ui/chests_cards/cards/UICardSpawner.h"

#include <stdexcept>

#include "engine/core/Type.h"
#include "engine/ui/UiRect.h"
#include "game/framework/pools/PoolManager.h"
#include "game/levels/CoreEnums.h"
#include "ui/chests_cards/cards/BoosterAccessTile.h"
#include "ui/chests_cards/cards/BoosterDataTile.h"
#include "ui/framework/TweenButton.h"

namespace KTV {

void describe(engine::Type<RarityToCardWithCount>& type) {
  type.field("rarity", &RarityToCardWithCount::rarity).required();
  type.field("cardAccessTile", &RarityToCardWithCount::cardAccessTile).required();
}
void describe(engine::Type<RarityToDataCard>& type) {
  type.field("rarity", &RarityToDataCard::rarity).required();
  type.field("cardDataTile", &RarityToDataCard::cardDataTile).required();
}
void describe(engine::Type<BoosterToCardWithCount>& type) {
  using T = BoosterToCardWithCount;
  type.field("boosterID", &T::boosterID).required();
  type.field("cardAccessTile", &T::cardAccessTile).required();
  type.field("cardDataTile", &T::cardDataTile).required();
  type.field("offerAccessTile", &T::offerAccessTile);
  type.field("offerResultAccessTile", &T::offerResultAccessTile);
}

void describe(engine::Type<UICardSpawner>& type) {
  using T = UICardSpawner;
  type.field("rarityToCardWithCountList", &T::rarityToCardWithCountList_).required();
  type.field("rarityToChallengeCard", &T::rarityToChallengeCard_);
  type.field("rarityToDataCard", &T::rarityToDataCard_).required();
  type.field("boosterToCardWithCount", &T::boosterToCardWithCount_);
  type.field("goldAccessTile", &T::goldAccessTile_).required();
}
static engine::Registered<UICardSpawner> registered;

namespace {

// Turns a missing key into an exception instead of a null template. The kind serves only the
// message: an unknown booster gives "no card tile for this booster is described".
template <class Table, class Key>
auto& templateOf(const Table& table, const Key& key, const char* kind) {
  const auto found = table.find(key);
  if (found == table.end()) throw std::logic_error(std::string("no card tile for this ") + kind + " is described");
  return *found->second;
}

// A pooled tile may still have the anchors and position of its last use, so both are set anew.
// Anchors of 0.5 with a position of 0 put it in the middle of its parent. Without a parent the
// hierarchy is left alone and only the rect is reset.
void centre(engine::Component& tile, engine::Object* parent) {
  if (parent) tile.object().setParent(parent, false);
  engine::UiRect& rect = engine::UiRect::of(tile.object());
  rect.setAnchors({0.5f, 0.5f});
  rect.setAnchoredPosition({0, 0});
}

}  // namespace

void UICardSpawner::Initalize() {
  // The flag lets every spawn call this freely: after the first time the maps are ready and the
  // pools are not expanded again.
  if (inited_) return;
  inited_ = true;
  const auto enter = [](auto& table, const auto& key, auto* original) {
    // If a rarity is listed twice, the later entry replaces the earlier one in the map.
    table[key] = original;
    PoolManager::ExpandPoolToSize(original->object(), DEFAULT_POOL_SIZE);
  };
  for (const auto& each : rarityToCardWithCountList_) enter(rarityToCardWithCount_, each.rarity, each.cardAccessTile);
  for (const auto& each : rarityToChallengeCard_) enter(rarityToChallengeCardDict_, each.rarity, each.cardAccessTile);
  for (const auto& each : rarityToDataCard_) enter(rarityToCardData_, each.rarity, each.cardDataTile);
  // Booster templates are only entered for lookup; their pools are not expanded ahead as those of
  // the rarities are.
  for (const auto& each : boosterToCardWithCount_) {
    boosterToCardWithCountDict_[each.boosterID] = each.cardAccessTile;
    boosterToCardDatTileWithCountDict_[each.boosterID] = each.cardDataTile;
  }
}

template <class Tile>
Tile& UICardSpawner::spawn(const Tile& original, engine::Object& parent, bool allowCardHighlight) {
  Tile& tile = PoolManager::Spawn(original, &parent);
  // The overrides are set on the copy, not on the template, and DespawnCard clears them before the
  // tile goes back. A tile without a button is left as it is.
  if (!allowCardHighlight && tile.TweenButton()) {
    tile.TweenButton()->overrideHighlightScale = true;
    tile.TweenButton()->overridePressedScale = true;
  }
  centre(tile, &parent);
  return tile;
}

CardAccessTile& UICardSpawner::SpawnCard(kvlib::Rarity rarity, engine::Object& parent, bool allowCardHighlight) {
  Initalize();
  return spawn(templateOf(rarityToCardWithCount_, rarity, "rarity"), parent, allowCardHighlight);
}

CardAccessTile& UICardSpawner::SpawnChallengeCard(kvlib::Rarity rarity, engine::Object& parent,
                                                  bool allowCardHighlight) {
  Initalize();
  return spawn(templateOf(rarityToChallengeCardDict_, rarity, "rarity"), parent, allowCardHighlight);
}

BoosterAccessTile& UICardSpawner::SpawnBoosterCard(const std::string& boosterID, engine::Object& parent) {
  Initalize();
  return spawn(templateOf(boosterToCardWithCountDict_, boosterID, "booster"), parent, false);
}

CardAccessTile& UICardSpawner::SpawnGoldCard(engine::Object& parent) {
  Initalize();
  return spawn(*goldAccessTile_, parent, false);
}

CardDataTile& UICardSpawner::SpawnDataCard(kvlib::Rarity rarity, engine::Object* parent) {
  Initalize();
  // Goes to the pool directly because the parent may be null here, which the shared spawn method
  // can't take, and because there is no highlight choice to apply.
  CardDataTile& tile = PoolManager::Spawn(templateOf(rarityToCardData_, rarity, "rarity"), parent);
  centre(tile, parent);
  return tile;
}

BoosterDataTile& UICardSpawner::SpawnBoosterDataCard(const std::string& boosterID, engine::Object* parent) {
  Initalize();
  BoosterDataTile& tile =
      PoolManager::Spawn(templateOf(boosterToCardDatTileWithCountDict_, boosterID, "booster"), parent);
  // Unlike SpawnDataCard, a tile without a parent keeps the rect that the pool gave it.
  if (parent) centre(tile, parent);
  return tile;
}

void UICardSpawner::DespawnCard(CardAccessTile* tile) {
  if (!tile) return;
  // The next user may get this very tile, so everything that could be left on its button is
  // undone: a disabled state, click handlers and the two overrides. Without clearing the handlers,
  // a tap would still reach the previous owner.
  if (TweenButton* button = tile->TweenButton()) {
    button->setInteractable(true);
    button->clicked().clear();
    button->overrideHighlightScale = false;
    button->overridePressedScale = false;
  }
  PoolManager::Despawn(tile->object());
}

void UICardSpawner::DespawnDataCard(CardDataTile* tile) {
  if (tile) PoolManager::Despawn(tile->object());
}

}  // namespace KTV
