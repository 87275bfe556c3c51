#include <gmock/gmock.h>

#include <set>

#include "base/Log.h"
#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Assets.h"
#include "engine/core/Files.h"
#include "engine/core/Template.h"
#include "engine/core/Texts.h"
#include "engine/core/TreeReader.h"
#include "engine/core/Type.h"
#include "game/enemies/EnemyAssetType.h"
#include "game/enemies/minds/EnemyState.h"
#include "game/framework/LevelController.h"
#include "game/levels/Level.h"
#include "game/levels/SpawnDatabase.h"
#include "game/levels/spawners/DynamicObjectSpawnerBase.h"
#include "game/levels/tutorial/TutorialTypes.h"

// Reads every asset, template and scene of the game and reports all that is wrong at once.
TEST(Content, HasNoMistakes) {
  std::vector<std::string> problems;
  base::Log::mute(true);
  base::Log::listen([&](base::Log::Level level, const std::string& line) {
    if (level == base::Log::Level::Error) problems.push_back(line);
  });
  {
    engine::App app({.content = base::gamePath("content")});
    app.start();
    for (const std::string& path : app.contentFiles("templates", ".json5")) engine::Template::find(path);
    for (const std::string& path : app.contentFiles("scenes", ".json5")) {
      const std::string file = app.contentFile("scenes/" + path + ".json5");
      base::guarded("scene", [&] { engine::readTree(engine::readFile(file), file, ""); });
    }
  }
  base::Log::listen(nullptr);
  base::Log::mute(false);
  std::string all;
  for (const std::string& problem : problems) all += problem + "\n";
  EXPECT_TRUE(problems.empty()) << problems.size() << " mistakes in the content:\n" << all;
}

TEST(Content, NamesNoTextThatIsMissing) {
  engine::App app({.content = base::gamePath("content")});
  app.start();
  for (const char* folder : {"assets", "templates", "scenes"}) {
    for (const std::string& path : app.contentFiles(folder, ".json5")) {
      const std::string file = engine::readFile(app.contentFile(std::string(folder) + "/" + path + ".json5"));
      for (size_t at = file.find("'$"); at != std::string::npos; at = file.find("'$", at + 1)) {
        const std::string term = file.substr(at + 2, file.find('\'', at + 1) - at - 2);
        EXPECT_TRUE(term.empty() || engine::Texts::has(term)) << "'$" << term << "' in " << folder << "/" << path;
      }
    }
  }
}

// Whoever a wave names can come, and every level is played somewhere.
TEST(Content, HasWhatItsLevelsName) {
  engine::App app({.content = base::gamePath("content")});
  app.start();
  KTV::LevelController& levels = *engine::Assets::only<KTV::LevelController>();
  levels.CacheEnabledWorlds();
  std::vector<KTV::World*> worlds = levels.Worlds();
  worlds.insert(worlds.end(), {levels.ArenaWorld(), levels.ChallengesWorld(), levels.TryWorld(), levels.EndlessWorld(),
                               levels.DefenseWorld()});
  std::set<const engine::Asset*> played;
  for (KTV::World* world : worlds) {
    for (KTV::Level* level : world->Levels()) played.insert({level, level->AltLevel()});
  }
  for (engine::Asset* asset : engine::Assets::all()) {
    auto* level = dynamic_cast<KTV::Level*>(asset);
    if (!level) continue;
    const bool isOfWorlds = level->name().starts_with("worlds/");  // the lesson has one of its own
    EXPECT_TRUE(played.count(level) || !isOfWorlds) << "no world has the level " << level->name();
    for (KTV::Wave* wave : level->Waves()) {
      for (const KTV::SpawnSettings& entry : wave->SpawnSettings()) {
        if (entry.IsGap()) continue;
        const std::string name = engine::Enum<KTV::EnemyAssetType>::nameOf(entry.GetEnemyAssetType());
        const auto* kind = KTV::SpawnDatabase::Instance()->FindKind(entry.GetEnemyAssetType());
        ASSERT_TRUE(kind) << "content/assets/enemies/kinds.json5 has no " << name << ", whom " << level->name()
                          << " wants";
        EXPECT_TRUE(engine::Template::find(kind->templatePath)) << name << " has no template " << kind->templatePath;
      }
    }
  }
}

// What enemies can do, and what levels can bring, is there to be met.
TEST(Content, NamesEveryEnemyStateAndSpawner) {
  engine::App app({.content = base::gamePath("content")});
  std::string all;
  for (const char* folder : {"assets", "templates", "scenes"}) {
    for (const std::string& path : app.contentFiles(folder, ".json5")) {
      all += engine::readFile(app.contentFile(std::string(folder) + "/" + path + ".json5"));
    }
  }
  for (const engine::TypeInfo* type : engine::TypeInfo::all()) {
    if (type->name() == "SpawnableDynamicFallingBulletSpawner") continue;  // for pooled scenery, which no level has
    const bool isState = type->isAsset() && dynamic_cast<KTV::EnemyState*>(type->makeAsset().get());
    const bool isSpawner =
        type->isComponent() && dynamic_cast<KTV::DynamicObjectSpawnerBase*>(type->makeComponent().get());
    if (!isState && !isSpawner) continue;
    EXPECT_NE(all.find(" " + type->name() + ": {"), std::string::npos) << "no content uses " << type->name();
  }
}

// Her words stand in one place; somebody else must want them.
TEST(Content, SaysAllThatTheTutorKnows) {
  engine::App app({.content = base::gamePath("content")});
  std::string all;
  for (const char* folder : {"assets", "templates", "scenes"}) {
    for (const std::string& path : app.contentFiles(folder, ".json5")) {
      if (path != "services/Messages")
        all += engine::readFile(app.contentFile(std::string(folder) + "/" + path + ".json5"));
    }
  }
  for (const auto& [name, type] : engine::Enum<KTV::TutorialMessageType>::get().values()) {
    if (type == KTV::TutorialMessageType::None) continue;
    bool isSaid = type == KTV::TutorialMessageType::TapShootRapidly && all.find("hasAutoAimTutorial: true") != all.npos;
    for (const char* field : {"message: '", "tutorialMessageType: '", "praise: '"}) {
      isSaid |= all.find(field + std::string(name) + "'") != all.npos;
    }
    EXPECT_TRUE(isSaid) << name;
  }
}
