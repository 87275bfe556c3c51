#pragma once

#include <map>

#include "GCore/economy/MetaProductOffer.h"
#include "GCore/economy/StoreManager.h"

namespace kvlib {

// What the store manager's source files share.
struct StoreManager::State {
  // Waits for the result of one product; results of others pass it by.
  struct OneShot {
    std::string id;
    ResultCallback cb;
  };

  GCore& core;
  InventoryInternal& inventory;
  Tallyforge& tallyforge;
  Platform platform;
  NativeComm::storage2::CloudLogStorage2* st;  // none in the editor context
  SlotsMasterInternal& slotsMaster;
  bool isEditorContext;

  bool productsLoadedSuccessfuly = false;  // by the last query
  Catalogue loadedProducts;
  int activeOfferIndex = 0;  // of the latest request
  std::map<std::string, std::shared_ptr<MetaProductOffer>> offerCache;

  ResultCallback inappCB;
  std::optional<OneShot> oneShot;
  Text inPurchaseFlow;  // the product that the platform's store takes the money for
  int payments = 0;
  std::map<std::string, std::string> purchaseLocation;
  bool crystalsGoldCBOnPurchaseSuccess = false;
  Action<const StoreProduct&, Text, Text> purchaseAnalytics;
};

}  // namespace kvlib
