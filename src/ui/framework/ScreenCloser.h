#pragma once

#include "engine/core/Component.h"

namespace KTV {

// Makes the button on which it stands do what the back key does on its screen.
class ScreenCloser : public engine::Component {
 public:
  void onCreate() override;

 private:
  void OnClick();
};

}  // namespace KTV
