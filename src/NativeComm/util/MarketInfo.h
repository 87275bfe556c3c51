#pragma once

#include "NativeComm/Types.h"

namespace NativeComm {

// A store's page for a game, in the form that the native side expects.
class MarketInfo {
 public:
  static constexpr int STORE_APPLE = 1;
  static constexpr int STORE_PLAY = 2;
  static constexpr int STORE_AMAZON = 3;
  static constexpr int STORE_APPWORLD = 4;
  static constexpr int STORE_WSA = 5;
  static constexpr int STORE_FB = 6;
  static constexpr int STORE_SAMSUNG = 7;
  static constexpr int STORE_SAMSUNG_TV = 8;
  static constexpr int STORE_TIZEN = 9;
  static constexpr int STORE_WEB = 10;

  MarketInfo(int marketType, Text packageName, Text marketId = {}, Text marketWebId = {}, Text marketOtherId = {});
  explicit MarketInfo(const Json& data);  // throws without a market type
  void exportTo(Json& data) const;        // only what is set

  int marketType = 0;
  Text packageName, marketId, marketWebId, marketOtherId;
};

}  // namespace NativeComm
