#include "NativeComm/util/MarketInfo.h"

#include "NativeComm/util/Conv.h"

namespace NativeComm {

namespace {

Text textUnder(const Json& data, std::string_view key) {
  const Json* found = data.find(key);
  return found ? Text(found->asString()) : Text();
}

}  // namespace

MarketInfo::MarketInfo(int marketType, Text packageName, Text marketId, Text marketWebId, Text marketOtherId)
    : marketType(marketType),
      packageName(std::move(packageName)),
      marketId(std::move(marketId)),
      marketWebId(std::move(marketWebId)),
      marketOtherId(std::move(marketOtherId)) {}

MarketInfo::MarketInfo(const Json& data)
    : marketType(util::Conv::toInt(data.get("mt"))),
      packageName(textUnder(data, "mp")),
      marketId(textUnder(data, "mi")),
      marketWebId(textUnder(data, "mw")),
      marketOtherId(textUnder(data, "mo")) {}

void MarketInfo::exportTo(Json& data) const {
  data.set("mt", marketType);
  const std::pair<const char*, const Text*> texts[] = {
      {"mp", &packageName}, {"mi", &marketId}, {"mw", &marketWebId}, {"mo", &marketOtherId}};
  for (const auto& [key, text] : texts) {
    if (*text) data.set(key, **text);
  }
}

}  // namespace NativeComm
