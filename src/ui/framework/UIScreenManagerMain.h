#pragma once

#include "ui/framework/ScreenManagerBase.h"

namespace KTV {

// Has the screens of the hub and their popups.
class UIScreenManagerMain : public ScreenManagerBase {
 public:
  engine::Canvas* ChestTransitionCanvas() const { return chestTransitionCanvas_; }  // above all screens

  void onCreate() override;

 protected:
  engine::Routine StartUp() override;

 private:
  friend void describe(engine::Type<UIScreenManagerMain>& type);
  engine::Canvas* chestTransitionCanvas_ = nullptr;
  engine::Object* initImage_ = nullptr;  // hides the screens until they are ready
};

}  // namespace KTV
