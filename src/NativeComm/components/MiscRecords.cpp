/*
 * Reads the connected display and the Facebook records from reply data and answers simple
 * questions about them. The login record has two forms, chosen by the success flag: either an
 * error, or the account with its permissions and token.
 */
#include "NativeComm/components/MiscRecords.h"

#include <algorithm>

#include "NativeComm/components/BaseComp.h"
#include "NativeComm/components/Data.h"

namespace NativeComm::components::misc {

ConnectedDisplayInfo::ConnectedDisplayInfo(const Json& data)
    : width(BaseComp::getIntKey(data, "w")),
      height(BaseComp::getIntKey(data, "h")),
      refreshRate(static_cast<float>(data.get("r").asDouble())),
      manufacturer(getText(data, "m")),
      model(getText(data, "mo")),
      device(getText(data, "d")) {}

// A one-line description that starts with the size, as in "1920x1080@", followed by the refresh
// rate in Json number form.
std::string ConnectedDisplayInfo::toString() const {
  return std::to_string(width) + "x" + std::to_string(height) + "@" + base::writeJson(refreshRate) +
         ", manufacturer: " + manufacturer + ", model: " + model + ", device: " + device;
}

FBLoginData::FBLoginData(bool ok, const Json& data) {
  // A failed login sets the error alone; ids, token and permissions keep their defaults, so they
  // must not be read as account data.
  if (!ok) {
    error = findText(data, "e");
    return;
  }
  appId = getText(data, "a");
  userId = getText(data, "u");
  permissions = getTexts(data, "p");
  token = getText(data, "t");
  isDiverted = data.has("d");
  userName = findText(data, "n");
  userPhoto = findText(data, "h");
  userPhotoCacheKey = findText(data, "pc");
}

bool FBLoginData::hasPerm(std::string_view name) const {
  // Compares whole names, case included: "Email" does not match "email".
  return std::find(permissions.begin(), permissions.end(), name) != permissions.end();
}

FBRequestData::FBRequestData(const Json& json)
    : reqId(getText(json, "i")),
      data(findText(json, "d")),
      fromName(getText(json, "n")),
      fromId(getText(json, "fi")),
      fromPicUrl(findText(json, "p")) {}

}  // namespace NativeComm::components::misc
