#pragma once

#include <memory>
#include <string>

#include "engine/core/Content.h"
#include "engine/skeleton/Rig.h"

namespace engine {

// Reads a rig and its animations. Throws a ContentError at the first thing that makes no sense.
class RigLoader {
 public:
  static std::unique_ptr<Rig> load(const std::string& name);
  static std::unique_ptr<Rig> bare(const std::string& name);  // a single bone

 private:
  using Piece = Animation::Piece;

  explicit RigLoader(Rig& rig) : rig_(rig) {}
  void readRig(const Content& in);
  void readBones(const Content& in);
  void readSlots(const Content& in);
  void readPictures(const Content& in, std::vector<std::pair<int, Rig::Part>>& out);
  void readRest();

  Content source(const Content& all, const Content& in);
  std::string partner(const std::string& name) const;
  std::unique_ptr<Animation> readAnimation(const std::string& name, const Content& in);
  void readBone(const std::string& name, const Content& in);
  void readSlot(const std::string& name, const Content& in);
  void readTint(int slot, const Content& in);
  void readTravel(const Content& in);
  // Scaled and moved, so that the numbers come out as a pose wants them.
  std::vector<Piece> readCurve(const Content& in, float factor, float offset) const;
  void addChannel(int value, bool angle, const std::vector<Piece>& pieces);
  float readTime(const Content& in) const;

  int bone(const Content& in) const;
  int picture(const Content& in) const;

  Rig& rig_;
  std::vector<std::string> swapped_;  // parts of which near and far change places in this animation
  Animation* animation_ = nullptr;
};

}  // namespace engine
