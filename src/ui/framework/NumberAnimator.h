#pragma once

#include <string>

#include "engine/core/Component.h"
#include "ui/framework/Types.h"

namespace KTV {

// A whole number that counts to its new value. Shown as prefix + "12,345" + postfix.
class NumberAnimator : public engine::Component {
 public:
  static constexpr float ANIMATION_DURATION = 0.5f;  // seconds, where none are given

  void SetNumberInstant(int amount, const std::string& prefix = {}, const std::string& postfix = {});
  // Both return how long it will take; 0 when nobody would see it and it is shown at once.
  float SetNumberAnimated(int amount, const std::string& prefix = {}, const std::string& postfix = {},
                          float duration = 0);
  float AddNumberAnimated(int amount, const std::string& prefix = {}, const std::string& postfix = {},
                          float duration = 0);
  int GetAmount() const { return currentAmount_ + amountToAdd_; }  // to which it counts
  void Stop();                                                     // where it stands

  void onCreate() override;
  void onDisable() override;

 protected:
  friend void describe(engine::Type<NumberAnimator>& type);
  virtual void SetCurrentAmountAsFormattedText(const std::string& prefix, const std::string& postfix);
  virtual void SetAmountAsFormattedText(int amount, const std::string& prefix, const std::string& postfix);

  engine::Label* text_ = nullptr;

 private:
  engine::Routine Count(std::string prefix, std::string postfix);
  void Settle();

  int defaultAmount_ = 0;
  int amountToAdd_ = 0;
  int currentAmount_ = 0;
  float durationLeft_ = 0;
  engine::RoutineHandle count_;
};
void describe(engine::Type<NumberAnimator>& type);

}  // namespace KTV
