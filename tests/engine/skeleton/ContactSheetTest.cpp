#include <gmock/gmock.h>

#include <algorithm>

#include "base/Roots.h"
#include "engine/core/App.h"
#include "engine/core/Type.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"
#include "engine/render/text/WorldText.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/Skeletons.h"

using namespace engine;

namespace {

struct Row {
  const char* animation;
  std::vector<const char*> over;  // what the other tracks play
  int frames;
  bool aims = false;  // from 60 degrees up to 45 down instead of through its time
};
struct Sheet {
  const char* rig;
  std::vector<std::string> skins;
  std::vector<Row> rows;  // what isn't here follows by itself
};

// The game's part in a pose: both hands stay on the weapon.
void aim(Skeleton& skeleton, float degrees) {
  skeleton.bone("aim_torso").setAngle(degrees * 0.35f);
  skeleton.bone("aim_arms").setAngle(degrees * 0.65f);
  skeleton.bone("aim_head").setAngle(degrees * 0.25f);
}

// How every animation looks, frame by frame: for the eye. Pictures go to the build's folder, one for each rig.
class ContactSheet : public testing::TestWithParam<Sheet> {
 protected:
  App app{{.content = base::gamePath("content")}};
};

TEST_P(ContactSheet, EveryAnimationHasItsRow) {
  constexpr float WIDTH = 31, PIXELS = 60;
  const Sheet& sheet = GetParam();
  app.addSystem<Renderer>(Renderer::Options{.mode = Renderer::Mode::Memory});
  app.addSystem<Skeletons>();
  const int failures = Rig::failures();
  const Rig& rig = *Rig::get(sheet.rig);
  ASSERT_EQ(Rig::failures(), failures);
  std::vector<Row> rows = sheet.rows;
  for (const auto& animation : rig.animations()) {
    const char* name = animation->name().c_str();
    const bool isThere =
        std::any_of(rows.begin(), rows.end(), [&](const Row& row) { return row.animation == animation->name(); });
    if (!isThere) rows.push_back({name, {}, 8});
  }

  float y = 0;
  for (const Row& row : rows) {
    const Animation* animation = rig.animation(row.animation);
    ASSERT_TRUE(animation) << row.animation;
    Object& line = Object::create(row.animation);
    const float width = WIDTH / static_cast<float>(row.frames);
    Rect space{0, 0, 0, 2.5f};
    int visible = 0;
    for (int frame = 0; frame < row.frames; ++frame) {
      const int last = animation->loops() ? row.frames : std::max(row.frames - 1, 1);
      const float time = row.aims ? 0 : animation->length() * static_cast<float>(frame) / static_cast<float>(last);
      auto& skeleton = line.addChild("frame").add<Skeleton>();
      skeleton.setRig(Rig::get(sheet.rig));
      skeleton.setSkins(sheet.skins);
      const auto play = [&](const char* name) {
        skeleton.tracks().set(rig.animation(name)->track(), name).setTime(time);
      };
      for (const char* name : row.over) play(name);
      play(row.animation);
      skeleton.refresh();
      if (row.aims) aim(skeleton, 60 - 15 * static_cast<float>(frame));
      if (skeleton.bounds().height > 0.5f) ++visible;
      space = space.united(skeleton.bounds());
      skeleton.object().setPosition({width * (static_cast<float>(frame) + 0.5f), 0, 0});
    }
    EXPECT_GE(visible, row.frames * 3 / 4) << row.animation;  // some rise out of nothing or go there
    space.height = std::min(space.height, 6.0f);
    y -= space.height + 0.7f;
    line.setPosition({0, y - space.y, 0});
    auto& ground = line.addChild("ground").add<Sprite>();
    ground.object().setPosition({WIDTH / 2, -0.06f, 0});
    ground.setSize({WIDTH, 0.12f});
    ground.setColor(Color::hex(0x3a2340));
    ground.setOrder(-1);
    auto& title = line.addChild("title").add<WorldText>();
    title.object().setPosition({0.1f, space.y + space.height + 0.3f, 0});
    title.setText(row.aims ? row.animation + std::string(", aimed") : row.animation);
    title.setStyle({.size = 40, .align = TextAlign::Left, .wrap = false});
  }
  Object& eye = Object::create("eye");
  eye.setPosition({WIDTH / 2, y / 2 - 0.2f, 0});
  auto& camera = eye.add<Camera>();
  camera.setSize(-y / 2 + 0.4f);
  camera.setBackground(Color::hex(0x7a5470));
  Renderer::get()->resize(static_cast<int>(WIDTH * PIXELS), static_cast<int>(camera.size() * 2 * PIXELS));
  app.frame(0);
  Renderer::get()->savePicture(base::buildPath("sheet_") + std::string(sheet.rig) + ".png");
}

TEST(Rigs, AllOfTheGameLoad) {
  App app{{.content = base::gamePath("content")}};
  const int failures = Rig::failures();
  for (const std::string& rig : app.contentFiles("rigs", ".rig.json5")) Rig::get(rig);
  EXPECT_EQ(Rig::failures(), failures);
  Rig::forgetAll();
}

const Sheet sheets[] = {
    {"hero",
     {"rifle", "grenade"},
     {{"idle", {"rifle_idle", "head_idle"}, 12},
      {"walk", {"rifle_idle", "head_idle"}, 12},
      {"back_walk", {"rifle_aim", "head_idle"}, 12},
      {"run", {"rifle_idle", "head_idle"}, 12},
      {"win", {}, 12},
      {"death_forward", {}, 8},
      {"death_back", {}, 8},
      {"dodge_front", {}, 12},
      {"dodge_back", {}, 12},
      {"head_idle", {"idle", "rifle_idle"}, 12},
      {"rifle_idle", {"idle"}, 12},
      {"rifle_aim", {"idle"}, 12},
      {"rifle_aim", {"idle"}, 8, true},
      {"rifle_attack", {"idle"}, 10},
      {"rifle_reload", {"idle"}, 12},
      {"throw", {"idle", "rifle_idle"}, 12},
      {"hit_front", {"idle", "rifle_idle"}, 10},
      {"thrown_back", {"idle", "rifle_idle"}, 10},
      {"hit_back", {"idle", "rifle_idle"}, 10}}},
    {"walker",
     {},
     {{"idle", {}, 12},
      {"walk", {}, 12},
      {"attack", {}, 12},
      {"hit", {"idle"}, 10},
      {"death", {}, 8},
      {"crawl", {}, 8},
      {"rise", {}, 10}}},
    {"chest",
     {"epic"},
     {{"idle", {}, 8},
      {"static", {}, 1},
      {"idle_open", {}, 8},
      {"shake", {}, 8},
      {"despawn", {}, 8},
      {"jump", {}, 10},
      {"jump_open", {}, 10},
      {"jump_up", {}, 8},
      {"jump_top", {}, 8},
      {"jump_down", {}, 8},
      {"drop_down", {}, 10},
      {"open_card", {"idle", "lid"}, 8},
      {"open_new_card", {"idle", "lid"}, 8},
      {"lid", {"idle"}, 8}}},
    {"tank", {}, {}},
    {"mech", {}, {}},
    {"pickup", {}, {}},
    {"drone", {}, {}},
    {"turret", {}, {}},
    {"robot", {}, {}},
    {"brute", {}, {{"idle", {}, 8}, {"walk", {}, 8}, {"smash", {}, 8}, {"hit", {"walk"}, 8}, {"death", {}, 8}}},
};
INSTANTIATE_TEST_SUITE_P(All, ContactSheet, testing::ValuesIn(sheets),
                         [](const auto& info) { return std::string(info.param.rig); });

}  // namespace
