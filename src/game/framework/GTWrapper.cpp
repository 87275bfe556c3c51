#include "game/framework/GTWrapper.h"

#include "GCore/core/GCore.h"

namespace KTV {

void GTWrapper::ask(const std::string& question, const std::vector<std::string>& options, kvlib::AnswerCallback cb,
                    bool alwaysNew) {
  kvlib::GenericAns answer(options.empty() ? "" : options.front());
  cb(answer);
}

void GTWrapper::ask(const std::string& question, const std::vector<kvlib::GTAlt>& options, kvlib::AnswerCallback cb,
                    bool alwaysNew) {
  kvlib::GenericAns answer(options.empty() ? "" : options.front().name);
  cb(answer);
}

// Phones derive it from their package; here the game server is told the same text.
kvlib::Text GTWrapper::getAPKSignKey() {
  const std::string& key = kvlib::GCore::settings().requestKeyText;
  return key.empty() ? kvlib::Text() : key;
}

}  // namespace KTV
