#include "engine/audio/SoundBank.h"

#include "base/Json.h"
#include "engine/core/Files.h"
#include "engine/core/Type.h"

namespace engine {

void describe(Type<SoundGroup>& type) {
  type.field("clips", &SoundGroup::clips).required();
  type.field("volume", &SoundGroup::volume);
  type.field("pitch", &SoundGroup::pitch);
  type.field("voices", &SoundGroup::voices);
  type.field("again", &SoundGroup::again);
  type.field("loop", &SoundGroup::loop);
  type.field("channel", &SoundGroup::channel);
}

void describe(Type<Playlist>& type) {
  type.field("songs", &Playlist::songs).required();
  type.field("repeat", &Playlist::repeat);
  type.field("volume", &Playlist::volume);
  type.field("crossFade", &Playlist::crossFade);
}

void describe(Type<ControllerSetup>& type) {
  type.field("channel", &ControllerSetup::channel);
  type.field("playlists", &ControllerSetup::playlists).required();
}

void describe(Type<SoundEvent>& type) {
  type.field("play", &SoundEvent::play);
  type.field("stop", &SoundEvent::stop);
}

void describe(Type<SoundBank>& type) {
  type.field("groups", &SoundBank::groups);
  type.field("playlists", &SoundBank::playlists);
  type.field("controllers", &SoundBank::controllers);
  type.field("channels", &SoundBank::channels);
  type.field("snapshots", &SoundBank::snapshots);
  type.field("events", &SoundBank::events);
}

namespace {

// Calls `check` for each entry of one part of the file, with its place.
template <class Check>
void each(const Content& in, const char* part, const Check& check) {
  const base::Json* found = in.value.find(part);
  if (!found) return;
  for (const auto& entry : found->entries()) check(in.of(entry), entry.key);
}

template <class Known>
void mustKnow(const Content& in, const Known& known, const char* kind, const std::string& name) {
  if (known.contains(name)) return;
  std::vector<std::string> names;
  for (const auto& entry : known) names.push_back(entry.first);
  in.failUnknown("there is no " + std::string(kind) + " '" + name + "'", name, names);
}

void checkNames(const SoundBank& bank, const Content& in) {
  each(in, "groups", [&](const Content& at, const std::string& name) {
    const SoundGroup& group = bank.groups.at(name);
    if (group.clips.empty()) at.fail("a sound group needs a clip");
    if (!(group.pitch.x > 0 && group.pitch.x <= group.pitch.y)) at.fail("expected a pitch range above 0");
    mustKnow(at, bank.channels, "channel", group.channel);
  });
  each(in, "playlists", [&](const Content& at, const std::string& name) {
    if (bank.playlists.at(name).songs.empty()) at.fail("a playlist needs a song");
  });
  each(in, "controllers", [&](const Content& at, const std::string& name) {
    const ControllerSetup& setup = bank.controllers.at(name);
    mustKnow(at, bank.channels, "channel", setup.channel);
    for (const std::string& playlist : setup.playlists) mustKnow(at, bank.playlists, "playlist", playlist);
  });
  each(in, "snapshots", [&](const Content& at, const std::string& name) {
    for (const auto& [channel, factor] : bank.snapshots.at(name)) mustKnow(at, bank.channels, "channel", channel);
  });
  each(in, "events", [&](const Content& at, const std::string& name) {
    const SoundEvent& event = bank.events.at(name);
    for (const std::string& group : event.play) mustKnow(at, bank.groups, "sound group", group);
    for (const std::string& group : event.stop) mustKnow(at, bank.groups, "sound group", group);
  });
}

}  // namespace

SoundBank SoundBank::read(const std::string& file) {
  const base::Json json = base::parseJson5(readFile(file), file);
  const Content in{json, file, 1};
  SoundBank bank;
  Linker linker(nullptr);
  ContentValue<SoundBank>::read(bank, in, linker);
  bank.channels.emplace("Master", 1.0f);
  checkNames(bank, in);
  return bank;
}

}  // namespace engine
