/*
 * Counts a label to a new amount over time, or sets it at once. During a count currentAmount_
 * keeps the start and amountToAdd_ the way to go; Settle joins the two after the last frame or on
 * disabling, while Stop drops the rest.
 */
#include "ui/framework/NumberAnimator.h"

#include "base/Rounding.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "engine/ui/Label.h"

namespace KTV {

void describe(engine::Type<NumberAnimator>& type) {
  type.field("text", &NumberAnimator::text_).fromOwnObject().required();
  type.field("defaultAmount", &NumberAnimator::defaultAmount_);
}
static engine::Registered<NumberAnimator> registered;

void NumberAnimator::onCreate() {
  // An amount that was set before creation wins over the default.
  if (currentAmount_ != 0) return;
  currentAmount_ = defaultAmount_;
  SetCurrentAmountAsFormattedText({}, {});
}

void NumberAnimator::SetNumberInstant(int amount, const std::string& prefix, const std::string& postfix) {
  // Otherwise a running count would write over the new text, and its rest would be added to the
  // new amount.
  Stop();
  currentAmount_ = amount;
  SetCurrentAmountAsFormattedText(prefix, postfix);
}

float NumberAnimator::SetNumberAnimated(int amount, const std::string& prefix, const std::string& postfix,
                                        float duration) {
  return AddNumberAnimated(amount - GetAmount(), prefix, postfix, duration);
}

float NumberAnimator::AddNumberAnimated(int amount, const std::string& prefix, const std::string& postfix,
                                        float duration) {
  // A count on a hidden label would not be seen, so the amount is set at once, and the 0 tells the
  // caller that there is nothing to wait for.
  if (!isActive() || !text_->object().isActive()) {
    SetNumberInstant(GetAmount() + amount, prefix, postfix);
    return 0;
  }
  amountToAdd_ += amount;
  // A duration of 0 or less falls back to the default, as Count divides by this value.
  durationLeft_ = duration > 0 ? duration : ANIMATION_DURATION;
  const float takes = durationLeft_;
  stop(count_);
  count_ = start(Count(prefix, postfix));
  return takes;
}

// Counts in doubles: floats can't tell large balances apart.
engine::Routine NumberAnimator::Count(std::string prefix, std::string postfix) {
  const double from = currentAmount_, way = amountToAdd_;
  const float speed = 1 / durationLeft_;
  float progress = 0;
  while (progress < 1) {
    const float delta = engine::Time::delta();
    progress += delta * speed;
    durationLeft_ -= delta;
    // From 100 with 50 to go in 0.5 s, a first frame of 0.1 s brings progress to 0.2 and shows
    // 110. The cap at 1 keeps a long last frame from overshooting.
    const int shown = static_cast<int>(base::roundEven(from + way * std::min(progress, 1.0f)));
    SetAmountAsFormattedText(shown, prefix, postfix);
    co_await engine::nextFrame();
  }
  Settle();
  SetCurrentAmountAsFormattedText(prefix, postfix);
}

void NumberAnimator::Settle() {
  currentAmount_ += amountToAdd_;
  amountToAdd_ = 0;
  durationLeft_ = 0;
}

void NumberAnimator::Stop() {
  stop(count_);
  amountToAdd_ = 0;
  durationLeft_ = 0;
}

// A count that is cut short is booked in full, so the amount is already the target afterwards.
void NumberAnimator::onDisable() { Settle(); }

void NumberAnimator::SetCurrentAmountAsFormattedText(const std::string& prefix, const std::string& postfix) {
  text_->setText(prefix + engine::format("{0:N0}", currentAmount_) + postfix);
}

void NumberAnimator::SetAmountAsFormattedText(int amount, const std::string& prefix, const std::string& postfix) {
  text_->setText(prefix + engine::format("{0:N0}", amount) + postfix);
}

}  // namespace KTV
