#include "app/Game.h"

#include <SDL.h>
#include <SDL_image.h>

#include "GCore/core/GCore.h"
#include "NativeComm/Other.h"
#include "app/SaveSeed.h"
#include "engine/Systems.h"
#include "engine/audio/Audio.h"
#include "engine/core/Scenes.h"
#include "engine/render/GraphicsContext.h"
#include "engine/ui/Ui.h"
#include "server/GameServer.h"

using namespace engine;

namespace {

Renderer::Mode modeOf(Game::Picture picture) {
  switch (picture) {
    case Game::Picture::Window:
      return Renderer::Mode::Window;
    case Game::Picture::Memory:
      return Renderer::Mode::Memory;
    case Game::Picture::Nothing:
      break;
  }
  return Renderer::Mode::Nothing;
}

// By which the player finds the game among his other windows.
void showIcon(const std::string& file) {
  SDL_Surface* icon = IMG_Load(file.c_str());
  if (icon) SDL_SetWindowIcon(GraphicsContext::window(), icon);
  SDL_FreeSurface(icon);
}

}  // namespace

Game::Game(const Options& options) {
  const bool hasWindow = options.picture == Picture::Window;
  if (!options.data.empty()) folderLock_.emplace(options.data);
  app_ = std::make_unique<App>(
      App::Options{.content = options.content, .extraContent = options.extraContent, .data = options.data});
  addSystems(*app_,
             {.mode = modeOf(options.picture),
              .width = options.width,
              .height = options.height,
              .fullScreen = options.fullScreen,
              .onlySaved = options.picture == Picture::Memory && !options.drawsUnseen},
             {.devices = hasWindow});
  if (hasWindow) {
    showIcon(app_->contentFile("art/ui/faces/brann.svg"));
    NativeComm::Other::showPage = [](const std::string& url) {
      if (url.starts_with("https://") || url.starts_with("http://")) SDL_OpenURL(url.c_str());
    };
  }
  app_->addSystem<Audio>();
  if (options.save != Save::AsItIs) app_->addSystem<SaveSeed>(options.save);
  app_->start();
  Ui::setCovered(options.covered);
  // Answers for the game server as long as no setting names another.
  server::GameServer::startInProcess(app_->dataFolder(), kvlib::GCore::settings().requestKeyText);
  Scenes::load("core-init");
}

Game::~Game() {
  app_->quit();  // while the core is there, everybody can still tell it something
  kvlib::GCore::destroy();
  server::GameServer::stopInProcess();
}

void Game::run() { app_->run(); }

void Game::play(float seconds, float frame) {
  for (float time = 0; time < seconds && !app_->isQuitting(); time += frame) app_->frame(frame);
}
