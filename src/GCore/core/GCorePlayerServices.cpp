#include <cmath>
#include <stdexcept>

#include "GCore/core/CustomComponent.h"
#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/Read.h"
#include "GCore/core/State.h"
#include "GCore/core/WorldInterface.h"
#include "GCore/economy/Cifri.h"
#include "NativeComm/components/Ads.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/util/BGTask.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "NativeComm/util/MarketInfo.h"
#include "base/Log.h"
#include "server/GameServer.h"

// What the core does for the player: tutorial, ads, sound, rating, notifications, worlds and levels.
namespace kvlib {

using NativeComm::CoreNativeBehaviour;

namespace {

constexpr int TIER_AFTER_CAMPAIGN = 4;

LevelType withoutBoss(LevelType type) { return type == LevelType::Boss ? LevelType::Normal : type; }

// Whoever waited before hears no, so that everybody hears once.
void letWait(Action<bool>& place, Action<bool> waiter) {
  if (const auto previous = std::exchange(place, std::move(waiter))) previous(false);
}

std::string tutorialKey(int step) { return std::string(GCore::PREF_TUTORIAL) + "_" + std::to_string(step); }
std::string rateKey(LevelBinder& level) { return std::string(GCore::PREF_RATE) + "_" + level.getWorldId(); }

}  // namespace

// --- tutorial ---

bool GCore::hasCompletedTutorial(int step) {
  if (simulationMode || (step > 400 && step < 500)) return true;
  return s_->savedFlag(tutorialKey(step));
}

void GCore::completeTutorial(int step) {
  if (hasCompletedTutorial(step)) return;
  s_->tallyforge->addEvent(ProgressEventType::TutorialComplete, step, 0);
  s_->save->set(tutorialKey(step), true).commit();
  if (step == TUTORIAL_END_STEP) {
    preloadRewardAds();
  } else {
    s_->tallyforge->sendFIEvent(step == 0 ? "tutorial_complete" : step == -1 ? "tutorial_begin" : tutorialKey(step));
  }
}

bool GCore::isTutorialOldUser() { return s_->savedFlag(PREF_TUTORIAL_OLD_USER); }

// --- rewarded ads ---

bool GCore::hasAds() { return s_->savedFlag(PREF_HAS_ADS, !s_->isEditorContext); }
void GCore::preloadRewardAds() { getAds().loadReward(); }

void GCore::loadReward(Action<bool> cb) {
  letWait(s_->rewardLoadedCB, nullptr);
  if (!hasAds()) return cb(false);
  if (getAds().hasRewardAd()) return cb(true);
  letWait(s_->rewardLoadedCB, std::move(cb));  // first: the answer may come at once
  getAds().loadReward();
}

void GCore::showReward(Action<bool> cb, const Text& context, int p1, int p2, const Text& p4) {
  letWait(s_->rewardViewCB, nullptr);
  if (!hasAds()) return cb(false);
  if (!getAds().hasRewardAd()) {
    loadReward([=, this](bool isLoaded) {
      if (isLoaded) {
        showReward(cb, context, p1, p2, p4);
      } else {
        cb(false);
      }
    });
    return;
  }
  letWait(s_->rewardViewCB, [=, this](bool completed) {
    if (completed) {
      s_->tallyforge->addEvent(ProgressEventType::WatchAd, p1, p2, context, p4);
      s_->stats->incrAdWatches();
    }
    cb(completed);
  });
  s_->inRewardAd = true;
  getAds().showReward();
}

void GCore::cancelRewardLoad() {
  s_->rewardLoadedCB = nullptr;
  ++s_->rewardCancels;
}

int GCore::getRewardCancels() const { return s_->rewardCancels; }

void GCore::adVisible(bool visible) {
  setBackActionEnabled(!visible);
  if (getSoundState() && s_->soundsCB) s_->soundsCB(!visible);
}

void GCore::setOtherSaveCallback(Action<> cb) { s_->otherSaveCB = std::move(cb); }

// --- sound ---

void GCore::setSoundCallback(Action<bool> cb) {
  s_->soundsCB = std::move(cb);
  if (s_->soundsCB) s_->soundsCB(getSoundState());
}

bool GCore::getSoundState() { return !simulationMode && s_->savedFlag(PREF_SOUNDS, true); }

void GCore::toggleSound() {
  if (!isCoreInitialized()) throw std::runtime_error("Core not initialized");
  const bool isOn = !getSoundState();
  s_->save->setTimedValue(PREF_SOUNDS, isOn).commit();
  if (s_->soundsCB) s_->soundsCB(isOn);
}

// --- how far the player is helped to aim ---

constexpr float AIM_ASSIST_STEPS = 100;  // it is kept in hundredths

float GCore::getAimAssist(float otherwise) {
  return s_->save->get(PREF_AIM_ASSIST).isNumber()
             ? static_cast<float>(s_->savedInt(PREF_AIM_ASSIST)) / AIM_ASSIST_STEPS
             : otherwise;
}

void GCore::setAimAssist(float degrees) {
  s_->save->setTimedValue(PREF_AIM_ASSIST, static_cast<int>(std::lround(degrees * AIM_ASSIST_STEPS))).commit();
}

// --- rating ---

void GCore::checkRate() {
  isRateAvailable([this](bool isAvailable) { s_->rateAv = isAvailable; });
}

void GCore::askRate() {
  LevelBinder* newest = getNewestLevelForType(LevelType::Normal);
  if (!newest || getPlatform() == Platform::Other || hasAskedRate(*newest)) return;
  setHasAskedRate(*newest);
  if (s_->rateAv) rate(getZombieMI());
}

bool GCore::hasAskedRate(LevelBinder& l) { return s_->savedFlag(rateKey(l)); }
void GCore::setHasAskedRate(LevelBinder& l) { s_->save->set(rateKey(l), true).commit(); }

NativeComm::MarketInfo GCore::getZombieMI() const {
  return getMarketInfo("dusmar", settings().appleStoreId, {}, "com.kestrova.mirewake", {}, {}, {}, {}, {});
}

// --- notifications and the push token ---

void GCore::askNotificationPermission() { getMisc().askNotificationPermission(true, true, true); }

void GCore::setNotificationCB(Action<std::string> onScheduledNotCB, Action<std::string> onAppOpenedFromNotCB) {
  s_->onScheduledNotCB = std::move(onScheduledNotCB);
  s_->onAppOpenedFromNotCB = std::move(onAppOpenedFromNotCB);
  if (!s_->onAppOpenedFromNotCB) return;
  if (const Text parameter = std::exchange(s_->openedFromNotification, {})) s_->onAppOpenedFromNotCB(*parameter);
}

void GCore::checkNotificationParam() {
  getMisc().getNotificationParam([this](const Text& parameter) {
    if (!parameter) return;
    if (s_->onAppOpenedFromNotCB) {
      s_->onAppOpenedFromNotCB(*parameter);
    } else {
      s_->openedFromNotification = parameter;
    }
  });
}

void GCore::onUpdateFirebaseToken() {
  if (s_->inFIRTokenReq || s_->inRewardAd || s_->storeManager->isInPurchaseFlow() || !getTallyforgeId()) return;
  s_->inFIRTokenReq = true;
  getCustomComp().getFirebaseToken([this](const Text& token) {
    s_->inFIRTokenReq = false;
    if (!token || token == getFIRToken()) return;
    s_->tallyforge->saveFIRToken(*token, [this, token](bool isSaved) {
      if (isSaved) saveFIRToken(*token);
    });
  });
}

Text GCore::getFIRToken() { return s_->savedText(PREF_FIB_TOKEN); }
void GCore::saveFIRToken(const std::string& token) { s_->save->setTimedValue(PREF_FIB_TOKEN, token).commit(); }

Text GCore::getTallyforgeId() {
  const Text id = s_->savedText(PREF_TALLYFORGE_ID);
  if (!id) return id;
  // An old save, also one that another device left in the cloud, may name him by a number that many have.
  const std::string own = server::GameServer::ownIdInProcess(*id);
  if (own != *id) s_->save->set(PREF_TALLYFORGE_ID, own);
  return own;
}

void GCore::setTallyforgeId(const std::string& id) { s_->save->set(PREF_TALLYFORGE_ID, id).commit(); }

// --- worlds and levels ---

void GCore::setWorldData(const std::vector<WorldInterface*>& wr,
                         const std::vector<ICardDataInterface*>& cardsDataInterface) {
  State& s = *s_;
  if (!s.worlds.empty() && !s.isEditorContext) throw std::runtime_error("GCore.setWorldData already called");
  s.newestLevel.clear();
  s.gtManager->setCurrentLevel(nullptr);
  s.worlds.clear();
  WorldBinder* previous = nullptr;
  int index = 0;
  for (WorldInterface* each : wr) {
    const std::string id = each->getId();
    for (const auto& world : s.worlds) {
      if (world->getId() == id) throw std::runtime_error("World id already exits: " + id);
    }
    auto world = std::make_unique<WorldBinder>(previous, index, *each,
                                               WorldBinder::Services{*this, *s.worldData, *s.inventory, *s.tallyforge,
                                                                     *s.puppetMaster, *s.slots, s.simHandler.get()});
    if (LevelBinder* newest = world->getNewestLevel()) setNewestLevelWithType(*newest);
    if (world->isCampaignWorld()) {
      previous = world.get();
      ++index;
    }
    s.worlds.push_back(std::move(world));
  }
  s.inventory->setCardsDataInterface(cardsDataInterface);
  initFirstSessTracking();
}

const std::vector<std::unique_ptr<WorldBinder>>& GCore::getWorlds() const { return s_->worlds; }

std::vector<WorldBinderInterface*> GCore::getUnlockedAndUnseenWorlds() {
  std::vector<WorldBinderInterface*> result;
  for (const auto& world : s_->worlds) {
    if (!world->isLocked() && !world->isSeen()) result.push_back(world.get());
  }
  return result;
}

void GCore::setWorldsSeen() {
  bool changed = false;
  for (const auto& world : s_->worlds) {
    if (world->isLocked() || world->isSeen()) continue;
    world->setSeen();
    changed = true;
  }
  if (changed) s_->worldData->commit();
}

LevelBinder* GCore::getNewestLevelForType(LevelType lt) {
  const auto found = s_->newestLevel.find(withoutBoss(lt));
  return found == s_->newestLevel.end() ? nullptr : found->second;
}

void GCore::setNewestLevelWithType(LevelBinder& level) { s_->newestLevel[withoutBoss(level.getLevelType())] = &level; }

void GCore::setNewestLevel(LevelBinder& nl, bool force) {
  LevelBinder* current = getNewestLevelForType(nl.getLevelType());
  const auto place = [](LevelBinder& level) { return std::pair(level.getWorld().getIndex(), level.getIndex()); };
  if (force || !current || place(nl) > place(*current)) setNewestLevelWithType(nl);
}

LevelBinder* GCore::findLevelByWorldAndIndex(const std::string& worldId, int index) {
  for (const auto& world : s_->worlds) {
    if (world->getId() != worldId) continue;
    const auto& levels = world->getLevels();
    return index >= 0 && index < static_cast<int>(levels.size()) ? levels[index].get() : nullptr;
  }
  return nullptr;
}

bool GCore::hasUnlockedNewChallengeLevels(bool& isFirstTimeUnlocked) {
  LevelBinder* newest = getNewestLevelForType(LevelType::Challenge);
  const bool hasNew = newest && !newest->isSeen() && !newest->isLocked();
  isFirstTimeUnlocked = hasNew && newest->getIndex() == 0;
  return hasNew;
}

bool GCore::hasUnlockedArena() {
  LevelBinder* newest = getNewestLevelForType(LevelType::Arena);
  if (!newest) return false;
  LevelBinder& first = *newest->getWorld().getLevels().front();
  return !first.isSeen() && !first.isLocked();
}

bool GCore::hasSeenEvents() { return s_->savedFlag(PREF_SEEN_EVENTS); }
void GCore::setSeenEvents() {
  if (!hasSeenEvents()) s_->save->set(PREF_SEEN_EVENTS, true).commit();
}

void GCore::resetCampaignLevels() {
  for (const auto& world : s_->worlds) {
    if (!world->isCampaignWorld()) continue;
    s_->worldData->doLock(world->getDataKey());
    for (const auto& level : world->getLevels()) s_->worldData->doLock(level->getDataKey());
  }
}

GCore::CampaignDifficulty GCore::getCampaignDifficulty() {
  const int stored = s_->savedInt(PREF_CAMPAIGN_DIFF);
  return static_cast<CampaignDifficulty>(std::clamp(stored, 0, static_cast<int>(CampaignDifficulty::Insane)));
}
void GCore::setCampaignDifficulty(CampaignDifficulty d) { s_->save->set(PREF_CAMPAIGN_DIFF, static_cast<int>(d)); }

int GCore::getCurrentGameTier() {
  if (getCampaignDifficulty() != CampaignDifficulty::Normal) return TIER_AFTER_CAMPAIGN;
  LevelBinder* newest = getNewestLevelForType(LevelType::Normal);
  return newest ? Cifri::chestsLevelToTier(*newest) : 0;
}

void GCore::setLastPlayedLevel(LevelBinder& level, bool completed, const std::string& difficulty,
                               const std::vector<ICard*>& activeBoosters) {
  Json boosters = Json::object();
  for (ICard* each : activeBoosters) boosters.set(each->getId(), each->getLevel());
  s_->save->setTimedValue(
      PREF_LAST_LEVEL_PLAYED,
      Json::object(
          {{"w", level.getWorldId()}, {"l", level.getIndex()}, {"c", completed}, {"d", difficulty}, {"b", boosters}}));
}

LevelBinder* GCore::getLastPlayedLevel(bool& completed, Text& difficulty, Json& activeBoosters) {
  const Json stored = s_->save->get(PREF_LAST_LEVEL_PLAYED);
  LevelBinder* level = findLevelByWorldAndIndex(textIn(stored, "w").value_or(""), intIn(stored, "l"));
  completed = level && boolIn(stored, "c");
  difficulty = level ? textIn(stored, "d") : Text();
  activeBoosters = level ? stored.get("b") : Json();
  return level;
}

// --- helpers ---

void GCore::setCrystalsGoldXPUpdateCB(Action<int> crystalsCB, Action<int> goldCB, Action<int> xpCB, Action<int> tokenCB,
                                      Action<int> medalsCB) {
  s_->inventory->setCrystalsGoldXPUpdateCB(std::move(crystalsCB), std::move(goldCB), std::move(xpCB),
                                           std::move(tokenCB), std::move(medalsCB));
}

void GCore::bgRun(Func<bool> bgThread, Action<bool> onCompleteMainThread) {
  NativeComm::util::BGTask::Run([bgThread = std::move(bgThread), done = std::move(onCompleteMainThread)]() mutable {
    bool result = false;
    base::guarded("background task", [&] { result = bgThread(); });
    CoreNativeBehaviour::run([done = std::move(done), result] { done(result); });
  });
}

base::MersenneTwister& GCore::getRand() { return base::sharedRandom(); }

void GCore::sendMonetizationReward(int) {}  // a hook for a service that there isn't yet

}  // namespace kvlib
