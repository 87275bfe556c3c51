// How ordinary players fare in the levels: plays many careers at once and prints what they come to, level by level.
#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <sstream>

#include "GCore/core/GCore.h"
#include "engine/core/Content.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "tests/play/Career.h"
#include "tools/levels/Days.h"

namespace {

constexpr const char* HELP = R"(How ordinary players fare in the campaign.

  --careers N      players, 20 unless given
  --jobs N         processes, 4 unless given
  --from LEVEL     the levels before it are given to them: Act2Level3
  --to LEVEL       the last one
  --campaigns N    3 goes on through Hard and Insane
  --player KIND    ordinary, good, clumsy, poor, or one who makes it easy for himself: see below
  --tries N        how often each tries a level before it is given to him, 8 unless given
  --days N         how they live with the game: so many days from the first touch on, day by day
  --size WxH       of the screen, 1280x720 unless given: upright phones show less
  --serve yes      waits for a balancing tool on port 11000 instead, and plays the levels that it asks for
  --modes yes      then once through the arenas, challenges, try-outs, the endless road and the siege; or only one: Defense
  --vehicle CARD   what he rides there: v_t, the tank, or v_me, the mech
  --base LEVEL     how far his home is built when the siege begins: 1 to 4
  --weapon CARD    what he takes along as soon as he has it; so for --gear and --hero
  --give LEVEL     he has it from the beginning, at that level; 0: as high as what he would have used
  --upgrades no    he makes no card better
  --raw FILE       writes every single result there, too

Who makes it easy for himself holds the key that aims by itself (key-...) or taps (tap-...), and stands, goes only when
the arrow says so (arrow), takes a step now and then (steps) or evades; or he only throws gear (gear, gear-arrow), aims but
never evades (aims-arrow), never throws anything (no-gear), or aims at heads (heads).

With PLAY_PICTURES=1 in the environment, what he sees every five seconds, in pictures/play/ of the build folder.
)";

struct CommandLine {
  int careers = 20, jobs = 4, campaigns = 1, days = 0, base = 1, tries = 8;
  std::string from, to, vehicle, modes, raw;
  bool serves = false;
  KTV::AutomaticPlayer::Skill skill;
  Game::Options options;
};

using Skill = KTV::AutomaticPlayer::Skill;
constexpr auto KEY = Skill::Fire::HoldsKey, TAP = Skill::Fire::Taps, NO_SHOT = Skill::Fire::Never;
constexpr auto STANDS = Skill::Feet::Stands, STEPS = Skill::Feet::Steps, ARROW = Skill::Feet::FollowsArrow;
constexpr auto NO_GEAR = Skill::Gear::Never, ALL_GEAR = Skill::Gear::Always;
const std::map<std::string, Skill> KINDS = {
    {"ordinary", {}},
    {"good", {.aim = 0.85f, .reaction = 0.25f, .evasion = 0.8f}},
    {"clumsy", {.aim = 0.45f, .reaction = 0.5f, .evasion = 0.25f}},
    {"poor", {.aim = 0.35f, .reaction = 0.5f, .evasion = 0}},
    {"key-stands", {.fire = KEY, .feet = STANDS, .gear = NO_GEAR}},
    {"key-steps", {.fire = KEY, .feet = STEPS, .gear = NO_GEAR}},
    {"key-arrow", {.fire = KEY, .feet = ARROW, .gear = NO_GEAR}},
    {"key-evades", {.fire = KEY}},
    {"tap-stands", {.fire = TAP, .feet = STANDS, .gear = NO_GEAR}},
    {"tap-arrow", {.fire = TAP, .feet = ARROW, .gear = NO_GEAR}},
    {"gear", {.fire = NO_SHOT, .gear = ALL_GEAR}},
    {"gear-arrow", {.fire = NO_SHOT, .feet = ARROW, .gear = ALL_GEAR}},
    {"aims-arrow", {.feet = ARROW}},
    {"no-gear", {.gear = NO_GEAR}},
    {"heads", {.heads = 0.7f}},
};

CommandLine read(int count, char** arguments) {
  CommandLine result;
  for (int i = 1; i < count; i += 2) {
    const std::string option = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
    if (option == "--careers") {
      result.careers = std::stoi(value);
    } else if (option == "--jobs") {
      result.jobs = std::stoi(value);
    } else if (option == "--campaigns") {
      result.campaigns = std::stoi(value);
    } else if (option == "--days") {
      result.days = std::stoi(value);
    } else if (option == "--from") {
      result.from = value;
    } else if (option == "--to") {
      result.to = value;
    } else if (option == "--vehicle") {
      result.vehicle = value;
    } else if (option == "--base") {
      result.base = std::stoi(value);
    } else if (option == "--modes") {
      result.modes = value;
    } else if (option == "--size" && value.find('x') != std::string::npos) {
      result.options.width = std::stoi(value);
      result.options.height = std::stoi(value.substr(value.find('x') + 1));
    } else if (option == "--serve") {
      result.serves = value == "yes";
    } else if (option == "--tries") {
      result.tries = std::stoi(value);
    } else if (option == "--raw") {
      result.raw = value;
    } else if (option == "--upgrades") {
      Career::habits.upgrades = value == "yes";
    } else if (option == "--weapon") {
      Career::habits.weapon = value;
    } else if (option == "--gear") {
      Career::habits.gear = value;
    } else if (option == "--hero") {
      Career::habits.hero = value;
    } else if (option == "--give") {
      Career::habits.isGiven = true;
      Career::habits.givenLevel = std::stoi(value);
    } else if (option == "--player" && KINDS.contains(value)) {
      result.skill = KINDS.at(value);
    } else {
      throw std::invalid_argument(HELP);
    }
  }
  return result;
}

[[noreturn]] void serve() {
  kvlib::GCore::simulationMode = true;
  GameRun game;
  while (true) {
    game.pass(0.5f);
    game.events.clear();
    game.log.clear();
    if (GameRun::state() == KTV::GameState::Hub) usleep(5000);  // nothing is asked for
  }
}

// One line for each level: its place in the list, then the numbers.
void write(FILE* out, int place, const std::string& name, const Career::Outcome& outcome) {
  const KTV::AutomaticPlayer::Fight& fight = outcome.fight;
  std::fprintf(out, "%d %s %d %d %g %g %g %g %d %d %s %d %d", place, name.c_str(), outcome.tries, fight.isWon,
               fight.health, fight.seconds, fight.firing, fight.lonely, fight.kills, fight.accuracy,
               outcome.weapon.empty() ? "-" : outcome.weapon.c_str(), outcome.weaponLevel, outcome.gearLevel);
  for (const auto& [kind, lost] : fight.lostHealthTo) {
    std::fprintf(out, " %s %g", engine::Enum<KTV::EnemyAssetType>::nameOf(kind).c_str(), lost);
  }
  std::fputc('\n', out);
  std::fflush(out);
}

std::string shortName(const KTV::Level& level) { return level.name().substr(level.name().find('/') + 1); }

void playCampaigns(const CommandLine& line, Career& career, FILE* out) {
  int place = 0;
  bool hasBegun = line.from.empty();
  for (int campaign = 0; campaign < line.campaigns; ++campaign) {
    for (KTV::Level* level : Career::campaign()) {
      const std::string name = shortName(*level);
      const std::string whole = name + (campaign == 0 ? "" : campaign == 1 ? "_hard" : "_insane");
      hasBegun |= whole == line.from;
      ++place;
      if (!hasBegun) {
        career.skip(*level);
        continue;
      }
      const Career::Outcome outcome = career.play(*level, line.tries);
      if (!outcome.fight.isWon) career.skip(*level);  // so that the others get their turn
      write(out, place, name + (campaign == 0 ? "" : campaign == 1 ? "_hard" : "_insane"), outcome);
      if (whole == line.to) return;
    }
  }
}

void playCareer(const CommandLine& line, uint32_t seed, FILE* out) {
  Career career(seed, line.skill, line.from.empty() ? Game::Save::AsItIs : Game::Save::Returning, line.options);
  if (line.from.empty()) career.learnControls();
  playCampaigns(line, career, out);
  if (!line.modes.empty()) {
    KTV::LevelController& levels = *KTV::LevelController::Instance();
    int place = 1000;
    career.fortify(line.base);
    for (const KTV::World* world : {levels.ArenaWorld(), levels.ChallengesWorld(), levels.TryWorld(),
                                    levels.EndlessWorld(), levels.DefenseWorld()}) {
      for (KTV::Level* level : world->Levels()) {
        if (line.modes != "yes" && line.modes != shortName(*level)) continue;
        if (!line.vehicle.empty()) career.mount(line.vehicle);
        write(out, ++place, shortName(*level), career.play(*level, 1));
      }
    }
  }
  for (const std::string& error : career.game.errors) std::fprintf(stderr, "%s\n", error.c_str());
}

struct Row {
  std::string name;
  std::vector<float> tries, wins, stars, health, seconds, firing, lonely, kills, accuracy, weaponLevel, gearLevel;
  std::map<std::string, float> weapons, lostHealthTo;
};

float mean(const std::vector<float>& values) {
  float sum = 0;
  for (const float each : values) sum += each;
  return values.empty() ? 0 : sum / static_cast<float>(values.size());
}

// The largest ones, each with its share of `whole`.
std::string most(const std::map<std::string, float>& map, size_t count, size_t whole) {
  std::vector<std::pair<float, std::string>> sorted;
  for (const auto& [name, value] : map) sorted.emplace_back(value / static_cast<float>(whole), name);
  std::sort(sorted.rbegin(), sorted.rend());
  std::ostringstream result;
  result.precision(2);
  for (size_t i = 0; i < sorted.size() && i < count; ++i) result << " " << sorted[i].second << " " << sorted[i].first;
  return result.str();
}

void print(const std::map<int, Row>& rows) {
  std::printf("%-20s %6s %6s %6s %7s %5s %5s %6s %6s %5s  %s\n", "level", "tries", "never", "3stars", "health", "s",
              "fire", "lonely", "kills", "hits", "levels of weapon and gear; health lost to whom");
  for (const auto& [place, row] : rows) {
    std::printf("%-20s %6.2f %5.0f%% %5.0f%% %6.0f%% %5.0f %4.0f%% %5.0f%% %6.1f %4.0f%%  %.1f %.1f%s;%s\n",
                row.name.c_str(), mean(row.tries), 100 - 100 * mean(row.wins), 100 * mean(row.stars),
                100 * mean(row.health), mean(row.seconds), 100 * mean(row.firing), 100 * mean(row.lonely),
                mean(row.kills), mean(row.accuracy), mean(row.weaponLevel), mean(row.gearLevel),
                most(row.weapons, 2, row.tries.size()).c_str(), most(row.lostHealthTo, 4, row.tries.size()).c_str());
  }
}

float secondsPlayed(const std::map<int, Row>& rows) {
  float sum = 0;
  for (const auto& [place, row] : rows) {
    for (size_t i = 0; i < row.seconds.size(); ++i) sum += row.seconds[i] * row.tries[i];
  }
  return sum;
}

void add(std::map<int, Row>& rows, const std::string& text) {
  std::istringstream in(text);
  int place;
  std::string name, weapon;
  float tries, isWon, health, seconds, firing, lonely, kills, accuracy, weaponLevel, gearLevel;
  in >> place >> name >> tries >> isWon >> health >> seconds >> firing >> lonely >> kills >> accuracy >> weapon >>
      weaponLevel >> gearLevel;
  if (!in) return;
  Row& row = rows[place];
  row.name = name;
  row.tries.push_back(tries);
  row.wins.push_back(isWon);
  row.stars.push_back(isWon > 0 && health >= KTV::LevelController::THREE_STARS_THRESHOLD);
  if (isWon > 0) row.health.push_back(health);
  row.seconds.push_back(seconds);
  row.firing.push_back(firing);
  row.lonely.push_back(lonely);
  row.kills.push_back(kills);
  row.accuracy.push_back(accuracy);
  row.weaponLevel.push_back(weaponLevel);
  row.gearLevel.push_back(gearLevel);
  ++row.weapons[weapon];
  std::string kind;
  for (float lost; in >> kind >> lost;) row.lostHealthTo[kind] += lost;
}

}  // namespace

int main(int count, char** arguments) {
  try {
    const CommandLine line = read(count, arguments);
    testing::InitGoogleTest();
    if (line.serves) serve();
    FILE* results = std::tmpfile();
    for (int job = 0; job < line.jobs; ++job) {
      if (fork() > 0) continue;
      for (int i = job; i < line.careers; i += line.jobs) {
        const auto seed = static_cast<uint32_t>(i + 1);
        line.days > 0 ? Days::live(line.days, seed, line.skill, results) : playCareer(line, seed, results);
      }
      std::fflush(results);
      _exit(0);
    }
    while (wait(nullptr) > 0) {
    }
    std::rewind(results);
    if (line.days > 0) {
      Days days;
      days.read(results);
      days.print();
      return 0;
    }
    std::map<int, Row> rows;
    char text[4096];
    FILE* raw = line.raw.empty() ? nullptr : std::fopen(line.raw.c_str(), "w");
    while (std::fgets(text, sizeof text, results)) {
      if (raw) std::fputs(text, raw);
      add(rows, text);
    }
    if (raw) std::fclose(raw);
    print(rows);
    rusage usage{};
    getrusage(RUSAGE_CHILDREN, &usage);
    std::printf("One processor core plays %.0f times as fast as people do.\n",
                secondsPlayed(rows) / static_cast<float>(usage.ru_utime.tv_sec + 1));
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
