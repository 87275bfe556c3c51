#include "tests/ui/framework/ScreenRecords.h"

#include "GCore/core/EndLevelResult.h"
#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "GCore/core/MissionState.h"
#include "GCore/economy/Daily.h"
#include "GCore/economy/OfferInfo.h"
#include "GCore/economy/OfferManager.h"
#include "GCore/economy/QuickPurchase.h"
#include "base/Clock.h"
#include "engine/core/Assets.h"
#include "engine/core/Texts.h"
#include "game/framework/PlayerSkinController.h"
#include "ui/chests_cards/chests/UIChestDetailsPopupScreen.h"
#include "ui/framework/ScreenData.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UINoticeScreen.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/entry/UIBoostersScreen.h"
#include "ui/home/entry/UICampaignCompleteScreen.h"
#include "ui/level/RewardData.h"
#include "ui/store/timelines/UITimelineScreen.h"

using namespace KTV;

std::any recordFor(ScreenBase* screen) {
  kvlib::GCore& core = kvlib::GCore::get();
  const std::string& name = screen->object().name();
  kvlib::Inventory& inventory = core.getInventory();
  const auto result =
      std::make_shared<kvlib::EndLevelResult>(nullptr, false, 120, 340, 5, 2, false, kvlib::Text(), kvlib::Text());
  if (name == "Confirm")
    return UIConfirmScreenData(
        ConfirmType::CT_CRYSTALS, [](bool) {}, false, 50, "Pouch of gold");
  if (name == "Message") return std::string("Hello");
  if (name == "Notice") {
    return UINoticeScreenData{engine::Texts::get("notices/save_lost_title"), engine::Texts::get("notices/save_lost")};
  }
  if (name == "Inventory") return UIInventoryScreenData(UIInventoryScreenTab::Weapons);
  if (name == "CardDetails") return UICardDetailsScreenData(inventory.getCardById("w_m16"));
  if (name == "SkinDetails") {
    return engine::Assets::only<PlayerSkinControllerInfo>()->PlayerSkinController()->PlayerSkinByTrooperId().at("ram");
  }
  if (name == "ChestDetails") return ChestDetailsData(core.getDailyReward()->getSpecialReward());
  if (name == "BoosterCardDetails") return inventory.getCardById("b_sp");
  if (name == "Boosters")
    return UIBoosterScreenData(engine::Assets::only<UIInstanceMain>()->Screens().Get<UIHomeScreen>(),
                               ARCADE_DL_TYPE::ADL_HOME, [](auto) {});
  if (name == "ArcadeNews") return UIArcadeMapScreenData(true, false, false);
  if (name == "ArcadeMapDetails") return UIArcadeMapDetailsScreenData(ArcadeMapDetailsType::Challenges, false);
  if (name == "CampaignComplete") return CampaignCompleteData{true};
  if (name == "GameOverWon" || name == "ArcadeGameOverWon") return UIGameOverWonScreenData(result);
  if (name == "GameOverLost") return UIGameOverLostScreenData(result);
  if (name == "Leaderboard") {
    return std::make_shared<kvlib::MissionState>(kvlib::MissionType::Weekly, core, base::Clock::unixSeconds() + 100'000,
                                                 "w_m16", "g_gre", kvlib::Text(), 3, kvlib::Json(), kvlib::Text(), 0);
  }
  if (name == "Timeline") return TimelineScreenData(TimelineType::TL_XP);
  if (name == "ClaimDailyCard") return UIClaimCardScreenData(inventory.getCardById("w_sg"), 12);
  if (name == "SpecialOffer") {
    auto offer = kvlib::BaseOffer::createNewOffer(core.getOfferManager(), kvlib::OfferType::GoldCrystalsTokens);
    offer->initialize(kvlib::OfferInfo(7200, 750, kvlib::OfferCurrency::Gold, 25000), nullptr, nullptr,
                      kvlib::OfferSlot::HomeSlot1);
    return UIOfferScreenData(UIOfferType::OFFER_GOLD, offer);
  }
  if (name == "Convert") {
    const auto purchase = kvlib::QuickPurchase::create(&core, inventory.getGold() + 3000, kvlib::PurchaseCurrency::Gold,
                                                       "test", [](auto&) { return true; });
    return UIConvertScreenData(purchase, false, {}, {});
  }
  RewardData reward;
  reward.InitalizeWithCrystalsAndGoldAndTokens(0, name == "Rewards" ? 340 : 0, 0);
  if (name == "TimelineClaim") reward.SetCard(inventory.getCardById("w_m16"), -1);
  if (name == "Rewards" || name == "TimelineClaim") return reward;
  return {};
}
