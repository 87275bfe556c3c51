#pragma once

#include "game/levels/tutorial/TutorialTypes.h"
#include "tests/play/Career.h"
#include "tests/play/HubVisit.h"

// A new player's first weeks: a few sessions a day with breaks between them. In each he takes what waits for him, makes
// himself stronger and plays whatever is worth most, until his time is over or nothing is worth it any more. All that
// he gets he takes by his finger, from the screens. He pays with nothing but time: no money, no videos.
class Month {
 public:
  struct Balance {
    int in = 0, out = 0, left = 0, before = 0;
  };
  struct Day {
    std::map<std::string, int> did;        // "campaign won", "chest", "upgrade"...: how often
    std::map<std::string, Balance> money;  // by currency
    std::map<std::string, int> sources;    // "gold from chests": how much came, and less than 0 what went
    int levelsWon = 0;                     // of the campaigns, since the beginning
    int cardLevels = 0, stars = 0, xp = 0, medals = 0;
    float damagePerSecond = 0;           // of his weapon
    int minutes = 0, wishedMinutes = 0;  // that he played, and that he would have
    std::set<std::string> firstMet;      // screens that he had never seen before, and what the tutor taught him
  };
  // A level of the campaign on his way.
  struct Step {
    std::string level;
    int day = 0, tries = 0;
    float health = 0, damagePerSecond = 0;
  };

  explicit Month(uint32_t seed, KTV::AutomaticPlayer::Skill skill = {});
  Day playDay();
  const std::vector<Step>& way() const { return way_; }
  std::set<std::string> missed() const;  // screens of the hub, and lessons in the fight, that he has never met

  Career career;

 private:
  struct Choice {
    KTV::Level* level = nullptr;  // none: nothing is worth playing
    std::string name;
  };
  static std::map<std::string, Balance> accounts();
  // Everything that happens in `action` is booked under this name.
  void book(const std::string& name, const std::function<void()>& action);
  void playSession();
  void arrive();
  void loadStore();
  void collect();
  void spend();
  void spendCrystals();
  void spendGold();
  void takeBoosters(KTV::Level& level);
  Choice choose();
  void play(const Choice& choice);

  std::set<std::string> met() const;
  HubVisit hub_{career.game};
  std::set<KTV::TutorialMessageType> lessons_;  // that the tutor has for him
  Day day_;
  int number_ = 0;  // of the day
  int closedMissions_ = 0;
  double sessionEnd_ = 0;
  std::vector<Step> way_;
  std::map<const KTV::Level*, int> lost_;  // since he last grew stronger
  std::map<std::string, int> lastPlayed_;  // on which day, by the kind of his choice
};
