#pragma once

#include "GCore/core/GroupTestManager.h"

namespace KTV {

// The game's A/B service. There is none on the desktop: every question gets its first answer.
class GTWrapper : public kvlib::GroupTestWrapper {
 public:
  void init(const std::string& projectId, bool testMode, bool requiresConsent, bool hasConsent, int timeout) override {}
  void setGdprConsent(bool hasConsent) override {}
  void ask(const std::string& question, const std::vector<std::string>& options, kvlib::AnswerCallback cb,
           bool alwaysNew) override;
  void ask(const std::string& question, const std::vector<kvlib::GTAlt>& options, kvlib::AnswerCallback cb,
           bool alwaysNew) override;
  void reward(const std::string& reward) override {}
  void reward(const std::string& reward, const kvlib::Json& attr) override {}
  void setAttributes(const kvlib::Json& d) override {}
  kvlib::Text getAPKSignKey() override;
};

}  // namespace KTV
