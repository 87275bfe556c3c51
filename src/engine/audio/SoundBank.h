#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/Math.h"

namespace engine {

// Several takes of one sound; each time one of them is played.
struct SoundGroup {
  std::vector<std::string> clips;  // below content/sounds/, without the ending
  float volume = 1;
  Vec2 pitch{1, 1};  // drawn from this range
  int voices = 6;    // heard at once; more play without a sound
  float again = 0;   // seconds that must pass before it is heard again
  bool loop = false;
  std::string channel = "Sounds";
};

struct Playlist {
  std::vector<std::string> songs;
  bool repeat = true;
  float volume = 1;
  float crossFade = 0;  // seconds, when it takes over from another playlist
};

struct ControllerSetup {
  std::string channel = "Music";
  std::vector<std::string> playlists;
};

// What happens when the game fires a custom event.
struct SoundEvent {
  std::vector<std::string> play, stop;  // groups
};

// content/sounds.json5: all names of sounds and what they stand for.
struct SoundBank {
  std::map<std::string, SoundGroup> groups;
  std::map<std::string, Playlist> playlists;
  std::map<std::string, ControllerSetup> controllers;
  std::map<std::string, float> channels;                          // of the mixer, with their volumes
  std::map<std::string, std::map<std::string, float>> snapshots;  // factors of channels; 1 for those left out
  std::map<std::string, SoundEvent> events;

  static SoundBank read(const std::string& file);  // throws a ContentError
};

}  // namespace engine
