#pragma once

#include <set>

#include "engine/core/Only.h"
#include "engine/tween/Tween.h"
#include "game/levels/modes/EndlessWaveDraw.h"

namespace KTV {

// Brings a defense level more and more waves, with music that breaks off for a sting when the next lot begins.
class DefenseLevelController : public engine::Asset {
 public:
  void StartEndlessLevel(Level& level);

 private:
  friend void describe(engine::Type<DefenseLevelController>& type);
  static constexpr int PRELOAD_WAVES_COUNT = 5;
  static constexpr int MIN_WAVES_COUNT = 4;
  static constexpr float INTRO_DELAY = 3;

  void OnGameStarted();
  void OnWaveStarted(Wave& wave);
  void OnGameOver(bool isTutorial) { stop(); }
  void stop();
  void addNewEndlessLevelWaves();
  void playNewWaveSound();

  EndlessWaveDraw draw_;
  engine::Only<AudioController> audioController_;
  std::string worldAmbientSound_ = "[No Playlist]", introSound_ = "[None]", newWaveSound_ = "[None]";

  Level* endlessLevel_ = nullptr;
  bool introSoundPlayed_ = false, inNewWaveState_ = false;
  std::set<int> waveIndexToPlaySound_;  // where a collection begins
  engine::Tween intro_, sting_;
};

}  // namespace KTV
