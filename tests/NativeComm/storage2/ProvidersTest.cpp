#include "NativeComm/components/Misc.h"
#include "NativeComm/storage2/CloudStorage2.h"
#include "NativeComm/storage2/FBStorageProvider.h"
#include "NativeComm/storage2/SecureDeviceStorage.h"
#include "NativeComm/util/Crypt.h"
#include "base/Http.h"
#include "tests/NativeComm/storage2/StorageGame.h"

namespace NativeComm::storage2 {
namespace {

using components::Misc;

// The server that keeps a copy for each Facebook user. It refuses what was made from an older version than its own.
class ProvidersTest : public StorageGame {
 protected:
  ProvidersTest() {
    base::Http::route(FBStorageProvider::storageHost, [this](const base::HttpRequest& request) {
      std::map<std::string, std::string> fields;
      for (const auto& [name, value] : base::Http::parseForm(request.body)) fields[name] = value;
      requests.push_back(fields);
      if (broken) return base::HttpResponse{.body = "<html>"};
      Json answer = Json::object();
      if (!fields.contains("d")) {
        if (text != "") answer.set("d", text);
      } else if (fields["v"] == std::to_string(version)) {
        text = fields["d"];
        ++version;
        answer.set("o", 1);
      } else {
        answer.set("c", 1);
        answer.set("d", text);
      }
      answer.set("v", std::to_string(version));
      return base::HttpResponse{.body = base::writeJson(answer)};
    });
  }
  ~ProvidersTest() override { base::Http::route(FBStorageProvider::storageHost, nullptr); }

  void facebook(const char* userId) {
    const Json login = Json::object({{"a", "app"}, {"u", userId ? userId : ""}, {"p", Json::list()}, {"t", "token"}});
    cloud.onNativeMessage(NComm::COMP_MISC, Misc::R_MISC_FB_COMMAND, 0, Misc::FB_INIT_LOGIN, userId ? 1 : 2,
                          userId ? login : Json::object());
  }

  std::vector<std::map<std::string, std::string>> requests;
  std::string text;
  int version = 3;
  bool broken = false;
};

TEST_F(ProvidersTest, TheFacebookCopyIsMergedAndKeptUpToDate) {
  const auto provider = std::make_shared<FBStorageProvider>();
  CloudStorage2 storage(
      "save", "password", false, core, [](CloudStorage2&, bool) {},
      [](CloudStorage2& merged, const Json& other) {
        for (const Json::Entry& entry : other.entries()) merged.mergeOther(entry.key, entry.value);
      },
      [](CloudStorage2&) {}, {provider});
  load(storage);
  storage.setUser(nullptr);
  storage.set("here", 1).commit();
  text = util::Crypt::encrypt(R"({"there":2})", "swordfb1");
  facebook("fb1");
  settle();
  EXPECT_EQ(requests.front(), (std::map<std::string, std::string>{{"a", "app"}, {"u", "fb1"}, {"n", "save"}}));
  EXPECT_EQ(util::Crypt::decrypt(text, "swordfb1"), R"({"here":1,"there":2})");
  EXPECT_EQ(version, 4);

  // Another device was faster.
  text = util::Crypt::encrypt(R"({"new":3})", "swordfb1");
  version = 7;
  storage.set("here2", 1).commit();
  settle();
  EXPECT_EQ(util::Crypt::decrypt(text, "swordfb1"), R"({"here":1,"there":2,"here2":1,"new":3})");

  facebook(nullptr);
  EXPECT_FALSE(provider->isAvailable());
  requests.clear();
  broken = true;
  facebook("fb2");
  settle(1000);
  EXPECT_EQ(requests.size(), 1u + FBStorageProvider::MAX_RESPONSE_ERROR_RETRIES);
}

TEST_F(ProvidersTest, SecretsGoWhereTheDeviceHasAPlaceForThem) {
  // A device with a key store, and one without.
  struct Device : NComm {
    Device(BaseCore& core, bool hasStore) : NComm(core), hasStore(hasStore) {}
    void initListener() override {}
    void send(int component, int command, int reqId, int arg1, int, const Json& data) override {
      const std::string key = data.get("k").asString();
      if (command == Misc::MISC_SAVE_SECURE) {
        values[key] = data.get("v").asString() + (arg1 == 1 ? "" : " (no backup)");
        return onNativeMessage(component, Misc::R_MISC_SAVE_SECURE, reqId, 1, 0, nullptr);
      }
      Json answer = Json::object();
      if (values.contains(key)) answer.set("v", values[key]);
      onNativeMessage(component, Misc::R_MISC_GET_SECURE, reqId, hasStore ? 1 : 2, 0, answer);
    }
    bool hasStore;
    std::map<std::string, std::string> values;
  };
  auto fallback = open("msk");
  const auto read = [](SecureDeviceStorage& storage, const std::string& key) {
    Text result = "not answered";
    storage.get(key, [&](const Text& value) { result = value; });
    return result;
  };

  Device without(core, false);
  auto* misc = static_cast<Misc*>(&without.getComponent(NComm::COMP_MISC));
  SecureDeviceStorage plain(misc, true, true, *fallback);
  plain.save("id", "x");
  EXPECT_EQ(read(plain, "id"), "x");
  EXPECT_EQ(fallback->get("sec_dev_st_id"), Json("x"));
  EXPECT_TRUE(without.values.empty());
  SecureDeviceStorage alone(nullptr, false, true, *fallback);
  EXPECT_EQ(read(alone, "id"), "x");

  Device with(core, true);
  misc = static_cast<Misc*>(&with.getComponent(NComm::COMP_MISC));
  SecureDeviceStorage secure(misc, true, false, *fallback);
  EXPECT_EQ(read(secure, "id"), "x");  // and is copied
  EXPECT_EQ(read(secure, "other"), std::nullopt);
  secure.save("other", "y");
  EXPECT_EQ(with.values,
            (std::map<std::string, std::string>{{"id_dev", "x (no backup)"}, {"other_dev", "y (no backup)"}}));
}

}  // namespace
}  // namespace NativeComm::storage2
