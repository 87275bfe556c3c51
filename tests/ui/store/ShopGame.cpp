/*
 * Drives the hub for the store tests. Balances are set through the inventory, and callbacks carry
 * them on to the counters of the status bar. Purchases gather in a list, and run hands them to the
 * UI frame by frame, with an index that remembers how far it has come. The methods that tap and
 * answer advance the game through run, so purchases keep appearing while they wait.
 */
#include "tests/ui/store/ShopGame.h"

#include "GCore/core/InventoryInternal.h"
#include "GCore/core/WorldData.h"
#include "GCore/economy/LevelUpOffer.h"
#include "GCore/economy/OfferManager.h"
#include "GCore/economy/StoreManager.h"
#include "GCore/economy/Troopers.h"
#include "ui/framework/UIConfirmScreen.h"
#include "ui/store/UICurrencyUpdaterData.h"
#include "ui/store/UIInAppManager.h"
#include "ui/store/offers/UIHomeOfferPanel.h"

using namespace KTV;
using kvlib::OfferCurrency;
using kvlib::OfferInfo;
using kvlib::Rarity;

ShopGame::ShopGame(Mode mode) : HubGame(mode) { connect(); }

void ShopGame::connect() {
  // What was recorded so far counts as shown. After a restart, run therefore passes on nothing
  // that came before the new process was connected.
  shown_ = purchases.size();
  auto* counters = engine::Assets::only<UICurrencyUpdaterData>();
  core().setCrystalsGoldXPUpdateCB([counters](int amount) { counters->OnUpdateCrystals(amount); },
                                   [counters](int amount) { counters->OnUpdateGold(amount); }, [](int) {},
                                   [counters](int amount) { counters->OnUpdateTokens(amount); }, [](int) {});
}

void ShopGame::killAndRestart() {
  stop();
  start();
  openHub();
  // Connecting comes last, since it needs the core and the counters of the game that was just
  // started.
  connect();
}

kvlib::InventoryInternal& ShopGame::inventory() { return core().getInventoryInternal(); }

void ShopGame::own(int crystals, int gold, int tokens) {
  // The difference is added, and it may be negative: with 300 crystals, asking for 40 adds -260.
  inventory().addCrystals(crystals - inventory().getCrystals(), false, false, true);
  inventory().addGold(gold - inventory().getGold(), false, false, true);
  inventory().addTokens(tokens - inventory().getTokens(), false, false, true);
}

void ShopGame::reach(int totalIndex) {
  for (const auto& world : core().getWorlds()) {
    for (const auto& level : world->getLevels()) {
      const kvlib::LevelType type = level->getLevelType();
      if (type != kvlib::LevelType::Normal && type != kvlib::LevelType::Boss) continue;
      // Stopping at the first level beyond the index relies on worlds and levels being in campaign
      // order. The last level that was unlocked remains the newest.
      if (level->getTotalIndex() > totalIndex) return;
      core().getWorldData().unlock(kvlib::WorldData::getKey(*world, *level));
      core().setNewestLevel(*level, true);
    }
  }
}

void ShopGame::run(float seconds) {
  // At 60 frames a second, run(0.25f) gives 15 frames. The index moves on before each purchase is
  // handled, so none is handed over twice.
  for (int i = 0; i < seconds * 60; ++i) {
    frames();
    while (shown_ < purchases.size()) main().UIInAppManager()->HandleInAppCB(purchases[shown_++]);
  }
}

bool ShopGame::isOnTop(ScreenBase* screen) {
  return main().Manager()->IsScreenOnTop(screen) && !main().Manager()->IsAnyScreenAnimating();
}

bool ShopGame::returnTo(std::initializer_list<ScreenBase*> wanted) {
  // 200 rounds of a quarter second make at least 50 seconds of game time before it gives up with
  // false.
  for (int i = 0; i < 200; ++i) {
    run(0.25f);
    for (ScreenBase* each : wanted) {
      if (isOnTop(each)) return true;
    }
    ScreenBase* top = main().Manager()->GetScreenOnTop();
    if (!top || !top->IsInteractable()) continue;
    if (i % 10 == 9) top->PerformBack();  // where a tap in the middle does nothing
    tap(top->object());
  }
  return false;
}

bool ShopGame::answer(bool yes) {
  UIConfirmScreen* question = screens().Get<UIConfirmScreen>();
  // Half a second lets a question open and come to rest, the other half lets it close. The result
  // says whether there was a question, not what was answered.
  run(0.5f);
  const bool isAsked = isOnTop(question);
  if (isAsked) tap(*question->object().find(yes ? "Yes" : "No"));
  run(0.5f);
  return isAsked;
}

std::shared_ptr<kvlib::BaseOffer> ShopGame::offer(const OfferInfo& info) {
  auto result = kvlib::BaseOffer::createNewOffer(core().getOfferManager(), info.offerType);
  result->initialize(info, nullptr, nullptr, kvlib::OfferSlot::HomeSlot1);
  return result;
}

std::vector<ShopGame::Kind> ShopGame::offers() {
  constexpr int TIME = 7200;
  // This changes the player's cards, so a caller that compares possessions must count them after
  // this call. The cards are set before the offers about them are created.
  card("w_ak47").setSimulationParams(17 + 5, 4);  // lacks a few for its next level
  card("w_tg").setSimulationParams(1, 1);
  // Made ahead of the list because its UI type is worked out from the finished offer.
  const std::shared_ptr<kvlib::BaseOffer> levelUp = offer(OfferInfo(TIME, kvlib::OfferType::LevelUp));
  const auto gun = [&](const char* trooper, const char* id) {
    return offer(OfferInfo(TIME, 2500, std::string(trooper), &card(id)));
  };
  return {
      {"gold", UIOfferType::OFFER_GOLD, offer(OfferInfo(TIME, 750, OfferCurrency::Gold, 25000))},
      {"tokens", UIOfferType::OFFER_TOKENS, offer(OfferInfo(TIME, 450, OfferCurrency::Tokens, 10000))},
      {"crystals", UIOfferType::OFFER_CRYSTALS,
       offer(OfferInfo(TIME, std::string(kvlib::StoreManager::PRODUCT_DEFFERED_PACK_CRYSTALS), 1200))},
      {"epic_chests", UIOfferType::OFFER_EPIC_CHESTS, offer(OfferInfo(TIME, 200, Rarity::Epic, 1))},
      {"legendary_chests", UIOfferType::OFFER_LEGENDARY_CHESTS, offer(OfferInfo(TIME, 900, Rarity::Legendary, 1))},
      {"k47", UIOfferType::OFFER_GUN_TROOPER_1, gun(kvlib::Troopers::TROOPER_K47, "w_mg")},
      {"vaska", UIOfferType::OFFER_GUN_TROOPER_2, gun(kvlib::Troopers::TROOPER_VASKA, "w_rag")},
      {"ram", UIOfferType::OFFER_GUN_TROOPER_3, gun(kvlib::Troopers::TROOPER_RAM, "w_bfg")},
      {"weapon_up", UIOfferType::OFFER_CARD_UP_EPIC, offer(OfferInfo(TIME, card("w_tg")))},
      {"level_up", UIHomeOfferPanel::OfferTypeOf(*levelUp), levelUp},
  };
}
