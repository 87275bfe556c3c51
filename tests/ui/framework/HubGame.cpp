#include "tests/ui/framework/HubGame.h"

#include <filesystem>

#include "base/Roots.h"
#include "engine/Systems.h"
#include "engine/core/Template.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiRect.h"
#include "game/framework/LevelController.h"
#include "game/framework/TimeController.h"
#include "game/framework/analytics/DuskmarrowAnalytics.h"
#include "game/framework/pools/PoolManager.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "tests/ui/framework/ScreenShapes.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/home/UIPlayerStatusScreen.h"

HubGame::HubGame(Mode mode, int width, int height) : mode_(mode), width_(width), height_(height) {
  start();
  openHub();
}

void HubGame::openHub() {
  KTV::LevelController::Instance()->Initialize();
  for (const int step : {0, 100, 200, 300, 400}) core().completeTutorial(step);
  engine::Object::create("Analytics").add<KTV::DuskmarrowAnalytics>();
  engine::Object::create("Time").add<KTV::TimeController>();
  engine::Object::create("Pools").add<KTV::PoolManager>();
  engine::Template::instantiate(engine::Template::load("services/Heroes"));
  engine::Template::instantiate(engine::Template::load("services/Screens"));
  KTV::UIInstanceMain::isActive = false;  // an earlier game may have left it
  for (int i = 0; i < 60 && !KTV::UIInstanceMain::isActive; ++i) frames();
  KTV::UIInstancePlayerStatus& status = *engine::Assets::only<KTV::UIInstancePlayerStatus>();
  engine::Assets::only<KTV::SceneTransitionController>()->OnGameInitializationStarted();  // black behind the screens
  status.Manager()->OpenScreen(status.Screens().Get<KTV::UIPlayerStatusScreen>(), {}, false);
}

std::vector<kvlib::WorldInterface*> HubGame::worldsToBind() {
  KTV::LevelController& levels = *engine::Assets::only<KTV::LevelController>();
  levels.CacheEnabledWorlds();
  std::vector<kvlib::WorldInterface*> result(levels.Worlds().begin(), levels.Worlds().end());
  result.insert(result.end(), {levels.ArenaWorld(), levels.ChallengesWorld(), levels.TryWorld(), levels.EndlessWorld(),
                               levels.DefenseWorld()});
  return result;
}

std::unique_ptr<engine::App> HubGame::startApp() {
  auto app = std::make_unique<engine::App>(engine::App::Options{
      .content = base::gamePath("content"), .extraContent = std::getenv("HUB_CONTENT") ?: "", .data = folder()});
  engine::addSystems(*app, {.mode = mode_, .width = width_, .height = height_, .onlySaved = true}, {.devices = false});
  app->start();
  return app;
}

HubGame::Mode HubGame::forPictures() { return std::getenv("SCREEN") ? Mode::Memory : Mode::Nothing; }

void HubGame::savePicture(const std::string& file, int width, int height) {
  if (mode_ == Mode::Nothing) return;
  engine::Renderer& renderer = *engine::Renderer::get();
  if (width != width_ || height != height_) {
    renderer.resize(width_ = width, height_ = height);
    frames(6);
  }
  const std::string path = base::buildPath("pictures/" + file);
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  renderer.savePicture(path);
}

void HubGame::savePictureOnAllShapes(const std::string& name) {
  if (mode_ == Mode::Nothing) return;
  for (const ScreenShape& shape : SCREEN_SHAPES) {
    engine::Ui::setCovered(shape.covered);
    savePicture(name + shape.name + ".png", shape.width, shape.height);
  }
  engine::Ui::setCovered({});
}

void HubGame::frames(int count) {
  for (int i = 0; i < count; ++i) app().frame(1.0f / 60);
}

void HubGame::open(KTV::ScreenBase& screen, std::any data) {
  main().Manager()->OpenScreen(&screen, std::move(data), true);
  for (int i = 0; i < 120 && (i == 0 || main().Manager()->IsAnyScreenAnimating()); ++i) frames();
}

void HubGame::useKeys() {
  engine::Template::instantiate(*engine::Template::read("{ InputController: {}, NavigationController: {} }", "keys"));
}

void HubGame::press(const char* key) {
  engine::Input::get()->key(key, true);
  frames(3);
  engine::Input::get()->key(key, false);
  pass(0.5f);
}

void HubGame::tap(engine::Object& object) {
  const engine::UiRect& rect = engine::UiRect::of(object);
  engine::Input::get()->touchDown(0, rect.canvas()->camera()->worldToScreen(rect.worldCentre()));
  frames(2);
  engine::Input::get()->touchUp(0);
  frames(2);
}
