#include "GCore/core/InventoryInternal.h"

#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICardBooster.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/Read.h"
#include "GCore/core/Stats.h"
#include "GCore/core/Tallyforge.h"
#include "NativeComm/components/GameLib.h"
#include "base/Log.h"

namespace kvlib {

using NativeComm::storage2::CloudStorage2;

namespace {

// What has changed hands stays so, also when a listener fails: whoever pays or grants goes on.
void tell(const Action<int>& listener, int balance) {
  if (listener) base::guarded("a listener to the player's balances", [&] { listener(balance); });
}

// How the changes of a currency are told to the rest of the world.
struct Accounts {
  const char* name;
  ProgressEventType event;
  void (Stats::*acquired)(int, bool);
  void (Stats::*spent)(int);
  std::string GCore::Settings::*earnedEvent;  // of the platform's game service; none for tokens
  std::string GCore::Settings::*spentEvent;
};

const Accounts& accountsOf(int item) {
  static constexpr Accounts ACCOUNTS[] = {
      {"crystals", ProgressEventType::Crystals, &Stats::incrCrystalsAcquired, &Stats::incrCrystalsSpent,
       &GCore::Settings::eventAddCrystals, &GCore::Settings::eventSpendCrystals},
      {"gold", ProgressEventType::Gold, &Stats::incrGoldAcquired, &Stats::incrGoldSpent, &GCore::Settings::eventAddGold,
       &GCore::Settings::eventSpendGold},
      {"tokens", ProgressEventType::Tokens, &Stats::incrTokensAcquired, &Stats::incrTokensSpent, nullptr, nullptr},
  };
  return ACCOUNTS[item];
}

void sendGameServiceEvent(GCore& core, std::string GCore::Settings::*event, int value) {
  if (event && core.getGamesServiceType() == NativeComm::BaseCore::GameService::Play) {
    core.getGameLib().sendEvent(GCore::settings().*event, nullptr, nullptr, value);
  }
}

}  // namespace

InventoryInternal::InventoryInternal(bool isEditorContext, NativeComm::storage2::CloudLogStorage2* st,
                                     Tallyforge& tallyforge, GCore& core)
    : Inventory(core, tallyforge), st_(st), isEditorContext_(isEditorContext) {
  if (isEditorContext) editorData_ = Json::object();
  initCards([this] { return getCardsStorage(); }, isEditorContext ? nullptr : st);
}

Json InventoryInternal::getCardsStorage() { return isEditorContext_ ? editorData_ : objectUnder(*st_, PREF_INVENTORY); }

void InventoryInternal::commit() {
  if (!isEditorContext_) st_->commit();
}

// --- what the player has ---

int InventoryInternal::balance(const Currency& currency) const {
  return isEditorContext_ ? currency.editorValue : st_->getItemValue(currency.item, currency.atStart);
}

void InventoryInternal::setBalance(Currency& currency, int value) {
  if (isEditorContext_) {
    currency.editorValue = value;
    return;
  }
  if (!st_->hasItem(currency.item)) {
    const auto deal = onlyOnce("start");
    st_->addTransaction(currency.item, currency.atStart);
  }
  st_->addTransaction(currency.item, value);
}

int InventoryInternal::getCrystals() { return balance(crystals_); }
int InventoryInternal::getGold() { return balance(gold_); }
int InventoryInternal::getTokens() { return balance(tokens_); }
int InventoryInternal::getTotalStars() { return intIn(getCardsStorage(), PREF_TOTAL_STARS); }
int InventoryInternal::getRank() { return intIn(getCardsStorage(), PREF_RANK); }
int InventoryInternal::getXP() { return intIn(getCardsStorage(), PREF_XP); }
int InventoryInternal::getMedals() { return intIn(getCardsStorage(), PREF_MEDALS); }
Text InventoryInternal::getEquippedWeaponId() { return textIn(getCardsStorage(), PREF_EQ_WEAPON); }
Text InventoryInternal::getEquippedGearId() { return textIn(getCardsStorage(), PREF_EQ_GEAR); }

// --- earning ---

void InventoryInternal::add(Currency& currency, int n, bool pingCallback, bool commit, bool purchased) {
  if (n == 0) return;
  const Accounts& accounts = accountsOf(currency.item);
  const int old = balance(currency), now = old + n;
  (core_.getStats().*accounts.acquired)(n, purchased);
  tallyforge_.addEvent(accounts.event, old, now);
  setBalance(currency, now);
  if (!isEditorContext_) {
    if (commit) st_->commit();
    sendGameServiceEvent(core_, accounts.earnedEvent, n);
    if (!purchased) {
      tallyforge_.sendFIEvent("earn_virtual_currency",
                              Json::object({{"virtual_currency_name", accounts.name}, {"value", n}}));
    }
  }
  if (pingCallback) tell(currency.changed, now);
}

void InventoryInternal::addCrystals(int n, bool pingCallback, bool commit, bool purchased) {
  add(crystals_, n, pingCallback, commit, purchased);
}
void InventoryInternal::addGold(int n, bool pingCallback, bool commit, bool purchased) {
  add(gold_, n, pingCallback, commit, purchased);
}
void InventoryInternal::addTokens(int n, bool pingCallback, bool commit, bool purchased) {
  add(tokens_, n, pingCallback, commit, purchased);
}

void InventoryInternal::addXP(int xp, bool pingCallback) {
  if (xp == 0) return;
  const int old = getXP();
  tallyforge_.addEvent(ProgressEventType::XP, old, old + xp);
  getCardsStorage().set(PREF_XP, old + xp);
  if (pingCallback) tell(xpCB_, old + xp);
}

void InventoryInternal::addMedals(int medals, bool pingCallback) {
  if (medals == 0) return;
  const int old = getMedals();
  tallyforge_.addEvent(ProgressEventType::Medals, old, old + medals);
  getCardsStorage().set(PREF_MEDALS, old + medals);
  if (pingCallback) tell(medalsCB_, old + medals);
}

void InventoryInternal::addCardCount(ICard& card, int count) {
  const int before = card.getTotalCount();
  card.addCount(count);
  tallyforge_.addEvent(ProgressEventType::AddCardCount, before, card.getTotalCount(), {}, card.getId());
}

// --- spending ---

bool InventoryInternal::canPay(const Currency& currency, int required) const { return balance(currency) >= required; }

void InventoryInternal::take(Currency& currency, int required, const std::string& item) {
  const Accounts& accounts = accountsOf(currency.item);
  const int old = balance(currency), now = old - required;
  setBalance(currency, now);
  tallyforge_.addEvent(accounts.event, old, now, item);
  if (!isEditorContext_) {
    sendGameServiceEvent(core_, accounts.spentEvent, required);
    tallyforge_.sendFIEvent(
        "spend_virtual_currency",
        Json::object({{"virtual_currency_name", accounts.name}, {"value", required}, {"item_name", item}}));
  }
  (core_.getStats().*accounts.spent)(required);
}

bool InventoryInternal::spendCrystals(int required, const std::string& item, bool commit, Action<> onSuccess) {
  if (!canPay(crystals_, required)) return false;
  if (onSuccess) onSuccess();
  take(crystals_, required, item);
  if (commit) this->commit();
  tell(crystals_.changed, getCrystals());
  return true;
}

bool InventoryInternal::spend(Currency& currency, int required, int xp, const std::string& item, bool pingCallback,
                              const Action<>& onSuccess) {
  if (!canPay(currency, required)) return false;
  onSuccess();
  if (required > 0) take(currency, required, item);
  addXP(xp, false);
  commit();
  if (pingCallback && required > 0) tell(currency.changed, balance(currency));
  if (pingCallback && xp > 0) tell(xpCB_, getXP());
  return true;
}

bool InventoryInternal::spendGold(int required, const std::string& itemName, bool pingCallback, Action<> onSuccess) {
  return doSpendGold(required, 0, itemName, pingCallback, std::move(onSuccess));
}
bool InventoryInternal::doSpendGold(int required, int xp, const std::string& item, bool pingCallback,
                                    Action<> onSuccess) {
  return spend(gold_, required, xp, item, pingCallback, onSuccess);
}
bool InventoryInternal::doSpendTokens(int required, int xp, const std::string& item, bool pingCallback,
                                      Action<> onSuccess) {
  return spend(tokens_, required, xp, item, pingCallback, onSuccess);
}

// --- cards ---

void InventoryInternal::doUpgradeCard(const std::string& cardId, int nextLevel) {
  tallyforge_.addEvent(ProgressEventType::UpgradeCard, nextLevel - 1, nextLevel, {}, cardId);
}

void InventoryInternal::doUpgradeCardAd(const std::string& cardId, int nextLevel, int xp) {
  doUpgradeCard(cardId, nextLevel);
  addXP(xp, false);
  commit();
}

void InventoryInternal::doEquip(ICard& card) {
  if (!card.canEquip()) throw std::runtime_error("Can't equip boosters");
  if (card.isEquipped()) throw std::runtime_error("Card already equipped: " + card.getId());
  if (!card.isAvailable()) throw std::runtime_error("Can't equip unavailable card: " + card.getId());
  const char* key = card.getObjectType() == ObjectType::Weapon ? PREF_EQ_WEAPON : PREF_EQ_GEAR;
  Json player = getCardsStorage();
  tallyforge_.addEvent(ProgressEventType::Equip, 0, 0, textIn(player, key), card.getId());
  player.set(key, card.getId());
  commit();
}

std::vector<ICard*> InventoryInternal::getCardsPoolForRarityAndAvailability(Rarity r) {
  std::vector<ICard*> found;
  for (const auto& card : getAllCards()) {
    if (card->getRarity() == r && card->isIncludedInBuild() && card->includeInChests() && card->isAvailable()) {
      found.push_back(card.get());
    }
  }
  return found;
}

void InventoryInternal::setCardsDataInterface(const std::vector<ICardDataInterface*>& list) {
  for (ICardDataInterface* data : list) {
    ICard* card = getCardById(data->getId());
    if (!card) throw std::runtime_error("Unknown card: " + data->getId());
    card->setDataInterface(data);
  }
}

// --- boosters for a level ---

bool InventoryInternal::boosterIsAvailableForLevel(LevelType t, ICard& c) {
  if (t == LevelType::Arena || t == LevelType::Defense) return true;
  if (c.isVehicle()) return false;
  return t != LevelType::Endless || c.getId() == BOOSTER_SPEED || c.getId() == BOOSTER_VEST;
}

std::vector<ICard*> InventoryInternal::getActiveBoosterCards(LevelType t) {
  std::vector<ICard*> found;
  for (const auto& card : getAllCards()) {
    if (!card->canEquip() && card->boosterIsActive() && boosterIsAvailableForLevel(t, *card)) {
      found.push_back(card.get());
    }
  }
  return found;
}

void InventoryInternal::clearActiveBoosterCards(LevelType t) {
  for (ICard* card : getActiveBoosterCards(t)) static_cast<ICardBooster*>(card)->useBooster();
  commit();
}

// --- stars of the campaign ---

void InventoryInternal::increaseStars(int add) {
  const int stars = getTotalStars();
  setStars(stars, stars + add);
}

void InventoryInternal::setStars(int oldStars, int newStars) {
  getCardsStorage().set(PREF_TOTAL_STARS, newStars);
  tallyforge_.addEvent(ProgressEventType::Stars, oldStars, newStars);
}

bool InventoryInternal::onCherenEkran() {
  if (!shouldResyncStars_ || core_.getWorlds().empty()) return false;
  shouldResyncStars_ = false;
  return syncStars();
}

bool InventoryInternal::syncStars() {
  if (core_.getWorlds().empty()) return false;
  // A campaign that begins again on a higher difficulty keeps the stars of the levels that are to be won once more.
  const bool isFirstCampaign = core_.getCampaignDifficulty() == CampaignDifficulty::Normal;
  int sum = 0;
  for (const auto& world : core_.getWorlds()) {
    if (!world->isCampaignWorld()) continue;
    for (const auto& level : world->getLevels()) {
      if (isFirstCampaign && !level->isComplete()) break;
      sum += level->getStars();
    }
  }
  const int old = getTotalStars();
  if (sum == old) return false;
  setStars(old, sum);
  return true;
}

// --- listeners, merging, simulation ---

void InventoryInternal::setCrystalsGoldXPUpdateCB(Action<int> crystalsCB, Action<int> goldCB, Action<int> xpCB,
                                                  Action<int> tokenCB, Action<int> medalsCB) {
  crystals_.changed = std::move(crystalsCB);
  gold_.changed = std::move(goldCB);
  xpCB_ = std::move(xpCB);
  tokens_.changed = std::move(tokenCB);
  medalsCB_ = std::move(medalsCB);
}

void InventoryInternal::invokeCallbacks() {
  tell(crystals_.changed, getCrystals());
  tell(gold_.changed, getGold());
  tell(xpCB_, getXP());
  tell(tokens_.changed, getTokens());
  tell(medalsCB_, getMedals());
}

void InventoryInternal::merge(const Json& newData) {
  Json player = getCardsStorage();
  for (const auto& [key, value, line] : newData.entries()) {
    if (!player.has(key)) {
      player.set(key, value);
    } else if (key == PREF_RANK || key == PREF_XP || key == PREF_MEDALS) {
      CloudStorage2::mergeBiggerInt(player, key, value);
    } else if (ICard* card = getCardById(key)) {
      card->mergeInternal(value);
    } else {
      player.set(key, value);
    }
  }
}

void InventoryInternal::setSimulationParams(int rank, int xp, int stars, int crystals, int gold, int tokens, int medals,
                                            const std::string& equippedWeapon, const Text& equippedGear) {
  Json player = getCardsStorage();
  player.set(PREF_RANK, rank);
  player.set(PREF_XP, xp);
  player.set(PREF_MEDALS, medals);
  player.set(PREF_TOTAL_STARS, stars);
  player.set(PREF_EQ_WEAPON, equippedWeapon);
  if (equippedGear) {
    player.set(PREF_EQ_GEAR, *equippedGear);
  } else {
    player.remove(PREF_EQ_GEAR);
  }
  crystals_.editorValue = crystals;
  gold_.editorValue = gold;
  tokens_.editorValue = tokens;
}

}  // namespace kvlib
