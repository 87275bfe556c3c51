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
  // One of the kinds that every game has, like "level_complete", with what belongs to that kind. `data` is the game's
  // own and may be none.
  virtual void sendStandard(const std::string& kind, const EventData& about, const EventData* data) = 0;
  virtual void sendCustom(const std::string& name, const EventData* data) = 0;
  // Money was paid. The store's proofs come along where the service can check them.
  virtual void sendPurchase(const std::string& productId, double price, const std::string& currency,
                            const std::optional<std::string>& token, const std::optional<std::string>& receipt) = 0;
  virtual void flush() = 0;

  static AnalyticsSink* get() { return installed_.get(); }  // may be none
  static void install(std::unique_ptr<AnalyticsSink> sink) { installed_ = std::move(sink); }

 private:
  static inline std::unique_ptr<AnalyticsSink> installed_;
};

}  // namespace KTV
