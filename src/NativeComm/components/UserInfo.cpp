#include "NativeComm/components/UserInfo.h"

#include "NativeComm/components/Data.h"

namespace NativeComm::components::gamelib {

UserInfo::UserInfo(const Json& data)
    : id(getText(data, "i")), name(findText(data, "n")), photo(findText(data, "p")), photoUrl(findText(data, "u")) {
  if (photo) photo = fromBase64Text(*photo);
}

UserInfo::UserInfo(std::string id, Text name, Text photoUrl, Text photoCacheKey)
    : id(std::move(id)),
      name(std::move(name)),
      photoUrl(std::move(photoUrl)),
      photoCacheKey(std::move(photoCacheKey)) {}

std::string UserInfo::toString() const { return "UserInfo, id: " + id + ", name: " + name.value_or(""); }

}  // namespace NativeComm::components::gamelib
