/*
 * Fills a player's record from the platform's data or from ready values. Only the id is required;
 * the picture comes as Base64 text and is kept as decoded bytes.
 */
#include "NativeComm/components/UserInfo.h"

#include "NativeComm/components/Data.h"
#include "base/Log.h"

namespace NativeComm::components::gamelib {

UserInfo::UserInfo(const Json& data)
    : id(getText(data, "i")), name(findText(data, "n")), photoUrl(findText(data, "u")) {
  // A damaged picture costs the player the picture, not the sign-in.
  base::guarded("a player's picture", [&] {
    if (const Text encoded = findText(data, "p")) photo = fromBase64Text(*encoded);
  });
}

UserInfo::UserInfo(std::string id, Text name, Text photoUrl, Text photoCacheKey)
    : id(std::move(id)),
      name(std::move(name)),
      photoUrl(std::move(photoUrl)),
      photoCacheKey(std::move(photoCacheKey)) {}

// A missing name prints as nothing: id 7 gives "UserInfo, id: 7, name: ".
std::string UserInfo::toString() const { return "UserInfo, id: " + id + ", name: " + name.value_or(""); }

}  // namespace NativeComm::components::gamelib
