#include "tests/play/GameRun.h"

#include <chrono>
#include <filesystem>
#include <thread>

#include "GCore/core/FBManager.h"
#include "GCore/core/GCore.h"
#include "GCore/core/MissionState.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Roots.h"
#include "engine/core/Assets.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/UiRect.h"
#include "game/enemies/EnemyAsset.h"
#include "game/enemies/SpawnedEnemiesInfo.h"
#include "game/framework/GameController.h"
#include "game/framework/LevelController.h"
#include "game/framework/scenes/SceneTransitionController.h"
#include "game/levels/Level.h"
#include "game/levels/tutorial/TutorialController.h"
#include "game/player/Inventory.h"
#include "game/player/PlayerStats.h"
#include "game/player/weapons/WeaponBase.h"
#include "tests/ui/framework/ScreenShapes.h"
#include "ui/framework/ScreenBase.h"
#include "ui/framework/TweenButton.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/UIInstancePlayerStatus.h"
#include "ui/level/FingerTutorialData.h"

using namespace engine;
using KTV::EventsController;
using KTV::GameState;

namespace {

Object* findBelow(Object& object, const std::string& name) {
  if (!object.isActive()) return nullptr;
  const Canvas* canvas = object.get<Canvas>();
  const CanvasGroup* group = object.get<CanvasGroup>();
  if ((canvas && !canvas->isShown()) || (group && group->alpha() == 0)) return nullptr;
  if (object.name() == name && UiRect::find(object)) return &object;
  for (size_t i = object.children().size(); i-- > 0;) {
    if (Object* found = findBelow(*object.children()[i], name)) return found;
  }
  return nullptr;
}

Vec2 pixelOf(const UiRect& rect) { return rect.canvas()->camera()->worldToScreen(rect.worldCentre()); }

// Those that a finger reaches.
void findButtons(Object& object, std::vector<Object*>& found) {
  if (!object.isActive()) return;
  const UiRect* rect = object.get<Button>() ? UiRect::find(object) : nullptr;
  if (rect && rect->canvas() && rect->canvas()->camera()) {
    const Object* hit = EventSystem::get().objectAt(pixelOf(*rect));
    while (hit && hit != &object) hit = hit->parent();
    if (hit) found.push_back(&object);
  }
  for (const auto& child : object.children()) findButtons(*child, found);
}

std::vector<Object*> reachableButtons() {
  std::vector<Object*> found;
  Scenes::eachRoot([&](Object& root) { findButtons(root, found); });
  return found;
}

const char* nameOf(GameState state) {
  constexpr const char* NAMES[] = {"AppLoading", "Hub",          "GameplayInitialization",
                                   "Gameplay",   "GameOverLost", "GameOverWon"};
  return NAMES[static_cast<int>(state)];
}

}  // namespace

GameRun::GameRun(Game::Save save, Game::Options options) {
  base::Clock::takeOver(1'750'000'000);
  base::seedSharedRandom(5);  // the same fight each time
  if (!std::getenv("LOUD")) base::Log::mute(true);
  base::Log::listen([this](base::Log::Level level, const std::string& line) {
    (level == base::Log::Level::Error ? errors : log).push_back(line);
  });
  if (options.picture == Game::Picture::Window) {
    options.picture = std::getenv("PLAY_PICTURES") ? Game::Picture::Memory : Game::Picture::Nothing;
  }
  isDrawn_ = options.picture == Game::Picture::Memory;
  options.save = save;
  playWith(Hands::Kind::Thumbs);
  game_ = std::make_unique<Game>(options);
  listen();
}

GameRun::~GameRun() {
  game_.reset();
  EventsController::OnGameHubLoaded.clear();
  EventsController::OnGameInitialization.clear();
  EventsController::OnGameStarted.clear();
  EventsController::OnGameOverLost.clear();
  EventsController::OnGameOverWon.clear();
  EventsController::OnAnyGameStateChanged.clear();
  EventsController::OnCherenDespawn.clear();
  EventsController::OnWaveStarted.clear();
  base::Log::listen(nullptr);
  base::Log::mute(false);
  base::Clock::release();
}

void GameRun::listen() {
  // Each state is told of twice: by its own event, then by the one for all.
  const auto announce = [this](GameState state) {
    EXPECT_FALSE(announced_) << nameOf(state);
    announced_ = state;
  };
  EventsController::OnGameHubLoaded.add([=] { announce(GameState::Hub); });
  EventsController::OnGameInitialization.add([=] { announce(GameState::GameplayInitialization); });
  EventsController::OnGameStarted.add([=] { announce(GameState::Gameplay); });
  EventsController::OnGameOverLost.add([=](bool) { announce(GameState::GameOverLost); });
  EventsController::OnGameOverWon.add([=](bool) { announce(GameState::GameOverWon); });
  EventsController::OnAnyGameStateChanged.add([this](GameState state) {
    EXPECT_EQ(std::exchange(announced_, std::nullopt), state) << nameOf(state);
    note(nameOf(state));
  });
  EventsController::OnCherenDespawn.add([this] { note("black"); });
  EventsController::OnWaveStarted.add([this](KTV::Wave&) { note("wave"); });
}

void GameRun::pass(float seconds) {
  for (float time = 0; time < seconds; time += frameTime) {
    game_->app().frame(frameTime);
    if (scene() != scene_) note("scene " + (scene_ = scene()));
  }
}

bool GameRun::until(const std::string& what, const std::function<bool()>& holds, float most) {
  // The game's time flies here. What its background threads do, such as reading the save, may need a moment of ours.
  const auto patience = std::chrono::steady_clock::now() + std::chrono::seconds(10);
  for (float time = 0; time < most || std::chrono::steady_clock::now() < patience; time += frameTime) {
    if (holds()) return true;
    if (time < most) {
      pass(frameTime / 2);
    } else {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      game_->app().frame(0.001f);
    }
  }
  ADD_FAILURE() << "After " << most << " s there was still no " << what
                << ". So far: " << testing::PrintToString(events) << "\nErrors: " << testing::PrintToString(errors);
  return false;
}

std::string GameRun::scene() { return Scenes::active(); }
GameState GameRun::state() { return Assets::only<KTV::GameController>()->GameState(); }

Object* GameRun::find(const std::string& name) {
  Object* result = nullptr;
  int order = INT_MIN;
  Scenes::eachRoot([&](Object& root) {
    const Canvas* canvas = root.getInChildren<Canvas>(false);
    Object* found = findBelow(root, name);
    if (!found || (canvas && canvas->order() < order)) return;
    result = found;
    if (canvas) order = canvas->order();
  });
  return result;
}

std::vector<Vec2> GameRun::buttons() {
  std::vector<Vec2> pixels;
  for (Object* button : reachableButtons()) {
    if (button->name() != "Yes") pixels.push_back(pixelOf(UiRect::of(*button)));
  }
  return pixels;
}

Object* GameRun::findButton(const std::string& button, const std::string& place) {
  if (reachableButtons().empty()) {  // after a key, the first touch only wakes them
    Input::get()->touchDown(0, {640, 5});
    pass(0.05f);
    Input::get()->touchUp(0);
    pass(0.05f);
  }
  for (Object* each : reachableButtons()) {
    const Object* above = place.empty() ? each : each->parent();
    while (above && !place.empty() && above->name() != place) above = above->parent();
    if (each->name() == button && above) return each;
  }
  return nullptr;
}

bool GameRun::press(const std::string& button, const std::string& place) {
  Object* found = findButton(button, place);
  if (found) tap(*found);
  return found;
}

void GameRun::tap(const std::string& name) {
  Object* object = find(name);
  ASSERT_TRUE(object) << "there is no " << name << " on the screen";
  tap(*object);
}

void GameRun::tap(Object& object) { hands_->press(object); }

void GameRun::playWith(Hands::Kind kind) {
  hands_ = Hands::with(kind, [this](float seconds) { pass(seconds); });
}

bool GameRun::tapArrow() {
  const Object* arrow = find("Arrow");
  if (!arrow) return false;
  Object& target = *arrow->parent()->parent();
  for (const KTV::TweenButton* button : target.allInChildren<KTV::TweenButton>(false)) {
    if (!button->isInteractable()) continue;
    tap(target);  // what one sees there, though the button may be a part of it
    break;
  }
  return true;
}

bool GameRun::followArrows(const std::string& what, const std::function<bool()>& holds) {
  return until(what, [&] {
    if (holds()) return true;
    const KTV::ScreenManagerBase* manager = Assets::only<KTV::UIInstanceMain>()->Manager();
    const KTV::ScreenBase* top = manager ? manager->GetScreenOnTop() : nullptr;
    if (tapArrow()) {
      // One thing to do.
    } else if (isOpen("WorldMapDetails") || isOpen("Boosters")) {
      tap("Play");
    } else if (isOpen("Home") && top->IsInteractable()) {  // perhaps he is shown something in a moment
      pass(1);
      if (isOpen("Home") && !find("Arrow")) tap("Play");
    } else if (top) {
      const Object* button = findBelow(top->object(), "Tap");
      if (!button) button = findBelow(top->object(), "Yes");
      button ? tap(button->name()) : hands_->goBack();
    }
    pass(0.5f);
    return false;
  });
}

void GameRun::stepOn() {
  if (tapArrow()) return pass(0.5f);
  for (const char* screen : {"Home", "WorldMapDetails", "Boosters"}) {
    if (isOpen(screen)) return tap("Play");
  }
  const KTV::ScreenBase* top = Assets::only<KTV::UIInstanceMain>()->Manager()->GetScreenOnTop();
  if (!top || !isOpen(top->object().name()) || top->object().name() == "WorldMap") return;
  for (const char* button : {"Tap", "Yes"}) {
    if (findBelow(top->object(), button)) return tap(button);
  }
  hands_->goBack();
}

bool GameRun::goOn() {
  return until("way into the level", [this] {
    stepOn();
    return state() != GameState::Hub;
  });
}

bool GameRun::isOpen(const std::string& screen) {
  const KTV::ScreenManagerBase* manager = Assets::only<KTV::UIInstanceMain>()->Manager();
  if (!manager || manager->IsAnyScreenAnimating()) return false;
  const KTV::ScreenBase* top = manager->GetScreenOnTop();
  return top && top->object().name() == screen;
}

bool GameRun::goHome() {
  return until("home screen", [this] {
    if (isOpen("Home")) return true;
    KTV::ScreenBase* top = Assets::only<KTV::UIInstanceMain>()->Manager()->GetScreenOnTop();
    if (!top || top->object().name() == "Home") return false;
    for (const char* button : {"Home", "On", "Tap", "Next", "Close"}) {
      if (!findBelow(top->object(), button)) continue;
      tap(button);
      return false;
    }
    if (find("Back")) tap("Back");  // of the status bar
    return false;
  });
}

std::shared_ptr<kvlib::MissionState> GameRun::missionOf(KTV::Level& level) {
  const bool isDaily = level.LevelType() == KTV::LevelType::Endless;
  if (!isDaily && level.LevelType() != KTV::LevelType::Defense) return nullptr;
  std::shared_ptr<kvlib::MissionState> mission;
  for (int i = 0; i < 10 && !mission; ++i) {  // none as long as the server hasn't answered
    kvlib::GCore::get().getFBManager().startMission(
        isDaily ? kvlib::MissionType::Daily : kvlib::MissionType::Weekly,
        [&](std::shared_ptr<kvlib::MissionState> state, std::shared_ptr<kvlib::QuickPurchase>) { mission = state; },
        {});
    pass(1);
  }
  EXPECT_TRUE(mission);
  return mission;
}

bool GameRun::enter(KTV::Level& level, std::shared_ptr<kvlib::MissionState> mission) {
  Assets::only<KTV::UIInstanceMain>()->Manager()->CloseAllScreensAndClearQueue({});
  Assets::only<KTV::UIInstancePlayerStatus>()->Manager()->CloseAllScreensAndClearQueue({});
  KTV::LevelController& levels = *KTV::LevelController::Instance();
  levels.UpdateCurrentLevel(levels.GetWorldById(level.LevelBinderInterface()->getWorldId()), &level);
  Assets::only<KTV::SceneTransitionController>()->OnLevelSelected(level, std::move(mission));
  if (!until("start of the level", [] { return state() == GameState::Gameplay; })) return false;
  pass(0.05f);  // the controls have appeared
  return true;
}

void GameRun::push(const std::string& stick, Vec2 direction) {
  stick == "Move" ? hands_->walk(direction.x) : hands_->shoot(direction);
}

// From his gun to some part of an enemy: some of them crawl.
static Vec2 wayTo(const KTV::EnemyAsset& enemy) {
  const KTV::WeaponBase* weapon = KTV::PlayerStats::Instance()->Inventory()->CurrentWeapon();
  const auto hit = enemy.GetRaycastHitOnRandomBodyPart();
  if (!weapon || !hit) return {};
  return (hit->point - weapon->WeaponAimPoint()).normalized();
}

bool GameRun::playLevel(bool fights) {
  if (!until("start of the level", [] { return state() == GameState::Gameplay; })) return false;
  const auto isOver = [] { return state() != GameState::Gameplay; };
  for (float time = 0; time < 300 && !isOver(); time += 0.1f) {
    pass(0.1f);
    if (std::abs(std::fmod(time, 8.0f) - 7) < 0.05f) savePicture("fight_" + std::to_string(static_cast<int>(time)));
    if (!fights || isOver()) continue;
    KTV::PlayerStats& hero = *KTV::PlayerStats::Instance();
    hero.CurrentHealth = std::max(hero.CurrentHealth, leastHealth);
    const float x = hero.PlayerTransform()->worldPosition().x;
    const KTV::EnemyAsset* enemy = Assets::only<KTV::SpawnedEnemiesInfo>()->GetClosestEnemy(x, true);
    const float away = enemy ? enemy->object().worldPosition().x - x : 0;
    const bool isNear = enemy && std::abs(away) < 9;
    const KTV::LevelType type = KTV::LevelController::Instance()->CurrentLevel()->LevelType();
    const bool goesOn = type == KTV::LevelType::Normal || type == KTV::LevelType::Endless;
    float way = isNear || !goesOn ? 0 : 1;
    if (isNear && std::abs(away) < (goesOn ? 2.5f : 5)) way = away > 0 ? -1 : 1;  // out of reach
    push("Move", {way, 0});
    push("Aim", isNear ? wayTo(*enemy) : Vec2());
    if (isNear && std::abs(away) > 1.5f && std::fmod(time, 3.0f) < 0.05f) hands_->useGear();
  }
  for (const char* stick : {"Aim", "Move"}) push(stick, {});
  return until("end of the level", isOver, 1);
}

bool GameRun::followHints(const std::function<bool()>& isOver) {
  using Part = KTV::FingerTutorialData::TutorialHelperPart;
  const KTV::FingerTutorialData& hints = *Assets::only<KTV::FingerTutorialData>();
  bool wasPlaying = false;
  for (int i = 0; i < 2000; ++i) {  // tenths of a second
    pass(0.1f);
    if (scene() != "tutorial" || (isOver && isOver())) {
      for (const char* stick : {"Aim", "Move"}) push(stick, {});
      return true;
    }
    const bool isPlaying = state() == GameState::Gameplay;
    if (!std::exchange(wasPlaying, isPlaying) || !isPlaying) continue;
    const float x = KTV::PlayerStats::Instance()->PlayerTransform()->worldPosition().x;
    const KTV::EnemyAsset* enemy = Assets::only<KTV::SpawnedEnemiesInfo>()->GetClosestEnemy(x, true);
    const float away = enemy ? enemy->object().worldPosition().x - x : 0;
    const bool isNear = enemy && std::abs(away) < 8;
    push("Move", {hints.IsStarted(Part::TH_PART_MOVE) ? (i / 10 % 2 ? -1.0f : 1.0f) : 0, 0});
    if (hints.IsStarted(Part::TH_PART_GEAR) && isNear) hands_->useGear();
    if (hints.IsStarted(Part::TH_PART_TAP_SHOOT)) {
      push("Aim", {});
      if (isNear) hands_->shootNearest();
    } else {
      push("Aim", isNear ? wayTo(*enemy) : Vec2());
    }
  }
  const auto* info = dynamic_cast<KTV::TutorialControllerInfo*>(Assets::find("framework/ControlsTutorial"));
  ADD_FAILURE() << "The tutorial stays at step " << info->TutorialController()->CurrentStepIndex()
                << ". So far: " << testing::PrintToString(events) << "\nErrors: " << testing::PrintToString(errors);
  return false;
}

void GameRun::savePictureOnAllShapes(const std::string& name) {
  if (!isDrawn_) return;
  for (const ScreenShape& shape : SCREEN_SHAPES) {
    shape.show();
    for (int i = 0; i < 2; ++i) game_->app().frame(0);
    savePicture(name + shape.name);
  }
  SCREEN_SHAPES[0].show();
}

void GameRun::savePicture(const std::string& name) {
  if (!isDrawn_) return;
  const std::string folder = base::buildPath("pictures/play/");
  std::filesystem::create_directories(folder);
  Renderer::get()->savePicture(folder + name + ".png");
}
