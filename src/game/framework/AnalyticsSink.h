#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "base/Json.h"

namespace KTV {

// Where analytics events go. The desktop has no such service; a platform or a test installs its own.
class AnalyticsSink {
 public:
  using EventData = std::map<std::string, base::Json>;

  virtual ~AnalyticsSink() = default;
  // A standard event ("level_complete") or a custom one. `data` may be none.
  virtual void send(const std::string& name, const std::optional<std::string>& subject, std::optional<int> index,
                    const EventData* data) = 0;
  virtual void flush() = 0;

  static AnalyticsSink* get();  // may be none
  static void install(std::unique_ptr<AnalyticsSink> sink);
};

}  // namespace KTV
