#include "tests/ui/store/MoodyStore.h"

#include "NativeComm/components/Ads.h"
#include "NativeComm/components/Store.h"

using base::Json;
using kvlib::Phone;
using NativeComm::NComm;
using NativeComm::components::Ads;
using NativeComm::components::Store;
using NativeComm::components::StoreTransaction;

constexpr int OK = 1, ERROR = 2;

MoodyStore::MoodyStore(int seed) : random_(seed) {
  const auto on = [this](int command, std::function<void(const Phone::Message&)> answer) {
    phone_.answers[{NComm::COMP_STORE, command}] = std::move(answer);
  };
  on(Store::STORE_AVAILABLE, [](const Phone::Message& question) {
    Phone::reply(NComm::COMP_STORE, Store::R_STORE_AVAILABLE, question.reqId, OK);
  });
  on(Store::STORE_GET_PRODUCTS, [this](const Phone::Message& question) {
    if (chance(20))
      return later([id = question.reqId] {
        Phone::reply(NComm::COMP_STORE, Store::R_STORE_GET_PRODUCTS, id, ERROR, 0, Json::object());
      });
    Json list = Json::list();
    for (const Json::Entry& each : question.data.get("l").entries()) {
      list.push(
          Json::object({{"i", each.value.get("i")}, {"y", each.value.get("t")}, {"p", "4,99"}, {"t", ""}, {"d", ""}}));
    }
    later([id = question.reqId, list] {
      Phone::reply(NComm::COMP_STORE, Store::R_STORE_GET_PRODUCTS, id, OK, 0, Json::object({{"l", list}}));
    });
  });
  on(Store::STORE_PAY, [this](const Phone::Message& question) { pay(question.data.get("p").asString()); });
  on(Store::STORE_INIT, [this](const Phone::Message&) {
    for (const auto& [number, id] : unfinished_) later([=, this] { deliver(number, id); });
  });
  on(Store::STORE_FINISH_TR,
     [this](const Phone::Message& question) { unfinished_.erase(question.data.get("i").asString()); });
  phone_.answers[{NComm::COMP_ADS, Ads::SHOW_REWARD}] = [this](const Phone::Message&) {
    Phone::reply(NComm::COMP_ADS, Ads::R_REWARD_AD_SHOW_STATUS, 0, OK);
    later([isWhole = !chance(40)] {
      Phone::reply(NComm::COMP_ADS, Ads::R_REWARD_AD_SHOW_STATUS, 0, ERROR, isWhole ? 1 : 0);
    });
  };
}

void MoodyStore::later(std::function<void()> answer) { late_.push_back({chance(30) ? 8.0f : 0.5f, std::move(answer)}); }

void MoodyStore::pass(float seconds) {
  for (auto each = late_.begin(); each != late_.end();) {
    each->seconds -= seconds;
    if (each->seconds > 0) {
      ++each;
      continue;
    }
    const auto answer = std::move(each->answer);
    each = late_.erase(each);
    answer();
  }
}

void MoodyStore::restart() { late_.clear(); }

void MoodyStore::pay(const std::string& id) {
  if (chance(30)) {
    const Json refusal = Json::object({{"s", StoreTransaction::STATE_ERROR}, {"i", chance(50) ? "" : id}});
    return later([refusal] {
      Phone::reply(NComm::COMP_STORE, Store::R_TR_STATE, 0, OK, 0, Json::object({{"a", Json::list({refusal})}}));
    });
  }
  const std::string number = "order-" + std::to_string(++payments_);
  ++paid[id];
  unfinished_[number] = id;
  later([=, this] { deliver(number, id); });
  if (chance(30)) later([=, this] { deliver(number, id); });
}

void MoodyStore::deliver(const std::string& number, const std::string& id) {
  const Json purchase = Json::object({{"s", StoreTransaction::STATE_OK}, {"i", id}, {"c", number}, {"r", "receipt"}});
  Phone::reply(NComm::COMP_STORE, Store::R_TR_STATE, 0, OK, 0, Json::object({{"a", Json::list({purchase})}}));
}
