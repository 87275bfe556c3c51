/*
 * Sends the requests for turn-based matches and handles their replies. Most calls park two
 * callbacks, success at index 0 and error at index 1, and handleMatchReply picks one by the
 * status; a nudge has a single callback for both outcomes. Game data and moves travel as base64,
 * so they may hold arbitrary bytes, and getTBGameData gives them back decoded. Replies get here
 * through the default case of handleCommand.
 */
#include "NativeComm/components/Data.h"
#include "NativeComm/components/GameLib.h"
#include "base/Crypto.h"

// Turn-based matches.
namespace NativeComm::components {

void GameLib::createTurnBasedGame(int minPlayers, int maxPlayers, const Text& message, uint32_t group, uint32_t mask,
                                  const List<std::string>& ids, std::function<void(GameLib&, TBGameInfo)> onSuccess,
                                  TBErrorCB onError) {
  // Widened to 64 bits so that high bits don't turn the number negative: a mask of 0xFFFFFFFF goes
  // out as 4294967295, not as -1.
  Json data = Json::object({{"gr", static_cast<int64_t>(group)}, {"ms", static_cast<int64_t>(mask)}});
  // Without ids the key is left out, while an empty list is sent as an empty list.
  if (ids) data.set("ids", components::toList(*ids));
  // The message has the key "msg" here because "ms" holds the mask; moves and match ends send
  // theirs as "ms".
  setIfGiven(data, "msg", message);
  send(CREATE_TB_GAME, addCallbacks(std::move(onSuccess), std::move(onError)), minPlayers, maxPlayers, data);
}

void GameLib::loadTurnBasedGames(std::function<void(GameLib&, std::vector<TBGameInfo>)> onSuccess, TBErrorCB onError) {
  send(LOAD_GAMES, addCallbacks(std::move(onSuccess), std::move(onError)));
}

void GameLib::getTBGameData(const std::string& gameId, Action<Text> onSuccess, TBErrorCB onError) {
  send(GET_TB_GAME_DATA, addCallbacks(std::move(onSuccess), std::move(onError)), Json::object({{"i", gameId}}));
}

void GameLib::tbSendMove(const std::string& gameId, const std::vector<int>& nextParticipants, int64_t timeout,
                         const Text& message, const std::string& moveData, Action<TBGameInfo> onSuccess,
                         Action<> onError) {
  // The view carries the length of moveData, so zero bytes inside it are encoded too.
  Json data = Json::object({{"g", gameId},
                            {"n", toList(nextParticipants)},
                            {"t", timeout},
                            {"md", base::toBase64(std::string_view(moveData))}});
  setIfGiven(data, "ms", message);
  send(TB_SEND_MOVE, addCallbacks(std::move(onSuccess), std::move(onError)), data);
}

void GameLib::tbEndMatch(const std::string& gameId, const std::string& gameData, const Text& message,
                         const std::vector<int>& playerStates, Action<TBGameInfo> onSuccess, Action<> onError) {
  Json data =
      Json::object({{"g", gameId}, {"gd", base::toBase64(std::string_view(gameData))}, {"p", toList(playerStates)}});
  setIfGiven(data, "ms", message);
  send(TB_END_MATCH, addCallbacks(std::move(onSuccess), std::move(onError)), data);
}

void GameLib::tbNudge(const std::string& gameId, const std::vector<int>& players, const std::string& message,
                      Action<bool> onStatus) {
  // Only index 0 is filled, so the reply must not ask for an error callback at index 1.
  send(TB_NUDGE, addCallbacks(std::move(onStatus)),
       Json::object({{"g", gameId}, {"p", toList(players)}, {"m", message}}));
}

void GameLib::tbRespInvite(const std::string& gameId, bool accept, Action<std::optional<TBGameInfo>> onSuccess,
                           Action<> onError) {
  // accept goes out as arg1, 1 for yes and 0 for no.
  send(TB_RESP_INVITE, addCallbacks(std::move(onSuccess), std::move(onError)), accept, 0,
       Json::object({{"g", gameId}}));
}

void GameLib::rematch(const std::string& gameId, Action<TBGameInfo> onSuccess, Action<> onError) {
  send(TB_REMATCH, addCallbacks(std::move(onSuccess), std::move(onError)), Json::object({{"g", gameId}}));
}

void GameLib::removeGame(const std::string& gameId, Action<> onSuccess, Action<> onError) {
  send(TB_REMOVE_GAME, addCallbacks(std::move(onSuccess), std::move(onError)), Json::object({{"g", gameId}}));
}

void GameLib::quitOutOfTurn(const std::string& gameId, int outcome, Action<> onSuccess, Action<> onError) {
  // The outcome travels as arg1 and the match id in the data.
  send(TB_QUIT_OUT, addCallbacks(std::move(onSuccess), std::move(onError)), outcome, 0, Json::object({{"g", gameId}}));
}

// Each branch that answers calls getCallback once, since that takes out both callbacks of the
// request; the one not chosen is discarded with the entry.
void GameLib::handleMatchReply(int command, int reqId, int status, const Json& data) {
  const bool ok = status == OK;
  switch (command) {
    case R_CREATE_TB_GAME:
      if (ok) return getCallback<void(GameLib&, TBGameInfo)>(reqId, 0)(*this, TBGameInfo(data));
      // Another status doesn't count as an answer: the callbacks stay parked, and a later reply
      // with the same id can still use them.
      if (status != ERROR && status != MATCH_CANCEL) return;
      return getCallback<void(GameLib&, TBErr)>(reqId, 1)(*this, status == ERROR ? TBErr::OTHER : TBErr::CANCEL);
    case R_LOAD_GAMES:
      if (ok) {
        // Null data stands for no matches; getRecords would throw on it, as it needs the list "m".
        return getCallback<void(GameLib&, std::vector<TBGameInfo>)>(reqId, 0)(
            *this, data.isNull() ? std::vector<TBGameInfo>() : getRecords<TBGameInfo>(data, "m"));
      }
      // As above, a status that is neither OK nor ERROR leaves the callbacks waiting.
      if (status == ERROR) getCallback<void(GameLib&, TBErr)>(reqId, 1)(*this, TBErr::OTHER);
      return;
    case R_GET_TB_GAME_DATA: {
      // Here, as in the cases below, whatever isn't OK counts as a failure.
      if (!ok) return getCallback<void(GameLib&, TBErr)>(reqId, 1)(*this, TBErr::OTHER);
      // Missing or null data is passed on as none, so the game can tell it from an empty text.
      const Text encoded = findText(data, "d");
      return getCallback<void(Text)>(reqId, 0)(encoded ? Text(fromBase64Text(*encoded)) : Text());
    }
    case R_TB_SEND_MOVE:
    case R_TB_END_MATCH:
    case R_TB_REMATCH:
      // These three share one branch because they park the same pair of signatures; the any_cast
      // in getCallback depends on that.
      if (!ok) return getCallback<void()>(reqId, 1)();
      return getCallback<void(TBGameInfo)>(reqId, 0)(TBGameInfo(data));
    case R_TB_NUDGE:
      return getCallback<void(bool)>(reqId, 0)(ok);
    case R_TB_RESP_INVITE:
      if (!ok) return getCallback<void()>(reqId, 1)();
      // The key "i" shows whether the reply holds a match. Without it the answer was still
      // accepted, and the callback gets none.
      return getCallback<void(std::optional<TBGameInfo>)>(
          reqId, 0)(data.has("i") ? std::optional<TBGameInfo>(TBGameInfo(data)) : std::nullopt);
    case R_TB_REMOVE_GAME:
    case R_TB_QUIT_OUT:
      // Both callbacks have the signature void(), so the index alone decides between success and
      // error.
      return getCallback<void()>(reqId, ok ? 0 : 1)();
    default:
      return;  // turns and invitations of others: the game lists its matches when it wants them
  }
}

}  // namespace NativeComm::components
