#include "engine/render/Stage.h"

#include <algorithm>

#include "engine/render/Drawable.h"

namespace engine {

Stage& Stage::get() {
  static auto* stage = new Stage;  // outlives whatever is destroyed at the end of the process
  return *stage;
}

void Stage::add(Drawable& drawable) {
  if (drawable.slot_ != Drawable::NO_SLOT) return;
  if (drawables_.size() == drawables_.capacity()) sorted();  // without a renderer nobody else closes the gaps
  drawable.slot_ = static_cast<uint32_t>(drawables_.size());
  drawables_.push_back(&drawable);
}

void Stage::remove(Drawable& drawable) {
  if (drawable.slot_ == Drawable::NO_SLOT) return;
  drawables_[drawable.slot_] = nullptr;
  drawable.slot_ = Drawable::NO_SLOT;
}

bool Stage::Place::operator<(const Place& other) const {
  if (layerAndOrder != other.layerAndOrder) return layerAndOrder < other.layerAndOrder;
  return depth != other.depth ? depth > other.depth : age < other.age;
}

// From one frame to the next the order hardly changes, so it is mostly enough to see that it still holds.
const std::vector<Drawable*>& Stage::sorted() {
  places_.clear();
  bool inOrder = true;
  for (Drawable* each : drawables_) {
    if (!each) continue;
    const Place place{static_cast<int64_t>(each->sortingLayer()) * (int64_t{1} << 32) + each->order(),
                      each->object().place().origin.z, each->age_, each};
    inOrder = inOrder && (places_.empty() || places_.back() < place);
    places_.push_back(place);
  }
  if (!inOrder) std::sort(places_.begin(), places_.end());
  if (inOrder && places_.size() == drawables_.size()) return drawables_;
  drawables_.clear();
  for (const Place& place : places_) {
    place.drawable->slot_ = static_cast<uint32_t>(drawables_.size());
    drawables_.push_back(place.drawable);
  }
  return drawables_;
}

}  // namespace engine
