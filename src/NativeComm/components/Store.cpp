/*
 * Sends the game's store calls to the platform and hands the answers back as shared records.
 * Queries register their callbacks and are answered by reqId, whereas pay and restore register
 * none: what they bring about arrives as R_TR_STATE at the listener. So initListener has to come
 * first, and a purchase ends with finishTransaction, which needs the ids from the transaction that
 * the listener received.
 */
#include "NativeComm/components/Store.h"

#include <stdexcept>

#include "NativeComm/components/Data.h"
#include "NativeComm/util/MarketInfo.h"
#include "base/Log.h"

namespace NativeComm::components {

void Store::initListener(Action<TransactionPtr> onl, Action<ProductPtr> onOutProductCB) {
  if (onListener_) throw std::runtime_error("Store listener already initialized");
  // Both callbacks are in place before STORE_INIT goes out, because a R_TR_STATE that finds no
  // listener throws.
  onListener_ = std::move(onl);
  onOutProductCB_ = std::move(onOutProductCB);
  send(STORE_INIT, 0);
}

void Store::getStoreAvailability(Action<bool> av) { send(STORE_AVAILABLE, addCallbacks(std::move(av))); }
void Store::getAPIAvailability(Action<bool> av) { send(STORE_API_AVAILABLE, addCallbacks(std::move(av))); }
void Store::payOutProduct() { send(STORE_PAY_OUT_PRODUCT, 0); }
void Store::restore() { send(STORE_RESTORE, 0); }

void Store::getProduct(const StoreProductRequestInfo& sp, Action<ProductPtr> onSuccess, Action<> onError) {
  // The order of the callbacks matters: handleCommand fetches success as number 0 and error as
  // number 1. getProducts keeps the same order.
  send(STORE_GET_PRODUCT, addCallbacks(std::move(onSuccess), std::move(onError)), sp.type, 0,
       Json::object({{"p", sp.productId}}));
}

void Store::getProducts(const std::vector<StoreProductRequestInfo>& sp, Action<std::vector<ProductPtr>> onSuccess,
                        Action<> onError) {
  Json list = Json::list();
  for (const StoreProductRequestInfo& each : sp) list.push(Json::object({{"i", each.productId}, {"t", each.type}}));
  send(STORE_GET_PRODUCTS, addCallbacks(std::move(onSuccess), std::move(onError)), Json::object({{"l", list}}));
}

void Store::pay(const StoreProduct& product) {
  send(STORE_PAY, 0, product.type, 0, Json::object({{"p", product.productId}}));
}

void Store::finishTransaction(const StoreTransaction& tr, bool isConsumable) {
  Json data = Json::object();
  // A failed transaction may lack both ids, which is why neither is taken for granted here.
  setIfGiven(data, "i", tr.containerId);
  setIfGiven(data, "p", tr.productId);
  if (isConsumable) data.set("c", 1);
  send(STORE_FINISH_TR, 0, data);
}

void Store::verifyStoreTransaction(const StoreTransaction* tr, Action<bool> cb) {
  if (!tr || tr->state == StoreTransaction::STATE_ERROR) {
    // Answered before this method returns and without a request; otherwise cb waits for
    // R_STORE_VERIFY_RECP.
    cb(true);
    return;
  }
  Json data = Json::object();
  setIfGiven(data, "p", tr->productId);
  setIfGiven(data, "t", tr->token);
  setIfGiven(data, "r", tr->receipt);
  send(STORE_VERIFY_RECP, addCallbacks(std::move(cb)), data);
}

void Store::openStorePage(const MarketInfo& info, bool openInEmbeddedWindow, bool openAppIfInstalled,
                          const Text& urlParams) {
  Json data = Json::object();
  info.exportTo(data);
  setIfGiven(data, "prms", urlParams);
  // The two flags travel in the reverse order of the parameters: openAppIfInstalled first,
  // openInEmbeddedWindow second.
  send(STORE_PAGE, 0, openAppIfInstalled, openInEmbeddedWindow, data);
}

void Store::hasInstalledApp(const MarketInfo& mi, Action<bool> cb) {
  Json data = Json::object();
  mi.exportTo(data);
  send(STORE_HAS_APP, addCallbacks(std::move(cb)), data);
}

void Store::handleCommand(int command, int reqId, int arg1, int arg2, const Json& data) {
  const bool ok = arg1 == OK;
  switch (command) {
    case R_TR_STATE:
      if (!onListener_) throw std::runtime_error("nobody listens to purchases yet");
      for (const Json::Entry& entry : getList(data, "a").entries()) {
        // Shared, so that the listener can keep the purchase after this loop and finish it later.
        const auto transaction = std::make_shared<StoreTransaction>(entry.value);
        base::guarded("purchase", [&] { onListener_(transaction); });  // the next one may be paid for
      }
      return;
    case R_STORE_GET_PRODUCT:
      if (!ok) return getCallback<void()>(reqId, 1)();
      return getCallback<void(ProductPtr)>(reqId, 0)(std::make_shared<StoreProduct>(data));
    case R_STORE_GET_PRODUCTS:
      if (!ok) return getCallback<void()>(reqId, 1)();
      return getCallback<void(std::vector<ProductPtr>)>(reqId, 0)(getSharedRecords<StoreProduct>(data, "l"));
    case R_HAS_OUT_PRODUCT:
      if (onOutProductCB_) onOutProductCB_(std::make_shared<StoreProduct>(data));
      return;
    // These four answers consist of arg1 alone, so one branch serves them.
    case R_STORE_AVAILABLE:
    case R_STORE_API_AVAILABLE:
    case R_STORE_HAS_APP:
    case R_STORE_VERIFY_RECP:
      return getCallback<void(bool)>(reqId, 0)(ok);
    default:
      return;
  }
}

}  // namespace NativeComm::components
