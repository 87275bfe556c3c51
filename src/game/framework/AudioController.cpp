/*
 * Plays one-shot sounds, switches the mix between snapshots and runs three music channels: UI,
 * world ambient and intermission. A channel's wanted state says what it should end up doing, while
 * its playlist controller may still be fading. The Activate methods first quiet the other channels
 * through DeactivatePlaylistController and then bring up their own. An intermission pauses the
 * world's music, and the end of its song brings that back through ResumeAfterIntermissionSound.
 */
#include "game/framework/AudioController.h"

#include <utility>

#include "GCore/core/GCore.h"
#include "base/Rounding.h"
#include "engine/audio/Audio.h"
#include "engine/core/Type.h"
#include "engine/tween/Tween.h"
#include "game/framework/camera/CameraStatistics.h"
#include "game/player/PlayerStats.h"

namespace KTV {

using engine::Audio;
using engine::PlaylistController;

void describe(engine::Type<AudioController>& type) {
  using T = AudioController;
  type.field("soundOnSnapshot", &T::soundOnSnapshot_).required();
  type.field("soundOffSnapshot", &T::soundOffSnapshot_).required();
  type.field("soundGameplayOnSnapshot", &T::soundGameplayOnSnapshot_).required();
  type.field("soundGameplayOffSnapshot", &T::soundGameplayOffSnapshot_).required();
  type.field("soundOnEvent", &T::soundOnEvent_);
  type.field("soundOffEvent", &T::soundOffEvent_);
  type.field("uiPlaylistControllerName", &T::uiPlaylistControllerName_);
  type.field("ambientPlaylistControllerName", &T::ambientPlaylistControllerName_);
  type.field("intermissionPlaylistControllerName", &T::intermissionPlaylistControllerName_);
  type.field("uiPlaylistName", &T::uiPlaylistName_);
  type.field("uiClickSound", &T::uiClickSound_);
  type.field("uiClickFaultSound", &T::uiClickFaultSound_);
}
static engine::Registered<AudioController> registered;

namespace {

// An empty name and the two placeholder names all mean that there is nothing to play.
bool isNamed(const std::string& name) {
  return !name.empty() && name != AudioController::NO_SOUND && name != AudioController::NO_PLAYLIST;
}

}  // namespace

bool AudioController::isOn() { return kvlib::GCore::get().getSoundState(); }

engine::Object* AudioController::orCamera(Object* object) const {
  return object ? object : cameraStatistics_->CameraTransform();
}

// --- one-shot sounds ---

engine::Sound AudioController::PlaySoundGroup(const std::string& soundGroup, Object* transform, bool followTransform) {
  // The empty Sound tells callers such as StartRepeatingSound that nothing plays.
  if (!isNamed(soundGroup)) return {};
  // Set on each play, so a group whose volume was lowered before is heard in full again.
  Audio::setGroupVolume(soundGroup, 1);
  return Audio::play(soundGroup, orCamera(transform), followTransform);
}

void AudioController::PlaySoundGroupAndForget(const std::string& soundGroup, Object* transform, bool followTransform) {
  PlaySoundGroup(soundGroup, transform, followTransform);
}

void AudioController::PlayUISound(const std::string& soundGroup) { PlaySoundGroupAndForget(soundGroup); }

void AudioController::PlayUIClick(TweenButtonSound btnSound) {
  if (btnSound == TweenButtonSound::Click) PlayUISound(uiClickSound_);
  if (btnSound == TweenButtonSound::Fault) PlayUISound(uiClickFaultSound_);
}

// Stops the group wherever it plays, while StopSoundGroup stops it at one object only.
void AudioController::StopUISound(const std::string& soundGroup) { Audio::stop(soundGroup); }

bool AudioController::IsSoundPlaying(const std::string& soundGroup, Object* t) {
  const Object* object = orCamera(t);
  // With neither an object nor a camera, the question is asked of the whole group.
  return object ? Audio::isPlaying(soundGroup, *object) : Audio::isPlaying(soundGroup);
}

void AudioController::PlaySoundIfNotPlaying(const std::string& soundGroup, Object* t, bool followTransform) {
  // The check is made per object, so the same group playing at another object doesn't hold this
  // one back.
  if (isNamed(soundGroup) && !IsSoundPlaying(soundGroup, t)) PlaySoundGroupAndForget(soundGroup, t, followTransform);
}

void AudioController::PlayPlayerSound(const std::string& soundGroup) {
  PlaySoundGroupAndForget(soundGroup, PlayerStats::Instance()->PlayerTransform(), true);
}

void AudioController::PlayPlayerSoundIfNotPlaying(const std::string& soundGroup) {
  PlaySoundIfNotPlaying(soundGroup, PlayerStats::Instance()->PlayerTransform(), true);
}

void AudioController::StopSoundGroup(const std::string& soundGroup, Object* transform, bool fade) {
  if (!isNamed(soundGroup)) return;
  const float seconds = fade ? SOUND_GROUP_FADE_OUT_TIME : 0;
  if (const Object* object = orCamera(transform)) Audio::stop(soundGroup, *object, seconds);
}

void AudioController::StopPlayerSound(const std::string& soundGroup, bool fade) {
  StopSoundGroup(soundGroup, PlayerStats::Instance()->PlayerTransform(), fade);
}

void AudioController::PlayLoopingUISoundOnce(const std::string& soundGroup) {
  const engine::Sound sound = PlaySoundGroup(soundGroup);
  // A looping sound is cut off when its first round ends, so it is heard once. The name is copied
  // into the callback, which runs after this call has returned.
  if (sound) sound.onLoop([soundGroup] { Audio::stop(soundGroup); });
}

// Plays the sound, then calls itself until the animation's time is filled, with playTimes counting
// the plays so far. A sound of 0.5 seconds with nextDelay 1 in an animation of 2 gives a delay of
// 0.5 and 3 repeats, so from playTimes 0 it is heard 4 times.
void AudioController::StartRepeatingSound(const std::string& soundGroup, float animDuration, float nextDelay,
                                          int playTimes) {
  const engine::Sound sound = PlaySoundGroup(soundGroup);
  if (!sound) return;
  const float length = sound.length();
  const float delay = length * nextDelay;
  // Guards the division below. Written this way it also turns away a delay that isn't a number;
  // the sound has then played just once.
  if (!(delay > 0)) return;
  const int repeats = base::roundEven((animDuration - length) / delay);
  if (++playTimes >= repeats + 1) return;
  // Runs on unscaled time, so slowing or stopping the game's clock doesn't stretch the gaps.
  engine::callAfter(delay, [=, this] { StartRepeatingSound(soundGroup, animDuration, nextDelay, playTimes); })
      .owner(*this)
      .unscaled();
}

void AudioController::FireAudioCustomEvent(const std::string& event, Object* transform) {
  if (isOn() && isNamed(event)) Audio::fireEvent(event, orCamera(transform));
}

void AudioController::SetAudioMasterPitch(float pitchLevel) { Audio::setMasterPitch(pitchLevel); }

// --- the switch and the mix ---

void AudioController::ActivateSound(bool activate) {
  Audio::goTo(activate ? soundOnSnapshot_ : soundOffSnapshot_, PLAYLIST_FADE_TIME);
  // deactivate doesn't ask isOn, so the music can be stopped even if the setting is already off.
  if (!activate) DeactivateAllAmbientSound();
  const std::string& event = activate ? soundOnEvent_ : soundOffEvent_;
  // Fired directly and not through FireAudioCustomEvent, which stays silent while the sound is off
  // and could swallow the off event.
  if (isNamed(event)) Audio::fireEvent(event, orCamera(nullptr));
}

void AudioController::OnApplicaitonPause(bool pause) {
  if (!isOn()) return;
  if (pause) {
    // Silence comes at once, with no fade, while the return below is faded in.
    Audio::goTo(soundOffSnapshot_, 0);
  } else {
    Audio::goTo(isGameplay_ ? soundGameplayOnSnapshot_ : soundOnSnapshot_, PLAYLIST_FADE_TIME);
  }
}

void AudioController::OnGameplayStart() {
  // Kept up to date even with the sound off, because OnApplicaitonPause and
  // RestartWorldAmbientSound choose the mix by it.
  isGameplay_ = true;
  if (isOn()) Audio::goTo(soundGameplayOnSnapshot_, PLAYLIST_FADE_TIME);
}

void AudioController::OnGameplayEnd(float fade) {
  isGameplay_ = false;
  if (isOn()) Audio::goTo(soundGameplayOffSnapshot_, fade);
}

// --- music ---

PlaylistController* AudioController::Channel::controller() const { return Audio::controller(name); }

PlaylistController* AudioController::GetIntermissionController() {
  PlaylistController* controller = intermission_.controller();
  // The flag changes only once a controller exists, so an early call with none leaves the
  // subscription for later. After that, further calls don't add the listener twice.
  if (controller && !std::exchange(hearsIntermission_, true)) {
    controller->songEnded.add(base::method<&AudioController::ResumeAfterIntermissionSound>(this));
  }
  return controller;
}

void AudioController::onDisable() {
  // Clearing the flag lets the next GetIntermissionController subscribe again after the component
  // was disabled.
  if (!std::exchange(hearsIntermission_, false)) return;
  if (PlaylistController* controller = intermission_.controller()) {
    controller->songEnded.remove(base::method<&AudioController::ResumeAfterIntermissionSound>(this));
  }
}

// No playlist: goes on where it was paused.
void AudioController::activate(Channel& channel, const std::string& playlist, float fade) {
  PlaylistController* controller = channel.controller();
  // A channel that is already wanted as playing is left alone, even if another playlist is asked
  // for.
  if (channel.wanted == Wanted::Playing || !isOn() || !controller) return;
  if (playlist.empty() && controller->state() != PlaylistController::State::Paused) return;
  // Set before the fade in. If an earlier fade out is still running, its callback finds Playing
  // and neither pauses nor stops the music.
  channel.wanted = Wanted::Playing;
  if (controller->state() == PlaylistController::State::Stopped) {
    if (!isNamed(playlist)) return;
    controller->start(playlist);
  } else {
    // A controller that isn't stopped goes on with its own song; the playlist's name counts only
    // when starting from Stopped.
    controller->unpause();
  }
  controller->fadeTo(1, fade);
}

void AudioController::deactivate(Channel& channel, Wanted target) {
  PlaylistController* controller = channel.controller();
  // A paused channel may still be turned into a stopped one, but a stopped one can't become
  // paused.
  if (!controller || (channel.wanted != Wanted::Playing && channel.wanted != Wanted::Paused)) return;
  channel.wanted = target;
  // The callback looks at wanted when the fade ends and not at target, since activate or another
  // deactivate may have changed it by then. The channels passed in are members, so the reference
  // stays good as long as this object does.
  controller->fadeTo(0, PLAYLIST_FADE_TIME, {*this, [controller, &channel] {
                                               if (channel.wanted == Wanted::Paused) controller->pause();
                                               if (channel.wanted == Wanted::Stopped) controller->stop();
                                             }});
}

void AudioController::DeactivatePlaylistController(std::initializer_list<PlaylistDeactivation> cmds) {
  for (PlaylistDeactivation command : cmds) {
    switch (command) {
      case PlaylistDeactivation::UIStop:
        deactivate(ui_, Wanted::Stopped);
        break;
      case PlaylistDeactivation::UIPause:
        deactivate(ui_, Wanted::Paused);
        break;
      case PlaylistDeactivation::WorldAmbientStop:
        deactivate(ambient_, Wanted::Stopped);
        break;
      case PlaylistDeactivation::WorldAmbientPause:
        deactivate(ambient_, Wanted::Paused);
        break;
      case PlaylistDeactivation::IntermissionStop:
        deactivate(intermission_, Wanted::Stopped);
        break;
      case PlaylistDeactivation::IntermissionPause:
        deactivate(intermission_, Wanted::Paused);
        break;
    }
  }
}

void AudioController::ActivateUISound() {
  DeactivatePlaylistController({PlaylistDeactivation::WorldAmbientStop, PlaylistDeactivation::IntermissionStop});
  activate(ui_, uiPlaylistName_);
}

void AudioController::ActivateUISoundInMap() {
  // The world's music is only paused here and can go on from the same place, while ActivateUISound
  // stops it.
  DeactivatePlaylistController({PlaylistDeactivation::WorldAmbientPause, PlaylistDeactivation::IntermissionStop});
  activate(ui_, uiPlaylistName_);
}

void AudioController::ActivateWorldAmbientSoundInMap(const std::string& playlist) {
  DeactivatePlaylistController({PlaylistDeactivation::UIPause, PlaylistDeactivation::IntermissionStop});
  const PlaylistController* controller = ambient_.controller();
  if (controller && !controller->has(playlist)) deactivate(ambient_, Wanted::Stopped);
  activate(ambient_, playlist);
}

void AudioController::ActivateWorldAmbientSound(const std::string& playlist, bool stopIntermisison) {
  if (!isNamed(playlist)) return;
  // Both values are kept for RestartWorldAmbientSound. A placeholder name returned above, so it
  // can't overwrite them.
  worldPlaylist_ = playlist;
  stopIntermissionSounds_ = stopIntermisison;
  DeactivatePlaylistController({PlaylistDeactivation::UIPause, PlaylistDeactivation::IntermissionStop});
  activate(ambient_, playlist);
}

void AudioController::RestartWorldAmbientSound() {
  if (isOn() && isGameplay_) Audio::goTo(soundGameplayOnSnapshot_, PLAYLIST_FADE_TIME);
  // Does nothing more if no world playlist was ever stored, because the empty name is turned away
  // there.
  ActivateWorldAmbientSound(worldPlaylist_, stopIntermissionSounds_);
}

void AudioController::ActivateNonInteruptedWorldAmbientSound(const std::string& playlist) {
  ActivateWorldAmbientSound(playlist, true);
}

void AudioController::ActivateIntermissionSound(const std::string& playlist) {
  // A world playlist started with stopIntermissionSounds_ set isn't interrupted, and an
  // intermission that is already playing isn't started over.
  if (stopIntermissionSounds_ || !isNamed(playlist) || intermission_.wanted == Wanted::Playing) return;
  DeactivatePlaylistController({PlaylistDeactivation::UIPause, PlaylistDeactivation::WorldAmbientPause});
  // Called for its subscription, which has to be in place before the song starts so that its end
  // brings the world's music back.
  GetIntermissionController();
  activate(intermission_, playlist);
}

void AudioController::ResumeAfterIntermissionSound() {
  // If UI music has taken over in the meantime, the world's music stays quiet.
  if (ui_.wanted == Wanted::Playing) return;
  DeactivatePlaylistController({PlaylistDeactivation::UIPause, PlaylistDeactivation::IntermissionStop});
  activate(ambient_, "");
}

void AudioController::DeactivateDefensePlaylistController() {
  // Pauses and doesn't stop, because ResumeDefencePlaylistController passes no playlist and can
  // only go on from a pause.
  DeactivatePlaylistController({PlaylistDeactivation::UIPause, PlaylistDeactivation::WorldAmbientPause});
}

void AudioController::ResumeDefencePlaylistController() { activate(ambient_, "", 1.5f); }

void AudioController::DeactivateAllAmbientSound() {
  // Intermissions are allowed again until the next world playlist sets its own rule.
  stopIntermissionSounds_ = false;
  DeactivatePlaylistController(
      {PlaylistDeactivation::UIStop, PlaylistDeactivation::WorldAmbientStop, PlaylistDeactivation::IntermissionStop});
}

}  // namespace KTV
