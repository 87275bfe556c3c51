#include <set>
#include <string_view>

#include "GCore/core/GCore.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/Read.h"
#include "GCore/core/State.h"
#include "base/Log.h"

// What becomes of two copies of a save that were both played on. The storage has merged the logs of the currencies.
namespace kvlib {

using NativeComm::storage2::CloudLogStorage2;

void GCore::onConflict(CloudLogStorage2& storage, const Json& newData) {
  const int starsBefore = s_->inventory->getTotalStars();
  resolveTransactionsLogConflict(storage, newData);
  resolveTransactionsLogConflictStep2(storage, newData, starsBefore);
  s_->inventory->setShouldResyncStars();
  findNewestCampaignLevel();
}

// The last level that is open, as when the worlds were bound: another copy may have been further, or less far.
void GCore::findNewestCampaignLevel() {
  for (const auto& world : s_->worlds) {
    if (!world->isCampaignWorld() || world->isLocked()) continue;
    for (const auto& level : world->getLevels()) {
      if (!level->isLocked()) setNewestLevelWithType(*level);
    }
  }
}

void GCore::resolveTransactionsLogConflict(CloudLogStorage2& storage, const Json& newData) {
  static const std::set<std::string_view> LATER_WINS = {PREF_FIB_TOKEN, PREF_LAST_LEVEL_PLAYED, PREF_SOUNDS,
                                                        PREF_NOTIFICATIONS, PREF_AIM_ASSIST};
  static const std::set<std::string_view> OWN_STAYS = {OfferManager::PREF_OFFER_MANAGER, PREF_TALLYFORGE_ID,
                                                       Tallyforge::PREF_SERVER, Daily::PREF_DAILY_REWARD};
  const std::string medalsKey = s_->timelineMedals->getPrefKey();
  const std::string xpKey = s_->timelineXP->getPrefKey();
  const int campaignsAhead = intIn(newData, PREF_CAMPAIGN_DIFF) - static_cast<int>(getCampaignDifficulty());

  const auto merge = [&](const std::string& key, const Json& value) {
    if (LATER_WINS.contains(key) || key.starts_with("mpmt_") || key.starts_with("bcai_")) {
      storage.mergeTimedValue(key, newData);
    } else if (key == PREF_CAMPAIGN_DIFF) {
      storage.mergeBiggerInt(key, value);
    } else if (key == medalsKey) {
      s_->timelineMedals->merge(value);
    } else if (key == xpKey) {
      s_->timelineXP->merge(value);
    } else if (key == HomeBase::PREF_HOMEBASE) {
      s_->homeBase->merge(value);
    } else if (key == FBManager::PREF_FB_STORAGE) {
      s_->fbManager->merge(value);
    } else if (key == InventoryInternal::PREF_INVENTORY) {
      s_->inventory->merge(value);
    } else if (key == WorldData::PREF_WORLD_DATA) {
      s_->worldData->merge(value, campaignsAhead);
    } else if (key == SlotsMasterInternal::PREF_SLOTS) {
      s_->slots->merge(value);
    } else if (key == Tallyforge::PREF_TALLYFORGE) {
      s_->tallyforge->merge(value);
    } else if (key == Stats::PREF_STATS) {
      s_->stats->merge(value);
    } else if (key == Troopers::PREF_TROOPER) {
      s_->troopers->merge(value);
    } else if (key == RejimManager::PREF_REJIMI) {
      s_->rejim->merge(value);
    } else if (OWN_STAYS.contains(key)) {
      return;
    } else if (key.starts_with(PREF_TUTORIAL) || key.starts_with(PREF_RATE) || key == PREF_SEEN_EVENTS) {
      if (value.isBool()) storage.mergeOther(key, value);  // a new phone knows nothing yet
      storage.mergeBool(key, value, true);
    } else if (key == PREF_HAS_ADS || key == PREF_FIRST_SESS_ENBLD) {
      storage.mergeBool(key, value, false);
    } else {
      storage.mergeOther(key, value);
    }
  };
  // A damaged value costs the player that value, not all that follow.
  for (const auto& [key, value, line] : newData.entries()) {
    base::guarded("merging '" + key + "' of another save", [&] { merge(key, value); });
  }
}

// The copy that brings more progress also brings its player's number on the game server.
void GCore::resolveTransactionsLogConflictStep2(CloudLogStorage2& storage, const Json& newData, int starsBefore) {
  const Text id = textIn(newData, PREF_TALLYFORGE_ID);
  // The server will list the chests of one number only.
  if (id && getTallyforgeId() && id != getTallyforgeId()) s_->slots->keepRunningChests();
  if (id && (!getTallyforgeId() || s_->inventory->getTotalStars() > starsBefore)) storage.set(PREF_TALLYFORGE_ID, *id);
}

}  // namespace kvlib
