#pragma once

#include <set>

#include "GCore/core/RejimManager.h"
#include "GCore/economy/BaseOffer.h"
#include "tests/play/GameRun.h"

// A player's way through the hub by his finger alone: what he can't see and reach isn't there for him.
class HubVisit {
 public:
  explicit HubVisit(GameRun& game) : game_(game) {}

  // Through all that the game wants to show him first. False: it has led him into a level.
  bool goHome();
  int openChests();  // puts them away, starts and opens them; how many he has opened
  int takeDailyRewards();
  int takeStoreGifts();
  int walkRoads();     // of ranks and of medals: how many of their rewards he got
  void lookAround();   // at what he has never opened yet
  bool takeNewHero();  // the last one who has joined him
  // What he buys there; false: nothing came of it.
  bool buyChestPlace(kvlib::ChestSlot slot);
  bool buildBase();
  bool takeOffer(kvlib::OfferSlot slot);
  bool openStoreChest();  // the first one there; he buys it unless it is his already
  bool buyTokens();
  int buyCards(const std::function<bool(int shelf)>& isWorthIt);  // today's, from the first shelf to the fourth
  // Before a level. Of what he has none of he buys one more, or "Many".
  int takeAlong(const std::vector<kvlib::ICard*>& boosters, const std::string& pack = "One");
  int improveCards();  // makes them better as far as his gold goes and takes the best ones along
  // Over the map or the modes until the level is played; `prepare` comes when he chooses what comes along.
  bool enter(KTV::Level& level, const std::function<void()>& prepare = {});
  bool tryAgain(const std::function<void()>& prepare = {});  // after a loss

  bool watchesVideos = false;            // to have what is in a chest twice
  std::set<std::string> met;             // the screens that he has seen
  std::set<std::string> missed() const;  // and the others

 private:
  std::string settle();  // the screen that rests now; empty on the way into a level
  bool waitFor(const std::string& screen);
  bool press(const std::string& button, const std::string& place = {});
  void leave();
  void backTo(const std::string& screen);
  bool open(const std::string& button, const std::string& screen);
  bool openCard(kvlib::ICard& card);
  bool openHero(const std::string& hero);
  bool pay(const std::string& button, const std::string& place = {});
  void chooseMode(kvlib::RejimManager::RejimiType mode);
  void chooseLevel(KTV::Level& level);
  GameRun& game_;
  std::set<std::string> opened_;  // buttons of the home screen
};
