#include "tests/proving/ProvingWalker.h"

#include "engine/core/Time.h"
#include "engine/skeleton/Skeleton.h"

void describe(engine::Type<ProvingWalker>& type) {
  type.field("skeleton", &ProvingWalker::skeleton_).fromOwnObject().required();
  type.field("from", &ProvingWalker::from_);
  type.field("to", &ProvingWalker::to_);
}
static engine::Registered<ProvingWalker> registered;

void ProvingWalker::OnSpawn() {
  health_ = HEALTH;
  fallenFor_ = 0;
  skeleton_->tracks().clear();
  skeleton_->tracks().set(0, "walk");
}

void ProvingWalker::onFrame() {
  if (health_ <= 0) fallenFor_ += engine::Time::delta();
  if (fallenFor_ < 3 && object().position().x > to_) return;
  object().setPosition({from_, object().position().y, 0});
  OnSpawn();
}

bool ProvingWalker::hit() {
  if (health_ <= 0) return false;
  engine::Tracks& tracks = skeleton_->tracks();
  if (--health_ > 0) {
    tracks.set(3, "hit");
    tracks.queueEmpty(3);
  } else {
    tracks.setEmpty(3);
    tracks.set(0, "death");
  }
  return true;
}
