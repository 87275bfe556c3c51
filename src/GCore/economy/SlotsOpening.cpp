#include <algorithm>
#include <charconv>
#include <set>
#include <stdexcept>

#include "GCore/core/GCore.h"
#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Tallyforge.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/PuppetMaster.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "NativeComm/storage2/CloudStorage2.h"
#include "base/Log.h"

// Timers, ads and openings: what the game server decides, and what the player gets.
//
// What a chest gives, what it costs and that it is gone are saved by the same commit, so that the end of the game in
// between neither doubles nor takes anything.
namespace kvlib {

using Slot = SlotsMaster::Slot;
using Result = std::shared_ptr<ChestOpenResult>;

namespace {

constexpr int NO_ANSWER = 0, REFUSED = 1;  // what the server says

}  // namespace

// --- starting ---

void SlotsMasterInternal::startChestTimer(std::shared_ptr<Chest> c, Action<bool> done) {
  if (isEditorContext_ || c->isTutorialChest()) {
    c->editorEnableTimer();
    c->getData().set(Chest::PREF_UNLISTED, true);
    return done(true);
  }
  c->getData().remove(Chest::PREF_UNLISTED);  // of an earlier start
  const std::string id = c->getId();
  tallyforge_.sendChestRequest(id, static_cast<int>(c->getSlot()), c->getParams(),
                               [this, c, id, done](int status, const Json& chests) {
                                 if (status == NO_ANSWER) return done(false);
                                 updateChestsData(chests);
                                 commit();
                                 done(c->getId() == id && c->hasStartedTimer());  // it runs if the server says so
                               });
}

// --- the server's list of running chests ---

void SlotsMasterInternal::updateChestsData(const Json& chestsData) {
  // Another server, or one that has lost its data, doesn't know what he started before.
  const Json server = chestsData.get("by");
  std::set<std::string> named;
  for (const auto& [key, text, line] : chestsData.entries()) {
    const size_t split = key.find('_');
    if (split == std::string::npos || key.find('_', split + 1) != std::string::npos) continue;
    const std::string id = key.substr(split + 1);
    named.insert(id);  // also when the rest can't be read: the chest runs
    int number = 0;
    const char* end = key.data() + split;
    if (std::from_chars(key.data(), end, number).ptr != end) continue;
    base::guarded("chest " + key + " of the game server",
                  [&] { takeServerChest(static_cast<Slot>(number), id, text); });
  }
  for (const Slot s : {Slot::Slot1, Slot::Slot2, Slot::Slot3, Slot::Slot4}) {
    const auto chest = storedChest(s);
    if (!chest || !chest->hasStartedTimer()) continue;
    if (named.contains(chest->getId())) {
      if (!server.isNull()) chest->getData().set(Chest::PREF_NAMED_BY, server);
      continue;
    }
    if (chest->getData().get(Chest::PREF_NAMED_BY) != server) continue;
    // The server never hears of a chest that a tutorial started, and forgets one that it has allowed to open.
    if (chest->getData().has(Chest::PREF_UNLISTED)) continue;
    deleteChest(*chest);
  }
}

void SlotsMasterInternal::keepRunningChests() {
  for (const Slot s : {Slot::Slot1, Slot::Slot2, Slot::Slot3, Slot::Slot4}) {
    const auto chest = storedChest(s);
    if (chest && chest->hasStartedTimer()) chest->getData().set(Chest::PREF_UNLISTED, true);
  }
}

void SlotsMasterInternal::takeServerChest(Slot s, const std::string& id, const Json& text) {
  if (s < Slot::Slot1 || s > Slot::Slot4) throw std::runtime_error("no slot for a running chest");
  if (isDeleted(id)) return;  // an answer that was under way when the chest was opened
  Json record = base::parseJson(text.asString());
  Chest received(record);
  if (received.getRarity() > Rarity::Legendary || received.getTier() < 1 || received.getTier() > 4) {
    throw std::runtime_error("not a chest");  // and could never be opened
  }
  const auto known = storedChest(s);
  Chest::updateParamsData(record, id, known && known->getId() == id ? known.get() : nullptr);
  removeChest(id);  // wherever it was
  getData().set(getKeyFromSlot(s), record);
}

// --- opening ---

bool SlotsMasterInternal::opensHere(Chest& c) {
  return isEditorContext_ || c.getSlot() == Slot::Temp || c.isStarChest() || c.isHandedOut() || c.isRankUpChest() ||
         c.isTutorialChest();
}

void SlotsMasterInternal::chestOpen(std::shared_ptr<Chest> c, Chest::OpenCallback done, int crystalsTimeReduction,
                                    Func<bool> onOpenWillSucceed) {
  if (opensHere(*c)) {
    return openChestAndDelete(c, onOpenWillSucceed, [this, done](Result result) {
      done(result != nullptr, result);  // what it changes is saved along
      commit();
    });
  }
  // The server forgets a chest when it allows to open it. Should its answer never arrive, or the game be killed before
  // it has saved what the chest gave, the chest stays here: that must be saved before the server is asked.
  c->getData().set(Chest::PREF_UNLISTED, true);
  commit();
  const std::string id = c->getId();
  const int needed = std::max(0, c->getSecondsToUnlock() - crystalsTimeReduction);
  st_->whenSaved([=, this](bool isSaved) {
    if (!isSaved) return done(false, nullptr);
    tallyforge_.openChest(id, needed, [=, this](int status, const Json& chests, int secondsLeft) {
      if (status == NO_ANSWER) return done(false, nullptr);
      const auto finish = [=, this](Result result) {
        takeOpenAnswer(*c, id, status == REFUSED, chests, secondsLeft);
        commit();
        // The player's other devices may have this chest, too. The server refuses them once it knows of the opening,
        // which it may only hear of when that can't get lost here any more.
        if (result) st_->whenSaved([this](bool) { tallyforge_.sendEvents(true); });
        done(result != nullptr, result);
      };
      if (status == REFUSED || c->getId() != id) return finish(nullptr);
      openChestAndDelete(c, onOpenWillSucceed, finish);
    });
  });
}

void SlotsMasterInternal::takeOpenAnswer(Chest& c, const std::string& id, bool isRefused, const Json& chests,
                                         int secondsLeft) {
  const auto isStillHere = [&] { return isRefused && c.getId() == id; };
  // Refused with no time left: another device has opened it, unless the server's list names it.
  if (isStillHere() && secondsLeft == 0) {
    c.getData().remove(Chest::PREF_UNLISTED);
    c.getData().set(Chest::PREF_NAMED_BY, chests.get("by"));
  }
  if (chests.isObject()) updateChestsData(chests);
  if (!isStillHere()) return;
  c.getData().remove(Chest::PREF_UNLISTED);
  if (secondsLeft > 0) c.setStartTimeOffset(secondsLeft);
}

void SlotsMasterInternal::chestOpenCrystals(std::shared_ptr<Chest> c, int crystals, int crystalsTimeReduction,
                                            Chest::CrystalsCallback done) {
  // Who lacks crystals can buy them on the spot. Then this has succeeded, too, and the chest is opened anew.
  const auto purchase = [this, crystals](bool isPaid) {
    return QuickPurchase::create(&core_, crystals, PurchaseCurrency::Crystals, "",
                                 [=, this](auto&) { return isPaid || inventory_.getCrystals() >= crystals; });
  };
  if (inventory_.getCrystals() < crystals) return done(false, purchase(false), nullptr);
  const std::string item = std::string("chest_open_") + nameOf(c->getRarity()) + "_" + std::to_string(c->getTier());
  const auto isPoor = std::make_shared<bool>(false);  // the crystals may go elsewhere while the server is asked
  chestOpen(
      c, [=](bool status, Result result) { done(status, purchase(!*isPoor), std::move(result)); },
      crystalsTimeReduction,
      [=, this] {
        *isPoor = !inventory_.spendCrystals(crystals, item, false);
        return !*isPoor;
      });
}

void SlotsMasterInternal::openChestAndDelete(std::shared_ptr<Chest> c, Func<bool> pay, Action<Result> done) {
  const std::string id = c->getId();
  puppetMaster_->getOpenChestResult(
      c, [this] { commit(); },
      [=, this](Result result) {
        // The loot can take a moment. By then the chest may have been opened, and the next one be in its place. The
        // tutorial's chest keeps its record even then.
        const bool isGone = c->getId() != id || (!c->isChestCopy() && isDeleted(id));
        if (!result || isGone || (pay && !pay())) return done(nullptr);
        const int starTier = c->isStarChest() ? c->getTier() : 0;
        logOpening(*c);
        if (starTier > 0 || c->getData().has(Chest::PREF_STORE_CHEST_READY)) {
          const auto deal = inventory_.onlyOnce(starTier > 0 ? "star_chest_" + std::to_string(starTier) : id);
          credit(*c, *result);
        } else {
          credit(*c, *result);
        }
        deleteChest(*c);
        if (starTier > 0) getData().set(PREF_STAR_CHEST_TIER, starTier);
        done(result);
      });
}

void SlotsMasterInternal::logOpening(Chest& c) {
  if (c.isEventChest()) return;
  if (c.isRankUpChest()) return tallyforge_.addEvent(ProgressEventType::OpenRankUpChest, 0, 0);
  const auto type = c.isStarChest() ? ProgressEventType::OpenStarChest : ProgressEventType::OpenChest;
  tallyforge_.addEvent(type, static_cast<int>(c.getRarity()), c.getTier(), {}, c.getId());
}

void SlotsMasterInternal::credit(Chest& c, const ChestOpenResult& result) {
  if (result.gold > 0) inventory_.addGold(result.gold, false, false, false);
  if (result.tokens > 0) inventory_.addTokens(result.tokens, false, false, false);
  if (result.crystals > 0) inventory_.addCrystals(result.crystals, false, false, false);
  const bool isRankUp = c.isRankUpChest();
  for (const ICardMeta& each : result.cardsMeta) {
    inventory_.addCardCount(each.card(), each.getCount());
    if (!isRankUp) continue;
    if (!each.card().canUpgrade()) {
      throw std::runtime_error("Can not upgrade card from RankUp chest: " + each.card().getId());
    }
    each.card().upgradeToNextLevel();
  }
}

// --- ads ---

void SlotsMasterInternal::watchAd(const std::string& chestId, bool checkOnly, int timeDelay, bool checkWithTallyforge,
                                  int count, Func<bool, bool, int> handler) {
  const auto finish = [this, handler](bool ok, int offset) {
    if (handler(ok, offset)) commit();
  };
  const auto show = [this, chestId, count](Action<bool> cb) {
    core_.showReward(std::move(cb), "oc", count - 1, count, chestId);
  };
  const auto showAndFinish = [=] { show([finish](bool isWatched) { finish(isWatched, 0); }); };

  if (!checkWithTallyforge) return showAndFinish();
  if (checkOnly) {
    tallyforge_.watchAd(chestId, timeDelay, [=, this, cancels = core_.getRewardCancels()](bool ok, int offset) {
      const bool isWanted = cancels == core_.getRewardCancels();  // he may be in a fight by now
      if (ok && isWanted) return showAndFinish();
      finish(false, offset);
    });
    return;
  }
  // The server hears of it for the next pause. Whether it does or not, the player has watched the video.
  show([=, this](bool isWatched) {
    if (isWatched) tallyforge_.watchAd(chestId, 0, [](bool, int) {});
    finish(isWatched, 0);
  });
}

}  // namespace kvlib
