/*
 * Checks GameLib, the game services component, from both ends: which message each call sends, and
 * what the callbacks get when replies come in. Replies reach a waiting callback through its
 * request number, while sign-ins, achievement pictures and saved games come with number 0 and go
 * to callbacks registered beforehand. Most tests collect what was heard in one list and compare it
 * at the end, so the order of the steps is part of what they check.
 */
#include "tests/NativeComm/components/ComponentsFixture.h"

namespace NativeComm::components {
namespace {

using testing::ElementsAre;

class GameLibTest : public ComponentsTest {};

TEST_F(GameLibTest, SpeaksTheAgreedMessages) {
  const auto nobody = [](auto&&...) {};
  // The rows depend on their order, as calls that await an answer take the next request number:
  // the first createTurnBasedGame gets 1 and getServerAuth, the last row, 27. A new row with a
  // callback shifts the numbers of those below it. initLogin has a callback and still sends 0,
  // because sign-in messages come unasked and more than once. The values 4294967295 and 5000000000
  // don't fit a signed 32-bit integer and must come out unchanged.
  const std::pair<Action<>, const char*> calls[] = {
      {[&] { games.initLogin(nobody, 1, 3); }, "1,1,0,1,3"},
      {[&] { games.authenticateUser(); }, "1,2,0,0,0"},
      {[&] { games.createTurnBasedGame(2, 4, "hi", 7, 4294967295, {{"a"}}, nobody, nobody); },
       R"(1,3,1,2,4,{"gr":7,"ms":4294967295,"ids":["a"],"msg":"hi"})"},
      {[&] { games.createTurnBasedGame(2, 4, {}, 7, 0, {}, nobody, nobody); }, R"(1,3,2,2,4,{"gr":7,"ms":0})"},
      {[&] { games.loadTurnBasedGames(nobody, nobody); }, "1,4,3,0,0"},
      {[&] {
         games.getPlayerInfo({"a", "b"}, 2, nobody, nobody);
       },
       R"(1,5,4,2,0,{"i":["a","b"]})"},
      {[&] { games.getTBGameData("g", nobody, nobody); }, R"(1,6,5,0,0,{"i":"g"})"},
      {[&] {
         // The data of a move travels as Base64, so "move" becomes bW92ZQ==, while the message
         // beside it stays plain text.
         games.tbSendMove("g", {1, 2}, 60, "m", "move", nobody, nobody);
       },
       R"(1,7,6,0,0,{"g":"g","n":[1,2],"t":60,"md":"bW92ZQ==","ms":"m"})"},
      {[&] { games.tbEndMatch("g", "data", {}, {1}, nobody, nobody); },
       R"(1,8,7,0,0,{"g":"g","gd":"ZGF0YQ==","p":[1]})"},
      {[&] { games.tbNudge("g", {2}, "m", nobody); }, R"(1,9,8,0,0,{"g":"g","p":[2],"m":"m"})"},
      {[&] { games.tbRespInvite("g", true, nobody, nobody); }, R"(1,10,9,1,0,{"g":"g"})"},
      {[&] { games.rematch("g", nobody, nobody); }, R"(1,11,10,0,0,{"g":"g"})"},
      {[&] { games.removeGame("g", nobody, nobody); }, R"(1,12,11,0,0,{"g":"g"})"},
      {[&] { games.quitOutOfTurn("g", 3, nobody, nobody); }, R"(1,13,12,3,0,{"g":"g"})"},
      {[&] { games.loadFriends(nobody, nobody); }, "1,14,13,0,0"},
      {[&] { games.friendsRequest({"a"}, nobody); }, R"(1,15,14,0,0,{"f":["a"]})"},
      {[&] { games.setScore("l", 5, true); }, R"(1,16,0,0,0,{"l":"l","s":5,"e":""})"},
      {[&] { games.setScore("l", 5'000'000'000, false); }, R"(1,16,0,0,0,{"l":"l","s":5000000000})"},
      {[&] { games.getScoreForLocalPlayer("l", true, nobody); }, R"(1,17,15,1,0,{"l":"l"})"},
      {[&] { games.showScores("l"); }, R"(1,18,0,0,0,{"l":"l"})"},
      {[&] { games.loadAchievements(nobody, false, 0); }, "1,19,16,2,0"},
      {[&] { games.getAchievements(nobody, nobody); }, "1,19,17,1,1"},
      {[&] { games.reportAchievement("a", 50, false, nobody); }, R"(1,20,18,0,0,{"a":"a","p":50})"},
      {[&] { games.getFriendsBestScore("l", nobody); }, R"(1,21,19,0,0,{"l":"l"})"},
      {[&] { games.showAchievements(nobody); }, "1,22,20,0,0"},
      {[&] { games.logoutUser(); }, "1,23,0,0,0"},
      {[&] { games.isAvailable(nobody); }, "1,24,21,0,0"},
      {[&] { games.getScores("l", true, 5, 10, nobody); }, R"(1,25,22,5,10,{"l":"l","f":"f"})"},
      {[&] { games.getScores("l", false, 0, 10, nobody); }, R"(1,25,23,0,10,{"l":"l","f":""})"},
      {[&] { games.loadStorageData("n", "u", false, true); }, R"(1,26,0,0,1,{"n":"n","i":"u"})"},
      {[&] { games.setStorageData("n", "text", true, 4, "u", false, nobody); },
       R"(1,27,24,1,4,{"n":"n","s":"text","u":"u"})"},
      {[&] { games.setStorageData("n", "text", false, 4, "u", true, nobody); },
       R"(1,27,25,0,4,{"n":"n","s":"text","u":"u","l":1})"},
      {[&] { games.showUserProfile("u"); }, R"(1,28,0,0,0,{"u":"u"})"},
      {[&] { games.isCloudStorageAvailable(nobody); }, "1,29,26,0,0"},
      {[&] {
         games.sendEvent("e", Json::object({{"k", "v"}}), Json::object({{"n", 1}}), 2);
       },
       R"(1,30,0,2,0,{"n":"e","d":{"k":"v"},"m":{"n":1}})"},
      {[&] { games.setPresence(true, "p", {"t"}); }, R"(1,31,0,1,0,{"p":"p","t":["t"]})"},
      {[&] { games.cancelGetAchievementsImages(); }, "1,32,0,2,0"},
      {[&] { games.getServerAuth(true, nobody); }, "1,33,27,1,0"},
  };
  for (const auto& [call, expected] : calls) EXPECT_EQ(sends(call), expected);
}

TEST_F(GameLibTest, SignIn) {
  games.initLogin(
      [this](int status, bool forced, const GameLib::User& old, bool byPlayer) {
        hear(std::to_string(status) + (forced ? " forced" : "") + (old ? " after " + old->id : "") +
             (byPlayer ? " by the player" : ""));
      },
      0, 3);
  // The status goes in as the first argument and the forced flag as the second; the number is 0,
  // as no request is being answered.
  const auto login = [&](int status, int forced, const char* data) {
    core.receive(1, 1, 0, status, forced, base::parseJson(data));
  };
  login(1, 0, R"({"i":"me","n":"Old name"})");
  // The same player again: name and picture are taken over, but the callback stays silent, which
  // is why the list at the end has a single entry for these two messages.
  login(1, 0, R"({"i":"me","n":"New name","p":"aG\nk=\n","z":"1"})");  // phones break the lines of such texts
  EXPECT_EQ(games.getUserInfo()->name, "New name");
  EXPECT_EQ(games.getUserInfo()->photo, "hi");
  login(1, 1, R"({"i":"you","z":"1","p":"?"})");
  EXPECT_EQ(games.getUserInfo()->photo, std::nullopt) << "a damaged picture keeps nobody out";
  login(1, 0, "{}");  // not a player: nothing changes
  EXPECT_EQ(games.getUserInfo()->id, "you");
  // The callback gets the player who was there before, hence "after you", although getUserInfo is
  // already empty once the message is through.
  login(3, 1, "null");
  EXPECT_EQ(games.getUserInfo(), nullptr);
  login(2, 0, R"({"z":"1"})");
  EXPECT_THAT(heard, ElementsAre("1", "1 forced after me by the player", "3 forced after you", "2 by the player"));
}

TEST_F(GameLibTest, ScoresAndAchievements) {
  games.getScores("l", false, 0, 10, [this](bool ok, bool more, const List<GameLib::Score>& scores) {
    hear(std::string(ok ? "ok" : "no") + (more ? " more" : "") + (scores ? " " + std::to_string(scores->size()) : ""));
    if (!scores) return;
    EXPECT_EQ((*scores)[0].score, 5'000'000'000);
    EXPECT_EQ((*scores)[0].percent, 12.5);
    EXPECT_EQ((*scores)[1].rank, 0);
  });
  // The second entry has a rank that is no number. It stays in the list with rank 0 and doesn't
  // spoil the entry before it.
  answer(24, 1, 1, R"({"l":[{"s":5000000000,"r":1,"p":12.5,"u":"n"},{"r":"?"}]})");
  games.getScoreForLocalPlayer("l", true, [this](const std::optional<GameLib::Score>& score, bool ok) {
    hear(std::string(ok ? "ok" : "no") + (score ? " score" : " none"));
  });
  // A success without data: the callback gets ok as true and still no score, so callers have to
  // check both.
  answer(19, 1);
  EXPECT_THAT(takeHeard(), ElementsAre("ok more 2", "ok none"));

  games.getAchievements(
      [this](const List<GameLib::AchievementPtr>& list) {
        if (!list) return hear("none");
        // The message gives no "x" for b, yet xp can be dereferenced here: it then holds "--".
        for (const auto& each : *list) hear(each->id + (each->isSecret ? " secret " : " ") + *each->xp);
      },
      [this](const std::string& id, const Text& image) { hear(id + ": " + image.value_or("none")); });
  answer(20, 1, 0, R"({"l":[{"i":"a","p":100,"x":"5"},{"i":"b","p":0,"s":1}]})");
  core.receive(1, 30, 0, 1, 0, base::parseJson(R"({"i":"a","d":"aGk="})"));
  core.receive(1, 30, 0, 1, 0, base::parseJson(R"({"i":"b"})"));
  // The pictures are heard in reverse, b before a, though a's message came first. A picture
  // without data still reaches the callback, as an empty value.
  pass(1);
  games.cancelGetAchievementsImages();
  core.receive(1, 30, 0, 1, 0, base::parseJson(R"({"i":"late"})"));
  EXPECT_THAT(heard, ElementsAre("a 5", "b secret --", "b: none", "a: hi"));
  EXPECT_EQ(log, "");
}

TEST_F(GameLibTest, SavedGamesGoByTheirNames) {
  // Both callbacks belong to the name "a". The messages for "b" further down find no callback and
  // are dropped without a line in the log.
  games.setSavedGameCB(
      "a",
      [this](const gamelib::StorageData& data) {
        hear(data.sData.value_or("nothing") + " " + std::to_string(data.index) + *data.userId + (data.isOK ? "" : "!"));
      },
      [this](const std::vector<std::string>& copies, const Text& user) { hear(copies.at(1) + *user); });
  core.receive(1, 25, 0, 1, 7, base::parseJson(R"({"n":"a","i":"me","s":"text"})"));
  // Status 2 is a failure: the callback is called all the same, with isOK false, no text and index
  // 0.
  core.receive(1, 25, 0, 2, 0, base::parseJson(R"({"n":"a","i":"me"})"));
  core.receive(1, 25, 0, 1, 7, base::parseJson(R"({"n":"b","i":"me","s":"text"})"));
  core.receive(1, 26, 0, 0, 0, base::parseJson(R"({"n":"a","i":"me","l":["x","y"]})"));
  core.receive(1, 26, 0, 0, 0, base::parseJson(R"({"n":"b","i":"me","l":["x","y"]})"));
  EXPECT_THAT(heard, ElementsAre("text 7me", "nothing 0me!", "yme"));
  EXPECT_EQ(log, "");
}

TEST_F(GameLibTest, Matches) {
  const char* match = R"({"i":"g","p":[{"i":"a","lu":50,"s":1},{"i":"b","lu":70,"s":2}],"hd":1,"cd":60,)"
                      R"("cp":{"i":"a","lu":50,"s":1},"s":2,"n":0})";
  const auto created = [this](GameLib&, GameLib::TBGameInfo game) {
    // The latest update of the two players counts, 70 rather than 50, moved to the player's clock:
    // 70 + 3600 = 3670. The cut to four characters keeps just these digits.
    hear(game.gameId + " " + std::to_string(game.getLastUpdate()).substr(0, 4));
    // The match has two players with status 1 and 2; the list is filled up with 6 until it has
    // minPlayers entries, here 4.
    EXPECT_THAT(game.getParticipantsStatus(), ElementsAre(1, 2, 6, 6));
    EXPECT_TRUE(game.hasMatchData);
    EXPECT_FALSE(game.isNudgeAvailable);
  };
  const auto failed = [this](GameLib&, GameLib::TBErr error) {
    hear(error == GameLib::TBErr::CANCEL ? "cancelled" : "error");
  };
  base::Clock::takeOver(1'700'000'000, 3600);  // the player's clock is an hour ahead
  gamelib::TBGameInfo::minPlayers = 4;
  for (const int status : {1, 2, 3}) {
    games.createTurnBasedGame(2, 4, {}, 0, 0, {}, created, failed);
    // Status 9 doesn't settle the request: nothing is heard, and the callbacks stay in place for
    // the real answer that follows. Of those, 1 brings the match, 2 an error and 3 a cancellation.
    answer(2, 9);
    answer(2, status, 0, status == 1 ? match : "null");
  }
  // minPlayers is shared by the whole program, so it has to go back to 0 or later tests would get
  // longer lists.
  gamelib::TBGameInfo::minPlayers = 0;
  games.loadTurnBasedGames([this](GameLib&, const auto& list) { hear(std::to_string(list.size())); }, failed);
  answer(3, 1);
  games.getTBGameData(
      "g", [this](const Text& data) { hear(*data); }, failed);
  answer(5, 1, 0, R"({"d":"aGk="})");
  games.tbRespInvite(
      "g", true, [this](const auto& game) { hear(game ? "match" : "no match"); }, done("error"));
  // A success without a match calls the first callback with an empty game, not the one for errors.
  answer(13, 1);
  games.removeGame("g", done("removed"), done("error"));
  answer(15, 2);
  EXPECT_THAT(heard, ElementsAre("g 3670", "error", "cancelled", "0", "hi", "no match", "error"));
}

}  // namespace
}  // namespace NativeComm::components
