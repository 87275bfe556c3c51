#pragma once

#include "GCore/core/Inventory.h"
#include "NativeComm/storage2/CloudLogStorage2.h"

namespace kvlib {

// The inventory over the saved game: the one place that earns and spends, logs each change and tells the status bar.
class InventoryInternal : public Inventory {
 public:
  static constexpr const char* PREF_INVENTORY = "pi";
  static constexpr const char* PREF_RANK = "rk";
  static constexpr const char* PREF_XP = "xp";
  static constexpr const char* PREF_MEDALS = "med";
  static constexpr const char* PREF_TOTAL_STARS = "strs";
  static constexpr const char* PREF_EQ_WEAPON = "eqw";
  static constexpr const char* PREF_EQ_GEAR = "eqg";
  static constexpr int CRYSTALS_INDEX = 0, GOLD_INDEX = 1, TOKEN_INDEX = 2;
  static constexpr int CRYSTALS_AT_START = 100, GOLD_AT_START = 200, TOKENS_AT_START = 300;

  InventoryInternal(bool isEditorContext, NativeComm::storage2::CloudLogStorage2* st, Tallyforge& tallyforge,
                    GCore& core);
  Json getCardsStorage();

  int getTotalStars() override;
  int getRank() override;
  int getXP() override;
  int getCrystals() override;
  int getGold() override;
  int getTokens() override;
  int getMedals() override;
  Text getEquippedWeaponId() override;
  Text getEquippedGearId() override;
  void doEquip(ICard& card) override;
  bool doSpendGold(int required, int xp, const std::string& item, bool pingCallback, Action<> onSuccess) override;
  bool doSpendTokens(int required, int xp, const std::string& item, bool pingCallback, Action<> onSuccess) override;
  void doUpgradeCard(const std::string& cardId, int nextLevel) override;
  void doUpgradeCardAd(const std::string& cardId, int nextLevel, int xp) override;

  // What the player is paid, or pays, as long as it lives: once, also when two of his devices do so before they meet.
  NativeComm::storage2::CloudLogStorage2::Deal onlyOnce(std::string name) { return {st_, std::move(name)}; }

  void addCrystals(int n, bool pingCallback, bool commit, bool purchased);
  void addGold(int n, bool pingCallback, bool commit, bool purchased);
  void addTokens(int n, bool pingCallback, bool commit, bool purchased);
  void addXP(int xp, bool pingCallback);
  void addMedals(int medals, bool pingCallback);
  void addCardCount(ICard& card, int count);
  void increaseStars(int add);
  void setStars(int oldStars, int newStars);

  // False, with nothing changed, when the balance doesn't cover it; else `onSuccess` runs first, then the spend.
  bool spendCrystals(int required, const std::string& item, bool commit, Action<> onSuccess = nullptr);
  bool spendGold(int required, const std::string& itemName, bool pingCallback, Action<> onSuccess);

  std::vector<ICard*> getActiveBoosterCards(LevelType t);
  bool boosterIsAvailableForLevel(LevelType t, ICard& c);
  void clearActiveBoosterCards(LevelType t);
  std::vector<ICard*> getCardsPoolForRarityAndAvailability(Rarity r);
  void setCardsDataInterface(const std::vector<ICardDataInterface*>& list);
  void setCrystalsGoldXPUpdateCB(Action<int> crystalsCB, Action<int> goldCB, Action<int> xpCB, Action<int> tokenCB,
                                 Action<int> medalsCB);
  void invokeCallbacks();
  void setShouldResyncStars() { shouldResyncStars_ = true; }
  bool onCherenEkran();
  bool syncStars();
  void merge(const Json& newData);
  Tallyforge& getTallyforge() { return tallyforge_; }
  void setSimulationParams(int rank, int xp, int stars, int crystals, int gold, int tokens, int medals,
                           const std::string& equippedWeapon, const Text& equippedGear);

 private:
  struct Currency {
    int item;  // of the cloud save's transaction log
    int atStart;
    int editorValue = 0;  // in the editor context it lives here
    Action<int> changed;
  };
  int balance(const Currency& currency) const;
  void setBalance(Currency& currency, int value);
  void add(Currency& currency, int n, bool pingCallback, bool commit, bool purchased);
  bool canPay(const Currency& currency, int required) const;
  void take(Currency& currency, int required, const std::string& item);
  bool spend(Currency& currency, int required, int xp, const std::string& item, bool pingCallback,
             const Action<>& onSuccess);
  void commit();  // unless in the editor context

  NativeComm::storage2::CloudLogStorage2* st_;
  bool isEditorContext_;
  Json editorData_;
  bool shouldResyncStars_ = true;
  Action<int> xpCB_, medalsCB_;
  Currency crystals_{CRYSTALS_INDEX, CRYSTALS_AT_START};
  Currency gold_{GOLD_INDEX, GOLD_AT_START};
  Currency tokens_{TOKEN_INDEX, TOKENS_AT_START};
};

}  // namespace kvlib
