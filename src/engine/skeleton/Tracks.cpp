/*
 * Plays animations on numbered tracks and writes the blended result into a Pose. begin() makes a
 * set or queued entry the current one of its track and keeps what the track showed, from which
 * apply() then fades; the entry it replaces waits in leaving_ until that fade is over. advance()
 * moves the time, collects notices and writes the pose, and deliver() raises the notices
 * afterwards, when no track is half moved. Entries that are through go to gone_, which is emptied
 * only when the outermost deliver() has nothing left to send, as notices may still refer to them.
 */
#include "engine/skeleton/Tracks.h"

#include <algorithm>
#include <cmath>

#include "base/Log.h"
#include "engine/skeleton/Pose.h"
#include "engine/skeleton/Rig.h"

namespace engine {
namespace {

// An angle takes the shorter way round: from 350 to 10 the difference is -340, the remainder makes
// it 20, and a share of 0.5 gives 360. The result isn't wrapped into one turn.
float mixed(float from, float to, float share, bool angle) {
  float way = to - from;
  if (angle && std::abs(way) > 180) way = std::remainder(way, 360.0f);
  return from + way * share;
}

}  // namespace

void TrackEntry::setTime(float seconds) {
  time_ = std::max(seconds, 0.0f);
  // Events up to and including sent_ count as sent. At time 0 it has to be -1, or an event at 0
  // would be skipped.
  sent_ = time_ > 0 ? time_ : -1;
  // Rounds that are jumped over send no Complete: with length 2 and time 5 two are counted, and
  // the next is sent at 6. Without looping the count returns to 0, so after a jump past the end
  // the next pass() still sends Complete.
  rounds_ = loops_ && animation_->length() > 0 ? static_cast<int64_t>(time_ / animation_->length()) : 0;
}

float TrackEntry::animationTime() const {
  const double length = animation_->length();
  return static_cast<float>(loops_ && length > 0 ? std::fmod(time_, length) : std::min(time_, length));
}

Tracks::Tracks(Pose& pose) : pose_(pose), rig_(pose.rig()) {}
Tracks::~Tracks() = default;

Tracks::Track& Tracks::at(int track) {
  const size_t number = static_cast<size_t>(std::max(track, 0));
  // Growing may move the Track structs, so a Track& doesn't outlive an at() with a higher number.
  // Entries are held by pointer and stay where they are.
  if (number >= tracks_.size()) tracks_.resize(number + 1);
  return tracks_[number];
}

std::unique_ptr<TrackEntry> Tracks::make(int track, std::string_view animation, bool loop) {
  auto entry = std::make_unique<TrackEntry>();
  entry->name_ = animation;
  entry->track_ = std::max(track, 0);
  entry->animation_ = rig_.animation(animation);
  if (!entry->animation_) {
    base::Log::error("rig '" + rig_.name() + "' has no animation '" + entry->name_ + "'");
    entry->animation_ = &rig_.nothing();
  }
  entry->loops_ = loop;
  entry->mix_ = entry->animation_->mix();
  return entry;
}

std::unique_ptr<TrackEntry> Tracks::makeEmpty(int track, float mix) {
  auto entry = std::make_unique<TrackEntry>();
  entry->track_ = std::max(track, 0);
  entry->animation_ = &rig_.nothing();
  entry->mix_ = mix < 0 ? rig_.mix() : mix;
  entry->empties_ = true;
  return entry;
}

TrackEntry& Tracks::set(int track, std::string_view animation) {
  const Animation* known = rig_.animation(animation);
  return set(track, animation, known && known->loops());
}

TrackEntry& Tracks::set(int track, std::string_view animation, bool loop) {
  return replace(make(track, animation, loop));
}

void Tracks::setEmpty(int track, float mix) {
  if (track < 0 || track >= count()) return;
  Track& emptied = at(track);
  if (!emptied.current && emptied.queue.empty()) return;
  auto entry = makeEmpty(track, mix);
  const TrackEntry* now = emptied.current.get();
  // Compares what is left of a running fade with the new one: 0.5 with 0.25 passed beats a new
  // 0.5, so only the queue is dropped and the fade doesn't start over.
  if (now && now->empties_ && now->mix_ - emptied.sinceChange <= entry->mix_) {
    drop(emptied);  // it is faded out sooner already
  } else {
    replace(std::move(entry));
  }
}

TrackEntry& Tracks::queue(int track, std::string_view animation, bool loop, float delay) {
  Track& to = at(track);
  auto entry = make(track, animation, loop);
  // With nothing to wait for, the entry starts within this call, Start included, instead of at the
  // next advance().
  if (!to.current && to.queue.empty() && delay <= 0) return replace(std::move(entry));
  entry->delay_ = std::max(delay, 0.0f);
  return *to.queue.emplace_back(std::move(entry));
}

void Tracks::queueEmpty(int track, float mix, float delay) {
  Track& to = at(track);
  if (!to.current && to.queue.empty()) return;
  auto entry = makeEmpty(track, mix);
  entry->delay_ = std::max(delay, 0.0f);
  to.queue.push_back(std::move(entry));
}

void Tracks::drop(Track& track) {
  // Queued entries are kept in gone_ rather than destroyed, since the game may call this from a
  // callback of one of them.
  for (auto& entry : track.queue) gone_.push_back(std::move(entry));
  track.queue.clear();
  if (track.current) track.current->dropped_ = true;
}

TrackEntry& Tracks::replace(std::unique_ptr<TrackEntry> entry) {
  TrackEntry& result = *entry;
  Track& track = at(entry->track_);
  drop(track);
  begin(track, std::move(entry));
  // Before the first advance() the pose is written here, so the animation shows without waiting
  // for a frame.
  if (fresh_) apply();
  if (!result.empties_) send({Notice::Start, &result, nullptr});
  return result;
}

// The entry takes over the track. What this one showed last is what it fades from.
void Tracks::begin(Track& track, std::unique_ptr<TrackEntry> entry) {
  keep(track);
  if (track.current) leaving_.push_back(std::move(track.current));
  track.current = std::move(entry);
  track.sinceChange = 0;
  track.waited = -1;
  TrackEntry& now = *track.current;
  // There is nothing to fade from, neither at the very beginning nor after clear(). This comes
  // before the tracks above are emptied below, so that they vanish just as fast.
  if (fresh_ || track.cut) now.mix_ = 0;
  const Animation& animation = *now.animation_;
  now.hints_.assign(animation.channels_.size(), 0);
  // Without tracks these have the rig's values, whatever the game once gave them.
  for (const Animation::Channel& channel : animation.channels_) pose_.own_[channel.value] = rig_.rest()[channel.value];
  for (const Animation::PictureChannel& channel : animation.pictures_) {
    pose_.ownPictures_[channel.slot] = static_cast<int16_t>(rig_.slots()[channel.slot].picture);
  }
  if (animation.clears()) {
    // Only existing tracks are visited, so tracks_ can't grow while advance() is walking over it,
    // and emptying entries send no Start from here.
    for (int above = now.track_ + 1; above < count(); ++above) setEmpty(above, now.mix_);
  }
}

void Tracks::keep(Track& track) {
  if (!track.showing) return;  // not shown since the last change: what was kept then still holds
  std::vector<Kept> kept;
  kept.reserve(track.shown.size() + track.kept.size());
  // The values last shown, half mixed or not, become the new starting point, so a change in the
  // middle of a fade doesn't jump. Values still fading from earlier entries are carried over below
  // unless this animation writes them too, which keeps each value in the list once.
  for (size_t i = 0; i < track.shown.size(); ++i) {
    const Animation::Channel& channel = track.showing->channels_[i];
    kept.push_back({channel.value, channel.angle, track.shown[i], track.shown[i]});
  }
  for (const Kept& each : track.kept) {
    if (!track.showing->writes(each.value)) kept.push_back({each.value, each.angle, each.shown, each.shown});
  }
  track.kept = std::move(kept);
  track.showing = nullptr;
}

void Tracks::clear(int track) {
  if (track < 0 || track >= count()) return;
  Track& cleared = at(track);
  drop(cleared);
  if (cleared.current) leaving_.push_back(std::move(cleared.current));
  cleared.kept.clear();
  cleared.showing = nullptr;
  cleared.waited = -1;
  cleared.cut = true;
  // Entries still fading out from earlier changes on this track end now as well.
  for (auto& entry : leaving_) {
    if (entry->track_ == track) gone_.push_back(std::move(entry));
  }
  std::erase(leaving_, nullptr);
  // Nothing of them is heard later.
  std::vector<base::Ref<TrackEntry>> ended;
  for (const auto& entry : gone_) {
    if (entry->track_ == track) ended.emplace_back(entry.get());
  }
  // Walks over a list of its own because handlers may change gone_. Entries that never started or
  // have ended already are filtered out in send().
  for (const auto& entry : ended) {
    if (entry) entry->dropped_ = true;
    send({Notice::End, entry, nullptr});
  }
}

void Tracks::clear() {
  for (int track = 0; track < count(); ++track) clear(track);
  // Asked only after the End handlers have run, as one of them may have set a track again.
  fresh_ = std::none_of(tracks_.begin(), tracks_.end(), [](const Track& track) { return track.current != nullptr; });
}

TrackEntry* Tracks::current(int track) const {
  if (track < 0 || track >= count()) return nullptr;
  TrackEntry* entry = tracks_[static_cast<size_t>(track)].current.get();
  return entry && !entry->empties_ ? entry : nullptr;
}

Vec2 Tracks::travelled(int track) const {
  return track < 0 || track >= count() ? Vec2{} : tracks_[static_cast<size_t>(track)].travelled;
}

void Tracks::advance(float seconds) {
  seconds *= timeScale_;
  for (Track& track : tracks_) track.travelled = {};
  if (seconds > 0) {
    for (Track& track : tracks_) advance(track, seconds);
    for (auto& entry : leaving_) {
      // The first step takes what is left of the successor's fade, which sinceChange already
      // counts with this step; later steps subtract their own time. With a mix of 0.5 and steps of
      // 0.25 that is 0.25, then 0 and End.
      if (entry->leavesIn_ < 0) {
        const Track& track = at(entry->track_);
        entry->leavesIn_ = track.current ? std::max(track.current->mix_ - track.sinceChange, 0.0f) : 0;
      } else {
        entry->leavesIn_ = std::max(entry->leavesIn_ - seconds, 0.0f);
      }
      if (entry->leavesIn_ > 0) continue;
      notices_.push_back({Notice::End, entry.get(), nullptr});
      gone_.push_back(std::move(entry));
    }
    std::erase(leaving_, nullptr);
  }
  apply();
  fresh_ = false;
  for (Track& track : tracks_) track.cut = false;
}

// Seconds until what plays there is through with its round; none plays: 0.
float Tracks::untilComplete(const Track& track) {
  const TrackEntry* entry = track.current.get();
  if (!entry) return 0;
  if (entry->empties_) return std::max(entry->mix_ - track.sinceChange, 0.0f);
  const double length = entry->animation_->length();
  // A loop of length 2 at time 5 has 1 left, which takes 0.5 seconds at a time scale of 2. With a
  // scale of 0 or less the end is never reached, and the queue waits.
  const double left = entry->loops_ && length > 0 ? length - std::fmod(entry->time_, length) : length - entry->time_;
  if (left <= 0) return 0;
  return entry->timeScale_ > 0 ? static_cast<float>(left / entry->timeScale_) : INFINITY;
}

void Tracks::advance(Track& track, float seconds) {
  // One step can run through several entries, each getting the time the one before it left over.
  // With 0.125 to the end, a delay of 0.25 and a step of 0.5, the next entry starts and is moved
  // on by 0.125.
  while (!track.queue.empty()) {
    // Asked once for each entry: at an exact round end untilComplete() would answer with another
    // whole round. If the current one had long ended when something was queued, the delay counts
    // from this step.
    if (track.waited < 0) {
      const float until = untilComplete(track);
      if (until > seconds) break;
      pass(track, until, true);
      seconds -= until;
      track.waited = 0;
    }
    const float delay = std::max(track.queue.front()->delay_ - track.waited, 0.0f);
    if (delay > seconds) {
      track.waited += seconds;
      break;
    }
    pass(track, delay);
    seconds -= delay;
    std::unique_ptr<TrackEntry> next = std::move(track.queue.front());
    track.queue.erase(track.queue.begin());
    if (!next->empties_) notices_.push_back({Notice::Start, next.get(), nullptr});
    begin(track, std::move(next));
  }
  pass(track, seconds);
  // An emptied track that has faded out plays nothing.
  if (track.current && track.current->empties_ && track.queue.empty() && track.sinceChange >= track.current->mix_) {
    gone_.push_back(std::move(track.current));
    track.kept.clear();
    track.showing = nullptr;
  }
}

// Moves the current entry on and notes what it passes.
void Tracks::pass(Track& track, float seconds, bool toRoundEnd) {
  // The fade runs on the track's time, whatever the time scale of the entry.
  track.sinceChange += seconds;
  if (!track.current || track.current->empties_) return;
  TrackEntry& entry = *track.current;
  const Animation& animation = *entry.animation_;
  const double length = animation.length(), from = entry.time_;
  const bool loops = entry.loops_ && length > 0;
  double to = from + seconds * static_cast<double>(entry.timeScale_);
  if (toRoundEnd) to = loops ? (std::floor(from / length) + 1) * length : std::max(from, length);  // exactly
  // Goes through each round touched since sent_. With length 2, from 1.5 to 4.5, rounds 0 and 1
  // send their remaining events and a Complete each, and round 2 sends events up to 4.5.
  for (int64_t round = loops ? static_cast<int64_t>(std::max(entry.sent_, 0.0) / length) : 0;; ++round) {
    const double start = static_cast<double>(round) * length;
    for (const Animation::Event& event : animation.events()) {
      const double time = start + event.time;
      if (time > entry.sent_ && time <= to) notices_.push_back({Notice::Event, &entry, &event.name});
    }
    if (to < start + length) break;
    // Keeps a finished animation that holds its last pose from sending Complete again at each
    // step.
    if (entry.rounds_ <= round) {
      entry.rounds_ = round + 1;
      notices_.push_back({Notice::Complete, &entry, nullptr});
    }
    // At the round end `to` is also the start of the next round, whose events at 0 must not be
    // sent when another entry takes over.
    if (!loops || toRoundEnd) break;
  }
  entry.time_ = entry.sent_ = to;

  if (loops) {
    // The distance of whole rounds plus the difference within the round: from 1.5 to 2.5 with
    // length 2 it is travel(2) + travel(0.5) - travel(1.5).
    const auto rounds = static_cast<float>(std::floor(to / length) - std::floor(from / length));
    track.travelled += animation.travel(animation.length()) * rounds;
    track.travelled += animation.travel(static_cast<float>(std::fmod(to, length))) -
                       animation.travel(static_cast<float>(std::fmod(from, length)));
  } else {
    track.travelled += animation.travel(static_cast<float>(std::min(to, length))) -
                       animation.travel(static_cast<float>(std::min(from, length)));
  }
}

void Tracks::apply() {
  pose_.now_ = pose_.own_;
  pose_.pictures_ = pose_.ownPictures_;
  std::fill(pose_.written_.begin(), pose_.written_.end(), 0);
  pose_.stale_ = true;
  // In rising order, as each track mixes over what the lower ones have just written.
  for (Track& track : tracks_) {
    if (track.current) apply(track);
  }
}

void Tracks::apply(Track& track) {
  TrackEntry& entry = *track.current;
  const Animation& animation = *entry.animation_;
  const float time = entry.animationTime();
  const float passed = entry.mix_ > 0 ? track.sinceChange / entry.mix_ : 1;
  // Eases the fade in and out: a quarter of the time gives a share of 0.15625.
  const float share = passed < 1 ? passed * passed * (3 - 2 * passed) : 1;
  float* const values = pose_.now_.data();

  // Has to come before the channels. A value the new animation writes is put back to where the
  // fade began, and the loop below mixes from there; any other fades to what the lower tracks
  // show.
  for (Kept& kept : track.kept) {
    float& value = values[kept.value];
    if (animation.writes(kept.value)) {
      value = kept.from;
    } else {
      value = kept.shown = mixed(kept.from, value, share, kept.angle);
      pose_.written_[kept.value / 64] |= uint64_t{1} << (kept.value % 64);
    }
  }
  const size_t count = animation.channels_.size();
  track.shown.resize(count);
  for (size_t i = 0; i < count; ++i) {
    const Animation::Channel& channel = animation.channels_[i];
    float& value = values[channel.value];
    const float keyed = animation.value(channel, time, entry.hints_[i]);
    value = track.shown[i] = share < 1 ? mixed(value, keyed, share, channel.angle) : keyed;
  }
  for (const Animation::PictureChannel& channel : animation.pictures_) {
    // Pictures switch without a mix. The last key at or before the time counts, and before the
    // first key the first one does; there must be at least one, in order of time.
    auto key = std::upper_bound(channel.keys.begin(), channel.keys.end(), time,
                                [](float time, const auto& key) { return time < key.first; });
    pose_.pictures_[channel.slot] = key == channel.keys.begin() ? key->second : (key - 1)->second;
  }
  for (size_t i = 0; i < animation.written_.size(); ++i) pose_.written_[i] |= animation.written_[i];
  track.showing = &animation;
  if (share == 1) track.kept.clear();
}

void Tracks::deliver() {
  ++delivering_;
  size_t sent = 0;
  while (heard_ && sent < notices_.size()) {
    // A copy, since notices_ may be changed while handlers run.
    const Notice notice = notices_[sent++];
    send(notice);
  }
  --delivering_;
  notices_.erase(notices_.begin(), notices_.begin() + static_cast<std::ptrdiff_t>(sent));
  // A nested call must not destroy entries the outer one is still working with, and notices held
  // back while heard_ is off still need theirs.
  if (delivering_ == 0 && notices_.empty()) gone_.clear();
}

void Tracks::send(const Notice& notice) {
  TrackEntry* entry = notice.entry.get();
  if (!entry) return;
  if (notice.kind == Notice::End) {
    // End goes out once, even for dropped entries, but only to those whose Start was sent.
    if (!entry->started_ || std::exchange(entry->ended_, true)) return;
    entry->end.raise(*entry);
    end.raise(*entry);
    return;
  }
  if (entry->dropped_) return;
  switch (notice.kind) {
    case Notice::Start:
      entry->started_ = true;
      start.raise(*entry);
      break;
    case Notice::Event:
      entry->event.raise(*entry, *notice.event);
      event.raise(*entry, *notice.event);
      break;
    default:
      entry->complete.raise(*entry);
      complete.raise(*entry);
  }
}

}  // namespace engine
