#pragma once

#include "NativeComm/Types.h"

namespace NativeComm::components::misc {

// A screen that is connected to the device.
struct ConnectedDisplayInfo {
  explicit ConnectedDisplayInfo(const Json& data);
  std::string toString() const;

  int width;
  int height;
  float refreshRate;
  std::string manufacturer, model, device;
};

// The outcome of a Facebook login.
struct FBLoginData {
  FBLoginData(bool ok, const Json& data);
  explicit FBLoginData(std::string error) : error(std::move(error)) {}

  bool isLoginOK() const { return userId.has_value(); }
  bool isLoginFail() const { return !userId && !error; }  // the player called it off
  bool hasLoginError() const { return !userId && error; }
  bool hasFriendsPerm() const { return hasPerm("user_friends"); }
  bool hasPublishPerm() const { return hasPerm("publish_actions"); }

  Text appId, userId, userName, userPhoto, userPhotoCacheKey, error, token;
  std::vector<std::string> permissions;
  bool isDiverted = false;

 private:
  bool hasPerm(std::string_view name) const;
};

// One request from a friend.
struct FBRequestData {
  FBRequestData() = default;
  explicit FBRequestData(const Json& data);

  std::string reqId;
  Text data;  // the kind of request, chosen by the game
  std::string fromName, fromId;
  Text fromPicUrl;
};

struct FBUserData {
  std::string id, name;
  Text pic, picCacheKey;
};

}  // namespace NativeComm::components::misc
