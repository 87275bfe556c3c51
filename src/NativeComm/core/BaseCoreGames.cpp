/*
 * Decides by platform, variant and sign-in state whether a call goes to GameLib, to the game's own
 * screens or nowhere. Reports such as submitScore are dropped while nobody is signed in, whereas
 * showScores and showAchievements start a sign-in and keep the wish in showLeaderboardId_ or
 * tryShowAchievementsCB_. lastLoginStatus_ steers login and logout, and onGSLoginStatus ends a
 * pending toggle before it tells the game. achievements_ holds the known progress, which spares
 * repeated reports.
 */
#include <stdexcept>

#include "NativeComm/BackEnds.h"
#include "NativeComm/BaseCore.h"
#include "NativeComm/components/GameLib.h"
#include "NativeComm/components/Misc.h"

// The facade of the platform's game services.
namespace NativeComm {

using components::Misc;

BaseCore::GameService BaseCore::getGamesServiceType() {
  if (!hasGameServices()) return GameService::None;
  switch (platform_) {
    case Platform::iOS:
    case Platform::OSX:
      return GameService::GameCenter;
    case Platform::Android:
      // Android is told apart by gamesVariant_, but ThirdParty below by storeVariant_. An Android
      // build of another variant than Play has no service here, even if hasGameServices() holds.
      return gamesVariant_ == Misc::PLATFORM_VARIANT_PLAY ? GameService::Play : GameService::None;
    case Platform::WSA:
      return GameService::XBox;
    case Platform::ThirdParty:
      return storeVariant_ == Misc::PLATFORM_VARIANT_FACEBOOK  ? GameService::Facebook
             : storeVariant_ == Misc::PLATFORM_VARIANT_SAMSUNG ? GameService::Samsung
                                                               : GameService::None;
    case Platform::Other:
      return GameService::Play;
    case Platform::Tizen:
    case Platform::Switch:
      break;
  }
  return GameService::None;
}

// --- sign-in ---

// Where the player can only sign in through the system's settings, an error stays until they did.
bool BaseCore::canTryLoginOnLoginError() const { return platform_ != Platform::iOS && platform_ != Platform::OSX; }

void BaseCore::gamesServicesLogin() {
  if (lastLoginStatus_ == LoginStatus::Signed) return;
  if (lastLoginStatus_ == LoginStatus::Error && !canTryLoginOnLoginError()) {
    // No login follows on this path, so no status will release the toggle. Left in place,
    // toggleLoginCB_ would make every later toggle return at once.
    if (const auto done = std::exchange(toggleLoginCB_, nullptr)) done();
    onGSShowError();
    return;
  }
  getGameLib().authenticateUser();
}

void BaseCore::gamesServicesLogout() {
  if (lastLoginStatus_ == LoginStatus::Signed) getGameLib().logoutUser();
}

void BaseCore::gamesServicesToggleLogin(Action<> cb) {
  // One toggle at a time: a second call is dropped together with its callback, until a login
  // status arrives.
  if (toggleLoginCB_) return;
  toggleLoginCB_ = std::move(cb);
  if (lastLoginStatus_ == LoginStatus::Signed) {
    gamesServicesLogout();
  } else {
    gamesServicesLogin();
  }
}

void BaseCore::onGSLoginStatus(LoginStatus status, bool willLoadAchievementsLater) {
  // Emptied before it is called, so that the callback can itself begin a new toggle.
  if (const auto done = std::exchange(toggleLoginCB_, nullptr)) done();
  callGamesServicesLoginStatusCB(status);
}

void BaseCore::callGamesServicesLoginStatusCB(LoginStatus status) {
  // The game learns only whether the player is signed in; an error and a plain sign-out both
  // arrive as false.
  notify(gamesServicesLoginStatusCB_, status == LoginStatus::Signed);
}

void BaseCore::onGSUserForcedSignIn(User user) {
  // Needs a user that is not null; only the name may be missing.
  getMisc().showAlert("Signed In", user->name.value_or("") + " signed in.", "OK", {}, {});
}

void BaseCore::onGSUserForcedSignOut(User user) {
  getMisc().showAlert("Signed Out", user->name.value_or("") + " signed out.", "OK", {}, {});
}

void BaseCore::onGSShowError() {
  if (platform_ == Platform::iOS) {
    showAlert("Game Center disabled", "Please open the Settings app, go to Game Center and login manually.", "OK", {},
              {});
  } else if (platform_ == Platform::OSX) {
    showAlert("Game Center disabled",
              "Please open the Settings app, go to Internet Accounts -> Add Other Account -> GameCenter", "OK", {}, {});
  } else {
    showAlert("Connection error!", "Could not connect to game services. Check your internet connection.", "OK", {}, {});
  }
}

BaseCore::User BaseCore::getGameServicesUserProfile() { return getGameLib().getUserInfo(); }
void BaseCore::gamesServicesShowUserProfile(const std::string& id) { getGameLib().showUserProfile(id); }
bool BaseCore::canShowGamesServicesUserProfile() { return hasGameServices() && platform_ == Platform::WSA; }

bool BaseCore::gamesServicesSingleLeaderboardsAndAchievementsButton() const {
  return platform_ == Platform::iOS && isPlatformTV();
}

bool BaseCore::mustShowGamesServicesLoginLogoutButtons() {
  return hasGameServices() && platform_ == Platform::Android && gamesVariant_ == Misc::PLATFORM_VARIANT_PLAY;
}

// --- events and presence ---

void BaseCore::gamesServicesSendEvent(const std::string& name, const Json& dimensions, const Json& measurements,
                                      int inc) {
  if (isLoggedInGameServices()) getGameLib().sendEvent(name, dimensions, measurements, inc);
}

void BaseCore::gamesServicesSetPresence(bool activeInTitle, const std::string& pId,
                                        const std::vector<std::string>& tokens) {
  if (isLoggedInGameServices()) getGameLib().setPresence(activeInTitle, pId, tokens);
}

// --- leaderboards ---

void BaseCore::setShowScoresAchievementsCallback(Action<std::string> sscb, Action<> showAchievementsCB) {
  showScoresCB_ = std::move(sscb);
  showAchievementsCB_ = std::move(showAchievementsCB);
}

bool BaseCore::showsOwnScoresScreen() const {
  // On these platforms the game draws scores and achievements itself, in the callbacks from
  // setShowScoresAchievementsCallback.
  return platform_ == Platform::Other ||
         (platform_ == Platform::ThirdParty && storeVariant_ == Misc::PLATFORM_VARIANT_FACEBOOK);
}

void BaseCore::showScores(const std::string& lbId) {
  // While one screen waits for the sign-in, further ones are ignored: after showScores("a")
  // without a player, showScores("b") ends here and "a" stays the one remembered.
  if (showLeaderboardId_ || tryShowAchievementsCB_) return;
  if (hasGameServicesLoginError() && !canTryLoginOnLoginError()) {
    onGSShowError();
  } else if (!isLoggedInGameServices()) {
    // Noted before the sign-in starts, so that even an immediate result finds it.
    showLeaderboardId_ = lbId;
    getGameLib().authenticateUser();
  } else if (platform_ == Platform::WSA || showsOwnScoresScreen()) {
    if (!showScoresCB_) {
      throw std::runtime_error("Core::setShowScoresAchievementsCallback() in Scores is not implemented");
    }
    notify(showScoresCB_, lbId);
  } else {
    getGameLib().showScores(lbId);
  }
}

void BaseCore::getScores(const std::string& leaderboardId, bool friends, int skip, int limit,
                         std::function<void(bool, bool, std::optional<Score>, List<Score>)> cb) {
  // Two steps: first the player's own score, then the requested page. If either fails, cb gets
  // false and no scores, so a half result is not passed on. The own score may be empty although
  // the call succeeded.
  getGameLib().getScoreForLocalPlayer(
      leaderboardId, friends, [=, this, cb = std::move(cb)](std::optional<Score> current, bool ok) {
        if (!ok) return cb(false, false, {}, {});
        getGameLib().getScores(leaderboardId, friends, skip, limit,
                               [current, cb](bool found, bool hasMore, List<Score> scores) {
                                 if (!found) return cb(false, false, {}, {});
                                 cb(true, hasMore, current, std::move(scores));
                               });
      });
}

void BaseCore::submitScore(const std::string& leaderboardId, int64_t score, bool isLegacy) {
  if (isLoggedInGameServices()) getGameLib().setScore(leaderboardId, score, isLegacy);
}

// --- achievements ---

void BaseCore::showAchievements(Action<bool> cb) {
  if (showLeaderboardId_ || tryShowAchievementsCB_) return;
  if (hasGameServicesLoginError() && !canTryLoginOnLoginError()) {
    if (cb) cb(false);
    onGSShowError();
  } else if (!isLoggedInGameServices()) {
    tryShowAchievementsCB_ = std::move(cb);
    getGameLib().authenticateUser();
  } else if (showsOwnScoresScreen() || (platform_ == Platform::WSA && WSA::isPhone)) {
    if (!showAchievementsCB_) {
      throw std::runtime_error("Core::setShowScoresAchievementsCallback() in Achievements is not implemented");
    }
    // The true that follows means that the screen was asked for, not that the player has closed
    // it.
    notify(showAchievementsCB_);
    if (cb) cb(true);
  } else {
    getGameLib().showAchievements(std::move(cb));
  }
}

void BaseCore::getAchievements(std::function<void(User, List<AchievementPtr>)> achievements,
                               std::function<void(std::string, Text)> achievementsImagesCB) {
  // Without a player neither callback is called, so a caller must not wait for one.
  if (!isLoggedInGameServices()) return;
  getGameLib().getAchievements(
      [this, achievements = std::move(achievements)](List<AchievementPtr> list) {
        // The player may have signed out while the list was loading. The caller then gets no user
        // and no list, rather than another state's data.
        if (isLoggedInGameServices()) {
          achievements(getGameLib().getUserInfo(), std::move(list));
        } else {
          achievements(nullptr, {});
          cancelGetAchievementsImages();
        }
      },
      std::move(achievementsImagesCB));
}

const std::map<std::string, BaseCore::AchievementPtr>* BaseCore::getAchievements() const {
  // Null means that no achievements are held, which is not the same as an empty map. The pointer
  // leads into the member, so it must not be kept beyond a change of achievements_.
  return achievements_ ? &*achievements_ : nullptr;
}

void BaseCore::cancelGetAchievementsImages() {
  if (isLoggedInGameServices()) getGameLib().cancelGetAchievementsImages();
}

std::string BaseCore::getWSAAchievementsEventPrefix() {
  throw std::runtime_error("BaseCore::getWSAAchievementsEventPrefix() not implemented");
}

// False means that nobody is signed in to the game services. True promises less than it seems: it
// also comes back when no achievements are held or the progress is already known, and in those
// cases, as with false, cb is not called.
bool BaseCore::reportAchievement(const std::string& achievementId, const Text& fbAchievementId, int progress,
                                 bool useLegacyAPI, Action<bool> cb) {
  // Facebook is told first and independently of the game services' sign-in, but only of a finished
  // achievement: 99 is not sent, 100 is.
  if (fbAchievementId && progress >= 100) getMisc().fbReportAchievement(fbAchievementId);
  if (!isLoggedInGameServices()) return false;
  if (!achievements_) return true;
  const auto known = achievements_->find(achievementId);
  // Only an equal value is skipped. With 50 known, another 50 ends here, while 60 and also 40 are
  // sent.
  if (known != achievements_->end() && known->second->getProgress() == progress) return true;

  // The prefix is fetched only for legacy reports on WSA, because getWSAAchievementsEventPrefix()
  // throws in this class.
  const bool prefixed = useLegacyAPI && platform_ == Platform::WSA;
  getGameLib().reportAchievement(prefixed ? getWSAAchievementsEventPrefix() + achievementId : achievementId, progress,
                                 useLegacyAPI, [=, this, user = achievementsUserId_, cb = std::move(cb)](bool status) {
                                   // Another player may have signed in meanwhile.
                                   if (status && achievements_ && achievementsUserId_ == user) {
                                     // For an unknown id the map inserts an empty pointer, which
                                     // the next line fills before it is used.
                                     AchievementPtr& entry = (*achievements_)[achievementId];
                                     if (!entry) entry = std::make_shared<Achievement>(achievementId, progress);
                                     entry->setProgress(progress);
                                     if (progress == 100) onReportAchievement(entry);
                                   }
                                   if (cb) cb(status);
                                 });
  return true;
}

void BaseCore::onReportAchievement(AchievementPtr ach) {
  // A finished achievement whose image cannot be loaded is not announced to the game.
  if (!ach->canLoadImage() || !reportAchievementCB_) return;
  ach->setNComm(nComm_.get());
  notify(reportAchievementCB_, std::move(ach));
}

}  // namespace NativeComm
