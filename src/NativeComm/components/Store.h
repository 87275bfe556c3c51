#pragma once

#include "NativeComm/components/BaseComp.h"
#include "NativeComm/components/StoreRecords.h"

namespace NativeComm::components {

// The platform's in-app purchases. Purchases never come back as a reply to pay(): every purchase, restored or pending
// one reaches the one transaction listener.
class Store : public BaseComp {
 public:
  using TransactionPtr = std::shared_ptr<StoreTransaction>;
  using ProductPtr = std::shared_ptr<StoreProduct>;

  enum Request {
    STORE_PAGE = 1,
    STORE_INIT = 2,
    STORE_FINISH_TR = 3,
    STORE_GET_PRODUCT = 4,
    STORE_PAY = 5,
    STORE_RESTORE = 6,
    STORE_AVAILABLE = 7,
    STORE_API_AVAILABLE = 8,
    STORE_GET_PRODUCTS = 9,
    STORE_PAY_OUT_PRODUCT = 10,
    STORE_HAS_APP = 11,
    STORE_VERIFY_RECP = 12,
  };
  enum Reply {
    R_TR_STATE = 2,
    R_STORE_GET_PRODUCT = 3,
    R_STORE_AVAILABLE = 4,
    R_STORE_API_AVAILABLE = 5,
    R_STORE_GET_PRODUCTS = 6,
    R_HAS_OUT_PRODUCT = 7,
    R_STORE_HAS_APP = 8,
    R_STORE_VERIFY_RECP = 9,
  };

  using BaseComp::BaseComp;
  void handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) override;

  // Throws when there is a listener already.
  void initListener(Action<TransactionPtr> onl, Action<ProductPtr> onOutProductCB);
  void getStoreAvailability(Action<bool> av);  // may the player buy?
  void getAPIAvailability(Action<bool> av);    // is there a store at all?
  void getProduct(const StoreProductRequestInfo& sp, Action<ProductPtr> onSuccess, Action<> onError);
  void getProducts(const std::vector<StoreProductRequestInfo>& sp, Action<std::vector<ProductPtr>> onSuccess,
                   Action<> onError);
  void pay(const StoreProduct& product);
  void payOutProduct();  // goes on with a purchase that began outside the game
  void restore();
  void finishTransaction(const StoreTransaction& tr, bool isConsumable);
  // None, or a failed one, has no receipt to check and counts as verified.
  void verifyStoreTransaction(const StoreTransaction* tr, Action<bool> cb);
  void openStorePage(const MarketInfo& info, bool openInEmbeddedWindow, bool openAppIfInstalled, const Text& urlParams);
  void hasInstalledApp(const MarketInfo& mi, Action<bool> cb);

 private:
  Action<TransactionPtr> onListener_;
  Action<ProductPtr> onOutProductCB_;
};

}  // namespace NativeComm::components
