#pragma once

#include <list>
#include <map>
#include <string>

#include "base/Random.h"
#include "tests/GCore/Phone.h"

// The store and the adverts of a phone, on any kind of day: they answer late, refuse, tell twice, and hand out what was
// paid again until the game has finished it. Make it before the game.
class MoodyStore {
 public:
  explicit MoodyStore(int seed);

  void pass(float seconds);  // what is late comes
  void restart();            // the game was killed: answers on their way are lost
  void setReliable(bool reliable) { reliable_ = reliable; }

  std::map<std::string, int> paid;  // by product
  size_t unfinished() const { return unfinished_.size(); }

 private:
  struct Late {
    float seconds;
    std::function<void()> answer;
  };
  void pay(const std::string& id);
  void deliver(const std::string& number, const std::string& id);
  void later(std::function<void()> answer);
  bool chance(int percent) { return !reliable_ && random_.range(0, 100) < percent; }

  kvlib::Phone phone_;
  base::SeededRandom random_;
  std::list<Late> late_;
  std::map<std::string, std::string> unfinished_;  // products by the number of their purchase
  int payments_ = 0;
  bool reliable_ = false;
};
