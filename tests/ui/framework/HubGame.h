#pragma once

#include <string>

#include "engine/core/Assets.h"
#include "engine/render/Renderer.h"
#include "tests/GCore/CoreGame.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"

// The screens of the hub with a game core behind them, but no levels: for tests and pictures of single screens.
class HubGame : public kvlib::CoreGame {
 public:
  using Mode = engine::Renderer::Mode;
  explicit HubGame(Mode mode = Mode::Nothing, int width = 1280, int height = 720);
  ~HubGame() override { stop(); }

  // Draws only for who wants to look: SCREEN=all before the program.
  static Mode forPictures();
  void savePicture(const std::string& file, int width = 1280, int height = 720);  // under the build folder's pictures/
  void savePictureOnAllShapes(const std::string& name);

  void frames(int count = 1);  // at 60 a second
  void pass(float seconds) { frames(static_cast<int>(seconds * 60 + 0.5f)); }

  // Opens it and waits until it stands.
  void open(KTV::ScreenBase& screen, std::any data = {});
  void tap(engine::Object& object);  // in its middle
  void useKeys();                    // from now on they lead from one control to the next
  void press(const char* key);

  KTV::UIInstanceMain& main() const { return *engine::Assets::only<KTV::UIInstanceMain>(); }
  engine::Object& statusBar() const { return engine::Assets::only<KTV::UIInstancePlayerStatus>()->Manager()->object(); }
  KTV::ScreenRegistry& screens() const { return main().Screens(); }

 protected:
  std::unique_ptr<engine::App> startApp() override;
  std::vector<kvlib::WorldInterface*> worldsToBind() override;
  void openHub();  // after start()

 private:
  Mode mode_;
  int width_, height_;
};
