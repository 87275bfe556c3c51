/*
 * Defines the records that carry what a screen needs when it opens, with the enums they use. The
 * opener builds one, it travels in a std::any, and the screen casts it back by its exact type, so
 * each record must stay copyable. Where a record has alternatives, the constructor chosen fills
 * one and leaves the others at their defaults, which is how the receiver tells them apart. Raw
 * pointers here own nothing and must outlive their use by the screen; shared pointers keep their
 * object alive.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "GCore/core/ICardMeta.h"
#include "ui/framework/Types.h"

// What the screens are opened with: OpenScreen(screen, UIStoreScreenData(UIStoreScreenData::SECTION_GOLD), true). The
// screen gets a copy and reads it in OnEnter: DataAs<UIStoreScreenData>(data).

namespace kvlib {
// Declaring these is enough, as the records only hold shared pointers to them.
class LevelCompletedMapReward;
class TroopersOffer;
}  // namespace kvlib

namespace KTV {

// The numbers don't match those of ARCADE_DL_TYPE: Arena is 1 here and 2 there, and challenges are
// 2 here and 1 there. A plain cast between the two would swap them, though daily (3) and weekly
// (4) agree.
enum class ArcadeMapDetailsType { None = 0, Arena = 1, Challenges = 2, DailyChallenge = 3, WeeklyChallenge = 4 };

// Where the arcade map or the boosters screen was entered from.
enum class ARCADE_DL_TYPE {
  ADL_NONE = 0,
  ADL_CHALLANGE = 1,
  ADL_ARENA = 2,
  ADL_DAILY = 3,
  ADL_WEEKLY = 4,
  ADL_HOME = 5,
};

enum class UIInventoryScreenTab { Weapons = 0, Gear = 1 };

// How an offer looks on the home screen.
enum class UIOfferType {
  NONE = 0,
  OFFER_CRYSTALS = 1,
  OFFER_TOKENS = 2,
  OFFER_GOLD = 3,
  OFFER_EPIC_CHESTS = 4,
  OFFER_LEGENDARY_CHESTS = 5,
  OFFER_CARD_UP_COMMON = 6,
  OFFER_CARD_UP_RARE = 7,
  OFFER_CARD_UP_EPIC = 8,
  OFFER_CARD_UP_LEGENDARY = 9,
  OFFER_GUN_TROOPER_1 = 10,
  OFFER_GUN_TROOPER_2 = 11,
  OFFER_GUN_TROOPER_3 = 12,
};

// What a confirmation asks about.
enum class ConfirmType {
  CT_CRYSTALS = 0,        // to spend them
  CT_GOLD_STORE = 1,      // a purchase in the store
  CT_CRYSTALS_STORE = 2,  // the same
  CT_APP_QUIT = 3,
  CT_ASK_EQUIP = 4,
};

class UIArcadeMapDetailsScreenData {
 public:
  UIArcadeMapDetailsScreenData(ArcadeMapDetailsType type, bool isDeepLink) : IsDeepLink(isDeepLink), type(type) {}
  // At most one of these four tests holds, and with None all of them are false.
  bool IsArena() const { return type == ArcadeMapDetailsType::Arena; }
  bool IsChallenges() const { return type == ArcadeMapDetailsType::Challenges; }
  bool IsDailyChallenge() const { return type == ArcadeMapDetailsType::DailyChallenge; }
  bool IsWeeklyChallenge() const { return type == ArcadeMapDetailsType::WeeklyChallenge; }

  bool IsDeepLink;
  ArcadeMapDetailsType type;
};

struct UIArcadeMapScreenData {
  // Leaves deeplink_type at ADL_NONE. The three flags are all bool, so the compiler won't notice a
  // wrong order: arena, challenge, event.
  UIArcadeMapScreenData(bool isFirstTimeArena, bool isFirstTimeChallenge, bool isFirstTimeEvent)
      : isFirstTimeArena(isFirstTimeArena),
        isFirstTimeChallenge(isFirstTimeChallenge),
        isFirstTimeEvent(isFirstTimeEvent) {}
  // The other way in: only the origin is set and the three first-time flags stay false.
  explicit UIArcadeMapScreenData(ARCADE_DL_TYPE deeplinkType) : deeplink_type(deeplinkType) {}

  ARCADE_DL_TYPE deeplink_type = ARCADE_DL_TYPE::ADL_NONE;
  bool isFirstTimeArena = false, isFirstTimeChallenge = false, isFirstTimeEvent = false;
};

// With the broker, the card flies in; without, it just stands there.
struct UICardDetailsScreenData {
  // The pointer type picks the constructor, and the other pointer stays null. A bare nullptr fits
  // both and doesn't compile.
  explicit UICardDetailsScreenData(OpenCardScreenBroker* cardBroker) : cardBroker(cardBroker) {}
  explicit UICardDetailsScreenData(kvlib::ICard* card) : card(card) {}

  OpenCardScreenBroker* cardBroker = nullptr;
  kvlib::ICard* card = nullptr;
};

struct UIClaimCardScreenData {
  UIClaimCardScreenData(kvlib::ICard* card, int cardCount) : card(card), cardCount(cardCount) {}

  kvlib::ICard* card;
  int cardCount;
};

struct UIConfirmScreenData {
  using UserAction = std::function<void(bool confirmed)>;  // once the popup has gone
  // The fourth argument decides between the two constructors. A number is the price: (CT_CRYSTALS,
  // callback, false, 50, "x") gives ConfirmCrystals 50 and ItemName "x". A string is the item:
  // (CT_ASK_EQUIP, callback, false, "x") leaves ConfirmCrystals at 0.
  UIConfirmScreenData(ConfirmType confirmType, UserAction onUserActionCB, bool persistant, int crystals,
                      std::string forWhat = {})
      : ConfirmCrystals(crystals),
        OnUserActionCB(std::move(onUserActionCB)),
        confirmType(confirmType),
        persistant(persistant),
        ItemName(std::move(forWhat)) {}
  UIConfirmScreenData(ConfirmType confirmType, UserAction onUserActionCB, bool persistant, std::string itemName)
      : OnUserActionCB(std::move(onUserActionCB)),
        confirmType(confirmType),
        persistant(persistant),
        ItemName(std::move(itemName)) {}

  int ConfirmCrystals = 0;  // the price
  UserAction OnUserActionCB;
  ConfirmType confirmType;
  bool persistant;       // once confirmed, the dimmer stays for the screen that follows
  std::string ItemName;  // what he pays for or takes
};

struct UIConvertScreenData {
  UIConvertScreenData(std::shared_ptr<kvlib::QuickPurchase> quickPurchase, bool persistant,
                      std::function<void(bool)> onPurchaseChange, Action onPreStoreOpen)
      : quickPurchase(std::move(quickPurchase)),
        onPurchaseChange(std::move(onPurchaseChange)),
        onPreStoreOpen(std::move(onPreStoreOpen)),
        persistant(persistant) {}

  // Copies of the record share this one purchase, so a change made through one copy is seen
  // through the others.
  std::shared_ptr<kvlib::QuickPurchase> quickPurchase;
  std::function<void(bool succeeded)> onPurchaseChange;
  Action onPreStoreOpen;
  bool persistant;
};

struct UIGameOverLostScreenData {
  explicit UIGameOverLostScreenData(std::shared_ptr<kvlib::EndLevelResult> result)
      : EndLevelResult(std::move(result)) {}
  // The member bears the name of its type and hides it inside the struct, so the type has to be
  // written with its namespace.
  std::shared_ptr<kvlib::EndLevelResult> EndLevelResult;
};

struct UIGameOverWonScreenData {
  explicit UIGameOverWonScreenData(std::shared_ptr<kvlib::EndLevelResult> result) : EndLevelResult(std::move(result)) {}
  std::shared_ptr<kvlib::EndLevelResult> EndLevelResult;
};

struct UIHomeBaseScreenData {
  explicit UIHomeBaseScreenData(bool afterPurchase) : afterPurchase(afterPurchase) {}
  bool afterPurchase;
};

struct UIInventoryScreenData {
  explicit UIInventoryScreenData(UIInventoryScreenTab tab) : UIInventoryScreenTab(tab) {}
  // The tab stays at Weapons here, whatever kind of card is passed.
  explicit UIInventoryScreenData(kvlib::ICard* cardDetailsToOpen) : CardDetailsToOpen(cardDetailsToOpen) {}

  KTV::UIInventoryScreenTab UIInventoryScreenTab = KTV::UIInventoryScreenTab::Weapons;
  kvlib::ICard* CardDetailsToOpen = nullptr;
};

struct UILevelInfoPopupScreenData {
  UILevelInfoPopupScreenData(KTV::World* world, KTV::Level* level) : World(world), Level(level) {}
  KTV::World* World;
  KTV::Level* Level;
};

// What the reward is shown by: one of the three, or none.
struct UIMapRewardScreenData {
  using Reward = std::shared_ptr<kvlib::LevelCompletedMapReward>;
  explicit UIMapRewardScreenData(Reward mapReward) : MapReward(std::move(mapReward)) {}
  // The second argument's type decides which of the three pointers is set. A bare nullptr would
  // fit all three overloads and not compile; the constructor with one argument is the way to give
  // none.
  UIMapRewardScreenData(Reward mapReward, KTV::BoosterDataTile* tile)
      : MapReward(std::move(mapReward)), BoosterDataTile(tile) {}
  UIMapRewardScreenData(Reward mapReward, UIChestObject* chest) : MapReward(std::move(mapReward)), ChestObject(chest) {}
  UIMapRewardScreenData(Reward mapReward, KTV::MapCurrencyRewardAnim* currency)
      : MapReward(std::move(mapReward)), MapCurrencyRewardAnim(currency) {}

  Reward MapReward;
  KTV::BoosterDataTile* BoosterDataTile = nullptr;
  UIChestObject* ChestObject = nullptr;
  KTV::MapCurrencyRewardAnim* MapCurrencyRewardAnim = nullptr;
};

struct HomeBaseOfferData {
  // Members are initialised in the order of their declaration, so isTrooperType tests the
  // parameter before troopersOffer moves it away. Were troopersOffer declared first, the test
  // would see an emptied pointer and always give false.
  HomeBaseOfferData(int price, int discount, std::shared_ptr<kvlib::TroopersOffer> troopersOffer)
      : isTrooperType(troopersOffer != nullptr),
        price(price),
        discount(discount),
        troopersOffer(std::move(troopersOffer)) {}

  bool isTrooperType;
  int price, discount;
  std::shared_ptr<kvlib::TroopersOffer> troopersOffer;
};

// A home offer or a product of the store.
struct UIOfferScreenData {
  UIOfferScreenData(UIOfferType offerType, std::shared_ptr<kvlib::BaseOffer> baseOffer)
      : offerType(offerType), baseOffer(std::move(baseOffer)) {}
  // Leaves offerType at NONE and baseOffer empty, so a set metaProduct marks a store product.
  explicit UIOfferScreenData(std::shared_ptr<kvlib::MetaProduct> metaProduct) : metaProduct(std::move(metaProduct)) {}

  // Neither constructor fills endLevelResult or homeBaseOfferData; they stay empty unless assigned
  // afterwards.
  std::shared_ptr<kvlib::EndLevelResult> endLevelResult;
  std::shared_ptr<kvlib::MetaProduct> metaProduct;
  std::shared_ptr<HomeBaseOfferData> homeBaseOfferData;
  UIOfferType offerType = UIOfferType::NONE;
  std::shared_ptr<kvlib::BaseOffer> baseOffer;
};

struct UIPlayerStatusScreenData {
  explicit UIPlayerStatusScreenData(std::shared_ptr<kvlib::EndLevelResult> result)
      : EndLevelResult(std::move(result)) {}
  std::shared_ptr<kvlib::EndLevelResult> EndLevelResult;
};

// One of the five.
struct UIPurchaseSuccessScreenData {
  explicit UIPurchaseSuccessScreenData(std::shared_ptr<kvlib::ProductPurchaseResult> purchaseResult)
      : purchaseResult(std::move(purchaseResult)) {}
  // For example, 500 sets goldAmount to 500 and leaves the pointers null and the lists empty. An
  // amount of 0 or an empty list can't be told from one that was not given.
  explicit UIPurchaseSuccessScreenData(int goldAmount) : goldAmount(goldAmount) {}
  explicit UIPurchaseSuccessScreenData(kvlib::ICard* card) : card(card) {}
  explicit UIPurchaseSuccessScreenData(std::vector<kvlib::ICardMeta> cards) : cards(std::move(cards)) {}
  explicit UIPurchaseSuccessScreenData(std::vector<std::string> trooperIds) : trooperIds(std::move(trooperIds)) {}

  std::shared_ptr<kvlib::ProductPurchaseResult> purchaseResult;
  int goldAmount = 0;
  kvlib::ICard* card = nullptr;
  std::vector<kvlib::ICardMeta> cards;
  std::vector<std::string> trooperIds;
};

struct UIStoreScreenData {
  // Not an enum class, so the values are reached directly through the struct, as in
  // UIStoreScreenData::SECTION_GOLD. A plain int still doesn't convert to a section by itself.
  enum StoreScreenSection {
    SECTION_SPECIAL = 0,
    SECTION_CARDS = 1,
    SECTION_CRYSTALS = 2,
    SECTION_TOKENS = 3,
    SECTION_GOLD = 4,
    SECTION_CHESTS = 5,
  };
  explicit UIStoreScreenData(StoreScreenSection scrollToSection) : ScrollToSection(scrollToSection) {}
  StoreScreenSection ScrollToSection;
};

}  // namespace KTV
