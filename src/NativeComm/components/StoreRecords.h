#pragma once

#include <memory>

#include "NativeComm/Types.h"

namespace NativeComm::components {
namespace store {

// One purchase as the store reports it.
struct StoreTransaction {
  static constexpr int STATE_OK = 1;
  static constexpr int STATE_ERROR = 2;
  static constexpr int STATE_RESTORED = 3;

  explicit StoreTransaction(const Json& data);

  Text productId;
  int state;
  Text containerId;  // the store's own number of the purchase, needed to finish it
  Text token;
  Text receipt;
};

// A product as the store shows it.
struct StoreProduct {
  explicit StoreProduct(const Json& data);
  StoreProduct(std::string productId, std::string price, int type, Json userData = nullptr);

  std::string productId;
  std::string price;  // as it is displayed
  Text title, desc;
  int type;       // one of StoreProductRequestInfo's
  Json userData;  // the caller's own
  Text currencyCode;
  double unformattedPrice = 0;
};

// Which product is asked for.
struct StoreProductRequestInfo {
  static constexpr int TYPE_NON_CONSUMABLE = 1;
  static constexpr int TYPE_CONSUMABLE = 2;
  static constexpr int TYPE_SUBSCRIPTION = 3;

  StoreProductRequestInfo(int type, std::string productId, Json userData = nullptr)
      : type(type), productId(std::move(productId)), userData(std::move(userData)) {}

  int type;
  std::string productId;
  Json userData;
};

}  // namespace store

using store::StoreProduct;
using store::StoreProductRequestInfo;
using store::StoreTransaction;

}  // namespace NativeComm::components
