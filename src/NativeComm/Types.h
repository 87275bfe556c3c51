#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "base/Json.h"

// Short names that the whole bridge shares.
namespace NativeComm {

using base::Json;
using Text = std::optional<std::string>;  // a text or none; also holds bytes
template <class T>
using List = std::optional<std::vector<T>>;  // a list or none; an empty list is a list
template <class... Args>
using Action = std::function<void(Args...)>;

using Fields = std::vector<std::pair<std::string, std::string>>;  // of a form or of request headers, in order
using WebResult = std::function<void(Text bytes, Text error)>;    // exactly one of the two is there

// Calls a listener, if there is one. It is a copy: a listener may take itself back, or put another in its place.
template <class... Wanted, class... Given>
void notify(std::function<void(Wanted...)> listener, Given&&... values) {
  if (listener) listener(std::forward<Given>(values)...);
}

class BaseCore;
class CoreNativeBehaviour;
class MarketInfo;
class NComm;
class PlatformCapabilities;

}  // namespace NativeComm
