#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "GCore/core/GCore.h"
#include "NativeComm/Android.h"
#include "NativeComm/Other.h"
#include "NativeComm/components/GameLib.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "NativeComm/util/Crypt.h"
#include "NativeComm/util/Runtime.h"

namespace kvlib {

// Makes the device a phone for as long as it exists; make it before the core. Its native side answers what the test
// doesn't like the desktop's stand-in, remembers every message, and has a player signed in whose saved game it keeps.
class Phone {
 public:
  struct Message {
    int component, command, reqId, arg1, arg2;
    Json data;
  };
  static constexpr const char* PLAYER = "me1";

  Phone() {
    using NativeComm::Runtime;
    using NativeComm::components::GameLib;
    Runtime::get().player = Runtime::Player::Android;
    NativeComm::AndroidNativeComm::findClass = [this](const char*) {
      return [this](const char*, int component, int command, int reqId, int arg1, int arg2, const std::string* text) {
        hear({component, command, reqId, arg1, arg2, text ? base::parseJson(*text) : Json()});
      };
    };
    answers[{1, GameLib::INIT_LOGIN}] = [](const Message&) {
      reply(1, GameLib::R_LOGIN, 0, 1, 0, Json::object({{"i", PLAYER}, {"n", "Me"}}));
    };
    answers[{1, GameLib::IS_STORAGE_AVAILABLE}] = [](const Message& question) {
      reply(1, GameLib::R_IS_STORAGE_AVAILABLE, question.reqId, 1);
    };
    answers[{1, GameLib::GET_STORAGE_DATA}] = [this](const Message& question) {
      Json data = question.data.copy();
      if (savedGame) data.set("s", *savedGame);
      isFromElsewhere_ = false;
      reply(1, GameLib::R_GET_STORAGE_DATA, 0, 1, 0, data);
    };
    answers[{1, GameLib::SET_STORAGE_DATA}] = [this](const Message& question) {
      const Json text = question.data.get("s");
      if (question.arg1 != 1 && std::exchange(isFromElsewhere_, false)) {  // the game shall merge first
        reply(1, GameLib::R_SET_STORAGE_DATA, question.reqId, 2);
        reply(1, GameLib::R_RESOLVE_STORAGE_CONFLICT, 0, 1, 0,
              Json::object({{"n", question.data.get("n")}, {"i", PLAYER}, {"l", Json::list({*savedGame, text})}}));
        return;
      }
      savedGame = text.asString();
      reply(1, GameLib::R_SET_STORAGE_DATA, question.reqId, 1);
    };
  }
  ~Phone() {
    NativeComm::AndroidNativeComm::findClass = nullptr;
    NativeComm::Runtime::get() = NativeComm::Runtime();
  }
  Phone(const Phone&) = delete;
  Phone& operator=(const Phone&) = delete;

  static void reply(int component, int command, int reqId, int arg1, int arg2 = 0, const Json& data = nullptr) {
    GCore::get().getNComm().onNativeMessage(component, command, reqId, arg1, arg2, data);
  }
  // The text of a document as the player's devices save it.
  static std::string saved(const Json& document) {
    return NativeComm::util::Crypt::encrypt(base::writeJson(document),
                                            GCore::settings().savePassword.substr(3) + PLAYER);
  }
  // Another device of the player takes the saved game's place: this one hears of it when it next loads or saves.
  void saveElsewhere(std::string text) {
    savedGame = std::move(text);
    isFromElsewhere_ = true;
  }
  std::vector<Json> takeData(int component, int command) {  // of such messages
    std::vector<Json> result;
    for (const Message& each : sent) {
      if (each.component == component && each.command == command) result.push_back(each.data);
    }
    std::erase_if(sent, [&](const Message& each) { return each.component == component && each.command == command; });
    return result;
  }

  std::vector<Message> sent;
  std::map<std::pair<int, int>, std::function<void(const Message&)>> answers;  // by component and command
  Text savedGame;                                                              // in the cloud

 private:
  struct StandIn : NativeComm::Other {
    using Other::Other;
    void onNativeMessage(int component, int command, int reqId, int arg1, int arg2, const Json& data) override {
      reply(component, command, reqId, arg1, arg2, data);
    }
  };
  void hear(const Message& message) {
    sent.push_back(message);
    const auto own = answers.find({message.component, message.command});
    if (own != answers.end()) return own->second(message);
    if (!game_) {  // each run of the game has its own
      standIn_ = std::make_unique<StandIn>(GCore::get());
      game_ = NativeComm::CoreNativeBehaviour::getInstance(nullptr);
    }
    standIn_->send(message.component, message.command, message.reqId, message.arg1, message.arg2, message.data);
  }

  bool isFromElsewhere_ = false;
  base::Ref<NativeComm::CoreNativeBehaviour> game_;
  std::unique_ptr<StandIn> standIn_;
};

}  // namespace kvlib
