/*
 * Compares Pose and Tracks with a loop written by hand over the same keys. Both sides take them
 * from timeOf() and angleOf(): figures() by way of rig and animation files that Game writes and
 * Rig::get() reads, plainLoop() straight from arrays. Keys have to be changed in those two
 * functions, or the two sides no longer do the same work.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "engine/core/App.h"
#include "engine/skeleton/Pose.h"
#include "engine/skeleton/Tracks.h"

// 200 figures with 20 bones and 25 slots, two tracks each in the middle of a change, against the plainest loop that
// reads the same keys, mixes them and places the same bones. The figures should take no more than twice as long.
namespace {

using namespace engine;

constexpr int FIGURES = 200, BONES = 20, SLOTS = 25, KEYS = 10;
constexpr float FRAME = 1.0f / 60, LENGTH = 2;

float timeOf(int key) { return LENGTH * static_cast<float>(key) / (KEYS - 1); }
float angleOf(int track, int bone, int key) {
  // Yields whole angles from -30 to 29. The last key wraps round to key 0, so the loop closes
  // without a jump. Track 1, bone 2, key 3 gives (17 + 14 + 39) % 60 - 30 = -20.
  return static_cast<float>((track * 17 + bone * 7 + key % (KEYS - 1) * 13) % 60) - 30;
}

std::string rigText() {
  std::string text = "{ bones: { b0: { at: [0, -100] }";
  // Bone i hangs from bone i / 2, so a parent comes before its children: b19 hangs from b9, then
  // b4, b2, b1 and b0. plainLoop() uses the same rule.
  for (int i = 1; i < BONES; ++i)
    text += ", b" + std::to_string(i) + ": { parent: 'b" + std::to_string(i / 2) + "', at: [9, 30] }";
  text += " }, slots: [";
  for (int i = 0; i < SLOTS; ++i)
    text += "{ name: 's" + std::to_string(i) + "', bone: 'b" + std::to_string(i % BONES) + "', picture: null }, ";
  return text + "] }";
}

std::string animationText() {
  std::string text = "{ animations: {";
  for (int track = 0; track < 2; ++track) {
    for (const char* name : {"from", "to"}) {
      // The huge mix time keeps a change from ending during the run, so the figures stay in the
      // middle of it. The length is written out here and has to agree with LENGTH.
      text += std::string(name) + std::to_string(track) + ": { length: 2, loop: true, mix: 1e6, bones: {";
      for (int bone = 0; bone < BONES; ++bone) {
        text += "b" + std::to_string(bone) + ": { angle: [";
        for (int key = 0; key < KEYS; ++key) {
          text += "[" + std::to_string(timeOf(key)) + ", " + std::to_string(angleOf(track, bone, key)) + "], ";
        }
        text += "] }, ";
      }
      text += "} }, ";
    }
  }
  return text + "} }";
}

struct Game {
  // The app is a member and exists before this body runs, so its data folder can be asked for.
  Game() {
    std::filesystem::create_directories(app.dataFolder() + "rigs");
    std::ofstream(app.dataFolder() + "rigs/crowd.rig.json5") << rigText();
    std::ofstream(app.dataFolder() + "rigs/crowd.anim.json5") << animationText();
  }
  // Runs before the app is destroyed, and leaves no rig from these files for whoever runs next.
  ~Game() { Rig::forgetAll(); }
  App app{[] {
    const std::string folder = (std::filesystem::temp_directory_path() / "duskmarrow-bench").string();
    // Content and data share one folder, so the files written to the data folder can be read as
    // content.
    return App::Options{.content = folder, .data = folder};
  }()};
};

void figures(benchmark::State& state) {
  Game game;
  const Rig& rig = *Rig::get("crowd");
  struct Figure {
    // The tracks are built on the pose and so have to be declared after it. The unique_ptr keeps
    // both at one address while the vector grows.
    explicit Figure(const Rig& rig) : pose(rig), tracks(pose) {}
    Pose pose;
    Tracks tracks;
  };
  std::vector<std::unique_ptr<Figure>> crowd;
  for (int i = 0; i < FIGURES; ++i) {
    Figure& figure = *crowd.emplace_back(std::make_unique<Figure>(rig));
    // The digit in the name picks the track: "from1" goes to track 1, and so does "to1" below.
    for (const char* name : {"from0", "from1"}) figure.tracks.set(name[4] - '0', name);
    // The time between the two animations puts each figure at another point, from 0 to 1.99
    // seconds. Setting the second animation then begins the change.
    figure.tracks.advance(0.01f * static_cast<float>(i));
    for (const char* name : {"to0", "to1"}) figure.tracks.set(name[2] - '0', name);
  }
  for (auto _ : state) {
    for (const auto& figure : crowd) {
      figure->tracks.advance(FRAME);
      figure->tracks.deliver();
      // Reading the last bone keeps the work from being optimised away.
      benchmark::DoNotOptimize(figure->pose.bone(BONES - 1));
    }
  }
}
BENCHMARK(figures)->Unit(benchmark::kMicrosecond);

void plainLoop(benchmark::State& state) {
  struct Key {
    float time, value;
  };
  std::vector<Key> keys[2][BONES];
  for (int track = 0; track < 2; ++track) {
    for (int bone = 0; bone < BONES; ++bone) {
      for (int key = 0; key < KEYS; ++key) keys[track][bone].push_back({timeOf(key), angleOf(track, bone, key)});
    }
  }
  struct Figure {
    float time;
    float kept[2][BONES] = {};
    float angles[BONES];
    Affine places[BONES];
  };
  std::vector<Figure> crowd(FIGURES);
  for (size_t i = 0; i < crowd.size(); ++i) crowd[i].time = 0.01f * static_cast<float>(i);
  for (auto _ : state) {
    for (Figure& figure : crowd) {
      // Time stays below LENGTH, so there is a later key to mix towards.
      figure.time = std::fmod(figure.time + FRAME, LENGTH);
      for (int track = 0; track < 2; ++track) {
        for (int bone = 0; bone < BONES; ++bone) {
          const std::vector<Key>& list = keys[track][bone];
          // Stops at the first key after the current time, or at the last one, so `next - 1` and
          // `next` both exist. At 0.5 seconds it ends at 3, between the keys at about 0.44 and
          // 0.67.
          size_t next = 1;
          while (next + 1 < list.size() && list[next].time <= figure.time) ++next;
          const Key &a = list[next - 1], &b = list[next];
          const float share = (figure.time - a.time) / (b.time - a.time);
          // Eases in and out between two keys: a share of 0.25 becomes 0.0625 * 2.5, about 0.16.
          const float value = lerp(a.value, b.value, share * share * (3 - 2 * share));
          figure.angles[bone] = lerp(figure.kept[track][bone], value, 0.3f);
        }
      }
      for (int bone = 0; bone < BONES; ++bone) {
        const Affine local = Affine::place({0.09f, -0.3f, 0}, Quat::aroundZ(figure.angles[bone]), {1, 1, 1});
        // bone / 2 is smaller than bone for all but the root, so the parent's place is already
        // worked out in this pass.
        figure.places[bone] = bone ? figure.places[bone / 2] * local : local;
      }
      benchmark::DoNotOptimize(figure.places);
    }
  }
}
BENCHMARK(plainLoop)->Unit(benchmark::kMicrosecond);

}  // namespace
