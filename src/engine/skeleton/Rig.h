#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Content.h"
#include "engine/core/Math.h"
#include "engine/skeleton/Animation.h"

namespace engine {

class Picture;

// What all figures of one kind share: bones, slots, pictures, skins and animations. From content/rigs/, in two files:
// hero.rig.json5 and hero.anim.json5. The files count in units of the pictures with y down and clockwise angles; here
// everything is in world units with y up, and angles run counter-clockwise.
class Rig {
 public:
  static Rig* get(const std::string& name);  // loaded once; a broken one is logged and has a single bone
  static void forgetAll();                   // the game ends
  static int failures();                     // of loading; the test that loads all content wants none
  static Rig& bare();                        // a single bone, for figures without a rig

  const std::string& name() const { return name_; }
  float mix() const { return mix_; }                        // how long animations take over, unless they say otherwise
  const Animation* animation(std::string_view name) const;  // none when there is no such
  const std::vector<std::unique_ptr<Animation>>& animations() const { return animations_; }

  struct BoneData {
    std::string name;
    int parent = -1;  // always an earlier one
    Vec2 position;    // at rest, relative to the parent
    float angle = 0;
  };
  struct SlotData {
    std::string name;
    int bone = 0;
    int picture = -1;  // number of its name; -1: empty
    Color tint;
  };
  // A picture as it hangs on a joint. `rect` lies around the joint.
  struct Part {
    Picture* picture = nullptr;
    Rect rect;
    std::vector<std::pair<int, Vec2>> points;  // number of its name, place relative to the joint
  };
  struct Skin {
    std::string name;
    std::vector<std::pair<int, Part>> parts;  // by number of the picture's name
  };

  const std::vector<BoneData>& bones() const { return bones_; }
  const std::vector<SlotData>& slots() const { return slots_; }           // back to front
  const std::vector<std::string>& pictures() const { return pictures_; }  // all names, also those only skins have
  const std::vector<std::string>& points() const { return points_; }
  const std::vector<Part>& parts() const { return parts_; }  // without skins; by number of the picture's name
  const std::vector<Skin>& skins() const { return skins_; }

  // The values of a pose: five for each bone, then the tint of each slot.
  enum Value { X, Y, ANGLE, SCALE_X, SCALE_Y, PER_BONE, PER_SLOT = 4 };
  const std::vector<float>& rest() const { return rest_; }
  const Animation& nothing() const { return nothing_; }  // plays when there is no animation

 private:
  friend class RigLoader;
  std::string name_;
  float mix_ = 0;
  std::vector<BoneData> bones_;
  std::vector<SlotData> slots_;
  std::vector<std::string> pictures_, points_;
  std::vector<Part> parts_;
  std::vector<Skin> skins_;
  std::vector<float> rest_;
  std::vector<std::unique_ptr<Animation>> animations_;
  Animation nothing_;
};

template <>
struct ContentValue<Rig*> : detail::PlainValue<Rig*> {
  static void read(Rig*& out, const Content& in, Linker&) { out = in.value.isNull() ? nullptr : Rig::get(in.text()); }
};

}  // namespace engine
