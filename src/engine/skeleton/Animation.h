#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Math.h"

namespace engine {

class Rig;

// One movement of a rig: what its bones and slots do over time. Shared by all figures that play it.
class Animation {
 public:
  struct Event {
    float time;
    std::string name;
  };

  const std::string& name() const { return name_; }
  float length() const { return length_; }  // seconds
  int track() const { return track_; }      // where it usually plays
  bool loops() const { return loops_; }     // unless whoever plays it says otherwise
  float mix() const { return mix_; }        // seconds in which it takes over from what the track showed
  bool clears() const { return clears_; }   // its start empties the tracks above
  const std::vector<Event>& events() const { return events_; }  // in order of time
  float eventTime(std::string_view name) const;                 // of the first one called so; -1 without one
  // How far the figure has travelled by then, in world units; forward is +x. It's the object that moves, not the bones.
  Vec2 travel(float time) const;

 private:
  friend class RigLoader;
  friend class Tracks;

  // A piece of a curve: c[0] + c[1] u + c[2] u^2 + c[3] u^3, u running from 0 to 1 over the piece.
  struct Piece {
    float start;
    float perSecond;  // 1 / its length; 0: it holds
    float c[4];
  };
  struct Channel {
    uint16_t value;  // in the pose
    uint16_t angle;  // mixes the shorter way
    uint16_t first;  // piece
    uint16_t count;
  };
  struct PictureChannel {
    uint16_t slot;
    std::vector<std::pair<float, int16_t>> keys;  // picture's number; -1: none
  };

  void prepare(const Rig& rig);
  void markWritten(int value) { written_[static_cast<size_t>(value) / 64] |= uint64_t{1} << (value % 64); }
  bool writes(uint16_t value) const { return written_[value / 64] >> (value % 64) & 1; }
  // At this time; `hint` is the piece of the last question and makes the next one quick.
  float value(const Channel& channel, float time, uint16_t& hint) const;
  static float value(const Piece& piece, float time);
  static float value(const std::vector<Piece>& pieces, float time);

  std::string name_;
  float length_ = 0;
  int track_ = 0;
  bool loops_ = false;
  float mix_ = 0;
  bool clears_ = false;
  std::vector<Event> events_;
  std::vector<Piece> pieces_;
  std::vector<Channel> channels_;
  std::vector<PictureChannel> pictures_;
  std::vector<uint64_t> written_;  // a bit for each value of the pose, then for the picture of each slot
  std::vector<Piece> travelX_, travelY_;
};

}  // namespace engine
