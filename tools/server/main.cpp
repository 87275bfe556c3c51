// The game server as a program of its own, for several machines that share their leaderboards.

#include <cstdio>
#include <cstdlib>

#include "base/FolderLock.h"
#include "server/HttpFront.h"

int main(int count, char** arguments) {
  const char* keyText = std::getenv("REQUEST_KEY_TEXT");
  const int port = count > 2 ? std::atoi(arguments[2]) : 8090;
  if (count < 2 || port <= 0 || port > 65535 || !keyText) {
    std::fputs(
        "Usage: REQUEST_KEY_TEXT=... gameserver FOLDER [PORT]\n"
        "  REQUEST_KEY_TEXT  what the games' content/settings.json5 calls requestKeyText\n"
        "  FOLDER            where the players' data is kept\n"
        "  PORT              8090 unless given\n"
        "\n"
        "Games play here when that file of theirs names this machine, before they start:\n"
        "  developmentHost: 'http://192.168.1.5:8090',\n"
        "\n"
        "For people who trust each other: whoever knows a player's number can speak for him.\n",
        stderr);
    return 1;
  }
  try {
    const base::FolderLock lock(arguments[1]);
    server::GameServer rules(arguments[1], keyText);
    server::HttpFront front(rules, "0.0.0.0", port);
    std::printf("The game server listens on port %d.\n", front.port());
    std::fflush(stdout);
    front.wait();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
