#pragma once

#include "server/Request.h"

namespace server {

// What a player could forge on his device: the timers of his chests, the pauses between their ads and the claims of
// timed rewards. Serves one request over the server's data.
class Timers {
 public:
  Timers(Json data, int64_t now) : data_(std::move(data)), now_(now) {}

  // The answer holds the record of every running chest of the player, and this server's name: his game drops those that
  // the same server has named before and doesn't any more.
  Json startChest(const std::string& player, const Request& chest);
  // A chest that isn't known may be opened: the answer to an earlier request may have been lost. One that a device of
  // the player has reported as opened may not, and the answer's list tells the asking device to drop it.
  Json openChest(const std::string& player, const std::string& chest, int secondsNeeded);

  // An event of a game, which reports only what it has saved.
  void hear(const Json& event);

  Json mayWatchAd(const std::string& chest, int pause);
  Json watchedAd(const std::string& chest);
  // One that was granted is granted again under the same number: its answer was lost.
  bool claim(const std::string& reward, int pause, bool restart, const std::string& number);

  void forgetOld();

 private:
  Json chestsOf(const std::string& player) { return under(under(under(data_, "players"), player), "chests"); }
  Json running(const std::string& player);
  int64_t secondsSince(Json stamps, const std::string& key);

  Json data_;
  int64_t now_;
};

}  // namespace server
