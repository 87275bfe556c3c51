#pragma once

#include "engine/core/Component.h"
#include "engine/core/Only.h"
#include "ui/framework/Types.h"

namespace KTV {

class UIFacebookRequestHelper;

// Hands out what finished missions have earned. The server may answer while the home screen still opens, lands a chest
// or is covered: the rewards wait until it rests. While it does, they are also asked for, since a mission may end
// meanwhile.
class UIMissionRewardPresenter : public engine::Component {
 public:
  void onFrame() override;

 private:
  friend void describe(engine::Type<UIMissionRewardPresenter>& type);
  void Ask();
  void Present();

  engine::Only<UIInstanceMain> uiInstanceMain_;
  UIHomeScreen* homeScreen_ = nullptr;
  engine::Only<OpenChestHelper> openChestHelper_;
  engine::Only<UIFacebookRequestHelper> requestHelper_;
  double nextQuestion_ = 0;
};

}  // namespace KTV
