#pragma once

#include "GCore/core/GroupTestManager.h"

namespace kvlib {

// The game's A/B service. There is none behind it: every question is answered at once with its first alternative. It
// also knows the text that signs the missions' requests.
class GTWrapper : public GroupTestWrapper {
 public:
  // The certificates with which the installed package is signed, each as its bytes. The Android build gives it; it
  // throws when the device can't answer.
  enum class SignatureQuery { SigningCertificates, Signatures };  // the second also on old devices
  using PackageSignatures = Func<std::vector<std::string>, SignatureQuery>;
  static PackageSignatures packageSignatures;

  class GTAns : public GTAnswer {
   public:
    explicit GTAns(std::string ans) : ans_(std::move(ans)) {}
    void use() override {}
    std::string getValue() override { return ans_; }
    std::string getTreatment() override { return ""; }

   private:
    std::string ans_;
  };

  void init(const std::string& projectId, bool testMode, bool requiresConsent, bool hasConsent, int timeout) override {}
  void setGdprConsent(bool hasConsent) override {}
  void ask(const std::string& question, const std::vector<std::string>& options, AnswerCallback cb,
           bool alwaysNew) override;
  void ask(const std::string& question, const std::vector<GTAlt>& options, AnswerCallback cb, bool alwaysNew) override;
  void reward(const std::string& reward) override {}
  void reward(const std::string& reward, const Json& attr) override {}
  void setAttributes(const Json& d) override {}
  // 64 hexadecimal digits, or none. On Android they come from the package's signature; elsewhere they are a setting
  // that the game server shares.
  Text getAPKSignKey() override;

 private:
  Text sig_;
};

}  // namespace kvlib
