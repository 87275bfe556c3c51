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

class BaseCore;
class CoreNativeBehaviour;
class MarketInfo;
class NComm;
class PlatformCapabilities;

}  // namespace NativeComm
