#pragma once

#include <map>

#include "GCore/core/DifficultyRatioDB.h"
#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/core/GroupTestManager.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/RejimManager.h"
#include "GCore/core/ResourceLoader.h"
#include "GCore/core/SimulationHandler.h"
#include "GCore/core/Stats.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/core/WorldBinder.h"
#include "GCore/core/WorldData.h"
#include "GCore/economy/Daily.h"
#include "GCore/economy/HomeBase.h"
#include "GCore/economy/OfferManager.h"
#include "GCore/economy/PuppetMaster.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/StoreManager.h"
#include "GCore/economy/Timeline.h"
#include "GCore/economy/Troopers.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "NativeComm/util/Conv.h"

namespace kvlib {

// The game core's fields, which its source files share.
struct GCore::State {
  bool isEditorContext = false;
  Quality quality = Quality::ULow;
  NativeComm::storage2::CloudLogStorage2* save = nullptr;
  std::unique_ptr<NativeComm::storage2::CloudLogStorage2> editorSave;  // stands in for it in the editor context

  // Of the save's own keys; what is absent or of another kind gives `otherwise`.
  bool savedFlag(std::string_view key, bool otherwise = false) const {
    const Json value = save->get(key);
    return value.isBool() ? value.asBool() : otherwise;
  }
  int savedInt(std::string_view key) const {
    const Json value = save->get(key);
    return value.isNumber() ? NativeComm::util::Conv::toInt(value) : 0;
  }
  Text savedText(std::string_view key) const {
    const Json value = save->get(key);
    return value.isString() ? Text(value.asString()) : Text();
  }

  std::unique_ptr<Tallyforge> tallyforge;
  std::unique_ptr<Stats> stats;
  std::unique_ptr<InventoryInternal> inventory;
  std::unique_ptr<WorldData> worldData;
  std::unique_ptr<SlotsMasterInternal> slots;
  std::unique_ptr<Daily> dailyReward;  // none in the editor context
  std::unique_ptr<PuppetMaster> puppetMaster;
  std::unique_ptr<StoreManager> storeManager;
  std::unique_ptr<Troopers> troopers;
  std::unique_ptr<DifficultyRatioDB> drDB;
  std::unique_ptr<DifficultyOperator> dOp;
  std::unique_ptr<GroupTestManager> gtManager;
  std::unique_ptr<HomeBase> homeBase;
  std::unique_ptr<FBManager> fbManager;
  std::unique_ptr<Timeline> timelineXP, timelineMedals;
  std::unique_ptr<RejimManager> rejim;
  std::unique_ptr<OfferManager> offerManager;
  std::unique_ptr<SimulationHandler> simHandler;  // in simulation mode only
  std::unique_ptr<ResourceLoader> resLoader;      // made on first use

  std::vector<std::unique_ptr<WorldBinder>> worlds;
  std::map<LevelType, LevelBinder*> newestLevel;  // bosses count as normal levels

  std::string buildVersion, referer;
  bool inStandardExecution = false;
  int firstSessTrackingTime = 0;  // when the running measurement began; 0: none runs
  int newSessIndex = 0;           // local day of the year

  Action<> otherSaveCB;
  Action<bool> soundsCB;
  Action<bool> rewardLoadedCB, rewardViewCB;  // the one caller who waits for a rewarded ad to load, and to end
  bool inRewardAd = false;                    // it is on the screen
  int rewardCancels = 0;
  Action<std::string> onScheduledNotCB, onAppOpenedFromNotCB;
  Text openedFromNotification;  // at the launch, before anybody listened
  bool rateAv = false;
  bool inFIRTokenReq = false;
};

}  // namespace kvlib
