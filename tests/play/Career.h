#pragma once

#include "game/player/AutomaticPlayer.h"
#include "tests/play/GameRun.h"

// What a player does otherwise than most.
struct CareerHabits {
  bool upgrades = true;            // his cards
  std::string weapon, gear, hero;  // that he prefers, once he has them
  bool isGiven = false;            // he has them from the first on,
  int givenLevel = 0;              // at that level; 0: as high as what he would use otherwise
};

// A player from his first touch on: he learns the controls, then plays one level after the other. Between them he opens
// his chests, makes his cards better and takes the best ones along.
class Career {
 public:
  struct Outcome {
    int tries = 0;
    KTV::AutomaticPlayer::Fight fight;  // the one that he won, else the last one
    std::string weapon;
    int weaponLevel = 0, gearLevel = 0;
  };

  explicit Career(uint32_t seed, KTV::AutomaticPlayer::Skill skill = {}, Game::Save save = Game::Save::Returning,
                  Game::Options options = {});

  // The controls tutorial; seconds. It leads into the first level.
  float learnControls();
  // Until he has won it, `most` times at the most, with an evening at home after each try.
  Outcome play(KTV::Level& level, int most = 8);
  // Straight into it, unless he is there, and home again; false: there was no way in.
  bool tryOnce(KTV::Level& level, Outcome& outcome);
  void skip(KTV::Level& level);  // won, and what it gives taken, without a fight
  void rest();                   // an evening at home
  // Puts his chests away, opens those that are ready and sets the others running. How many he has opened.
  int tendChests();
  int upgradeCards();  // how many times
  static void equipBest();
  static kvlib::ICard* bestCard(kvlib::ObjectType type);  // of the weapons or gear that he owns
  void hearServer();                                      // what it answers to all that was asked
  void mount(const std::string& vehicleId);               // for the next level
  void fortify(int level);                                // his home base
  static std::vector<KTV::Level*> campaign();

  GameRun game;
  bool learnsInHub = false;  // else its first lessons count as seen
  static inline CareerHabits habits;

 private:
  void goHome();
  static void dress();
  void findSticks();
  KTV::AutomaticPlayer player_;
};
