#pragma once

#include <memory>
#include <string_view>

#include "engine/audio/PlaylistController.h"
#include "engine/audio/Sound.h"
#include "engine/core/System.h"

namespace engine {

class Object;

// All that is heard. content/sounds.json5 names the sound groups, playlists, controllers, mixer channels, snapshots and
// custom events; clips and songs are OGG files below content/sounds/. A name or file that is missing is logged once and
// sounds as one second of silence; nothing here ever fails, and whoever waits for a sound gets on.
//
// Sounds run in real time, whatever the game's time scale; they stand still while the app is paused.
class Audio : public System {
 public:
  static constexpr float MISSING_LENGTH = 1;  // seconds, of a clip that can't be read

  Audio();
  ~Audio() override;

  // Plays one of the group's clips where the object is, or with it as it moves. Without an object the sound has no
  // place, as in the interface. No sound for an empty name.
  static Sound play(std::string_view group, Object* at = nullptr, bool follow = false);
  // A looping sound also ends with its object's life, or when the object is switched off.
  static void stop(std::string_view group, float fade = 0);
  static void stop(std::string_view group, const Object& at, float fade = 0);
  static bool isPlaying(std::string_view group);
  static bool isPlaying(std::string_view group, const Object& at);   // started on this object, in this life of it
  static void setGroupVolume(std::string_view group, float volume);  // times the volume in content

  static PlaylistController* controller(std::string_view name);  // none when content doesn't name it

  // Stops and plays the groups that content lists under this event.
  static void fireEvent(std::string_view event, Object* at = nullptr);

  // The mixer: every group and controller plays through a channel.
  static void goTo(std::string_view snapshot, float seconds);  // moves all channels to the snapshot's volumes
  static float volume(std::string_view channel);               // at this moment, with all that acts on it
  static void setMasterPitch(float pitch);                     // of all that plays

  void onStart() override;
  void onLayout() override;  // after everything has moved
  void onPause(bool paused) override;
  void onStop() override;

 private:
  friend struct Sound;
  struct State;
  static State* now();
  static Audio* running_;
  std::unique_ptr<State> state_;
};

}  // namespace engine
