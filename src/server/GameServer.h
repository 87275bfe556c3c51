#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>

#include "base/Http.h"
#include "server/Request.h"

namespace server {

// The game server that a machine alone needs: it gives players their ids, keeps the timers of chests, ads and timed
// rewards, and runs the missions with their leaderboards. Its data lies in one file, which is replaced as a whole
// before an answer goes out.
class GameServer {
 public:
  // `keyText` deciphers what players would like to forge; the game's setting of that name must be equal.
  GameServer(const std::string& dataFolder, std::string keyText);

  // From any thread. `path` is that of the URL, `form` the body of the POST.
  base::HttpResponse answer(std::string_view path, std::string_view form);

  // Answers, from now on, all requests to LOCAL_HOST inside this process. A second start ends the first server, as
  // stopInProcess() does: with it, requests under way fail and change nothing.
  static void startInProcess(const std::string& dataFolder, const std::string& keyText);
  static void stopInProcess();
  static bool canSaveInProcess();  // false while that server finds no room for what it has to remember
  // That server once gave each game's first player the same number, 10001. Where such a one is known, it gives him one
  // of his own, which he can take to a server that others share. Any other id stays as it is.
  static std::string ownIdInProcess(const std::string& id);

 private:
  bool canSave();
  void close();
  std::string change(const std::function<std::string(Json)>& work);  // saved as a whole, or not at all
  void save(const std::string& text);

  const std::string file_;
  const std::string keyText_;
  std::mutex mutex_;
  bool closed_ = false;
  Json data_;
  std::string saved_;  // the file's content
  std::atomic<bool> isSaveLost_ = false;
  bool isReadable_ = false;  // otherwise the file is kept aside before another takes its place
};

}  // namespace server
