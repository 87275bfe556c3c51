#include "GCore/core/GTWrapper.h"

#include "GCore/core/GCore.h"
#include "base/Crypto.h"
#include "base/Log.h"

namespace kvlib {

GTWrapper::PackageSignatures GTWrapper::packageSignatures;

void GTWrapper::ask(const std::string& question, const std::vector<std::string>& options, AnswerCallback cb,
                    bool alwaysNew) {
  GTAns answer(options.at(0));
  cb(answer);
}

void GTWrapper::ask(const std::string& question, const std::vector<GTAlt>& options, AnswerCallback cb, bool alwaysNew) {
  GTAns answer(options.at(0).name);
  cb(answer);
}

Text GTWrapper::getAPKSignKey() {
  if (!packageSignatures) {
    const std::string& text = GCore::settings().requestKeyText;
    return text.empty() ? Text() : text;
  }
  if (!sig_) {
    std::vector<std::string> signatures;
    try {
      signatures = packageSignatures(SignatureQuery::SigningCertificates);
    } catch (const std::exception&) {  // an old device: it knows only the other question
      base::guarded("the package's signatures", [&] { signatures = packageSignatures(SignatureQuery::Signatures); });
    }
    if (!signatures.empty()) sig_ = base::sha256Hex(signatures[0]);
  }
  return sig_;
}

}  // namespace kvlib
