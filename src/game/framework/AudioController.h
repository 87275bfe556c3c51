#pragma once

#include <initializer_list>

#include "engine/audio/Sound.h"
#include "engine/core/Only.h"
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
  static constexpr float SOUND_GROUP_FADE_OUT_TIME = 0.15f;
  static constexpr float PLAYLIST_FADE_TIME = 0.5f;

  // One-shot sounds.
  void PlaySoundGroupAndForget(const std::string& soundGroup, Object* transform = nullptr,
                               bool followTransform = false);
  engine::Sound PlaySoundGroup(const std::string& soundGroup, Object* transform = nullptr,
                               bool followTransform = false);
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
  // Again and again while something moves that long; `nextDelay` counts in lengths of the sound.
  void StartRepeatingSound(const std::string& soundGroup, float animDuration, float nextDelay, int playTimes = 0);
  void FireAudioCustomEvent(const std::string& event, Object* transform = nullptr);
  void SetAudioMasterPitch(float pitchLevel);

  // The switch and the mix.
  void ActivateSound(bool activate);
  void OnApplicaitonPause(bool pause);
  void OnGameplayStart();
  void OnGameplayEnd(float fade);  // seconds until the fight is silent

  // Three channels of music: of the interface, of the level and of its breaks. What each is wanted to do is kept, so
  // that a fade ends rightly also when it was asked otherwise meanwhile.
  enum class PlaylistDeactivation {
    UIStop = 0,
    UIPause,
    WorldAmbientStop,
    WorldAmbientPause,
    IntermissionStop,
    IntermissionPause,
  };
  void ActivateUISound();
  void ActivateUISoundInMap();
  void ActivateWorldAmbientSoundInMap(const std::string& playlist);
  void ActivateWorldAmbientSound(const std::string& playlist, bool stopIntermisison);
  void RestartWorldAmbientSound();  // the last one, once the sound is on again
  void ActivateNonInteruptedWorldAmbientSound(const std::string& playlist);
  void ActivateIntermissionSound(const std::string& playlist);
  void ResumeAfterIntermissionSound();
  void DeactivateDefensePlaylistController();
  void ResumeDefencePlaylistController();
  void DeactivateAllAmbientSound();
  void DeactivatePlaylistController(std::initializer_list<PlaylistDeactivation> cmds);
  engine::PlaylistController* GetUIController() const { return ui_.controller(); }  // none without one of that name
  engine::PlaylistController* GetWorldAmbientController() const { return ambient_.controller(); }
  engine::PlaylistController* GetIntermissionController();

  void onDisable() override;

 private:
  friend void describe(engine::Type<AudioController>& type);
  enum class Wanted { Unset, Stopped, Playing, Paused };
  struct Channel {
    engine::PlaylistController* controller() const;
    const std::string& name;
    Wanted wanted = Wanted::Unset;
  };
  static bool isOn();
  void activate(Channel& channel, const std::string& playlist, float fade = PLAYLIST_FADE_TIME);
  void deactivate(Channel& channel, Wanted target);
  Object* orCamera(Object* object) const;

  engine::Only<CameraStatistics> cameraStatistics_;
  std::string soundOnSnapshot_, soundOffSnapshot_, soundGameplayOnSnapshot_, soundGameplayOffSnapshot_;
  std::string soundOnEvent_, soundOffEvent_;
  std::string uiPlaylistName_;
  std::string uiPlaylistControllerName_, ambientPlaylistControllerName_, intermissionPlaylistControllerName_;
  std::string uiClickSound_, uiClickFaultSound_;
  Channel ui_{uiPlaylistControllerName_}, ambient_{ambientPlaylistControllerName_};
  Channel intermission_{intermissionPlaylistControllerName_};
  bool hearsIntermission_ = false;
  bool stopIntermissionSounds_ = false;
  std::string worldPlaylist_;
  bool isGameplay_ = false;
};

}  // namespace KTV
