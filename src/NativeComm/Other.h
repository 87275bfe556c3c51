#pragma once

#include <vector>

#include "NativeComm/NComm.h"

namespace NativeComm {

// Stands in for the native side where there is none: desktops and developers' machines. It answers what the start-up
// asks and lets the store, login, leaderboard, achievement and advertising flows be tried. Several of its first answers
// are errors, so that these ways are seen too; its purchases cost nothing. Answers may arrive inside send().
class Other : public NComm {
 public:
  explicit Other(BaseCore& core) : NComm(core) {}
  void initListener() override {}
  void send(int component, int command, int reqId, int arg1, int arg2, const Json& data) override;

  static inline Action<std::string> showPage;  // of the web; none: nobody looks

 private:
  void answerGameLib(int command, int reqId, int arg1, int arg2, const Json& data);
  void answerStore(int command, int reqId, const Json& data);
  void answerMisc(int command, int reqId, const Json& data);
  void answerAds(int command, int reqId);
  void answerScores(int reqId, int skip, int limit, bool friendsOnly);
  void answerAchievements(int reqId, bool withImages, int imageIndex);
  void later(float seconds, int component, int command, int reqId, int arg1, int arg2, const Json& data);

  // How often each flow was tried.
  int testLogin_ = 0;
  int testGetAchievements_ = 0;
  int testGetScores_ = 0;
  int testGetProduct_ = 0;
  int testBuyProduct_ = 0;
  int testGetProducts_ = 0;
  int testStoreAvailable_ = 0;
};

}  // namespace NativeComm
