/*
 * Looks up the texts and pictures of cards by id. onEnable() adds entries for the weapons and gear
 * of the loadout that have upgrade info to those already described, fills in missing texts and
 * only then builds the two id tables, on which the getters rely. An unknown card id throws instead
 * of giving an empty result, so a card has to be described before a tile can show it.
 */
#include "ui/chests_cards/cards/CardTileInfo.h"

#include "GCore/core/ICard.h"
#include "engine/core/Type.h"
#include "engine/render/Picture.h"
#include "game/player/Inventory.h"
#include "game/player/gear/GearBase.h"
#include "game/player/weapons/WeaponBase.h"

namespace KTV {

void describe(engine::Type<CardTileInfoItem>& type) {
  using T = CardTileInfoItem;
  type.field("cardId", &T::cardId);
  type.field("cardName", &T::cardName);
  type.field("cardNameMultiple", &T::cardNameMultiple);
  type.field("cardDesc", &T::cardDesc);
  type.field("cardSprite", &T::cardSprite);
}

void describe(engine::Type<BoosterTileInfoItem>& type) {
  type.field("boosterId", &BoosterTileInfoItem::boosterId);
  type.field("boosterMapImage", &BoosterTileInfoItem::boosterMapImage);
}

void describe(engine::Type<CardTileInfo>& type) {
  using T = CardTileInfo;
  type.field("cardTileInfoItems", &T::cardTileInfoItems_).required();
  type.field("mapBoostersInfoItems", &T::mapBoostersInfoItems_);
  type.field("maxedLocString", &T::maxedLocString_);
}
static engine::Registered<CardTileInfo> registered;

// A text that is already set wins; only an empty one gets the term.
static void fill(engine::LocalText& text, const std::string& term) {
  if (text.empty()) text = engine::LocalText::ofTerm(term);
}

void CardTileInfo::onEnable() {
  const auto addCarried = [this](const auto& carried) {
    for (auto* each : carried) {
      if (!each->CardUpgradeInfo()) continue;  // a mistake that has been named
      // The part after the last slash names the picture: "gear/vest" gives "ui/cards/vest".
      // Without a slash rfind() gives npos, and npos + 1 is 0, so the whole name is used.
      const std::string file = each->name().substr(each->name().rfind('/') + 1);
      cardTileInfoItems_.push_back({.cardId = each->getId(), .cardSprite = engine::Picture::get("ui/cards/" + file)});
    }
  };
  addCarried(loadout_->AllWeapons());
  addCarried(loadout_->AllGear());
  for (CardTileInfoItem& item : cardTileInfoItems_) {
    fill(item.cardName, "cards/" + item.cardId);
    fill(item.cardNameMultiple, "cards/" + item.cardId + "_many");
    fill(item.cardDesc, "cards/" + item.cardId + "_desc");
  }
  const auto enter = [](auto& table, const std::string& id, const auto& item) {
    if (!table.emplace(id, &item).second) throw std::logic_error("'" + id + "' is described twice");
  };
  // The tables point into the lists, so they are filled after the last push_back(), which could
  // move the items.
  for (const CardTileInfoItem& item : cardTileInfoItems_) enter(cardsByIds_, item.cardId, item);
  for (const BoosterTileInfoItem& item : mapBoostersInfoItems_) enter(boostersByIds_, item.boosterId, item);
}

const CardTileInfoItem& CardTileInfo::Item(const std::string& cardId) const {
  const auto found = cardsByIds_.find(cardId);
  if (found != cardsByIds_.end()) return *found->second;
  throw std::logic_error("no card '" + cardId + "' is described");
}

engine::Picture* CardTileInfo::GetCardSpriteById(const std::string& cardId) const { return Item(cardId).cardSprite; }

engine::Picture* CardTileInfo::GetBoosterMapSprite(const std::string& boosterId) const {
  const auto found = boostersByIds_.find(boosterId);
  // A booster without a map entry falls back to its card picture, and that lookup throws if the
  // card is unknown too.
  return found != boostersByIds_.end() ? found->second->boosterMapImage : GetCardSpriteById(boosterId);
}

std::string CardTileInfo::GetCardNameText(const kvlib::ICard& card) const { return Item(card.getId()).cardName.get(); }
std::string CardTileInfo::GetCardMultipleNameText(const kvlib::ICard& card) const {
  return Item(card.getId()).cardNameMultiple.get();
}
std::string CardTileInfo::GetCardDescText(const kvlib::ICard& card) const { return Item(card.getId()).cardDesc.get(); }

std::string CardTileInfo::GetRarityText(const kvlib::ICard& card) {
  static constexpr const char* RARITIES[] = {"label/common", "label/rare", "label/epic", "label/legendary"};
  // The labels follow the numeric order of the rarities: 0 is common, 3 legendary. A negative
  // value becomes a huge size_t, so it ends up with "" just as 4 does.
  const auto rarity = static_cast<size_t>(card.getRarity());
  return rarity < std::size(RARITIES) ? engine::Texts::get(RARITIES[rarity]) : "";
}

float CardTileInfo::GetLevelUpProgressNormalized(kvlib::ICard& card) const {
  // 3 of 10 gives 0.3; the casts keep a division of whole numbers from making it 0, and the result
  // can exceed 1.
  return static_cast<float>(card.getCount()) / static_cast<float>(card.getCountForNextLevel());
}

std::string CardTileInfo::GetCardsCountText(kvlib::ICard& card) const {
  if (card.isMaxLevel()) return maxedLocString_.get();
  return engine::format("{0} / {1}", card.getCount(), card.getCountForNextLevel());
}

bool CardTileInfo::IsReadyForUpgrade(kvlib::ICard& card) const { return card.canUpgrade(); }
// A pattern, not a finished text: the tiles put the level in with engine::format().
std::string CardTileInfo::GetCardLevelText() const { return engine::Texts::get("label/card_level"); }

}  // namespace KTV
