#pragma once

#include <memory>

#include "NativeComm/Types.h"

namespace NativeComm::components::gamelib {

// A player as the platform's game services or Facebook know them.
struct UserInfo {
  explicit UserInfo(const Json& data);
  explicit UserInfo(std::string id, Text name = {}, Text photoUrl = {}, Text photoCacheKey = {});
  std::string toString() const;

  std::string id;
  Text name;
  Text photo;  // the picture file's bytes
  Text photoUrl;
  Text photoCacheKey;
};

using User = std::shared_ptr<const UserInfo>;  // none: nobody is signed in

}  // namespace NativeComm::components::gamelib
