/*
 * Holds the state of one figure and works out where its bones, points and pictures lie. Values sit
 * in one flat row, five for each bone and then four for each slot's tint, with pictures in a row
 * of their own. Changes mark the places as stale, and bone() recomputes them when next asked;
 * point() and bounds() build on it. Each row exists twice: what shows now, and what the figure has
 * of its own without tracks.
 */
#include "engine/skeleton/Pose.h"

#include <algorithm>
#include <cmath>

#include "base/Log.h"

namespace engine {

Pose::Pose(const Rig& rig) : rig_(&rig) {
  // One bit for each value and one for each slot's picture, laid out as in Animation::prepare.
  // With 2 bones and 3 slots that is 22 values and 3 pictures, 25 bits in one word.
  written_.assign((rig.rest().size() + rig.slots().size()) / 64 + 1, 0);
  places_.resize(rig.bones().size());
  reset();
  setSkins({});
}

void Pose::setValue(int index, float value) {
  const auto at = static_cast<size_t>(index);
  now_[at] = value;
  // A value that a track has written shows the new number for now, but the figure's own one is
  // left as it was.
  if (!isWritten(index)) own_[at] = value;
  stale_ = true;
}

const Pose::Place& Pose::bone(int index) const {
  if (stale_) {
    stale_ = false;
    const float* value = now_.data();
    // One pass is enough because a parent comes before its children in the rig, so its place is
    // already new when a child needs it.
    for (size_t i = 0; i < places_.size(); ++i, value += Rig::PER_BONE) {
      static const Place figure;
      const int parent = rig_->bones()[i].parent;
      const Place& above = parent < 0 ? figure : places_[static_cast<size_t>(parent)];
      const float angle = value[Rig::ANGLE] / DEGREES;
      const float cosine = std::cos(angle), sine = std::sin(angle);
      Place& place = places_[i];
      // The bone's axes are the parent's, turned by its angle and then scaled. As the parent's
      // axes carry its own scale, children grow and flip with it.
      place.x = (above.x * cosine + above.y * sine) * value[Rig::SCALE_X];
      place.y = (above.y * cosine - above.x * sine) * value[Rig::SCALE_Y];
      place.origin = above.apply({value[Rig::X], value[Rig::Y]});
    }
  }
  return places_[static_cast<size_t>(index)];
}

// Searches the slots from front to back, first through the pictures that show and then through
// those the rig gives the slots at rest. A point found in neither gives the figure's origin with
// plain axes.
Pose::Place Pose::point(int index) const {
  const auto at = [&](const Rig::Part* part, int slot, Place& out) {
    if (!part) return false;
    for (const auto& [point, place] : part->points) {
      if (point != index) continue;
      out = bone(rig_->slots()[static_cast<size_t>(slot)].bone);
      out.origin = out.apply(place);
      return true;
    }
    return false;
  };
  Place result;
  const int slots = static_cast<int>(rig_->slots().size());
  for (int slot = slots; slot-- > 0;) {
    if (at(part(slot), slot, result)) return result;
  }
  // Its picture doesn't show at the moment: where it would be.
  for (int slot = slots; slot-- > 0;) {
    const int picture = rig_->slots()[static_cast<size_t>(slot)].picture;
    if (picture >= 0 && at(parts_[static_cast<size_t>(picture)], slot, result)) return result;
  }
  return result;
}

int Pose::slot(std::string_view name) const {
  const auto& slots = rig_->slots();
  const auto found = std::find_if(slots.begin(), slots.end(), [name](const auto& slot) { return slot.name == name; });
  return found == slots.end() ? -1 : static_cast<int>(found - slots.begin());
}

void Pose::setPicture(int slot, int picture) {
  const auto at = static_cast<size_t>(slot);
  pictures_[at] = static_cast<int16_t>(picture);
  // The bits for pictures follow those for the values, so slot 2 after 22 values has bit 24.
  if (!isWritten(static_cast<int>(now_.size()) + slot)) ownPictures_[at] = pictures_[at];
}

Color Pose::tint(int slot) const {
  // With 2 bones the tints begin at value 10, and slot 1 has values 14 to 17.
  const float* value = now_.data() + rig_->bones().size() * Rig::PER_BONE + static_cast<size_t>(slot) * Rig::PER_SLOT;
  return {value[0], value[1], value[2], value[3]};
}

void Pose::setTint(int slot, Color tint) {
  const int first = static_cast<int>(rig_->bones().size()) * Rig::PER_BONE + slot * Rig::PER_SLOT;
  const float parts[] = {tint.r, tint.g, tint.b, tint.a};
  for (int i = 0; i < Rig::PER_SLOT; ++i) setValue(first + i, parts[i]);
}

const Rig::Part* Pose::part(int slot) const {
  const int picture = this->picture(slot);
  return picture < 0 ? nullptr : parts_[static_cast<size_t>(picture)];
}

void Pose::setSkins(std::vector<std::string> skins) {
  skins_ = std::move(skins);
  parts_.clear();
  // A name that just skins have a picture for gets null here, so its slot shows nothing until such
  // a skin is worn.
  for (const Rig::Part& part : rig_->parts()) parts_.push_back(part.picture ? &part : nullptr);
  for (const std::string& name : skins_) {
    const auto skin = std::find_if(rig_->skins().begin(), rig_->skins().end(),
                                   [&name](const Rig::Skin& skin) { return skin.name == name; });
    if (skin != rig_->skins().end()) {
      for (const auto& [picture, part] : skin->parts) parts_[static_cast<size_t>(picture)] = &part;
    } else if (name != "default") {
      base::Log::error("rig '" + rig_->name() + "' has no skin '" + name + "'");
    }
  }
}

void Pose::reset() {
  // Both rows must have their full size before resetSlots copies the tints into them.
  now_ = own_ = rig_->rest();
  resetSlots();
}

void Pose::resetSlots() {
  const auto tints = static_cast<std::ptrdiff_t>(rig_->bones().size()) * Rig::PER_BONE;
  std::copy(rig_->rest().begin() + tints, rig_->rest().end(), own_.begin() + tints);
  std::copy(rig_->rest().begin() + tints, rig_->rest().end(), now_.begin() + tints);
  ownPictures_.clear();
  for (const Rig::SlotData& slot : rig_->slots()) ownPictures_.push_back(static_cast<int16_t>(slot.picture));
  pictures_ = ownPictures_;
  stale_ = true;
}

Rect Pose::bounds() const {
  Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
  for (int slot = 0; slot < static_cast<int>(pictures_.size()); ++slot) {
    const Rig::Part* part = this->part(slot);
    if (!part) continue;
    const Place& place = bone(rig_->slots()[static_cast<size_t>(slot)].bone);
    const Vec2 across = place.x * part->rect.width, up = place.y * part->rect.height;
    const Vec2 corner = place.apply(part->rect.min());
    for (const Vec2 each : {corner, corner + across, corner + up, corner + across + up}) {
      low = {std::min(low.x, each.x), std::min(low.y, each.y)};
      high = {std::max(high.x, each.x), std::max(high.y, each.y)};
    }
  }
  // If no slot shows a picture, low is still above high, and the result is an empty rectangle
  // instead of an infinite one.
  return low.x > high.x ? Rect{} : Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace engine
