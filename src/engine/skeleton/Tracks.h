#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/Event.h"
#include "base/Handle.h"
#include "engine/core/Math.h"
#include "engine/skeleton/Animation.h"

namespace engine {

class Pose;
class Rig;

// One animation on a track, from the call that sets or queues it until it has left the track. Keep a Ref to it.
class TrackEntry : public base::Referable {
 public:
  const std::string& name() const { return name_; }           // of the animation
  const Animation& animation() const { return *animation_; }  // one without length when the rig lacks it
  int track() const { return track_; }
  bool loops() const { return loops_; }

  float time() const { return static_cast<float>(time_); }  // since its start, over all rounds
  void setTime(float seconds);                              // what lies between isn't sent
  float animationTime() const;                              // within the animation
  bool isComplete() const { return rounds_ > 0; }           // has played through at least once

  float timeScale() const { return timeScale_; }
  void setTimeScale(float factor) { timeScale_ = factor; }
  float mix() const { return mix_; }
  void setMix(float seconds) { mix_ = seconds; }

  // Like those of Tracks, for this entry alone.
  base::Event<TrackEntry&> complete, end;
  base::Event<TrackEntry&, const std::string&> event;

 private:
  friend class Tracks;
  std::string name_;
  const Animation* animation_ = nullptr;
  int track_ = 0;
  bool loops_ = false;
  double time_ = 0;
  double sent_ = -1;  // events up to here were sent
  int64_t rounds_ = 0;
  float delay_ = 0;  // queued: seconds after the one before it is complete
  float timeScale_ = 1;
  float mix_ = 0;
  bool empties_ = false;  // stands for the track's emptying
  bool started_ = false;  // others have heard of it
  bool dropped_ = false;  // by a call: what it still had to send is void
  bool ended_ = false;
  float leavesIn_ = -1;  // replaced: seconds until the next one has taken over; -1: not counted yet
  std::vector<uint16_t> hints_;
};

// What a figure plays, on numbered tracks: each writes over those below it. A track whose animation has ended holds the
// last pose until it is emptied or gets another one, which takes over during its mix. `mix` -1 is what the animation
// and the rig say.
//
// All calls may come from inside the callbacks.
class Tracks {
 public:
  explicit Tracks(Pose& pose);
  ~Tracks();

  // Replaces what the track plays and all that waits on it.
  TrackEntry& set(int track, std::string_view animation);  // loops if the animation does
  TrackEntry& set(int track, std::string_view animation, bool loop);
  // Starts `delay` seconds after the one before it is complete; after a looping one, at the end of its round.
  TrackEntry& queue(int track, std::string_view animation, bool loop, float delay = 0);
  // Fades out to what the tracks below show.
  void setEmpty(int track, float mix = -1);
  void queueEmpty(int track, float mix = -1, float delay = 0);
  // Ends what plays and waits there, at once.
  void clear(int track);
  void clear();

  TrackEntry* current(int track) const;                           // none when nothing plays or the track fades out
  int count() const { return static_cast<int>(tracks_.size()); }  // one more than the highest number ever used

  float timeScale() const { return timeScale_; }
  void setTimeScale(float factor) { timeScale_ = factor; }

  // An animation starts: within the call that sets it, or when its turn comes.
  base::Event<TrackEntry&> start;
  // An event of an animation was passed.
  base::Event<TrackEntry&, const std::string&> event;
  // It played through; a looping one each round.
  base::Event<TrackEntry&> complete;
  // It has left its track: the next one has taken over or the track was cleared.
  base::Event<TrackEntry&> end;

  // One frame: moves the time on, writes the pose, and then, in deliver(), sends what happened.
  void advance(float seconds);
  void apply();  // writes the pose again without moving the time; sends nothing
  void deliver();
  // Off: what happens is kept until it is on again, as while the figure is inactive.
  void setHeard(bool heard) { heard_ = heard; }
  Vec2 travelled(int track) const;  // in the last advance(), in world units; forward is +x

 private:
  struct Kept {
    uint16_t value, angle;
    float from, shown;
  };
  struct Track {
    std::unique_ptr<TrackEntry> current;
    std::vector<std::unique_ptr<TrackEntry>> queue;
    std::vector<Kept> kept;    // what it showed at the last change, to fade from
    std::vector<float> shown;  // what it shows, for each channel of `showing`
    const Animation* showing = nullptr;
    float sinceChange = 0;
    float waited = -1;  // since the current one was complete; -1: it isn't
    bool cut = false;   // just cleared: what comes next shows at once
    Vec2 travelled;
  };
  struct Notice {
    enum Kind { Start, Event, Complete, End } kind;
    base::Ref<TrackEntry> entry;
    const std::string* event;
  };

  Track& at(int track);
  std::unique_ptr<TrackEntry> make(int track, std::string_view animation, bool loop);
  std::unique_ptr<TrackEntry> makeEmpty(int track, float mix);
  TrackEntry& replace(std::unique_ptr<TrackEntry> entry);
  void begin(Track& track, std::unique_ptr<TrackEntry> entry);
  void drop(Track& track);  // what plays and waits there
  static void keep(Track& track);
  void advance(Track& track, float seconds);
  void pass(Track& track, float seconds, bool toRoundEnd = false);
  static float untilComplete(const Track& track);
  void apply(Track& track);
  void send(const Notice& notice);

  Pose& pose_;
  const Rig& rig_;
  std::vector<Track> tracks_;
  std::vector<std::unique_ptr<TrackEntry>> leaving_, gone_;
  std::vector<Notice> notices_;
  float timeScale_ = 1;
  bool heard_ = true;
  int delivering_ = 0;
  bool fresh_ = true;  // has shown nothing yet that it could fade from
};

}  // namespace engine
