#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/skeleton/Rig.h"

namespace engine {

// How one figure stands: the values of its bones and slots and where they put everything, relative to the figure's
// origin. Tracks write into it, and so may the game; what no track writes keeps the value that the game gave it.
class Pose {
 public:
  // Where a bone or a picture lies: two axes and an origin.
  struct Place {
    Vec2 x{1, 0}, y{0, 1}, origin;
    Vec2 apply(Vec2 p) const { return x * p.x + y * p.y + origin; }
  };

  explicit Pose(const Rig& rig);
  const Rig& rig() const { return *rig_; }

  float value(int index) const { return now_[static_cast<size_t>(index)]; }
  void setValue(int index, float value);
  const Place& bone(int index) const;  // all are worked out at the first question after a change
  Place point(int index) const;        // with its bone's axes

  int slot(std::string_view name) const;                                        // -1 without one
  int picture(int slot) const { return pictures_[static_cast<size_t>(slot)]; }  // number of its name; -1: empty
  void setPicture(int slot, int picture);
  Color tint(int slot) const;
  void setTint(int slot, Color tint);
  const Rig::Part* part(int slot) const;  // what it shows, in the clothes that are worn; may be none

  const std::vector<std::string>& skins() const { return skins_; }
  void setSkins(std::vector<std::string> skins);  // the last one that has a picture wins

  void reset();       // everything as the rig has it
  void resetSlots();  // pictures and tints only

  Rect bounds() const;  // around all that shows

 private:
  friend class Tracks;
  const Rig* rig_;
  bool isWritten(int value) const { return written_[static_cast<size_t>(value) / 64] >> (value % 64) & 1; }

  std::vector<float> now_, own_;  // what shows, and what would without tracks
  std::vector<int16_t> pictures_, ownPictures_;
  std::vector<uint64_t> written_;        // by tracks in the last frame, as Animation has it
  std::vector<const Rig::Part*> parts_;  // by number of the picture's name
  std::vector<std::string> skins_;
  mutable std::vector<Place> places_;
  mutable bool stale_ = true;
};

}  // namespace engine
