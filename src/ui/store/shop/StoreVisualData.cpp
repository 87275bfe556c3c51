/*
 * Answers what a store product is called, how it looks and how it is paid for, given its id. The
 * kind of a product follows from fixed lists of ids, while names, texts and pictures come from
 * products_ through Find. An id without data doesn't fail: the caller gets a fallback and the log
 * gets an error.
 */
#include "ui/store/shop/StoreVisualData.h"

#include <algorithm>

#include "base/Log.h"
#include "engine/core/Type.h"
#include "engine/render/Picture.h"

namespace KTV {

void describe(engine::Type<StoreProductLook>& type) {
  using T = StoreProductLook;
  type.field("id", &T::id);
  type.field("name", &T::name);
  type.field("desc", &T::desc);
  type.field("picture", &T::picture);
  type.field("particleCount", &T::particleCount);
}
void describe(engine::Type<StoreVisualData>& type) {
  type.field("products", &StoreVisualData::products_).required();
  type.field("defaultPicture", &StoreVisualData::defaultPicture_).required();
}
static engine::Registered<StoreVisualData> registered;

// Compares whole ids with case, so a longer id that merely starts like one in the list doesn't
// match.
static bool IsOneOf(const std::string& id, std::initializer_list<const char*> ids) {
  return std::find(ids.begin(), ids.end(), id) != ids.end();
}

bool StoreVisualData::IsChestProduct(const std::string& id) {
  return IsOneOf(id, {"c_comm", "c_rar", "c_epic", "c_leg"});
}

bool StoreVisualData::IsPriceInCrystals(const std::string& id) {
  // Tokens and chests count as a whole, gold packs by id: g_stack is paid in crystals, g_free is
  // not. A new pack for crystals must be added here.
  return IsTokenProduct(id) || IsChestProduct(id) || IsOneOf(id, {"g_fistful", "g_stack", "g_pile", "g_mountain"});
}

const StoreProductLook* StoreVisualData::Find(const std::string& id) const {
  // The first entry with the id wins, and the returned pointer is into products_.
  const auto found = std::find_if(products_.begin(), products_.end(), [&](const auto& each) { return each.id == id; });
  return found == products_.end() ? nullptr : &*found;
}

std::string StoreVisualData::TextOf(const std::string& id, engine::LocalText StoreProductLook::*text,
                                    Ids& missing) const {
  const StoreProductLook* look = Find(id);
  // A term counts as present without a look at its text; plain text must not be empty.
  if (look && ((look->*text).isTerm() || !(look->*text).empty())) return (look->*text).get();
  // insert reports whether the id is new, so a text asked for again and again is logged once.
  // Names and descriptions have separate sets, so a missing name doesn't silence a missing
  // description.
  if (missing.insert(id).second) base::Log::error("NO DATA FOR " + id);
  return "";
}

engine::Picture* StoreVisualData::GetSpriteFromProductId(const std::string& id) const {
  const StoreProductLook* look = Find(id);
  // An entry without a picture is treated like an unknown id, and unlike the texts it is logged on
  // each call.
  if (look && look->picture) return look->picture;
  base::Log::error("NO PRODUCT DETAILS" + id);
  return defaultPicture_;
}

std::string StoreVisualData::GetProductNameFromId(const std::string& id) const {
  return TextOf(id, &StoreProductLook::name, nameless_);
}

std::string StoreVisualData::GetProductDescFromId(const std::string& id) const {
  return TextOf(id, &StoreProductLook::desc, undescribed_);
}

int StoreVisualData::GetParticleCountFromProductID(const std::string& id) const {
  const StoreProductLook* look = Find(id);
  // An unknown id gets 1, the same as an entry that sets no count, and nothing is logged.
  return look ? look->particleCount : 1;
}

}  // namespace KTV
