#pragma once

#include <initializer_list>

#include "engine/audio/Sound.h"
#include "game/framework/AudioControllerBase.h"
#include "game/framework/Types.h"

namespace engine {
class PlaylistController;
}

namespace KTV {

// All sound of the game. Sound groups, playlists and events are named in content/sounds.json5; "", "[None]" and
// "[No Playlist]" name nothing. Sounds without an object are heard at the camera.
class AudioController : public AudioControllerBase {
 public:
  using Object = engine::Object;
  static constexpr const char *NO_SOUND = "[None]", *NO_PLAYLIST = "[No Playlist]";
  static constexpr const char* MIXER_EXPOSED_PARAM_MASTER_PITCH = "MasterPitch";
  static constexpr float SOUND_GROUP_FADE_OUT_TIME = 0.15f;
  static constexpr float PLAYLIST_FADE_TIME = 0.5f;

  // One-shot sounds.
  void PlaySoundGroupAndForget(const std::string& soundGroup, Object* transform = nullptr, bool followTransform = false);
  engine::Sound PlaySoundGroup(const std::string& soundGroup, Object* transform = nullptr, bool followTransform = false);
  void PlayUISound(const std::string& soundGroup) override;
  void PlayUIClick(TweenButtonSound btnSound) override;
  void StopUISound(const std::string& soundGroup);
  bool IsSoundPlaying(const std::string& soundGroup, Object* t = nullptr);
  void PlaySoundIfNotPlaying(const std::string& soundGroup, Object* t = nullptr, bool followTransform = false);
  void PlayPlayerSound(const std::string& soundGroup);
  void PlayPlayerSoundIfNotPlaying(const std::string& soundGroup);
  void StopSoundGroup(const std::string& soundGroup, Object* transform, bool fade);
  void StopPlayerSound(const std::string& soundGroup, bool fade);
  void PlayLoopingUISoundOnce(const std::string& soundGroup);
  void StartRepeatingSound(const std::string& soundGroup, float animDuration, float nextDelay, int playTimes = 0);
  void FireAudioCustomEvent(const std::string& event, Object* transform = nullptr);
  void SetAudioMasterPitch(float pitchLevel);

  // The switch and the mix.
  void ActivateSound(bool activate);
  void OnApplicaitonPause(bool pause);
  void OnGameplayStart();
  void OnGameplayEnd();

  // Three channels of music: of the interface, of the level and of its breaks.
  enum class PlaylistDeactivation {
    UIStop = 0, UIPause, WorldAmbientStop, WorldAmbientPause, IntermissionStop, IntermissionPause,
  };
  void ActivateUISound();
  void ActivateUISoundInMap();
  void ActivateWorldAmbientSoundInMap(const std::string& playlist);
  void ActivateWorldAmbientSound(const std::string& playlist, bool stopIntermisison);
  void ActivateNonInteruptedWorldAmbientSound(const std::string& playlist);
  void ActivateIntermissionSound(const std::string& playlist);
  void ResumeAfterIntermissionSound();
  void DeactivateDefensePlaylistController();
  void ResumeDefencePlaylistController();
  void DeactivateAllAmbientSound();
  void DeactivatePlaylistController(std::initializer_list<PlaylistDeactivation> cmds);
  engine::PlaylistController* GetUIController();
  engine::PlaylistController* GetWorldAmbientController();
  engine::PlaylistController* GetIntermissionController();

  void onDisable() override;

 private:
  friend void describe(engine::Type<AudioController>& type);
  CameraStatistics* cameraStatistics_ = nullptr;
};

}  // namespace KTV
