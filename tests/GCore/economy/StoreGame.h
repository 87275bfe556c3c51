#pragma once

#include "GCore/core/InventoryInternal.h"
#include "GCore/core/WorldData.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/ProductPurchaseResult.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/StoreManager.h"
#include "tests/GCore/CoreFixture.h"

namespace kvlib {

// A player past the first steps, in a shop whose products are loaded.
class StoreGame : public CoreFixture {
 protected:
  void SetUp() override {
    CoreFixture::SetUp();
    core().completeTutorial(0);
  }
  StoreManager& store() { return core().getStoreManager(); }
  InventoryInternal& inventory() { return core().getInventoryInternal(); }

  // The simulated platform refuses its first answers.
  void loadProducts() {
    for (int i = 0; i < 5; ++i) {
      bool loaded = false;
      store().tryLoadProducts([&](StoreManager::Catalogue* products) { loaded = products != nullptr; });
      pass(4);
      if (loaded) return;
    }
    FAIL() << "no products";
  }
  std::shared_ptr<MetaProduct> product(const std::string& id) { return store().getMetaProductFromLoadedProducts(id); }

  void own(int crystals, int gold) {
    inventory().addCrystals(crystals - inventory().getCrystals(), false, false, true);
    inventory().addGold(gold - inventory().getGold(), false, false, true);
  }
  std::pair<int, int> crystalsAndGold() { return {inventory().getCrystals(), inventory().getGold()}; }

  void unlock(const std::string& world, int index) {
    core().getWorldData().unlock(WorldData::getKey(level(world, index).getWorld(), level(world, index)));
  }
  void complete(const std::string& world, int index) {
    unlock(world, index);
    core().getWorldData().complete(WorldData::getKey(level(world, index).getWorld(), level(world, index)));
  }

  // A purchase as the platform's store delivers it; the result: whether it may be forgotten there.
  bool deliver(const std::string& id, const std::string& number, Action<> onFinish = nullptr) {
    auto transaction = std::make_shared<StoreManager::StoreTransaction>(
        Json::object({{"s", StoreManager::StoreTransaction::STATE_OK}, {"i", id}, {"c", number}, {"r", "receipt"}}));
    const auto finished = std::make_shared<bool>(false);
    store().callOnInAppCallbackFromAppStore(true, id, false, transaction, [finished, onFinish] {
      *finished = true;
      if (onFinish) onFinish();
    });
    pass(4);
    return *finished;
  }
};

}  // namespace kvlib
