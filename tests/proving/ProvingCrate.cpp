#include "tests/proving/ProvingCrate.h"

#include "base/Random.h"
#include "engine/physics/Body.h"

void describe(engine::Type<ProvingCrate>& type) {
  type.field("whole", &ProvingCrate::whole_).required();
  type.field("pieces", &ProvingCrate::pieces_).fromChildren();
  type.field("strength", &ProvingCrate::strength_);
}
static engine::Registered<ProvingCrate> registered;

void ProvingCrate::onStart() {
  for (engine::Body* piece : pieces_) homes_.push_back(piece->object().position());
}

void ProvingCrate::hit() {
  if (!broken_ && ++hits_ >= strength_) start(breakAndMend());
}

engine::Routine ProvingCrate::breakAndMend() {
  broken_ = true;
  whole_->setActive(false);
  for (engine::Body* piece : pieces_) {
    piece->object().setActive(true);
    piece->push({base::sharedRandom().range(0.5f, 3.0f), base::sharedRandom().range(2.0f, 5.0f)});
    piece->twist(base::sharedRandom().range(-0.4f, 0.4f));
  }
  co_await engine::seconds(4);
  for (size_t i = 0; i < pieces_.size(); ++i) {
    pieces_[i]->object().setActive(false);
    pieces_[i]->object().setPosition(homes_[i]);
    pieces_[i]->object().setAngle(0);
  }
  whole_->setActive(true);
  hits_ = 0;
  broken_ = false;
}
