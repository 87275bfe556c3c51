#pragma once

#include "GCore/core/Types.h"

namespace kvlib {

// What the player owns, as the game layer sees it: cards, currencies, ranks and the equipped cards.
class Inventory {
 public:
  static constexpr const char *WEAPON_PISTOL = "w_pi", *WEAPON_M16 = "w_m16", *WEAPON_SHOTGUN = "w_sg",
                              *WEAPON_AK47 = "w_ak47", *WEAPON_BURNER = "w_bur", *WEAPON_RIOTGUN = "w_rg",
                              *WEAPON_MINIGUN = "w_mg", *WEAPON_BAZOOKA = "w_bz", *WEAPON_TESLAGUN = "w_tg",
                              *WEAPON_RAILGUN = "w_rag", *WEAPON_BFG = "w_bfg", *WEAPON_REVOLVER = "w_rev",
                              *WEAPON_SAWGUN = "w_sag", *WEAPON_MORTAR = "w_mor", *GEAR_GRENADE = "g_gre",
                              *GEAR_GAS_TANK = "g_gt", *GEAR_MOLOTOV = "g_mol", *GEAR_BOMB = "g_bmb",
                              *GEAR_LASER_MINE = "g_lm", *GEAR_DUMMY = "g_dm", *GEAR_BEAR_TRAP = "g_bt",
                              *BOOSTER_DRONE = "b_dro", *BOOSTER_VEST = "b_ve", *BOOSTER_SPEED = "b_sp",
                              *BOOSTER_TURRET = "b_tu", *BOOSTER_ROBOT = "b_ro", *VEHICLE_MECH = "v_me",
                              *VEHICLE_TANK = "v_t";

  Inventory(GCore& core, Tallyforge& tallyforge);
  virtual ~Inventory();

  void initCards(Func<Json> getCardsStorage, NativeComm::storage2::CloudLogStorage2* st);
  ICard* getCardById(const Text& id);                                                // none when unknown
  const std::vector<std::unique_ptr<ICard>>& getAllCards() const { return cards_; }  // in catalogue order
  std::vector<ICard*> getCardsByType(ObjectType type, bool upgradeableOnly);
  std::vector<ICard*> getAvailableCardsByRarity(Rarity r);
  bool isRarityAvailable(Rarity r);
  bool hasUpgradeableCardsOfType(ObjectType t);
  ICard* getEquippedWeapon();
  ICard* getEquippedGear();
  ICard* tutorialGetUpgradeableWeapon();
  int getXPForRank(int rank);
  static constexpr int FIRST_LEVEL_WITH_BOOSTERS = 3;  // of the first world
  bool boostersAvailable();                            // unlocks them when their time has come

  virtual int getTotalStars() = 0;
  virtual int getRank() = 0;
  virtual int getXP() = 0;
  virtual int getCrystals() = 0;
  virtual int getGold() = 0;
  virtual int getTokens() = 0;
  virtual int getMedals() = 0;
  virtual Text getEquippedWeaponId() = 0;
  virtual Text getEquippedGearId() = 0;
  virtual void doEquip(ICard& card) = 0;
  virtual bool doSpendGold(int required, int xp, const std::string& item, bool pingCallback, Action<> onSuccess) = 0;
  virtual bool doSpendTokens(int required, int xp, const std::string& item, bool pingCallback, Action<> onSuccess) = 0;
  virtual void doUpgradeCard(const std::string& cardId, int nextLevel) = 0;
  virtual void doUpgradeCardAd(const std::string& cardId, int nextLevel, int xp) = 0;

 protected:
  struct CardSource;
  void addCard(const std::string& id, Rarity rarity, ObjectType type, const CardSource& source);
  void addBoosterCard(const std::string& id, Rarity rarity, int boosterIndex, const CardSource& source, int tokensCost,
                      int multipleActivationsCount, int multipleActivationPriceInTokens);
  void addVehicleCard(const std::string& id, Rarity rarity, int boosterIndex, const CardSource& source, int tokensCost,
                      int multipleActivationsCount, int multipleActivationPriceInTokens);

  GCore& core_;
  Tallyforge& tallyforge_;

 private:
  std::vector<std::unique_ptr<ICard>> cards_;
};

}  // namespace kvlib
