#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Texts.h"

namespace engine {
class Picture;
}

namespace KTV {

struct StoreProductLook {
  std::string id;
  engine::LocalText name, desc;        // '$' is one that says nothing on purpose
  engine::Picture* picture = nullptr;  // none: a chest or a pack shows what is in it
  int particleCount = 1;
};

// What each product of the store is called and looks like.
class StoreVisualData : public engine::Asset {
 public:
  static bool IsFreeProduct(const std::string& id) { return id == "g_free" || id == "d_free"; }
  static bool IsFreeGoldRelated(const std::string& id) { return id == "g_free"; }
  static bool IsPriceInCrystals(const std::string& id);
  static bool IsTokenProduct(const std::string& id) { return id == "t_box" || id == "t_big_box" || id == "t_mega_box"; }
  static bool IsChestProduct(const std::string& id);

  engine::Picture* GetSpriteFromProductId(const std::string& id) const;
  std::string GetProductNameFromId(const std::string& id) const;
  std::string GetProductDescFromId(const std::string& id) const;
  int GetParticleCountFromProductID(const std::string& id) const;

 private:
  friend void describe(engine::Type<StoreVisualData>& type);
  const StoreProductLook* Find(const std::string& id) const;  // may be none
  using Ids = std::set<std::string>;
  std::string TextOf(const std::string& id, engine::LocalText StoreProductLook::*text, Ids& missing) const;
  std::vector<StoreProductLook> products_;
  engine::Picture* defaultPicture_ = nullptr;
  mutable Ids nameless_, undescribed_;  // those that have been logged
};

}  // namespace KTV
