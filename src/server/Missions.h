#pragma once

#include "server/Request.h"

namespace server {

// The daily and the weekly mission. Time is cut into cycles; one cycle is the same for every player: equipment, seed,
// rewards, end and the rivals on its leaderboard. Serves one request over the server's data.
class Missions {
 public:
  enum Type { DAILY = 0, WEEKLY = 1 };
  Missions(Json data, int64_t now) : data_(std::move(data)), now_(now) {}

  Json state(Type type) const;
  void start(const std::string& player, Type type, const std::string& game);
  Json finish(const std::string& game, int score);

  // `friends` is a list of Facebook ids, or null for everybody.
  Json leaderboard(const std::string& player, Type type, int cycle, const Json& friends);
  Json range(const std::string& player, Type type, int cycle, int from, int to, const Json& friends);  // lowest first
  Json rewards(const std::string& player, const Json& cycles);

  void forgetOld();

 private:
  struct Row {
    std::string player;
    int score;
    Json data;  // as the game reads it
  };
  int currentCycle(Type type) const;
  int64_t endOf(Type type, int cycle) const;
  bool isClosed(Type type, int cycle) const;
  Json scores(Type type, int cycle);
  double usualScore(Type type, int cycle);
  int goldFor(const std::string& player);
  std::vector<Row> standings(Type type, int cycle);                            // best first
  static int rankOf(const std::vector<Row>& rows, const std::string& player);  // 0: not among them

  Json data_;
  int64_t now_;
};

}  // namespace server
