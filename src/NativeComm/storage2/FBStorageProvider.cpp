#include "NativeComm/storage2/FBStorageProvider.h"

#include <charconv>

#include "NativeComm/BaseCore.h"
#include "NativeComm/components/Misc.h"
#include "NativeComm/util/BGTask.h"
#include "NativeComm/util/Conv.h"
#include "NativeComm/util/CoreNativeBehaviour.h"

namespace NativeComm::storage2 {

namespace {

constexpr float LOAD_RETRY_SECONDS = 60;
constexpr float SAVE_RETRY_SECONDS = 10;

int32_t versionOf(const Json& value) {
  if (value.isInteger()) return util::Conv::toInt(value);
  int32_t version = 0;
  if (value.isString()) {
    const std::string& text = value.asString();
    std::from_chars(text.data(), text.data() + text.size(), version);
  }
  return version;
}

}  // namespace

std::string FBStorageProvider::storageHost = "https://services.duskmarrow.invalid";

void FBStorageProvider::init(BaseCore& core, DataUpdatedCB onDataUpdatedCB, const std::string& name) {
  BaseStorageProvider::init(core, std::move(onDataUpdatedCB), name);
  core_ = &core;
  core.getMisc().addFBLoginCB(
      [self = base::Ref<FBStorageProvider>(this)](const components::misc::FBLoginData& login) {
        if (self) self->onLogin(login);
      },
      {}, {}, {});
}

void FBStorageProvider::setMainUser(const User& mainUser, bool hasDataChange) {
  BaseStorageProvider::setMainUser(mainUser, hasDataChange);
  if (hasDataChange && initialDataLoaded_) sendNewData(sData_);
}

void FBStorageProvider::onLogin(const components::misc::FBLoginData& login) {
  if (login.isDiverted) return;
  if (login.isLoginOK() && !appId_) appId_ = login.appId;
  if (fbUser_ ? login.userId != Text(fbUser_->id) : login.isLoginOK()) changeUser(login.userId);
}

void FBStorageProvider::changeUser(const Text& id) {
  fbUser_ = id ? std::make_shared<components::gamelib::UserInfo>(*id) : nullptr;
  sData_.reset();
  initialDataLoaded_ = false;
  ++dataLoadIndex_;
  ++dataSaveIndex_;
  errorRetries_ = errorSaveRetries_ = 0;
  if (fbUser_) load();
}

// --- the server ---

void FBStorageProvider::post(Fields fields, int32_t FBStorageProvider::*index, Action<> onNoAnswer, AnswerCB onAnswer) {
  Fields form = {{"a", appId_.value_or("")}, {"u", fbUser_->id}, {"n", getName()}};
  form.insert(form.end(), fields.begin(), fields.end());
  const auto isStale = [self = base::Ref<FBStorageProvider>(this), index, sent = this->*index] {
    return !self || self.get()->*index != sent;
  };
  core_->wwwRequest(storageHost + STORAGE_PATH, form, [=](const Text& bytes, const Text&) {
    if (isStale()) return;
    if (!bytes || bytes->empty()) return onNoAnswer();
    util::BGTask::Run([=, text = *bytes] {
      Json answer = Json::object();
      try {
        const Json parsed = base::parseJson(text);
        if (parsed.isObject()) answer = parsed;
      } catch (const base::JsonError&) {
      }
      CoreNativeBehaviour::run([=] {
        if (!isStale()) onAnswer(answer);
      });
    });
  });
}

void FBStorageProvider::retry(float seconds, int32_t FBStorageProvider::*index, void (FBStorageProvider::*action)()) {
  CoreNativeBehaviour::waitForSeconds(seconds,
                                      [self = base::Ref<FBStorageProvider>(this), index, sent = this->*index, action] {
                                        if (self && self.get()->*index == sent) (self.get()->*action)();
                                      });
}

void FBStorageProvider::load() {
  const auto again = [this] {
    retry(LOAD_RETRY_SECONDS, &FBStorageProvider::dataLoadIndex_, &FBStorageProvider::load);
  };
  post({}, &FBStorageProvider::dataLoadIndex_, again, [this, again](const Json& answer) {
    if (!answer.has("v")) {
      if (errorRetries_++ < MAX_RESPONSE_ERROR_RETRIES) again();
      return;
    }
    if (answer.get("r").isString()) core_->getMisc().internalReportFBRequestsCompleted(answer.get("r").asString());
    onServerDataLoaded(versionOf(answer.get("v")), answer.get("d"));
  });
}

void FBStorageProvider::onServerDataLoaded(int32_t ver, const Json& data) {
  lastDataVersion_ = ver;
  sData_ = data.isString() ? Text(data.asString()) : Text();
  initialDataLoaded_ = true;
  sendNewData(sData_);
}

void FBStorageProvider::setNewData(const User&, const std::string& data) {
  sData_ = data;
  ++dataSaveIndex_;
  save();
}

void FBStorageProvider::save() {
  post(
      {{"d", *sData_}, {"v", std::to_string(lastDataVersion_)}}, &FBStorageProvider::dataSaveIndex_,
      [this] { retry(SAVE_RETRY_SECONDS, &FBStorageProvider::dataSaveIndex_, &FBStorageProvider::save); },
      [this](const Json& answer) { onSaveAnswer(answer); });
}

void FBStorageProvider::onSaveAnswer(const Json& answer) {
  const Json completed = answer.get("r");
  if (answer.has("v") && completed.isString()) {
    core_->getMisc().internalReportFBRequestsCompleted(completed.asString());
  }
  const bool accepted = answer.has("o");
  if (!answer.has("v") || !(accepted || answer.has("c"))) {
    if (errorSaveRetries_++ < MAX_RESPONSE_ERROR_RETRIES) {
      retry(SAVE_RETRY_SECONDS, &FBStorageProvider::dataSaveIndex_, &FBStorageProvider::save);
    }
    return;
  }
  if (accepted) {
    lastDataVersion_ = versionOf(answer.get("v"));
  } else {
    onServerDataLoaded(versionOf(answer.get("v")), answer.get("d"));  // another device was faster
  }
}

}  // namespace NativeComm::storage2
