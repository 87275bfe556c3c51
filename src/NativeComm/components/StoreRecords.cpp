/*
 * Builds purchase and product records from the store's data, with findText for values that may be
 * absent. A failed purchase is read more leniently than others and gets no token or receipt.
 */
#include "NativeComm/components/StoreRecords.h"

#include <charconv>

#include "NativeComm/components/BaseComp.h"
#include "NativeComm/components/Data.h"

namespace NativeComm::components::store {

StoreTransaction::StoreTransaction(const Json& data) : state(BaseComp::getIntKey(data, "s")) {
  if (state == STATE_ERROR) {
    productId = findText(data, "i");
    containerId = findText(data, "c");
  } else {
    productId = getText(data, "i");
    containerId = getText(data, "c");
    token = findText(data, "t");
    receipt = findText(data, "r");
  }
}

StoreProduct::StoreProduct(const Json& data)
    : productId(getText(data, "i")),
      price(getText(data, "p")),
      title(getText(data, "t")),
      desc(getText(data, "d")),
      type(BaseComp::getIntKey(data, "y")),
      currencyCode(findText(data, "c")) {
  if (!currencyCode) return;
  const std::string text = getText(data, "u");
  const char* end = text.data() + text.size();
  // The whole text has to be a number: "4.99" gives 4.99, while "4,99" stops at the comma with 4
  // and is set back to 0. An empty text leaves the 0 it began with.
  if (std::from_chars(text.data(), end, unformattedPrice).ptr != end) unformattedPrice = 0;  // it is no number
}

StoreProduct::StoreProduct(std::string productId, std::string price, int type, Json userData)
    : productId(std::move(productId)), price(std::move(price)), type(type), userData(std::move(userData)) {}

}  // namespace NativeComm::components::store
