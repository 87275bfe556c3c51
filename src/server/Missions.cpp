#include "server/Missions.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/Random.h"

namespace server {

namespace {

constexpr int64_t FIRST_CYCLE = 1672617600;        // Monday, 2023-01-02 00:00 UTC
constexpr int64_t LENGTH[] = {86400, 7 * 86400};   // of a cycle, by type
constexpr int64_t TIME_TO_FINISH[] = {450, 2700};  // for runs that began before its end; a siege can be long
constexpr int64_t KEEP_GAMES = 7 * 86400;
constexpr int LONGEST_LIST = 100;

constexpr std::array WEAPONS = {"w_pi",  "w_m16", "w_sg",  "w_rev", "w_ak47", "w_bur", "w_rg",
                                "w_mor", "w_mg",  "w_sag", "w_bz",  "w_tg",   "w_rag", "w_bfg"};
constexpr std::array GEAR = {"g_gre", "g_mol", "g_gt", "g_bt", "g_dm", "g_bmb", "g_lm"};

constexpr std::array RIVALS = {"Ash",   "Bolt",  "Brick",  "Cinder", "Clover", "Cobalt", "Crow",    "Dagger",
                               "Dusty", "Echo",  "Ember",  "Falcon", "Flint",  "Fox",    "Gizmo",   "Grit",
                               "Hatch", "Hazel", "Hornet", "Iris",   "Jinx",   "Juno",   "Kestrel", "Lark",
                               "Lynx",  "Maple", "Moss",   "Nettle", "Nomad",  "Onyx",   "Patch",   "Pepper",
                               "Pike",  "Quill", "Raven",  "Rook",   "Rusty",  "Sable",  "Sparks",  "Tango"};
// They keep pace with who plays against them: the worst and the best of them reach these parts of what is usual, so
// that an ordinary day ends among the first ten, and the first place takes a run that he will remember.
constexpr double WORST = 0.15, BEST = 1.5;
constexpr double FIRST_USUAL[] = {200, 180};  // metres of the daily mission, seconds of the weekly one
constexpr int REMEMBERED = 7;                 // cycles

struct Place {
  int last;       // the worst rank that still earns this
  int medals[2];  // by type
};
constexpr Place PLACES[] = {{1, {60, 240}}, {2, {50, 200}}, {3, {40, 160}}, {10, {30, 120}}, {20, {20, 80}}};
constexpr int LEAST_MEDALS[] = {10, 40};
constexpr int CRYSTALS[][3] = {{40, 25, 15}, {250, 150, 75}};  // of the first three: more than their boosters cost
// Of everybody else, by how far his road of ranks has led him: about a tenth of what he earns in a day. The weekly
// mission pays several times as much.
constexpr int GOLD[] = {40, 60, 100, 300, 600, 800, 1000}, TIMES[] = {1, 4};

int medalsFor(Missions::Type type, int rank) {
  for (const Place& place : PLACES) {
    if (rank <= place.last) return place.medals[type];
  }
  return LEAST_MEDALS[type];
}

Json reward(const char* kind, int value) { return Json::object({{"t", kind}, {"v", value}}); }

std::string nameOf(Missions::Type type, int cycle) { return std::to_string(type) + "_" + std::to_string(cycle); }

// All that is drawn for a cycle comes from here, so that every player gets the same.
base::MersenneTwister drawsOf(Missions::Type type, int cycle, uint32_t purpose) {
  return base::MersenneTwister(static_cast<uint32_t>(cycle) * 2654435761u + static_cast<uint32_t>(type) * 97u +
                               purpose);
}

template <size_t N>
const char* pick(const std::array<const char*, N>& from, base::MersenneTwister& random) {
  return from[random.range(0, N)];
}

bool holds(const Json& list, const Json& value) {
  return std::any_of(list.entries().begin(), list.entries().end(),
                     [&](const auto& each) { return each.value == value; });
}

}  // namespace

int Missions::currentCycle(Type type) const {
  return static_cast<int>(std::max<int64_t>(0, now_ - FIRST_CYCLE) / LENGTH[type]) + 1;
}

int64_t Missions::endOf(Type type, int cycle) const { return FIRST_CYCLE + cycle * LENGTH[type]; }
bool Missions::isClosed(Type type, int cycle) const { return now_ >= endOf(type, cycle) + TIME_TO_FINISH[type]; }

Json Missions::state(Type type) const {
  const int cycle = currentCycle(type);
  base::MersenneTwister random = drawsOf(type, cycle, 0);
  const char* weapon = pick(WEAPONS, random);
  const int gear = random.range(0, GEAR.size());
  const int thrownAbout = (gear + random.range(1, GEAR.size())) % GEAR.size();  // another one
  Json rewards = Json::list();
  for (int crystals : CRYSTALS[type]) rewards.push(reward("c", crystals));
  return Json::object({{"w", weapon},
                       {"g", GEAR[gear]},
                       {"e", GEAR[thrownAbout]},
                       {"c", cycle},
                       {"s", random.range(0, std::numeric_limits<int>::max())},
                       {"t", endOf(type, cycle)},
                       {"r", rewards}});
}

void Missions::start(const std::string& player, Type type, const std::string& game) {
  under(data_, "games").set(game, Json::object({{"i", player}, {"t", type}, {"c", currentCycle(type)}}));
}

Json Missions::finish(const std::string& game, int score) {
  const Json started = under(data_, "games").get(game);
  if (started.isNull()) throw Refusal("unknown game");
  const std::string player = started.get("i").asString();
  const auto type = static_cast<Type>(started.get("t").asInt64());
  const int cycle = static_cast<int>(started.get("c").asInt64());

  Json all = scores(type, cycle);
  const bool isBest = !isClosed(type, cycle) && (!all.has(player) || score > all.get(player).asInt64());
  if (isBest) all.set(player, score);
  const int rank = rankOf(standings(type, cycle), player);
  return Json::object(
      {{"n", isBest ? 1 : 0}, {"r", rank}, {"m", rank ? medalsFor(type, rank) : 0}, {"l", LEAST_MEDALS[type]}});
}

Json Missions::scores(Type type, int cycle) { return under(under(data_, "scores"), nameOf(type, cycle)); }

// The mean of the players' results in the cycles before. The last one may still get results, and counts later.
double Missions::usualScore(Type type, int cycle) {
  double sum = 0;
  int count = 0;
  for (int each = std::max(1, cycle - 1 - REMEMBERED); each < cycle - 1; ++each) {
    const Json results = under(data_, "scores").get(nameOf(type, each));
    for (const auto& result : results.entries()) {
      sum += result.value.asDouble();
      ++count;
    }
  }
  return count ? std::max(sum / count, FIRST_USUAL[type] / 2) : FIRST_USUAL[type];
}

std::vector<Missions::Row> Missions::standings(Type type, int cycle) {
  std::vector<Row> rows;
  Json players = under(data_, "players");
  for (const auto& [id, score, line] : scores(type, cycle).entries()) {
    Json row = Json::object({{"i", id}, {"r", 0}, {"s", score}});
    const Json player = players.get(id);
    for (const char* key : {"n", "f"}) {
      if (player.has(key)) row.set(key, player.get(key));
    }
    Json ranks = Json::list();
    for (const auto& [timeline, rank, at] : player.get("ranks").entries()) {
      ranks.push(Json::object({{"t", std::stoi(timeline)}, {"r", rank}}));
    }
    row.set("t", ranks);
    rows.push_back({id, static_cast<int>(score.asInt64()), row});
  }

  const double usual = usualScore(type, cycle);
  base::MersenneTwister random = drawsOf(type, cycle, 1);
  for (size_t i = 0; i < RIVALS.size(); ++i) {
    const double strength = random.unit();
    const int score = static_cast<int>(usual * WORST * std::pow(BEST / WORST, strength));
    Json ranks = Json::list();
    for (int timeline : {1, 2}) {
      const int rank = static_cast<int>(strength * 4 + random.unit() * 2);
      if (rank > 0) ranks.push(Json::object({{"t", timeline}, {"r", rank}}));
    }
    const std::string id = "rival" + std::to_string(i + 1);
    rows.push_back({id, score, Json::object({{"i", id}, {"r", 0}, {"s", score}, {"n", RIVALS[i]}, {"t", ranks}})});
  }

  std::stable_sort(rows.begin(), rows.end(), [](const Row& a, const Row& b) { return a.score > b.score; });
  int rank = 0;
  for (Row& row : rows) row.data.set("r", ++rank);
  return rows;
}

int Missions::rankOf(const std::vector<Row>& rows, const std::string& player) {
  for (size_t i = 0; i < rows.size(); ++i) {
    if (rows[i].player == player) return static_cast<int>(i) + 1;
  }
  return 0;
}

Json Missions::leaderboard(const std::string& player, Type type, int cycle, const Json& friends) {
  Json all = Json::list();
  Json mine;
  for (const Row& row : standings(type, cycle)) {
    const bool isMine = row.player == player;
    if (isMine) mine = row.data;
    const bool isAsked = friends.isNull() ? all.size() < LONGEST_LIST : holds(friends, row.data.get("f"));
    if (isMine || isAsked) all.push(row.data);
  }
  return Json::object({{"a", all}, {"m", mine}, {"c", isClosed(type, cycle) ? 1 : 0}});
}

Json Missions::range(const std::string& player, Type type, int cycle, int from, int to, const Json& friends) {
  Json result = Json::list();
  const std::vector<Row> rows = standings(type, cycle);
  for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
    if (row->player == player || row->score < from || row->score >= to) continue;
    if (friends.isNull() || holds(friends, row->data.get("f"))) result.push(row->data);
  }
  return result;
}

Json Missions::rewards(const std::string& player, const Json& cycles) {
  Json result = Json::list();
  for (const auto& [key, asked, line] : cycles.entries()) {
    const Request each = Request::ofJson(base::writeJson(asked));
    const auto type = static_cast<Type>(each.number("t", DAILY, WEEKLY));
    const int cycle = each.number("c");
    if (!isClosed(type, cycle)) {
      result.push(Json::object({{"c", 0}}));
      continue;
    }
    Json earned = Json::list();
    const int rank = rankOf(standings(type, cycle), player);
    if (rank > 0) {
      earned.push(reward("m", medalsFor(type, rank)));
      earned.push(rank <= 3 ? reward("c", CRYSTALS[type][rank - 1]) : reward("g", goldFor(player) * TIMES[type]));
    }
    result.push(Json::object({{"c", 1}, {"p", rank}, {"r", earned}}));
  }
  return result;
}

int Missions::goldFor(const std::string& player) {
  const Json reached = under(data_, "players").get(player).get("ranks").get("1");
  const int64_t rank = reached.isInteger() ? reached.asInt64() : 0;
  return GOLD[std::clamp<int64_t>(rank, 0, std::size(GOLD) - 1)];
}

void Missions::forgetOld() {
  Json games = under(data_, "games");
  std::vector<std::string> old;
  for (const auto& [id, game, line] : games.entries()) {
    const auto type = static_cast<Type>(game.get("t").asInt64());
    if (now_ > endOf(type, static_cast<int>(game.get("c").asInt64())) + KEEP_GAMES) old.push_back(id);
  }
  for (const std::string& id : old) games.remove(id);
}

}  // namespace server
