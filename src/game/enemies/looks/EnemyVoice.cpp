/*
 * Plays sounds for an enemy in two ways. The start of an animation and the events within it are
 * looked up by name in one table, and apart from that a countdown over the frames sets off a groan
 * while the enemy lives.
 */
#include "game/enemies/looks/EnemyVoice.h"

#include "base/Random.h"
#include "engine/core/Type.h"
#include "engine/skeleton/Skeleton.h"
#include "game/enemies/EnemyController.h"
#include "game/framework/AudioController.h"
#include "game/framework/TimeController.h"

namespace KTV {

void describe(engine::Type<EnemyVoice>& type) {
  using T = EnemyVoice;
  type.field("enemyController", &T::enemyController_).fromOwnObject().required();
  type.field("skeletonAnimation", &T::skeletonAnimation_).fromChildren().required();
  type.field("sounds", &T::sounds_);
  type.field("groan", &T::groan_);
  type.field("groanPause", &T::groanPause_);
}
static engine::Registered<EnemyVoice> registered;

void EnemyVoice::onCreate() {
  engine::Tracks& tracks = skeletonAnimation_->tracks();
  tracks.start.add(base::method<&EnemyVoice::onAnimation>(this));
  tracks.event.add(base::method<&EnemyVoice::onEvent>(this));
}

// The first groan comes sooner than later ones, between 0 and the least pause, which spreads out
// enemies enabled together.
void EnemyVoice::onEnable() { untilGroan_ = base::sharedRandom().range(0.0f, groanPause_.x); }

void EnemyVoice::onFrame() {
  if (groan_.empty() || !enemyController_->IsAlive()) return;
  untilGroan_ -= TimeController::DeltaTime();
  if (untilGroan_ > 0) return;
  // Drawn anew after each groan: 3 to 9 seconds unless set otherwise.
  untilGroan_ = base::sharedRandom().range(groanPause_.x, groanPause_.y);
  audioController_->PlaySoundGroupAndForget(groan_, &object());
}

void EnemyVoice::onAnimation(engine::TrackEntry& entry) { play(entry.name()); }
void EnemyVoice::onEvent(engine::TrackEntry&, const std::string& event) { play(event); }

// A name without an entry stays silent. An animation and an event of the same name share one
// sound.
void EnemyVoice::play(const std::string& occasion) {
  if (auto sound = sounds_.find(occasion); sound != sounds_.end()) {
    audioController_->PlaySoundGroupAndForget(sound->second, &object());
  }
}

}  // namespace KTV
