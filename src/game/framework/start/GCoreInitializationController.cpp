#include "game/framework/start/GCoreInitializationController.h"

#include <algorithm>

#include "GCore/core/GCore.h"
#include "NativeComm/InitialSceneLoader.h"
#include "NativeComm/util/Runtime.h"
#include "base/Log.h"
#include "engine/core/App.h"
#include "engine/core/ContentFailure.h"
#include "engine/core/Format.h"
#include "engine/core/Scenes.h"
#include "engine/core/Texts.h"
#include "engine/core/Time.h"
#include "engine/core/Type.h"
#include "game/framework/start/GTWrapper.h"
#include "ui/framework/widgets/UIPreloaderScreen.h"

namespace KTV {

void describe(engine::Type<GCoreInitializationController>& type) {
  type.field("preloadUI", &GCoreInitializationController::preloadUI_).required();
}
static engine::Registered<GCoreInitializationController> registered;

void GCoreInitializationController::onStart() {
  preloadUI_->Show();
  InitializeSettings();
  InitializeGCore();
}

// The rest is how the engine is made: it pauses without focus, keeps fingers and mouse apart, and its tweens are
// linear.
void GCoreInitializationController::InitializeSettings() {
  NativeComm::Runtime::get().neverSleeps = true;
  UpdateGraphicsQuality();
}

void GCoreInitializationController::UpdateGraphicsQuality() {
  const std::string frame(20, '-');
  base::Log::info(engine::format("{0}\nContent: {1}\nPlayer's files: {2}\nQuality: {3}\n{0}", frame,
                                 engine::App::get().options().content, engine::App::get().dataFolder(),
                                 kvlib::GCore::get().getAssetsVariantFromQuality()));
}

void GCoreInitializationController::InitializeGCore() {
  wait_.For("the player's save, his sign-in and the game's content");
  kvlib::GCore& core = kvlib::GCore::get();
  core.setGTWrapper(std::make_unique<GTWrapper>());
  core.initCore(
      [self = base::Ref(this)] {
        if (self) self->StartGame();
      },
      [&core] {
        using Names = NativeComm::InitialSceneLoader::Names;
        return std::make_unique<NativeComm::InitialSceneLoader>("scenes", core.getAssetsVariantFromQuality(), Names{},
                                                                Names{"scenes", "misc", "assets", "sounds"});
      },
      [preloader = base::Ref(preloadUI_)](int progress, NativeComm::Action<> askCellData, NativeComm::Text error) {
        if (askCellData) {
          askCellData();
        } else if (!preloader) {
          return;
        } else if (error) {
          preloader->OnErrorMessage(*error, [] { kvlib::GCore::get().startInitialSceneLoad(); });
        } else if (progress > 0) {
          preloader->OnNewProgress(progress);
        }
      });
}

void GCoreInitializationController::StartGame() {
  wait_.Over();
  SetFrameRate(kvlib::GCore::get().getFPSFromQuality());
  LoadGame();
}

void GCoreInitializationController::LoadGame() {
  engine::Scenes::loadOverFrames("Game Init", [self = base::Ref(this)](bool loaded) {
    if (loaded || !self) return;
    // What the scene misses is most often an asset that could not be read. Assets are read once.
    using engine::ContentFailure;
    const bool hasAssets = ContentFailure::asset.empty();
    const auto retry = [self] {
      if (self) self->LoadGame();
    };
    self->preloadUI_->OnErrorMessage(
        engine::Texts::format("errors/damaged_file", hasAssets ? ContentFailure::scene : ContentFailure::asset),
        hasAssets ? retry : Action());
  });
}

void GCoreInitializationController::SetFrameRate(int frameRate) {
  engine::App::get().setFrameRate(frameRate);
  engine::Time::setFixedStep(1.0f / static_cast<float>(std::min(frameRate, 60)));
  DebugLogTargetFPS(frameRate);
}

void GCoreInitializationController::DebugLogTargetFPS(int frameRate) {
  base::Log::info(engine::format("Target FPS: {0}, Fixed DT: {1}", frameRate, engine::Time::fixedStep()));
}

}  // namespace KTV
