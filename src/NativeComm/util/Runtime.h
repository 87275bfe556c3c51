#pragma once

#include "NativeComm/NComm.h"

namespace NativeComm {

// For which kind of player this build is, where its folders lie and what the game asks of its screen. A build for
// another platform, or a test, changes it before the core is made.
struct Runtime {
  enum class Player { Linux, Mac, Windows, IPhone, TvOS, Android, Web, WindowsStore, Switch, Console };

  static Runtime& get();

  Player player = Player::Linux;
  bool isConsole = false;
  Text editorTarget;  // the platform for which a developer's bundles were built

  // Empty ones follow the running game.
  std::string persistentDataPath;   // the player's files
  std::string applicationDataPath;  // the game's content
  std::string installContentPath;   // what the install holds as it was packed

  // For the window of a watch.
  bool portraitOnly = false;
  bool neverSleeps = false;

  NComm::Platform platform() const;  // whose back-end serves this player
  // Folders, without a "/" at the end.
  std::string persistentData() const;
  std::string applicationData() const;
  std::string installContent() const;
};

}  // namespace NativeComm
