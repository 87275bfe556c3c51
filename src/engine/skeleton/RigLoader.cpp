/*
 * Turns the two content files of a rig into a Rig with its animations, and reports mistakes at the
 * place in the file where they stand. Names become numbers on the way, so the order matters: bones
 * come first, then pictures and skins, then slots, then the rest pose, and animations last because
 * they refer to all of these. While an animation is read, animation_ points to it and swapped_
 * holds the parts that change sides; the helpers rely on both. Curves end up as polynomial pieces,
 * ready for Animation to evaluate.
 */
#include "engine/skeleton/RigLoader.h"

#include <algorithm>

#include "engine/core/App.h"
#include "engine/core/Files.h"
#include "engine/render/Picture.h"

namespace engine {
namespace {

constexpr float UNIT = 0.01f;  // of the pictures, in the world

template <class List, class NameOf>
int indexOf(const List& list, std::string_view name, NameOf nameOf) {
  const auto found = std::find_if(list.begin(), list.end(), [&](const auto& each) { return nameOf(each) == name; });
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}
const std::string& itself(const std::string& name) { return name; }
template <class T>
const std::string& named(const T& thing) {
  return thing.name;
}

// Numbers are given in order of first appearance, and a known name keeps its number. That is how a
// skin's picture gets the same number as the plain one that it replaces.
int numberFor(std::vector<std::string>& names, const std::string& name) {
  const int known = indexOf(names, name, itself);
  if (known >= 0) return known;
  names.push_back(name);
  return static_cast<int>(names.size()) - 1;
}

// The value of a field, or nothing. With `allowed`, any other field is an error.
const base::Json::Entry* field(const Content& in, std::string_view name) {
  for (const auto& entry : in.fields()) {
    if (entry.key == name) return &entry;
  }
  return nullptr;
}
// Catches misspelt fields, which would otherwise be passed over and leave a default in place.
void allowOnly(const Content& in, const std::vector<std::string>& known) {
  for (const auto& entry : in.fields()) {
    if (indexOf(known, entry.key, itself) < 0)
      in.of(entry).failUnknown("unknown field '" + entry.key + "'", entry.key, known);
  }
}
float number(const Content& in, std::string_view name, float otherwise) {
  const auto* entry = field(in, name);
  return entry ? static_cast<float>(in.of(*entry).number()) : otherwise;
}
// A missing field counts as false, but one that is there must be a real true or false.
bool flag(const Content& in, std::string_view name) {
  const auto* entry = field(in, name);
  if (entry && !entry->value.isBool()) in.of(*entry).fail("expected true or false");
  return entry && entry->value.asBool();
}
Vec2 point(const Content& in) {
  const auto& list = in.list(2, 2);
  return {static_cast<float>(in.of(list[0]).number()), static_cast<float>(in.of(list[1]).number())};
}
Vec2 point(const Content& in, std::string_view name) {
  const auto* entry = field(in, name);
  return entry ? point(in.of(*entry)) : Vec2{};
}

}  // namespace

std::unique_ptr<Rig> RigLoader::load(const std::string& name) {
  const auto file = [&](const char* ending) {
    const std::string path = App::get().contentFile("rigs/" + name + ending);
    if (path.empty()) throw ContentError("there is no content file 'rigs/" + name + ending + "'");
    return path;
  };
  auto rig = std::make_unique<Rig>();
  rig->name_ = name;
  RigLoader loader(*rig);
  const std::string bones = file(".rig.json5"), animations = file(".anim.json5");
  const base::Json rigText = base::parseJson5(readFile(bones), bones);
  // The rig has to be complete before the animations are read: they look up its bones, slots and
  // pictures and size their tables by its rest pose.
  loader.readRig({rigText, bones, rigText.line()});
  const base::Json animationText = base::parseJson5(readFile(animations), animations);
  const Content in{animationText, animations, animationText.line()};
  allowOnly(in, {"animations"});
  if (const auto* list = field(in, "animations")) {
    const Content all = in.of(*list);
    for (const auto& entry : all.fields()) {
      rig->animations_.push_back(loader.readAnimation(entry.key, loader.source(all, all.of(entry))));
    }
  }
  return rig;
}

std::unique_ptr<Rig> RigLoader::bare(const std::string& name) {
  auto rig = std::make_unique<Rig>();
  rig->name_ = name;
  rig->bones_.push_back({.name = "root"});
  // Even a rig with one bone needs its rest values, as a Pose copies its starting state from them.
  RigLoader(*rig).readRest();
  return rig;
}

void RigLoader::readRig(const Content& in) {
  allowOnly(in, {"name", "height", "mix", "bones", "slots", "pictures", "skins"});
  rig_.mix_ = number(in, "mix", 0);
  if (const auto* bones = field(in, "bones")) readBones(in.of(*bones));
  if (rig_.bones_.empty()) in.fail("a rig needs bones");

  // Kept aside until the skins are read, since these can add names. With three plain pictures and
  // a fourth name that one skin adds, parts_ gets four entries, the last without a picture.
  std::vector<std::pair<int, Rig::Part>> own;
  if (const auto* pictures = field(in, "pictures")) readPictures(in.of(*pictures), own);
  if (const auto* skins = field(in, "skins")) {
    const Content all = in.of(*skins);
    for (const auto& entry : all.fields()) {
      Rig::Skin& skin = rig_.skins_.emplace_back();
      skin.name = entry.key;
      readPictures(all.of(entry), skin.parts);
    }
  }
  rig_.parts_.resize(rig_.pictures_.size());
  for (auto& [number, part] : own) rig_.parts_[static_cast<size_t>(number)] = std::move(part);

  if (const auto* slots = field(in, "slots")) readSlots(in.of(*slots));
  readRest();
}

void RigLoader::readBones(const Content& in) {
  for (const auto& entry : in.fields()) {
    const Content bone = in.of(entry);
    allowOnly(bone, {"parent", "at", "angle"});
    Rig::BoneData data;
    data.name = entry.key;
    // The bone itself isn't in the list yet, so just earlier ones can be found. This keeps parents
    // before children, which Pose::bone needs for its single pass.
    if (const auto* parent = field(bone, "parent")) data.parent = this->bone(bone.of(*parent));
    const Vec2 at = point(bone, "at");
    // From y down in picture units to y up in world units: [100, 50] becomes (1, -0.5). Turning y
    // over also reverses the sense of angles, hence the minus below.
    data.position = {at.x * UNIT, -at.y * UNIT};
    data.angle = -number(bone, "angle", 0);
    rig_.bones_.push_back(std::move(data));
  }
}

void RigLoader::readPictures(const Content& in, std::vector<std::pair<int, Rig::Part>>& out) {
  for (const auto& entry : in.fields()) {
    const Content from = in.of(entry);
    allowOnly(from, {"file", "pivot", "points"});
    Rig::Part part;
    const auto* file = field(from, "file");
    if (!file) from.fail("a picture needs its file");
    part.picture = Picture::get(from.of(*file).text());
    const Vec2 pivot = point(from, "pivot"), size = part.picture->size();
    // The pivot becomes the origin and y is turned over. A picture of 40 by 60 with its pivot at
    // [20, 10] gets x -0.2 and y -0.5, and is 0.4 wide and 0.6 high, so its top edge lies 0.1
    // above the joint.
    part.rect = {-pivot.x * UNIT, (pivot.y - size.y) * UNIT, size.x * UNIT, size.y * UNIT};
    if (const auto* points = field(from, "points")) {
      const Content all = from.of(*points);
      for (const auto& each : all.fields()) {
        // Bones and points of a rig share one set of names, so that a name can't mean both.
        if (indexOf(rig_.bones_, each.key, named<Rig::BoneData>) >= 0) {
          all.of(each).fail("the point '" + each.key + "' has the name of a bone");
        }
        const Vec2 at = point(all.of(each));
        // A point of the same name in several pictures gets one number, so Pose::point can find it
        // in whichever of them shows.
        part.points.emplace_back(numberFor(rig_.points_, each.key),
                                 Vec2{(at.x - pivot.x) * UNIT, (pivot.y - at.y) * UNIT});
      }
    }
    out.emplace_back(numberFor(rig_.pictures_, entry.key), std::move(part));
  }
}

void RigLoader::readSlots(const Content& in) {
  for (const auto& entry : in.list()) {
    const Content slot = in.of(entry);
    allowOnly(slot, {"name", "bone", "picture", "tint"});
    const auto* name = field(slot, "name");
    if (!name) slot.fail("a slot needs a name");
    const Content own = slot.of(*name);
    Rig::SlotData data;
    data.name = own.text();
    if (indexOf(rig_.slots_, data.name, named<Rig::SlotData>) >= 0) own.fail("there are two slots '" + data.name + "'");
    const auto* bone = field(slot, "bone");
    // Without a bone or picture of its own, a slot uses its name for both, and it is an error if
    // there is no such bone or picture. A slot that starts empty must say so with a null picture.
    data.bone = this->bone(bone ? slot.of(*bone) : own);
    const auto* picture = field(slot, "picture");
    data.picture = this->picture(picture ? slot.of(*picture) : own);
    if (const auto* tint = field(slot, "tint")) data.tint = detail::readColor(slot.of(*tint));
    rig_.slots_.push_back(std::move(data));
  }
}

void RigLoader::readRest() {
  for (const Rig::BoneData& bone : rig_.bones_) {
    // The order must match Rig::Value: x, y, angle and the two scales. The slots' tints follow
    // after the last bone.
    rig_.rest_.insert(rig_.rest_.end(), {bone.position.x, bone.position.y, bone.angle, 1, 1});
  }
  for (const Rig::SlotData& slot : rig_.slots_) {
    rig_.rest_.insert(rig_.rest_.end(), {slot.tint.r, slot.tint.g, slot.tint.b, slot.tint.a});
  }
  // Has to come last, because prepare() takes the size of its table from the rest values.
  rig_.nothing_.prepare(rig_);
}

int RigLoader::bone(const Content& in) const {
  const std::string name = in.text();
  const int found = indexOf(rig_.bones_, name, named<Rig::BoneData>);
  if (found < 0) {
    std::vector<std::string> known;
    for (const Rig::BoneData& bone : rig_.bones_) known.push_back(bone.name);
    in.failUnknown("there is no bone '" + name + "' so far", name, known);
  }
  return found;
}

int RigLoader::picture(const Content& in) const {
  // Null is a valid choice here: it empties the slot, both at rest and in an animation's picture
  // keys.
  if (in.value.isNull()) return -1;
  const std::string name = in.text();
  const int found = indexOf(rig_.pictures_, name, itself);
  if (found < 0) in.failUnknown("there is no picture '" + name + "'", name, rig_.pictures_);
  return found;
}

// What an animation is written as: itself, or another one whose near and far parts change places.
Content RigLoader::source(const Content& all, const Content& in) {
  // Emptied for each animation, or the swaps of the one before would carry over into this one.
  swapped_.clear();
  const auto* like = field(in, "like");
  if (!like) return in;
  allowOnly(in, {"like", "swap"});
  const std::string name = in.of(*like).text();
  const auto* original = field(all, name);
  // A copy of a copy is refused, and so is a copy of itself. One step therefore leads to real
  // content and there can be no circle.
  if (!original || field(all.of(*original), "like")) in.of(*like).fail("there is no animation '" + name + "' to copy");
  if (const auto* parts = field(in, "swap")) {
    const Content names = in.of(*parts);
    for (const auto& entry : names.list(1)) swapped_.push_back(names.of(entry).text());
  }
  // The caller reads the original's fields under the new name, and partner() then exchanges the
  // sides.
  return all.of(*original);
}

// With "arm" in the list, "arm_near" becomes "arm_far" and the reverse. Other names come back
// unchanged, so it can be asked about any bone or event.
std::string RigLoader::partner(const std::string& name) const {
  for (const std::string& part : swapped_) {
    if (name == part + "_near") return part + "_far";
    if (name == part + "_far") return part + "_near";
  }
  return name;
}

std::unique_ptr<Animation> RigLoader::readAnimation(const std::string& name, const Content& in) {
  allowOnly(in, {"track", "length", "loop", "travel", "mix", "clears", "events", "bones", "slots"});
  auto animation = std::make_unique<Animation>();
  // The helpers below write into this animation and check against its length, so it must be set
  // before they are called.
  animation_ = animation.get();
  animation->name_ = name;
  constexpr int LAST_TRACK = 99;
  const auto* track = field(in, "track");
  if (track) animation->track_ = static_cast<int>(detail::readInteger(in.of(*track), 0, LAST_TRACK));
  animation->length_ = number(in, "length", 0);
  animation->loops_ = flag(in, "loop");
  animation->mix_ = number(in, "mix", rig_.mix_);
  animation->clears_ = flag(in, "clears");
  // Makes room for the bits that markWritten sets while bones and slots are read; without it those
  // writes would go past the end.
  animation->prepare(rig_);
  if (animation->length_ < 0 || animation->mix_ < 0) in.fail("times can't be below 0");

  if (const auto* events = field(in, "events")) {
    const Content all = in.of(*events);
    for (const auto& entry : all.list()) {
      const auto& pair = all.of(entry).list(2, 2);
      animation->events_.push_back({readTime(all.of(pair[0])), partner(all.of(pair[1]).text())});
    }
    // Files may list events in any order. A stable sort keeps those with the same time as they
    // were written.
    std::stable_sort(animation->events_.begin(), animation->events_.end(),
                     [](const auto& a, const auto& b) { return a.time < b.time; });
  }
  if (const auto* travel = field(in, "travel")) readTravel(in.of(*travel));
  if (const auto* bones = field(in, "bones")) {
    const Content all = in.of(*bones);
    for (const auto& entry : all.fields()) readBone(entry.key, all.of(entry));
  }
  if (const auto* slots = field(in, "slots")) {
    const Content all = in.of(*slots);
    for (const auto& entry : all.fields()) readSlot(entry.key, all.of(entry));
  }
  return animation;
}

void RigLoader::readBone(const std::string& name, const Content& in) {
  const auto number = [&](const std::string& name) {
    // Wraps the bare name as content with the entry's file and line, so that an unknown bone is
    // reported where the animation mentions it.
    const base::Json named(name);
    return this->bone({named, in.file, in.line});
  };
  const int bone = number(partner(name));
  // In a swapped copy the curves drive the partner, but the offset is the rest position of the
  // bone they were written for. The far arm thus takes the places the near arm had.
  const Rig::BoneData& data = rig_.bones_[static_cast<size_t>(number(name))];
  for (const auto& entry : in.fields()) {
    const Content keys = in.of(entry);
    const int first = bone * Rig::PER_BONE;
    if (entry.key == "x") {
      // Keys for x and y count from the rest position: a key of 5 on a bone resting at 0.3 gives
      // 0.35. Angle and scale keys have no offset and are the values themselves.
      addChannel(first + Rig::X, false, readCurve(keys, UNIT, data.position.x));
    } else if (entry.key == "y") {
      addChannel(first + Rig::Y, false, readCurve(keys, -UNIT, data.position.y));
    } else if (entry.key == "angle") {
      addChannel(first + Rig::ANGLE, true, readCurve(keys, -1, 0));
    } else if (entry.key == "scale_x") {
      addChannel(first + Rig::SCALE_X, false, readCurve(keys, 1, 0));
    } else if (entry.key == "scale_y") {
      addChannel(first + Rig::SCALE_Y, false, readCurve(keys, 1, 0));
    } else {
      keys.failUnknown("a bone has no '" + entry.key + "'", entry.key, {"x", "y", "angle", "scale_x", "scale_y"});
    }
  }
}

void RigLoader::readSlot(const std::string& name, const Content& in) {
  // The name is used as it stands: swapping sides affects bones and events, but not slots.
  const int slot = indexOf(rig_.slots_, name, named<Rig::SlotData>);
  if (slot < 0) in.fail("there is no slot '" + name + "'");
  allowOnly(in, {"picture", "tint"});
  if (const auto* keys = field(in, "picture")) {
    const Content all = in.of(*keys);
    Animation::PictureChannel& channel = animation_->pictures_.emplace_back();
    channel.slot = static_cast<uint16_t>(slot);
    // The bit lies behind those of all pose values, where Pose::setPicture looks for it too.
    animation_->markWritten(static_cast<int>(rig_.rest_.size()) + slot);
    for (const auto& entry : all.list(1)) {
      const auto& key = all.of(entry).list(2, 2);
      channel.keys.emplace_back(readTime(all.of(key[0])), static_cast<int16_t>(picture(all.of(key[1]))));
    }
  }
  if (const auto* keys = field(in, "tint")) readTint(slot, in.of(*keys));
}

void RigLoader::readTint(int slot, const Content& in) {
  struct Key {
    float time;
    Color color;
    bool holds;
  };
  std::vector<Key> keys;
  for (const auto& entry : in.list(1)) {
    const auto& key = in.of(entry).list(2, 3);
    const std::string ease = key.size() > 2 ? in.of(key[2]).text() : "linear";
    if (ease != "linear" && ease != "hold") in.of(key[2]).fail("a tint moves 'linear' or stays on 'hold'");
    keys.push_back({readTime(in.of(key[0])), detail::readColor(in.of(key[1])), ease == "hold"});
  }
  // A tint becomes four channels of one number each, with the same times. Red going from 0.2 at
  // second 1 to 0.8 at second 3 gives perSecond 0.5 and c = {0.2, 0.6, 0, 0}, which is 0.5 at
  // second 2.
  for (int part = 0; part < Rig::PER_SLOT; ++part) {
    // Relies on r, g, b and a lying one after another in Color.
    const auto of = [part](const Color& color) { return (&color.r)[part]; };
    std::vector<Piece> pieces;
    for (size_t i = 0; i < keys.size(); ++i) {
      // The last key, a held one and one that shares its time with the next all become constant
      // pieces. The test of the times also keeps the division below from dividing by zero.
      const bool moves = i + 1 < keys.size() && !keys[i].holds && keys[i + 1].time > keys[i].time;
      const float from = of(keys[i].color);
      pieces.push_back({keys[i].time,
                        moves ? 1 / (keys[i + 1].time - keys[i].time) : 0,
                        {from, moves ? of(keys[i + 1].color) - from : 0, 0, 0}});
    }
    addChannel(static_cast<int>(rig_.bones_.size()) * Rig::PER_BONE + slot * Rig::PER_SLOT + part, false, pieces);
  }
}

// A number: forward at an even pace. Or { x: keys, y: keys }, as for a bone.
void RigLoader::readTravel(const Content& in) {
  // The pace is 1 divided by the length, so this has to be ruled out first.
  if (animation_->length_ <= 0) in.fail("what has no length can't travel");
  if (in.value.isNumber()) {
    // One straight piece over the whole length: 300 in 1.5 seconds gives c[1] = 3, and after 0.75
    // seconds u is 0.5 and the figure has gone 1.5 units.
    animation_->travelX_ = {{0, 1 / animation_->length_, {0, static_cast<float>(in.number()) * UNIT, 0, 0}}};
    return;
  }
  allowOnly(in, {"x", "y"});
  if (const auto* x = field(in, "x")) animation_->travelX_ = readCurve(in.of(*x), UNIT, 0);
  if (const auto* y = field(in, "y")) animation_->travelY_ = readCurve(in.of(*y), -UNIT, 0);
}

std::vector<Animation::Piece> RigLoader::readCurve(const Content& in, float factor, float offset) const {
  struct Key {
    float time, value;
    std::string ease;
  };
  std::vector<Key> keys;
  for (const auto& entry : in.list(1)) {
    const auto& key = in.of(entry).list(2, 3);
    // The conversion to world units happens here, so slopes and pieces below are already in the
    // units of the pose.
    keys.push_back({readTime(in.of(key[0])), static_cast<float>(in.of(key[1]).number()) * factor + offset,
                    key.size() > 2 ? in.of(key[2]).text() : "flow"});
    // Equal times are refused as well: pieces divide by the distance between keys, and the search
    // for a piece needs them in order.
    if (keys.size() > 1 && keys.back().time <= keys[keys.size() - 2].time)
      in.of(entry).fail("keys must be in order of time");
  }

  // The steepness at each key: the harmonic mean of the straight lines to its neighbours, so that the curve never
  // leaves the values between two keys. In a loop the neighbours go on round the seam.
  const size_t count = keys.size();
  const bool round = animation_->loops_ && count > 1;
  // The last key then stands at the same moment of the loop as the first, so the true neighbour
  // across the seam is one key further in. With keys at 0, 0.4 and 1 in a loop of 1 second, the
  // one before the first is that at 0.4, which is 0 - 0.4 + 1 = 0.6 seconds away.
  const bool closed = round && keys.front().time == 0 && keys.back().time == animation_->length_;
  const auto slopeAt = [&](size_t i) {
    // Outside a loop the curve starts and ends level.
    if (!round && (i == 0 || i + 1 == count)) return 0.0f;
    const auto slope = [](float time, float value) { return time > 0 ? value / time : 0.0f; };
    const auto before = [&] {
      if (i > 0) return slope(keys[i].time - keys[i - 1].time, keys[i].value - keys[i - 1].value);
      const Key& last = keys[closed ? count - 2 : count - 1];
      return slope(keys[0].time - last.time + animation_->length_, keys[0].value - last.value);
    };
    const auto after = [&] {
      if (i + 1 < count) return slope(keys[i + 1].time - keys[i].time, keys[i + 1].value - keys[i].value);
      const Key& first = keys[closed ? 1 : 0];
      return slope(first.time + animation_->length_ - keys[i].time, first.value - keys[i].value);
    };
    const float a = before(), b = after();
    // At a peak, a dip or beside a flat stretch the slopes differ in sign or one is 0, and the
    // curve passes level. Otherwise the gentler side weighs more: slopes of 2 and 6 give 24 / 8 =
    // 3, not 4.
    return a * b <= 0 ? 0.0f : 2 * a * b / (a + b);
  };

  std::vector<Piece> pieces;
  for (size_t i = 0; i < count; ++i) {
    const float from = keys[i].value;
    Piece piece{keys[i].time, 0, {from, 0, 0, 0}};
    const std::string& ease = keys[i].ease;
    // The last key has nothing to move to, so its piece stays constant whatever its ease.
    if (i + 1 < count && ease != "hold") {
      const float length = keys[i + 1].time - keys[i].time, way = keys[i + 1].value - from;
      piece.perSecond = 1 / length;
      if (ease == "linear") {
        piece.c[1] = way;
      } else if (ease == "in") {
        // The square of u starts at a standstill and is fastest at the end.
        piece.c[2] = way;
      } else if (ease == "out") {
        // The mirror image: 2u - u^2 starts fast, and its slope 2 - 2u reaches 0 at the end.
        piece.c[1] = 2 * way;
        piece.c[2] = -way;
      } else if (ease == "flow") {
        // Slopes are per second, but the polynomial runs over u, so they are multiplied by the
        // piece's length. The coefficients add up to `way`, so the piece meets the next key, and
        // its slope there is `end`, which the next piece starts with if it flows too. Level at
        // both ends, it is 3u^2 - 2u^3 times `way`.
        const float start = slopeAt(i) * length, end = slopeAt(i + 1) * length;
        piece.c[1] = start;
        piece.c[2] = 3 * way - 2 * start - end;
        piece.c[3] = start + end - 2 * way;
      }
    }
    // Checked for the last key too, although its ease has no effect.
    if (ease != "flow" && ease != "linear" && ease != "in" && ease != "out" && ease != "hold") {
      in.fail("'" + ease + "' is none of flow, linear, in, out, hold");
    }
    pieces.push_back(piece);
  }
  return pieces;
}

void RigLoader::addChannel(int value, bool angle, const std::vector<Piece>& pieces) {
  Animation& animation = *animation_;
  // The channel remembers its pieces by position in the shared list, which stays right when the
  // list grows and moves. They must therefore be appended straight after, in one block.
  animation.channels_.push_back({static_cast<uint16_t>(value), angle, static_cast<uint16_t>(animation.pieces_.size()),
                                 static_cast<uint16_t>(pieces.size())});
  animation.pieces_.insert(animation.pieces_.end(), pieces.begin(), pieces.end());
  animation.markWritten(value);
}

float RigLoader::readTime(const Content& in) const {
  const auto time = static_cast<float>(in.number());
  // The length itself is allowed, as the closing key of a loop needs it. In an animation without a
  // length, 0 is the one valid time.
  if (time < 0 || time > animation_->length_) in.fail("the animation has no such time");
  return time;
}

}  // namespace engine
