#pragma once

#include "ui/level/results/rewards/UICurrencyFlight.h"

namespace kvlib {
class ProductPurchaseResult;
}

namespace KTV {

class StoreVisualData;
class UICurrencyUpdaterData;

// An amount with a picture that its screen chooses.
class UIPurchaseSuccessContainer : public UICurrencyFlight {
 public:
  using Result = kvlib::ProductPurchaseResult;
  void ShowWithResult(const Result& result, const StoreVisualData& dataHelper);  // nothing for a chest
  // These two take the place of what is on show.
  void ShowWithSpecialGoldResult(const Result& result, Action showCompleteCB);
  void ShowWithSpecialCrystalsResult(const Result& result, Action showCompleteCB);
  void ShowWithImageAndCount(engine::Picture* picture, int count);  // "+50", in the middle
  void ShowWithImageAndCount(engine::Picture* picture, int count, const std::string& postfix);
  void ShowWithCount(int count);  // of the daily gold
  void ShowWithCrystalsCount(int count);
  void ShowWithGoldCount(int count) { ShowWithCrystalsCount(count); }

  void onCreate() override;

 private:
  friend void describe(engine::Type<UIPurchaseSuccessContainer>& type);
  void ShowSpecial(engine::Picture* picture, int count, Action showCompleteCB);

  engine::Picture *dailyGoldSprite_ = nullptr, *specialOfferGoldSprite_ = nullptr,
                  *specialOfferCrystalsSprite_ = nullptr;
};

}  // namespace KTV
