// Random shoppers in random stores: whatever comes between, all that was spent has brought exactly one thing.

#include <gmock/gmock.h>

#include <set>

#include "GCore/core/InventoryInternal.h"
#include "GCore/economy/Chest.h"
#include "GCore/economy/ChestOpenResult.h"
#include "GCore/economy/ChestsOffer.h"
#include "GCore/economy/QuickPurchase.h"
#include "GCore/economy/StoreManager.h"
#include "GCore/economy/Troopers.h"
#include "NativeComm/storage2/CloudLogStorage2.h"
#include "tests/ui/store/MoodyStore.h"
#include "tests/ui/store/ShopGame.h"
#include "ui/framework/TweenButton.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/store/UIInAppManager.h"
#include "ui/store/offers/OfferToDataHelper.h"
#include "ui/store/offers/UIConvertScreen.h"
#include "ui/store/offers/UISpecialOfferScreen.h"
#include "ui/store/shop/UIStoreCardPanel.h"
#include "ui/store/shop/UIStoreItemPanel.h"
#include "ui/store/shop/UIStoreScreen.h"

using namespace KTV;
using kvlib::StoreManager;

namespace {

// What the player has. Chests: those that are paid and wait to be opened; levels: of all cards together.
struct Books {
  int crystals = 0, gold = 0, tokens = 0, cards = 0, chests = 0, things = 0, levels = 0, heroes = 0;
  friend bool operator==(const Books&, const Books&) = default;
  // Entry by entry, so a negative number is something that was spent.
  friend Books operator-(const Books& a, const Books& b) { return a.plus(b, -1); }
  Books times(int n) const { return Books().plus(*this, n); }
  Books plus(const Books& b, int n) const {
    return {crystals + n * b.crystals, gold + n * b.gold,     tokens + n * b.tokens, cards + n * b.cards,
            chests + n * b.chests,     things + n * b.things, levels + n * b.levels, heroes + n * b.heroes};
  }
  friend std::ostream& operator<<(std::ostream& out, const Books& b) {
    return out << "crystals " << b.crystals << ", gold " << b.gold << ", tokens " << b.tokens << ", cards " << b.cards
               << ", chests " << b.chests << ", things " << b.things << ", levels " << b.levels << ", heroes "
               << b.heroes;
  }
};

// One player with his own store and game, both driven by the same seed. Each wish runs alike: the
// possessions are counted, the expected deal is worked out, the purchase is started and disturbed,
// rest lets everything finish, and then the change is compared with the deal. A purchase that came
// to nothing is fine, while one that took without giving, or gave without taking, is not.
class Shopper {
 public:
  explicit Shopper(int seed) : store(seed), random(seed) {
    for (const char* id : {"w_m16", "g_mol", "w_tg", "w_ak47"})
      game.card(id).setSimulationParams(1, 1);  // of each rarity
    game.core().getTransactionsLog().commit();
    game.open(*game.screens().Get<UIHomeScreen>());
  }

  void goShopping();
  // Kept across seeds, so that the test can tell at its end whether enough different things were
  // really bought.
  static inline std::set<std::string> bought;  // by all of them

 private:
  using Product = std::shared_ptr<kvlib::MetaProduct>;
  Books books();
  int paidCrystals() const;
  void run(float seconds);
  void interfere();
  bool rest();
  void enterStore();
  void buyWare();
  void buyCard();
  void buyOffer();
  void buyThing();
  // The answer is given for a no as well, but the count grows only when a question was on top and
  // was answered with yes. The check uses it as the limit for repeated purchases.
  void agree(bool yes) { agreed += game.answer(yes) && yes; }
  void press(const char* button);  // of the screen that helps out
  void check(const std::string& what, const Books& deal);
  bool chance(int percent) { return random.range(0, 100) < percent; }
  static Books dealOf(kvlib::MetaProduct& product);
  static Books dealOf(kvlib::BaseOffer& offer);  // before it is bought

  // Members are destroyed in reverse order, so the store also outlives the game that uses it.
  MoodyStore store;  // before the game
  base::SeededRandom random;
  ShopGame game;
  // Together with paidBefore this is the starting point of the comparison. goShopping sets both
  // for each wish.
  Books before;
  int paidBefore = 0, things = 0;
  int agreed = 0;  // to spend crystals
  std::vector<std::string> log;
};

Books Shopper::books() {
  Books result{game.inventory().getCrystals(), game.inventory().getGold(), game.inventory().getTokens()};
  for (const auto& each : game.core().getInventory().getAllCards()) {
    result.cards += each->getTotalCount();
    result.levels += each->getLevel();
  }
  // Each of the three heroes that is no longer locked adds one.
  for (const char* id : {"k47", "vaska", "ram"}) result.heroes += !game.core().getTroopers().isLocked(id);
  for (const char* id : {"c_comm", "c_rar", "c_epic", "c_leg"}) {
    const Product product = game.core().getStoreManager().getMetaProductFromLoadedProducts(id);
    // A product that isn't loaded is null and counts as no waiting chest. That is one reason why
    // rest loads the products after a restart.
    result.chests += product && product->isChestReadyForOpen();
  }
  result.things = things;
  return result;
}

// What the platform's store has taken money for.
int Shopper::paidCrystals() const {
  int result = 0;
  for (const auto& [id, count] : store.paid) {
    const int pack = kvlib::GCore::get().getStoreManager().getCrystalsForProduct(id, false);
    // A product that the store manager gives a negative amount for counts as 1200 crystals, which
    // is what the crystal offer of ShopGame brings. Two packs of 500 and one such offer make 2200.
    result += count * (pack >= 0 ? pack : 1200);
  }
  return result;
}

void Shopper::run(float seconds) {
  // Game and store take turns in steps of a tenth of a second, so the store's answers fall between
  // frames of the game and not all at the end.
  for (int i = 0; i < seconds * 10; ++i) {
    game.run(0.1f);
    store.pass(0.1f);
  }
}

void Shopper::press(const char* button) {
  engine::Object* found = game.screens().Get<UIConvertScreen>()->object().find(button);
  // Without the screen on top, or with the button hidden, nothing happens. Callers can thus press
  // on without knowing how far the purchase has come.
  if (game.isOnTop(game.screens().Get<UIConvertScreen>()) && found->isActive()) game.tap(*found);
}

// The player is impatient, changes his mind, or his battery is empty.
void Shopper::interfere() {
  ScreenBase* top = game.main().Manager()->GetScreenOnTop();
  // The upper bound is excluded, so this draws 0 to 6, and 6 leaves the player in peace.
  switch (random.range(0, 7)) {
    case 0:
      return run(1);
    case 1:
      if (top && top != game.screens().Get<UIStoreScreen>())
        game.tap(top->object());  // there he might buy something else
      return;
    case 2:
      if (top && top->IsInteractable()) top->PerformBack();
      return;
    case 3:
      log.push_back("killed");
      // The store restarts first, so the new game meets it in that state from its first frame.
      store.restart();
      return game.killAndRestart();
    case 4:
      return agree(true);
    case 5:
      return agree(false);
    default:
      return;
  }
}

// Everything that is under way ends, and what the store still owes comes.
bool Shopper::rest() {
  // From here the store behaves, so that what is under way can end. It gets its moods back before
  // the method returns, for the next purchase.
  store.setReliable(true);
  game.core().getStoreManager().tryLoadProducts([](auto&&) {});  // a new process knows none
  ScreenRegistry& screens = game.screens();
  UIInAppManager& purchases = *game.main().UIInAppManager();
  // A round takes at least one and a half seconds of game time, half a second in run and a full
  // one in answer. The loop gives up after 60 rounds.
  for (int i = 0; i < 60; ++i) {
    run(0.5f);
    if (game.isOnTop(screens.Get<UIHomeScreen>()) && purchases.HasPendingProductsToShow())
      purchases.OnHomeScreenReached();
    // Questions are declined and the two offer screens closed in their own way, because a tap on
    // them while winding up could start another purchase.
    game.answer(false);
    if (game.isOnTop(screens.Get<UIConvertScreen>())) screens.Get<UIConvertScreen>()->OnCloseScreenButtonPress();
    if (game.isOnTop(screens.Get<UISpecialOfferScreen>())) screens.Get<UISpecialOfferScreen>()->DoClose();
    ScreenBase* top = game.main().Manager()->GetScreenOnTop();
    // With no screen left there would be nothing to tap and no way home, so the home screen is
    // opened again.
    if (!top) game.main().Manager()->OpenScreen(screens.Get<UIHomeScreen>(), {}, true);
    const bool isHome = game.isOnTop(screens.Get<UIHomeScreen>()) || game.isOnTop(screens.Get<UIStoreScreen>());
    // Being home with nothing unfinished isn't enough at first: at least 22 rounds pass, so that
    // late results can still arrive and be counted.
    if (isHome && i > 20 && store.unfinished() == 0) break;
    if (top && !isHome && top->IsInteractable()) game.tap(top->object());
  }
  store.setReliable(false);
  ScreenBase* top = game.main().Manager()->GetScreenOnTop();
  return store.unfinished() == 0 && top && top->IsInteractable();
}

Books Shopper::dealOf(kvlib::MetaProduct& product) {
  // The price is text, and atoi reads its leading digits. A product without platform data costs 0
  // here.
  const int price = product.product ? std::atoi(product.product->price.c_str()) : 0;
  const int amount = product.getAmount();
  // The two gifts come before the prefixes, or g_free would be taken for gold that is paid with
  // crystals. As an example of the latter, a price of 200 and an amount of 4000 give -200 crystals
  // and +4000 gold.
  if (product.id == "d_free") return {.crystals = amount};
  if (product.id == "g_free") return {.gold = amount};
  if (product.id.starts_with("g_")) return {.crystals = -price, .gold = amount};
  if (product.id.starts_with("t_")) return {.crystals = -price, .tokens = amount};
  if (product.id.starts_with("c_")) return {.crystals = -price, .chests = 1};
  if (product.id.starts_with("ca_"))
    return {.gold = -price, .cards = product.cardMeta ? product.cardMeta->getCount() : 0};
  return {};  // for money
}

Books Shopper::dealOf(kvlib::BaseOffer& offer) {
  const OfferToDataHelper::Currencies amount = OfferToDataHelper::GetOfferCurrencies(offer);
  // An empty deal is right for money, since check takes the paid crystals out of the change before
  // it compares.
  if (amount.crystals > 0) return {};  // for money
  Books result{.crystals = -offer.getPriceInCrystals(), .gold = amount.gold, .tokens = amount.tokens};
  const OfferToDataHelper::Upgrade upgrade = OfferToDataHelper::GetUpgradeOffer(offer);
  // Counted from the card's present level, which is why the deal must be worked out before the
  // purchase: from level 4 to 7 it is 3.
  if (upgrade.card) result.levels = upgrade.toLevel - upgrade.card->getLevel();
  // The gun adds one to the sum of levels and the trooper one to the heroes. The gun's cards
  // needn't be listed, as check ignores cards when levels rise.
  if (offer.getOfferType() == kvlib::OfferType::TrooperGun) result.levels = result.heroes = 1;
  return result;
}

// Money always brings its crystals. Besides that, there was no deal or as many as the player agreed to.
void Shopper::check(const std::string& what, const Books& deal) {
  Books change = books() - before;
  // Crystals bought with money are taken out first. If a pack brought 500 and 200 were spent on
  // 4000 gold, crystals rose by 300, and 300 - 500 leaves the -200 of the deal.
  change.crystals -= paidCrystals() - paidBefore;
  if (change.levels > 0) change.cards = 0;  // a level brings the cards that it takes
  // A chest may have been opened on the way, and its contents are random. Then it is enough that
  // gold and cards came; the change is reduced to its crystals and one chest, so that the price is
  // still compared.
  const bool isOpened = deal.chests == 1 && change.chests == 0 && change.gold > 0 && change.cards > 0;
  if (isOpened) change = {.crystals = change.crystals, .chests = 1};
  // Noted when something changed or money was paid, so an attempt without effect doesn't count
  // towards the variety that the test demands.
  if (change != Books() || paidCrystals() != paidBefore) bought.insert(what);
  bool isFair = change == Books() || change == deal;
  // Nothing or one deal is fair in any case. More needs as many agreements: with agreed at 3, two
  // or three times the deal pass as well, but not four.
  for (int i = 2; i <= agreed; ++i) isFair = isFair || change == deal.times(i);
  EXPECT_TRUE(isFair) << what << ": " << change << "\n instead of " << deal << "\n after "
                      << testing::PrintToString(log);
}

void Shopper::enterStore() {
  UIStoreScreen* stall = game.screens().Get<UIStoreScreen>();
  if (stall->IsOpen()) return;
  game.main().Manager()->ToggleScreen(game.screens().Get<UIHomeScreen>(), stall, {}, true);
  // Four seconds for the change of screens, so that the panels are there when the caller looks for
  // them.
  run(4);
}

// One of today's, for gold.
void Shopper::buyCard() {
  enterStore();
  const std::vector<UIStoreCardPanel*> cards =
      game.screens().Get<UIStoreScreen>()->object().allInChildren<UIStoreCardPanel>();
  // Index 0 to 3 stands for ca_1 to ca_4, so the panels must be in the order of the products. With
  // too few of them, at() throws.
  const int index = random.range(0, 4);
  const std::string id = "ca_" + std::to_string(index + 1);
  const Product product = game.core().getStoreManager().getMetaProductFromLoadedProducts(id);
  if (!product || !product->product) return;
  const Books deal = dealOf(*product);
  log = {id};
  cards.at(static_cast<size_t>(index))->OnPurchaseItem();
  // Up to two disturbances, as 3 is excluded.
  for (int i = random.range(0, 3); i > 0; --i) interfere();
  EXPECT_TRUE(rest()) << testing::PrintToString(log);
  check(id, deal);
}

void Shopper::buyWare() {
  enterStore();
  UIStoreScreen& stall = *game.screens().Get<UIStoreScreen>();
  const std::vector<UIStoreItemPanel*> wares = stall.object().allInChildren<UIStoreItemPanel>(false);
  if (wares.empty()) return;
  UIStoreItemPanel* ware = wares[static_cast<size_t>(random.range(0, static_cast<int>(wares.size())))];
  const auto isOffered = [&](const char* button) {
    const engine::Object* found = ware->object().find(button);
    return found && found->isActive();
  };
  // Wares with neither button active can't be bought now, and the wish is dropped.
  if (!isOffered("Buy") && !isOffered("Advert")) return;
  const Product product = ware->MetaProduct();
  // Taken before the click, and the shared pointer keeps the product, so the check at the end
  // doesn't depend on the tile or the store screen.
  const Books deal = dealOf(*product);
  log = {product->id};
  // A disturbance may kill the game and the tile with it. The reference notices that and is tested
  // before the late click below.
  const engine::LifeRef<UIStoreItemPanel> tile = ware;
  tile->OnBuyButtonClick();
  // An impatient double click. It may bring a second thing only if the player also agreed twice.
  if (chance(30)) tile->OnBuyButtonClick();
  agree(chance(80));
  for (int i = random.range(0, 3); i > 0; --i) interfere();
  if (tile && !product->isFree() && chance(20)) tile->OnBuyButtonClick();  // the next gift is his, too
  EXPECT_TRUE(rest()) << testing::PrintToString(log);
  check(product->id, deal);
}

void Shopper::buyOffer() {
  if (game.screens().Get<UIStoreScreen>()->IsOpen()) {
    game.main().Manager()->ToggleScreen(game.screens().Get<UIStoreScreen>(), game.screens().Get<UIHomeScreen>(), {},
                                        true);
    rest();  // what he has bought and not seen yet is shown at home
  }
  EXPECT_TRUE(game.isOnTop(game.screens().Get<UIHomeScreen>()));
  const std::vector<ShopGame::Kind> kinds = game.offers();
  game.core().getTransactionsLog().commit();  // of the cards that they are about
  const ShopGame::Kind& kind = kinds[static_cast<size_t>(random.range(0, static_cast<int>(kinds.size())))];
  // Counted again, because offers() has changed two cards and rest may have brought something. The
  // count from goShopping would blame both on this offer.
  before = books();
  Books deal = dealOf(*kind.offer);
  log = {kind.name};
  UISpecialOfferScreen& special = *game.screens().Get<UISpecialOfferScreen>();
  game.main().Manager()->OpenScreen(&special, UIOfferScreenData(kind.type, kind.offer), true);
  run(2);
  // An offer is sold for crystals or for money, so whichever button is active gets the tap. The
  // buttons are looked up again each time, as the first tap may have changed the screen.
  for (const char* name : {"Crystals", "Money"}) {
    engine::Object* buttons = special.object().find("Buttons");
    if (buttons && buttons->find(name)->isActive()) game.tap(*buttons->find(name));
  }
  agree(chance(80));
  run(1);
  press("Buy");
  for (int i = random.range(0, 3); i > 0; --i) interfere();
  EXPECT_TRUE(rest()) << testing::PrintToString(log);
  auto* chests = dynamic_cast<kvlib::ChestsOffer*>(kind.offer.get());
  // The contents of the chests are random and can't be in the deal beforehand. They are added once
  // the offer is purchased: a price of 200 and a chest with 50 crystals make -150.
  if (chests && chests->isPurchased()) {  // what was in them is known by now
    for (const auto& each : chests->getChestsOpenResult()) {
      deal = deal.plus({.crystals = each->crystals, .gold = each->gold, .tokens = each->tokens}, 1);
      for (const kvlib::ICardMeta& cards : each->cardsMeta) deal.cards += cards.getCount();
    }
  }
  check(kind.name, deal);
}

// Something for gold, as an upgrade is.
void Shopper::buyThing() {
  const int price = random.range(1, 6000);
  log = {"a thing for " + std::to_string(price) + " gold"};
  kvlib::GCore* core = &game.core();
  // The callback spends the gold and counts a thing when that is done. With enough gold this can
  // succeed at once, and the screen that helps out is skipped.
  const auto purchase = kvlib::QuickPurchase::create(
      core, price, kvlib::PurchaseCurrency::Gold, "thing",
      [=, this](auto&) { return core->getInventoryInternal().spendGold(price, "thing", true, [this] { ++things; }); });
  UIConvertScreen& convert = *game.screens().Get<UIConvertScreen>();
  int answers = 0;
  if (!purchase->hasSuccess()) {
    game.main().Manager()->OpenScreen(&convert,
                                      UIConvertScreenData(purchase, false, [&answers](bool) { ++answers; }, {}), true);
    run(2);
    if (chance(70)) press("Change");
    run(1);
    press("Buy");
    for (int i = random.range(0, 3); i > 0; --i) interfere();
    EXPECT_TRUE(rest()) << testing::PrintToString(log);
    // None is possible, too, for instance when the game was killed before the answer.
    EXPECT_LE(answers, 1);
  }
  // The change of a pack or of the exchange stays with him.
  Books change = books() - before;
  const int crystals = change.crystals - (paidCrystals() - paidBefore);
  // The price is added back, which leaves what the conversion alone did. If 50 crystals became 750
  // gold and the thing cost 500, gold rose by 250, and 250 + 500 gives the pack {-50, 750}.
  const int gold = change.gold + change.things * price;
  EXPECT_TRUE(change.things == 0 || change.things == 1);
  if (change.things == 1) bought.insert(crystals < 0 ? "thing for crystals" : "thing for gold");
  if (change.things == 1 && paidCrystals() != paidBefore) bought.insert("thing for money");
  const std::pair<int, int> packs[] = {{0, 0}, {-50, 750}, {-200, 4000}, {-800, 20000}};
  const bool isPack = std::find(std::begin(packs), std::end(packs), std::pair(crystals, gold)) != std::end(packs);
  const int rate = 15;
  // The exchange gives 15 gold for a crystal, and whole crystals leave a remainder below 15. For
  // 100 missing gold it takes 7: 7 * 15 - 100 = 5.
  const bool isExchange = crystals < 0 && std::abs(-crystals * rate - gold) < rate;
  EXPECT_TRUE(isPack || isExchange) << crystals << " crystals, " << gold << " gold after "
                                    << testing::PrintToString(log);
}

void Shopper::goShopping() {
  for (int i = 0; i < 25 && !testing::Test::HasFailure(); ++i) {
    const int purse[] = {0, 40, 300, 5000};
    // The purse is filled before the books are read, or the filling itself would look like a
    // purchase. It ranges from nothing to plenty, so that some wishes need a conversion or a pack
    // first.
    game.own(purse[random.range(0, 4)], purse[random.range(0, 4)], 0);
    before = books();
    agreed = 0;
    paidBefore = paidCrystals();
    // Of the five equally likely wishes, two go to wares and one each to offers, things and cards.
    const int wish = random.range(0, 5);
    if (wish <= 1) buyWare();
    if (wish == 4) buyCard();
    if (wish == 2) buyOffer();
    if (wish == 3) buyThing();
  }
}

}  // namespace

// SEEDS=100 before it sends more of them.
TEST(Shoppers, GetOneThingForEachPayment) {
  const char* seeds = std::getenv("SEEDS");
  for (int seed = 1; seed <= (seeds ? std::atoi(seeds) : 6); ++seed) {
    SCOPED_TRACE(seed);
    // The shopper is a temporary, so his game and store are gone before the next seed starts.
    Shopper(seed).goShopping();
  }
  // Since check accepts that nothing happened, a store where no purchase succeeds would pass. At
  // least 16 different purchases must have had an effect.
  EXPECT_GT(Shopper::bought.size(), 15u) << testing::PrintToString(Shopper::bought);
}
