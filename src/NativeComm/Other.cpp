/*
 * Stands in for a native side by answering requests with made-up data. send picks a handler by
 * component, and the handler replies through onNativeMessage, either at once or after a delay
 * through later. Immediate replies arrive before send returns, so a requester must have noted its
 * request beforehand. Several handlers keep a counter and fail while it is 0, which lets the game
 * meet both the error and the success path. Commands that no handler knows get no reply.
 */
#include "NativeComm/Other.h"

#include <algorithm>
#include <utility>

#include "NativeComm/components/Ads.h"
#include "NativeComm/components/Auth.h"
#include "NativeComm/components/GameLib.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/components/Network.h"
#include "NativeComm/components/Store.h"
#include "NativeComm/util/CoreNativeBehaviour.h"

namespace NativeComm {

using components::Ads;
using components::Auth;
using components::GameLib;
using components::Misc;
using components::Network;
using components::Store;
using components::StoreTransaction;

namespace {

constexpr int OK = components::BaseComp::OK;
constexpr int ERROR = components::BaseComp::ERROR;

// A head and shoulders, 20 by 20 points.
constexpr const char* TEST_AVATAR =
    "iVBORw0KGgoAAAANSUhEUgAAABQAAAAUAQMAAAC3R49OAAAABlBMVEUuOkbowHoR9LQ7AAAAIklEQVR42mNgQAOMPyCY+Q8Cw8SQ1bD/g2D+/xAs/"
    "78BhAHAGw89GxyAdAAAAABJRU5ErkJggg==";

// Both the single score and the score list are built here, so their entries have the same keys.
Json compileScore(int64_t score, int rank, double per, const std::string& name, const std::string& id) {
  return Json::object({{"s", score}, {"r", rank}, {"p", per}, {"u", name}, {"i", id}});
}

// Serves as the answer to GET_SCORE and as the second row of the list, so the two agree.
Json secondScore() { return compileScore(1337, 2, 12, "Second Best", "id_second"); }

// Gives 32 entries with ranks 1 to 32 and no gap, sorted from the highest score down. The loop
// starts at rank 3 with 1337, a tie with the second row, and ends at rank 32 with 1308.
std::vector<Json> allScores() {
  std::vector<Json> scores{compileScore(2495, 1, 3, "The Champion", "id_first"), secondScore()};
  for (int i = 0; i < 30; ++i) {
    const std::string number = std::to_string(i);
    scores.push_back(compileScore(1337 - i, i + 3, 12, "test_" + number, "id_test_" + number));
  }
  return scores;
}

// xp is text, not a number, because the secret achievement passes "--".
Json achievement(const char* id, int progress, const char* name, const char* description, const char* xp) {
  return Json::object({{"i", id}, {"p", progress}, {"n", name}, {"d", description}, {"x", xp}});
}

// Prices of many countries, to see whether every one can be drawn.
std::string testPrice(const std::string& productId) {
  static const std::pair<const char*, const char*> prices[] = {
      {"d_set", "1,09 €"},      {"d_double_set", "US$ 2.99"},  {"d_pack", "٤٫٩٩ د.إ"},
      {"d_big_pack", "¥1,200"}, {"d_huge_pack", "1 990,00 ₽"}, {"d_vault", "₹ 4,999.00"},
  };
  // The first fragment found anywhere in the id wins. "shop.d_big_pack" gets "¥1,200": it does not
  // contain "d_pack", since "g" and not "d" stands before "_pack".
  for (const auto& [fragment, price] : prices) {
    if (productId.find(fragment) != std::string::npos) return price;
  }
  return "$13";
}

}  // namespace

void Other::send(int component, int command, int reqId, int arg1, int arg2, const Json& data) {
  switch (component) {
    case COMP_GAME_LIB:
      return answerGameLib(command, reqId, arg1, arg2, data);
    case COMP_STORE:
      return answerStore(command, reqId, data);
    case COMP_MISC:
      return answerMisc(command, reqId, data);
    case COMP_ADS:
      return answerAds(command, reqId);
    case COMP_NETWORK:
      if (command != Network::START_DISCOVERY) return;
      // The start is confirmed first, then one found service follows under the same request
      // number.
      onNativeMessage(component, Network::R_START_DISCOVERY, reqId, OK, 0, nullptr);
      onNativeMessage(component, Network::R_ON_DISCOVERY_SERVICE_DATA, reqId, 1, 1337,
                      Json::object({{"n", "TEST GAME||=|1"}, {"a", "192.168.0.17"}}));
      return;
    case COMP_AUTH:
      if (command != Auth::AUTH_GET_SERVICES) return;
      // The reply carries the same command number as the request, and its list of services is
      // empty.
      onNativeMessage(component, Auth::AUTH_GET_SERVICES, reqId, 0, 0, Json::object({{"l", Json::list()}}));
      return;
    // Social and custom messages end here too, without a reply.
    default:
      return;
  }
}

void Other::later(float seconds, int component, int command, int reqId, int arg1, int arg2, const Json& data) {
  // The values are copied, because the caller's data may be gone when the time is up. Only the
  // pointer to this object is kept, so the object must still exist then.
  CoreNativeBehaviour::waitForSeconds(seconds,
                                      [=, this] { onNativeMessage(component, command, reqId, arg1, arg2, data); });
}

void Other::answerGameLib(int command, int reqId, int arg1, int arg2, const Json& data) {
  // The request number is a parameter because login and storage data are answered under 0, the
  // others under the number of their request.
  const auto answer = [this](int reply, int id, int first, int second = 0, const Json& with = nullptr) {
    onNativeMessage(COMP_GAME_LIB, reply, id, first, second, with);
  };
  switch (command) {
    case GameLib::INIT_LOGIN:
      return answer(GameLib::R_LOGIN, 0, GameLib::LOGIN_NO);
    case GameLib::AUTH_USER:
      // The old value is compared, so only the call that finds 0 fails. That failure carries just
      // "z"; later logins add the id, name and picture.
      if (testLogin_++ == 0) return answer(GameLib::R_LOGIN, 0, ERROR, 0, Json::object({{"z", "1"}}));
      return answer(GameLib::R_LOGIN, 0, OK, 0,
                    Json::object({{"z", "1"}, {"i", "i12"}, {"n", "USER NAMEN"}, {"p", TEST_AVATAR}}));
    case GameLib::GET_SCORE:
      // With arg1 at 1 the answer is a success without data, the case of a player who has no score
      // yet.
      return answer(GameLib::R_GET_SCORE, reqId, OK, 0, arg1 == 1 ? Json() : secondScore());
    case GameLib::LOAD_ACHIEVEMENTS:
      return answerAchievements(reqId, arg1 == 1, arg2);
    case GameLib::IS_AVAILABLE:
      return answer(GameLib::R_IS_AVAILABLE, reqId, OK);
    case GameLib::GET_SCORES:
      // has is asked first, so a request without "f" counts as unfiltered, and so does one with an
      // empty "f".
      return answerScores(reqId, arg1, arg2, data.has("f") && !data.get("f").asString().empty());
    case GameLib::GET_STORAGE_DATA:
      // Sends the request's own data back as the stored data. SET_STORAGE_DATA below confirms but
      // keeps nothing, so a saved value cannot be read back later.
      return answer(GameLib::R_GET_STORAGE_DATA, 0, OK, 0, data);
    case GameLib::SET_STORAGE_DATA:
      return answer(GameLib::R_SET_STORAGE_DATA, reqId, OK);
    case GameLib::IS_STORAGE_AVAILABLE:
      return answer(GameLib::R_IS_STORAGE_AVAILABLE, reqId, ERROR);
    default:
      return;
  }
}

void Other::answerAchievements(int reqId, bool withImages, int imageIndex) {
  // The counter moves only for requests with images; those without never fail and do not use up
  // the failure.
  if (withImages && testGetAchievements_++ == 0) {
    onNativeMessage(COMP_GAME_LIB, GameLib::R_LOAD_ACHIEVEMENTS, reqId, ERROR, 0, nullptr);
    return;
  }
  Json secret = achievement("id3", 0, "Secret", "Secret description", "--");
  // Only this entry has the key "s"; the other two go out without it.
  secret.set("s", 1);
  const Json list = Json::list({achievement("id1", 0, "First steps", "Finish the first level", "50"),
                                achievement("id2", 100, "Ach Name 2", "Achievement description 2", "100"), secret});
  onNativeMessage(COMP_GAME_LIB, GameLib::R_LOAD_ACHIEVEMENTS, reqId, OK, 0, Json::object({{"l", list}}));
  // The picture follows the list because it refers to "id2" from it. imageIndex goes back in arg1,
  // and the request number is 0.
  if (withImages) {
    onNativeMessage(COMP_GAME_LIB, GameLib::R_GET_ACHIEVEMENTS_IMAGES, 0, imageIndex, 0,
                    Json::object({{"i", "id2"}, {"d", TEST_AVATAR}}));
  }
}

void Other::answerScores(int reqId, int skip, int limit, bool friendsOnly) {
  // Fails once, and only for a later page of the filtered list, so the first page has already
  // arrived. Apart from this the filter changes nothing: the same scores are returned.
  if (skip > 0 && friendsOnly && testGetScores_ == 0) {
    testGetScores_ = 1;
    onNativeMessage(COMP_GAME_LIB, GameLib::R_GET_SCORES, reqId, ERROR, 0, nullptr);
    return;
  }
  const std::vector<Json> scores = allScores();
  const int total = static_cast<int>(scores.size());
  // A skip beyond the end gives an empty page instead of an index out of range: 40 becomes 32.
  const int from = std::clamp(skip, 0, total);
  // A limit of 0 or less means all the rest. Skip 30 with limit 10 gives 30 + min(10, 2) = 32.
  // Comparing with total - from, not adding the limit first, keeps a huge limit from overflowing.
  const int to = limit > 0 ? from + std::min(limit, total - from) : total;
  Json page = Json::list();
  for (int i = from; i < to; ++i) page.push(scores[i]);
  // arg2 tells whether more follows: skip 0 with limit 10 stops at 10 of 32 and sends 1, the last
  // page sends 0.
  onNativeMessage(COMP_GAME_LIB, GameLib::R_GET_SCORES, reqId, OK, to < total, Json::object({{"l", page}}));
}

void Other::answerStore(int command, int reqId, const Json& data) {
  // For immediate replies only; delayed ones go through later, which copies its values.
  const auto answer = [&](int reply, int status) { onNativeMessage(COMP_STORE, reply, reqId, status, 0, nullptr); };
  switch (command) {
    case Store::STORE_GET_PRODUCT: {
      const bool first = testGetProduct_++ == 0;
      // The failed answer has the id and "y" too, but no price or texts.
      Json product = Json::object({{"i", data.get("p")}, {"y", 2}});
      if (!first) {
        product.set("p", testPrice(""));
        product.set("t", "Unlock level");
        product.set("d", "Test product description");
      }
      return later(2, COMP_STORE, Store::R_STORE_GET_PRODUCT, reqId, first ? ERROR : OK, 0, product);
    }
    case Store::STORE_PAY: {
      // A failed purchase shows only in the "s" of the transaction; the message itself reports OK
      // both times. It goes out under request 0, so the game must match it by the product id.
      const int state = testBuyProduct_++ == 0 ? StoreTransaction::STATE_ERROR : StoreTransaction::STATE_OK;
      const Json purchase = Json::object({{"s", state}, {"i", data.get("p")}, {"c", "test-container"}});
      return later(2, COMP_STORE, Store::R_TR_STATE, 0, OK, 0, Json::object({{"a", Json::list({purchase})}}));
    }
    case Store::STORE_RESTORE: {
      // Restores the same single product whatever was asked for.
      const Json purchase =
          Json::object({{"i", "test.restored.product"}, {"c", ""}, {"s", StoreTransaction::STATE_RESTORED}});
      return later(3, COMP_STORE, Store::R_TR_STATE, 0, 0, 0, Json::object({{"a", Json::list({purchase})}}));
    }
    case Store::STORE_AVAILABLE:
      return answer(Store::R_STORE_AVAILABLE, testStoreAvailable_++ == 0 ? ERROR : OK);
    case Store::STORE_API_AVAILABLE:
      return answer(Store::R_STORE_API_AVAILABLE, OK);
    case Store::STORE_GET_PRODUCTS: {
      if (testGetProducts_++ == 0) {
        return later(2, COMP_STORE, Store::R_STORE_GET_PRODUCTS, reqId, ERROR, 0, Json::object());
      }
      Json list = Json::list();
      // One product for each requested entry, in the same order. The request's "t" comes back as
      // "y", because "t" in the reply is the title.
      for (const Json::Entry& entry : data.get("l").entries()) {
        const Json id = entry.value.get("i");
        list.push(Json::object({{"i", id},
                                {"y", entry.value.get("t")},
                                {"t", "100 Apples"},
                                {"d", "desc"},
                                {"p", testPrice(id.asString())}}));
      }
      return later(3, COMP_STORE, Store::R_STORE_GET_PRODUCTS, reqId, OK, 0, Json::object({{"l", list}}));
    }
    case Store::STORE_VERIFY_RECP:
      return answer(Store::R_STORE_VERIFY_RECP, OK);
    default:
      return;
  }
}

void Other::answerMisc(int command, int reqId, const Json& request) {
  const auto answer = [&](int reply, int arg1, int arg2 = 0, const Json& data = nullptr) {
    onNativeMessage(COMP_MISC, reply, reqId, arg1, arg2, data);
  };
  switch (command) {
    case Misc::MISC_GET_PLATFORM_VARIANT:
      return answer(Misc::R_MISC_GET_PLATFORM_VARIANT, 0);
    case Misc::MISC_PLATFORM_HARDWARE:
      return answer(Misc::R_MISC_PLATFORM_HARDWARE, 2, 2);
    case Misc::MISC_GET_PACKAGE_VERSION:
      return answer(Misc::R_MISC_GET_PACKAGE_VERSION, 0, 0, Json::object({{"v", "$BONR"}}));
    case Misc::MISC_RATE_AVAILABLE:
      return answer(Misc::R_MISC_RATE_AVAILABLE, OK, 1);
    case Misc::MISC_CONNECTED_DISPLAY_INFO:
      return answer(Misc::R_MISC_CONNECTED_DISPLAY_INFO, ERROR);
    case Misc::MISC_GET_REFERER:
      return answer(Misc::R_MISC_GET_REFERER, ERROR);
    case Misc::MISC_GET_SECURE:
      return answer(Misc::R_MISC_GET_SECURE, ERROR);
    case Misc::MISC_OPEN_URL:
      // Without a showPage the address is dropped. The game gets no reply in either case.
      if (showPage) showPage(request.get("u").asString());
      return;
    default:
      return;
  }
}

void Other::answerAds(int command, int reqId) {
  const auto answer = [&](int reply, int arg1, int arg2 = 0) {
    onNativeMessage(COMP_ADS, reply, reqId, arg1, arg2, nullptr);
  };
  switch (command) {
    case Ads::LOAD_REWARD:
      return answer(Ads::R_REWARD_AD_STATUS, OK);
    case Ads::SHOW_REWARD:
      // Two messages with the same command and request number: OK at once, then ERROR with arg2 at
      // 1 two seconds later. The game must therefore still know the request after the first one.
      answer(Ads::R_REWARD_AD_SHOW_STATUS, OK);
      return later(2, COMP_ADS, Ads::R_REWARD_AD_SHOW_STATUS, reqId, ERROR, 1, nullptr);
    case Ads::REWARD_ADS_AVAILABLE:
      return answer(Ads::R_REWARD_ADS_AVAILABLE, OK);
    case Ads::REQ_CONSENT:
      return answer(Ads::R_REQ_CONSENT, OK, Ads::CONSENT_PERSONALIZED);
    case Ads::CHANGE_CONSENT:
      // Changing the consent fails every time, after a delay, while REQ_CONSENT above succeeds at
      // once.
      return later(2, COMP_ADS, Ads::R_CHANGE_CONSENT, reqId, ERROR, 0, nullptr);
    default:
      return;
  }
}

}  // namespace NativeComm
