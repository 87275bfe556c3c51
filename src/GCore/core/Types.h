#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/Json.h"

// What the whole game core shares: short names, its enumerations and its classes' names.
//
// Who owns what: GCore owns its managers, the inventory its cards, the worlds their binders: all live as long as the
// core, so plain pointers to them are borrowed and stay good. Short-lived things that callbacks hold on to (chests,
// purchases, offers, results) are shared_ptrs.

namespace NativeComm {
class BaseCore;
class NComm;
}  // namespace NativeComm
namespace NativeComm::storage2 {
class Storage2;
class CloudStorage2;
class CloudLogStorage2;
}  // namespace NativeComm::storage2

namespace kvlib {

using base::Json;
using Text = std::optional<std::string>;  // a text or none; an empty text is a text
template <class... Args>
using Action = std::function<void(Args...)>;
template <class R, class... Args>
using Func = std::function<R(Args...)>;
using Seconds = double;  // a span of time

enum class Rarity { Common = 0, Rare = 1, Epic = 2, Legendary = 3, Heroic = 4 };
enum class ObjectType { Weapon = 0, Gear = 1, Booster = 2, Vehicle = 3 };
enum class LevelType {
  Normal = 0,
  Boss = 1,
  Challenge = 2,
  Arena = 3,
  TryWeapon = 4,
  Endless = 5,
  Defense = 6,
  TryTrooper = 7,
};
enum class MissionType { Daily = 0, Weekly = 1 };
enum class PurchaseCurrency { Gold = 0, Crystals = 1, Ad = 2, Tokens = 3, Money = 4 };
enum class TimelineType { XP = 1, Medals = 2 };
enum class PurchaseSource { None = 0, MapScreen = 1, GameOverScreen = 2, StoreOffer = 3, GameOverScreenOffer = 4 };
enum class CampaignDifficulty { Normal = 0, Hard = 1, Insane = 2 };

enum class ChestSlot {
  Temp = 1,
  Slot1,
  Slot2,
  Slot3,
  Slot4,
  Star = 6,
  Store1,
  Store2,
  Store3,
  Store4,
  Daily2 = 12,
  OfferStart = 13,
  OfferRarity,
  OfferRarity2,
  OfferRarity3,
  MapSlot1 = 17,
  MapSlot2,
  XPSlot1 = 19,
  XPSlot2,
  XPSlot3,
  XPSlot4,
  XPSlot5,
  XPSlot6,
  XPSlot7,
  XPSlot8,
  XPSlot9,
  XPSlot10,
  XPSlot11,
  XPSlot12,
  EventSlot1 = 31,
  EventSlot2,
  EventSlot3,
  EventSlot4,
  EventSlot5,
  EventSlot6,
  EventSlot7,
  EventSlot8,
  EventSlot9,
  EventSlot10,
  EventSlot11,
  EventSlot12,
  OfferSlot1 = 43,
  OfferSlot2,
  OfferSlot3,
  Medal = 46,
};

enum class ProgressEventType {
  XP = 1,
  Gold = 2,
  Rank = 3,
  Equip = 4,
  UpgradeCard = 5,
  EndLevel = 6,
  Stars = 7,
  CreateChest = 8,
  OpenChest = 9,
  AddCardCount = 10,
  WatchAd = 11,
  Crystals = 12,
  OpenStarChest = 13,
  OpenRankUpChest = 14,
  PurchaseCrystals = 15,
  PurchaseGold = 16,
  DailyClaim = 17,
  PurchasePack = 18,
  Booster = 19,
  OpenMapReward = 20,
  FirstSessLen = 21,
  TutorialComplete = 22,
  PurchaseCard = 23,
  PurchaseSlot = 24,
  DoubleCardsInChest = 25,
  UpgradeLevelNewCard = 26,
  PurchaseCardOffer = 28,
  UpgradeHomeBase = 29,
  SetTrooper = 30,
  FBLogin = 31,
  FBInvite = 32,
  FBFriendsCount = 33,
  Tokens = 34,
  Medals = 35,
  TimelineGoodie = 36,
  OfferShow = 37,
  PurchaseTokens = 38,
  OfferPurchase = 39,
  SectionOpen = 40,
};

// The names as they stand in events, item names and messages.
const char* nameOf(Rarity rarity);
const char* nameOf(ChestSlot slot);
const char* nameOf(PurchaseCurrency currency);
const char* nameOf(TimelineType type);

class BaseOffer;
class Chest;
class ChestDistribution;
class ChestOpenResult;
class CustomComponent;
class Daily;
class DifficultyRatioDB;
class EndCycleRewards;
class EndLevelResult;
class FBManager;
class FBScore;
class GCore;
class GroupTestManager;
class GroupTestWrapper;
class HomeBase;
class ICard;
class ICardBooster;
class ICardDataInterface;
class ICardMeta;
class Inventory;
class InventoryInternal;
class LevelBinder;
class LevelBinderInterface;
class LevelInterface;
class MetaProduct;
class MetaProductOffer;
class MissionState;
class OfferManager;
class ProductPurchaseResult;
class PuppetMaster;
class QuickPurchase;
class RejimManager;
class ResourceLoader;
class SimulationHandler;
class SlotsMaster;
class SlotsMasterInternal;
class Stats;
class StoreManager;
class Tallyforge;
class Timeline;
class TimelineGoodie;
class Troopers;
class WorldBinder;
class WorldBinderInterface;
class WorldData;
class WorldInterface;

// An object kept under a key of a document; created empty and stored there the first time it is asked for.
Json objectUnder(Json& document, std::string_view key);
// The same for the cloud save's top level.
Json objectUnder(NativeComm::storage2::Storage2& storage, std::string_view key);

}  // namespace kvlib
