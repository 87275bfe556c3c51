/*
 * Plays the pop sounds of the summary. Start either plays the first sound once or, when changing
 * is set, starts a routine that alternates the two. The flag soundPlaying_ is shared by both ways
 * and by the routine's loop.
 */
#include "ui/chests_cards/chests/UIOpenChestSummarySoundPanel.h"

#include "engine/core/Type.h"
#include "game/framework/AudioController.h"

namespace KTV {

void describe(engine::Type<UIOpenChestSummarySoundPanel>& type) {
  using T = UIOpenChestSummarySoundPanel;
  type.field("firstPopSound", &T::firstPopSound_);
  type.field("secondPopSound", &T::secondPopSound_);
  type.field("changing", &T::changing_);
}
static engine::Registered<UIOpenChestSummarySoundPanel> registered;

void UIOpenChestSummarySoundPanel::StartPlayingSound() {
  // In the single-pop case too the flag stays set until StopPlayingSound, so a second start
  // without a stop in between is silent.
  if (soundPlaying_) return;
  soundPlaying_ = true;
  if (changing_) {
    loop_ = start(Alternate());
  } else {
    audioController_->PlayUISound(firstPopSound_);
  }
}

void UIOpenChestSummarySoundPanel::StopPlayingSound() {
  soundPlaying_ = false;
  stop(loop_);
}

void UIOpenChestSummarySoundPanel::onDisable() { StopPlayingSound(); }

engine::Routine UIOpenChestSummarySoundPanel::Alternate() {
  for (bool isFirst = true; soundPlaying_; isFirst = !isFirst) {
    const std::string* sound = isFirst ? &firstPopSound_ : &secondPopSound_;
    audioController_->PlayUISound(*sound);
    // Waits for the pop to end before the other one begins, so the two do not overlap.
    co_await engine::waitWhile([this, sound] { return audioController_->IsSoundPlaying(*sound); });
  }
}

}  // namespace KTV
