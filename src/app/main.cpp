#include <SDL_messagebox.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <stdexcept>
#include <string>

#include "app/Game.h"
#include "base/Clock.h"
#include "engine/render/GraphicsContext.h"
#include "engine/render/Renderer.h"

namespace {

constexpr const char* HELP = R"(Duskmarrow

  --fullscreen        fill the screen; F11 does so at any time, and ends it
  --size WIDTHxHEIGHT of the window, 1280x720 unless given
  --notch L,R,T,B     pixels that a notch, round corners or the system cover
                      at the left, right, top and bottom of the screen
  --data FOLDER       where the player's game is kept
  --new               a new player, forgotten at the end
  --save KIND         begin with the first parts done: first-level, returning

Without a display:
  --offscreen SECONDS play that long as fast as possible, without a window
  --picture FILE      write its last picture as a PNG
)";

struct CommandLine {
  Game::Options game;
  bool wantsHelp = false;
  float seconds = 0;
  std::string picture;
};

std::string playersFolder() {
  const char* data = std::getenv("XDG_DATA_HOME");
  const char* home = std::getenv("HOME");
  if (data && *data) return std::string(data) + "/duskmarrow";
  if (home && *home) return std::string(home) + "/.local/share/duskmarrow";
  throw std::runtime_error("There is no home folder to keep your game in; name one with --data FOLDER.");
}

float number(const std::string& option, const std::string& text) {
  char* end = nullptr;
  const float value = std::strtof(text.c_str(), &end);
  if (end == text.c_str() || *end || !(value > 0)) throw std::runtime_error(option + " needs a number, not " + text);
  return value;
}

engine::Edges edges(const std::string& option, const std::string& text) {
  engine::Edges result;
  char rest = 0;
  const int count =
      std::sscanf(text.c_str(), "%f,%f,%f,%f%c", &result.low.x, &result.high.x, &result.high.y, &result.low.y, &rest);
  if (count != 4) throw std::runtime_error(option + " needs four numbers like 94,94,0,42, not " + text);
  return result;
}

Game::Save saveNamed(const std::string& name) {
  if (name == "first-level") return Game::Save::FirstLevel;
  if (name == "returning") return Game::Save::Returning;
  throw std::runtime_error("--save knows first-level and returning, not " + name);
}

CommandLine read(int count, char** arguments) {
  CommandLine result;
  bool isNew = false;
  for (int i = 1; i < count; ++i) {
    const std::string option = arguments[i];
    const auto value = [&]() -> std::string {
      if (i + 1 >= count) throw std::runtime_error(option + " needs a value");
      return arguments[++i];
    };
    if (option == "--help" || option == "-h") {
      result.wantsHelp = true;
    } else if (option == "--fullscreen") {
      result.game.fullScreen = true;
    } else if (option == "--size") {
      const std::string size = value();
      const size_t x = size.find('x');
      if (x == std::string::npos) throw std::runtime_error("--size needs something like 1280x720, not " + size);
      result.game.width = static_cast<int>(number(option, size.substr(0, x)));
      result.game.height = static_cast<int>(number(option, size.substr(x + 1)));
    } else if (option == "--notch") {
      result.game.covered = edges(option, value());
    } else if (option == "--data") {
      result.game.data = value();
    } else if (option == "--new") {
      isNew = true;
    } else if (option == "--save") {
      result.game.save = saveNamed(value());
    } else if (option == "--offscreen") {
      result.seconds = number(option, value());
      result.game.picture = Game::Picture::Memory;
    } else if (option == "--picture") {
      result.picture = value();
    } else {
      throw std::runtime_error("Unknown option " + option + "; see --help.");
    }
  }
  const bool isAtHome = !isNew && result.seconds == 0 && result.game.save == Game::Save::AsItIs;
  if (result.game.data.empty() && isAtHome) result.game.data = playersFolder();
  return result;
}

// Message boxes don't break lines by themselves.
std::string inLines(std::string text) {
  constexpr size_t WIDTH = 72;
  for (size_t begin = 0; text.size() - begin > WIDTH;) {
    const size_t blank = text.find_last_of(" \n", begin + WIDTH);
    if (blank == std::string::npos || blank < begin) break;
    text[blank] = '\n';
    begin = blank + 1;
  }
  return text;
}

// Who starts the game from his desktop sees no terminal.
void tell(const std::string& text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Duskmarrow", inLines(text).c_str(), nullptr);
}

// The processor can draw, too: slower, but he can play.
void offerSoftwareDrawing(const std::string& text, char** arguments) {
  constexpr const char *SOFTWARE = "LIBGL_ALWAYS_SOFTWARE", *DRIVER = "__GLX_VENDOR_LIBRARY_NAME";
  if (std::getenv(SOFTWARE)) return tell(text);  // that was tried
  const std::string offer = inLines(text) + "\n\nThe game can also run without the driver, but slower.";
  const SDL_MessageBoxButtonData buttons[] = {{SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, 0, "Close"},
                                              {SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT, 1, "Play without"}};
  const SDL_MessageBoxData box{SDL_MESSAGEBOX_ERROR, nullptr, "Duskmarrow", offer.c_str(), 2, buttons, nullptr};
  int answer = 0;
  if (SDL_ShowMessageBox(&box, &answer) < 0 || answer != 1) return;
  setenv(SOFTWARE, "1", 1);
  setenv(DRIVER, "mesa", 1);
  execv("/proc/self/exe", arguments);  // a process keeps the driver that it has found first
}

}  // namespace

int main(int count, char** arguments) {
  bool hasWindow = false;
  try {
    const CommandLine line = read(count, arguments);
    if (line.wantsHelp) {
      std::fputs(HELP, stdout);
      return 0;
    }
    hasWindow = line.game.picture == Game::Picture::Window;
    // Before anything looks at the clock; the loudspeakers keep out of it too.
    if (line.seconds > 0) base::Clock::takeOver(base::Clock::unixSeconds());
    Game game(line.game);
    if (line.seconds > 0) {
      game.play(line.seconds);
    } else {
      game.run();
    }
    if (!line.picture.empty()) engine::Renderer::get()->savePicture(line.picture);
    return 0;
  } catch (const engine::GraphicsContext::NoDriver& error) {
    std::fprintf(stderr, "%s\n", error.what());
    if (hasWindow) offerSoftwareDrawing(error.what(), arguments);
    return 1;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    if (hasWindow) tell(error.what());
    return 1;
  }
}
