#include "NativeComm/util/Runtime.h"

#include "engine/core/App.h"

namespace NativeComm {

namespace {

std::string withoutSlash(std::string path) {
  if (path.size() > 1 && path.ends_with('/')) path.pop_back();
  return path;
}

}  // namespace

Runtime& Runtime::get() {
  static Runtime runtime;
  return runtime;
}

NComm::Platform Runtime::platform() const {
  switch (player) {
    case Player::Mac:
      return NComm::Platform::OSX;
    case Player::Windows:
    case Player::Web:
      return NComm::Platform::ThirdParty;
    case Player::IPhone:
    case Player::TvOS:
      return NComm::Platform::iOS;
    case Player::Android:
      return NComm::Platform::Android;
    case Player::WindowsStore:
      return NComm::Platform::WSA;
    case Player::Linux:
    case Player::Switch:
    case Player::Console:
      break;
  }
  return NComm::Platform::Other;
}

std::string Runtime::persistentData() const {
  return withoutSlash(persistentDataPath.empty() ? engine::App::get().dataFolder() : persistentDataPath);
}

std::string Runtime::applicationData() const {
  return withoutSlash(applicationDataPath.empty() ? engine::App::get().options().content : applicationDataPath);
}

std::string Runtime::installContent() const {
  return installContentPath.empty() ? applicationData() + "/install" : withoutSlash(installContentPath);
}

}  // namespace NativeComm
