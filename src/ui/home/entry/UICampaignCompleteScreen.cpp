#include "ui/home/entry/UICampaignCompleteScreen.h"

#include "GCore/core/GCore.h"
#include "engine/ui/Label.h"

namespace KTV {

void describe(engine::Type<UICampaignCompleteScreen>& type) {
  using T = UICampaignCompleteScreen;
  type.base<UIBaseMainScreen>();
  type.field("firstText", &T::firstText_).required();
  type.field("secondText", &T::secondText_).required();
  type.field("normalStr", &T::normalStr_);
  type.field("hardStr", &T::hardStr_);
  type.field("insaneStr", &T::insaneStr_);
  type.field("firstTextStr", &T::firstTextStr_);
  type.field("secondTextStr", &T::secondTextStr_);
  type.field("insanteTextStr", &T::insanteTextStr_);
  type.method("PerformBack", &T::PerformBack);
}
static engine::Registered<UICampaignCompleteScreen> registered;

void UICampaignCompleteScreen::OnEnter(const std::any& data) {
  UIBaseMainScreen::OnEnter(data);
  const kvlib::CampaignDifficulty difficulty = kvlib::GCore::get().getCampaignDifficulty();
  const engine::LocalText* names[] = {&normalStr_, &hardStr_, &insaneStr_};
  const size_t now = static_cast<size_t>(difficulty) % std::size(names);
  const size_t before = (now + std::size(names) - 1) % std::size(names);
  const bool isAgain =
      difficulty == kvlib::CampaignDifficulty::Insane && !NeededData<CampaignCompleteData>(data).hasChangedDiff;
  firstText_->setText(firstTextStr_.format(names[isAgain ? now : before]->get()));
  secondText_->setText(isAgain ? insanteTextStr_.get() : secondTextStr_.format(names[now]->get()));
}

}  // namespace KTV
