#include "ui/store/UICurrencyUpdaterData.h"

#include "engine/core/Type.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIPlayerStatusScreen.h"

namespace KTV {

void describe(engine::Type<UICurrencyUpdaterData>& type) {
  type.field("uiInstancePlayerStatus", &UICurrencyUpdaterData::uiInstancePlayerStatus_).onlyAsset();
}
static engine::Registered<UICurrencyUpdaterData> registered;

void UICurrencyUpdaterData::OnUpdateCrystals(int crystals) {
  if (UIPlayerStatusScreen* bar = statusBar()) bar->UpdateCrystalsAmount(crystals);
}
void UICurrencyUpdaterData::OnUpdateGold(int gold) {
  if (UIPlayerStatusScreen* bar = statusBar()) bar->UpdateGoldAmount(gold);
}
void UICurrencyUpdaterData::OnUpdateTokens(int tokens) {
  if (UIPlayerStatusScreen* bar = statusBar()) bar->UpdateTokensAmount(tokens);
}

UIPlayerStatusScreen* UICurrencyUpdaterData::statusBar() const {
  return uiInstancePlayerStatus_->Manager() ? uiInstancePlayerStatus_->Screens().PlayerStatusScreen() : nullptr;
}

}  // namespace KTV
