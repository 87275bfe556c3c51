#pragma once

#include "GCore/core/ICardMeta.h"
#include "engine/core/Asset.h"
#include "ui/framework/Types.h"

namespace KTV {

// The cards that a chest gave, for an offer to upgrade them at once. None is made for now.
class InstantCardUpgradeStorage : public engine::Asset {
 public:
  void StoreBrokerData(std::vector<kvlib::ICardMeta> cardsMeta);
  bool ShouldDisplayUpgradeOffer() const { return false; }
  const kvlib::ICardMeta& GetCurrentDisplayOffer() const;  // the next one that wasn't shown; fails after the last
  void SetCurrentOfferShown() { ++shownUpgradeCardIx_; }

 private:
  std::vector<kvlib::ICardMeta> cardsMeta_;
  int shownUpgradeCardIx_ = -1;
};

}  // namespace KTV
