#include "GCore/economy/ChestsOffer.h"
#include "GCore/economy/GoldCrystalsTokensOffer.h"
#include "GCore/economy/LevelUpOffer.h"
#include "GCore/economy/LocalStamp.h"
#include "GCore/economy/OfferManager.h"
#include "GCore/economy/SlotsMasterInternal.h"
#include "GCore/economy/TrooperGunOffer.h"
#include "GCore/economy/Troopers.h"
#include "GCore/economy/WeaponUpOffer.h"
#include "tests/GCore/economy/StoreGame.h"

namespace kvlib {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

class OffersTest : public StoreGame {
 protected:
  void SetUp() override {
    StoreGame::SetUp();
    for (const auto& each : core().getInventory().getAllCards()) each->setSimulationParams(0, 0);
  }
  OfferManager& manager() { return core().getOfferManager(); }
  std::shared_ptr<BaseOffer> at(OfferSlot slot) {
    std::shared_ptr<BaseOffer> result;
    manager().getOfferAtSlot(slot, [&](std::shared_ptr<BaseOffer> offer, bool isNew) {
      result = std::move(offer);
      wasNew = isNew;
    });
    return result;
  }
  // An offer of this kind, drawn as for slot 1 or 2.
  template <class Offer>
  std::shared_ptr<Offer> draw(OfferSlot slot, const OfferInfo& info, BaseOffer* previous = nullptr) {
    auto offer = BaseOffer::createNewOffer(manager(), info.offerType);
    return offer->initialize(info, previous, previous, slot) ? std::dynamic_pointer_cast<Offer>(offer) : nullptr;
  }
  // A card at a level with this many copies towards the next one.
  void set(const std::string& id, int level, int copies = 0) {
    constexpr int TOTALS[] = {0, 1, 3, 7, 17, 37, 77, 157, 317, 617, 1117, 1917, 3417};
    card(id).setSimulationParams(TOTALS[level] + copies, level);
  }
  bool wasNew = false;
};

TEST_F(OffersTest, MomentsAreSavedAsLocalStamps) {
  EXPECT_EQ(localStamp(0), -8602016068854775808);
  EXPECT_EQ(localStamp(1506816000), -8586947908854775808);
  EXPECT_EQ(timeIn(Json::object({{"t", int64_t{-8586947908854775808}}}), "t"), 1506816000);
}

TEST_F(OffersTest, ASlotShowsNothingUntilThePlayerIsFarEnoughThenOneOfferUntilItEnds) {
  EXPECT_FALSE(at(OfferSlot::HomeSlot1));
  EXPECT_TRUE(manager().getOfferDataForType(OfferType::GoldCrystalsTokens).isNull());

  set("g_mol", 1);  // allows the epic chests, and nothing else
  takeEvents();
  const auto offer = at(OfferSlot::HomeSlot1);
  ASSERT_TRUE(offer);
  EXPECT_TRUE(wasNew);
  EXPECT_EQ(offer->getOfferId(), "off_ch_1_0_Epic_1");
  EXPECT_EQ(offer->getPriceInCrystals(), 199);
  EXPECT_THAT(events(), Contains(StartsWith("37: 0 0 {\"x\":")));

  restart();
  const auto kept = at(OfferSlot::HomeSlot1);
  ASSERT_TRUE(kept);
  EXPECT_FALSE(wasNew);
  EXPECT_LE(kept->getTimeLeft(), 7200);
  sleep(7200);
  EXPECT_FALSE(at(OfferSlot::HomeSlot1)) << "the next one waits for two hours";
  sleep(7200);
  EXPECT_TRUE(at(OfferSlot::HomeSlot1));
  EXPECT_TRUE(wasNew);

  manager().getOfferDataForType(OfferType::Chests).remove(BaseOffer::PREF_OFFER_TIME);
  EXPECT_TRUE(at(OfferSlot::HomeSlot1)) << "a damaged offer makes room";
  EXPECT_TRUE(wasNew);
}

TEST_F(OffersTest, GoldAndChestsAreSoldOnceForCrystals) {
  own(1000, 0);
  const auto gold =
      draw<GoldCrystalsTokensOffer>(OfferSlot::HomeSlot1, OfferInfo(7200, 750, OfferCurrency::Gold, 25000));
  EXPECT_EQ(gold->getOfferId(), "off_c_1_0_Gold_25000");
  EXPECT_TRUE(gold->purchase()->hasSuccess());
  EXPECT_EQ(crystalsAndGold(), std::pair(251, 25000));
  own(1000, 0);
  EXPECT_FALSE(gold->purchase()->hasSuccess());
  EXPECT_EQ(inventory().getCrystals(), 1000);

  set("w_pi", 1);
  set("w_m16", 1);
  const auto chests = draw<ChestsOffer>(OfferSlot::HomeSlot1, OfferInfo(7200, 200, Rarity::Epic, 2));
  EXPECT_THROW(chests->getChestsOpenResult(), std::runtime_error);
  play("Act1", 0);
  SlotsMasterInternal& slots = core().getSlotsMasterInternal();
  slots.moveChestOnSlot(ChestSlot::Slot1, *slots.getChestAtSlot(ChestSlot::Temp));
  ASSERT_FALSE(slots.getChestAtSlot(ChestSlot::Star)) << "the first chest of the game hides all others";
  own(1000, 0);
  EXPECT_TRUE(chests->purchase()->hasSuccess());
  ASSERT_EQ(chests->getChestsOpenResult().size(), 3u);
  for (const auto& each : chests->getChestsOpenResult()) {
    EXPECT_EQ(std::pair(each->chestRarity, each->chestTier), std::pair(Rarity::Epic, 2));
  }
}

TEST_F(OffersTest, CrystalsPaidWithMoneyArriveAlsoWhenTheGameEndedMeanwhile) {
  loadProducts();
  own(0, 0);
  const auto offer = draw<GoldCrystalsTokensOffer>(OfferSlot::HomeSlot1,
                                                   OfferInfo(7200, StoreManager::PRODUCT_DEFFERED_PACK_CRYSTALS, 1200));
  manager().setOfferDataForType(offer->getOfferType(), offer->getOfferData());
  const auto qp = offer->purchase();
  EXPECT_FALSE(qp->hasSuccess());
  qp->loadQuickProduct([](bool, std::shared_ptr<MetaProduct>, std::shared_ptr<QuickPurchase>) {});
  pass(4);
  qp->purchaseQuickProduct("home", [](bool) {});
  restart();
  loadProducts();
  EXPECT_EQ(inventory().getCrystals(), 0);
  EXPECT_TRUE(deliver(StoreManager::PRODUCT_DEFFERED_PACK_CRYSTALS, "order-1"));
  EXPECT_EQ(inventory().getCrystals(), 1200);
  ASSERT_EQ(purchases.size(), 1u);
  EXPECT_EQ(purchases[0]->count, 1200);
  EXPECT_TRUE(
      BaseOffer::loadOffer(manager(), manager().getOfferDataForType(OfferType::GoldCrystalsTokens))->isPurchased());
}

TEST_F(OffersTest, ATrooperComesWithHisGunUnlessThePlayerHasEither) {
  own(5000, 0);
  const OfferInfo info(7200, 2500, Troopers::TROOPER_VASKA, &card("w_tg"));
  const auto offer = draw<TrooperGunOffer>(OfferSlot::HomeSlot2, info);
  ASSERT_TRUE(offer);
  EXPECT_EQ(offer->getOfferId(), "off_tg_2_0_vaska_w_tg");
  const auto late = offer->purchase();
  EXPECT_TRUE(offer->purchase()->hasSuccess());
  EXPECT_FALSE(core().getTroopers().isLocked(Troopers::TROOPER_VASKA));
  EXPECT_EQ(card("w_tg").getLevel(), 1);
  EXPECT_FALSE(late->hasSuccess());
  EXPECT_EQ(inventory().getCrystals(), 5000 - 2499);
  EXPECT_FALSE(draw<TrooperGunOffer>(OfferSlot::HomeSlot2, info));
}

TEST_F(OffersTest, ANewWeaponIsOfferedWithSeveralLevels) {
  struct Case {
    const char* card;
    int price, level;
  };
  for (const Case& each : {Case{"w_m16", 179, 5}, Case{"w_tg", 399, 4}, Case{"w_ak47", 749, 3}}) {
    set(each.card, 1);
    own(each.price, 0);
    const auto offer = draw<WeaponUpOffer>(OfferSlot::HomeSlot2, OfferInfo(600, card(each.card)));
    ASSERT_TRUE(offer);
    EXPECT_EQ(offer->getPriceInCrystals(), each.price);
    EXPECT_TRUE(offer->purchase()->hasSuccess());
    EXPECT_EQ(card(each.card).getLevel(), each.level);
    EXPECT_EQ(inventory().getCrystals(), 0);
  }
}

TEST_F(OffersTest, APendingWeaponIsTheOnlyCandidateOfOneDraw) {
  complete("Act3", 1);
  set("w_tg", 1);
  manager().askWeaponUp(card("w_sg"));
  EXPECT_FALSE(manager().getWeaponUpCard()) << "common weapons aren't offered";
  manager().askWeaponUp(card("w_tg"));
  const auto offer = std::dynamic_pointer_cast<WeaponUpOffer>(at(OfferSlot::HomeSlot2));
  ASSERT_TRUE(offer);
  EXPECT_FALSE(manager().getWeaponUpCard());

  // Upgraded meanwhile: nothing is paid for what the player has.
  own(1000, 0);
  const auto qp = offer->purchase();
  card("w_tg").upgradeToNextLevel();
  EXPECT_FALSE(qp->hasSuccess());
  EXPECT_EQ(inventory().getCrystals(), 1000);

  manager().askWeaponUp(card("w_tg"));
  EXPECT_FALSE(at(OfferSlot::HomeSlot2)) << "refused, and no longer pending";
  EXPECT_FALSE(manager().getWeaponUpCard());
}

TEST_F(OffersTest, ALevelUpFollowsTheCardThatItIsFor) {
  const OfferInfo info(3600, OfferType::LevelUp);
  set("w_ak47", 4, 5);  // lacks 15 for its next level, which would be the only one
  set("w_bur", 5);
  EXPECT_EQ(draw<LevelUpOffer>(OfferSlot::HomeSlot2, info)->getUpgradeLevels(), 1);

  set("w_ak47", 4 + 1);  // lacks 40: too far
  auto offer = draw<LevelUpOffer>(OfferSlot::HomeSlot2, info);
  ASSERT_TRUE(offer);
  EXPECT_EQ(offer->getCard(), &card("w_bur"));
  EXPECT_EQ(offer->getUpgradeLevels(), 1) << "a second level would take 120 cards";
  EXPECT_EQ(offer->getPriceInCrystals(), 999);

  card("w_bur").addCount(20);
  EXPECT_TRUE(offer->updateExistingOffer());
  EXPECT_EQ(offer->getPriceInCrystals(), 499);
  EXPECT_FALSE(offer->updateExistingOffer());
  own(499, 0);
  EXPECT_TRUE(offer->purchase()->hasSuccess());
  EXPECT_EQ(card("w_bur").getLevel(), 6);

  // The next one comes a day later, for another card.
  set("w_bur", 5);
  sleep(7300);
  EXPECT_FALSE(draw<LevelUpOffer>(OfferSlot::HomeSlot2, info, offer.get()));
  sleep(86400);
  EXPECT_FALSE(draw<LevelUpOffer>(OfferSlot::HomeSlot2, info, offer.get()));
  set("g_bmb", 1);
  EXPECT_TRUE(draw<LevelUpOffer>(OfferSlot::HomeSlot2, info, offer.get()));

  set("w_bur", 5);
  offer = draw<LevelUpOffer>(OfferSlot::HomeSlot2, info);
  offer->getCard()->addCount(1000);
  EXPECT_TRUE(offer->updateExistingOffer());
  EXPECT_FALSE(offer->isOfferValid()) << "the player can upgrade it himself";
  EXPECT_FALSE(draw<ChestsOffer>(OfferSlot::HomeSlot2, OfferInfo(7200, 200, Rarity::Epic, 2), offer.get()))
      << "and the next one doesn't come sooner for it";
}

}  // namespace
}  // namespace kvlib
