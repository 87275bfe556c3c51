#pragma once

#include "engine/core/Texts.h"
#include "ui/framework/UIBaseMainScreen.h"

namespace KTV {

struct CampaignCompleteData {
  bool hasChangedDiff;  // it begins anew, and harder
};

// The campaign is won: which one, and which one starts now.
class UICampaignCompleteScreen : public UIBaseMainScreen {
 public:
  void OnEnter(const std::any& data) override;
  void PerformBack() override { CloseSelf(); }

 private:
  friend void describe(engine::Type<UICampaignCompleteScreen>& type);
  engine::Label *firstText_ = nullptr, *secondText_ = nullptr;
  engine::LocalText normalStr_, hardStr_, insaneStr_, firstTextStr_, secondTextStr_, insanteTextStr_;
};

}  // namespace KTV
