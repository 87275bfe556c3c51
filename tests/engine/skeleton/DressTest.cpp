/*
 * Checks how a skeleton is dressed: which picture each slot shows under skins, changes by the game
 * and animation, and where the points of those pictures lie. The fixture writes two images, a rig
 * and an animation into the test game, then gives the rig to one doll. Tests change the doll and
 * read the outcome from its pose, its slots or its bones. The files count in hundredths of a world
 * unit, with y down.
 */
#include <gmock/gmock.h>

#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/Pixels.h"
#include "engine/render/Renderer.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/Skeletons.h"
#include "tests/engine/core/TestGame.h"

using namespace engine;

namespace {

class DressTest : public testing::Test {
 protected:
  DressTest() {
    game.app.addSystem<Skeletons>();
    game.write("art/stick.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="20"/>)");
    game.write("art/hat.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="40"/>)");
    game.write("rigs/doll.rig.json5", R"({
      bones: { body: {}, hand: { parent: 'body', at: [50, -100], angle: 90 } },
      slots: [{ name: 'hand', picture: 'weapon' }, { name: 'head', bone: 'body', picture: 'hat', tint: '#ff0000' }],
      pictures: { hat: { file: 'hat', pivot: [20, 40] }, bare: { file: 'hat', pivot: [0, 0] } },
      skins: {
        rifle: { weapon: { file: 'stick', pivot: [10, 10], points: { muzzle: [100, 10] } } },
        pistol: { weapon: { file: 'hat', pivot: [0, 0], points: { muzzle: [40, 0] } } },
        hood: { hat: { file: 'stick', pivot: [0, 0] } } } })");
    game.write("rigs/doll.anim.json5", R"({ animations: {
      wink: { length: 1, slots: { head: { picture: [[0, 'bare'], [0.5, null]], tint: [[0, '#00ff00'], [1, '#0000ff00']] } } } } })");
    // Comes last, as the rig is looked up by name and its files must exist by then.
    doll.setRig(Rig::get("doll"));
  }
  // Gives the name of the image file, not of the rig's picture, so 'weapon' reads as 'stick' under
  // the rifle skin. A slot that shows nothing has no part, which becomes an empty string.
  std::string shown(int slot) {
    const Rig::Part* part = doll.pose().part(slot);
    return part ? part->picture->name() : "";
  }
  TestGame game;
  Skeleton& doll = Object::create("doll").add<Skeleton>();
};

TEST_F(DressTest, SkinsAreWornTogetherAndTheLastOneWins) {
  EXPECT_EQ(shown(0), "") << "a weapon that only skins have";
  EXPECT_EQ(shown(1), "hat");
  doll.setSkins({"rifle", "hood"});
  EXPECT_EQ(shown(0), "stick");
  EXPECT_EQ(shown(1), "stick");
  doll.wear("pistol");
  EXPECT_EQ(shown(0), "hat");
  doll.takeOff("pistol");
  EXPECT_EQ(shown(0), "stick");
  doll.setSkin("default");
  EXPECT_EQ(shown(0) + shown(1), "hat");
  EXPECT_THAT(game.errors, testing::IsEmpty());
}

// The rifle's muzzle lies 100 - 10 = 90 units from its pivot, so 0.9 below the hand at height 1,
// which leaves 0.1. The pistol's 40 units leave 0.6.
TEST_F(DressTest, PointsMoveWithThePictureThatIsWorn) {
  const Bone muzzle = doll.bone("muzzle");
  ASSERT_TRUE(muzzle);
  const struct {
    const char* skin;
    Vec2 position;  // the hand at (0.5, 1) turns what it holds downwards
  } cases[] = {{"rifle", {0.5f, 0.1f}}, {"pistol", {0.5f, 0.6f}}};
  for (const auto& each : cases) {
    doll.setSkin(each.skin);
    EXPECT_NEAR(distance(muzzle.worldPosition(), each.position), 0, 1e-5) << each.skin;
    EXPECT_NEAR(muzzle.worldAngle(), -90, 1e-3);
    doll.setPicture("hand", "");  // put away, it is still where it would be
    EXPECT_NEAR(distance(muzzle.worldPosition(), each.position), 0, 1e-5) << each.skin;
    doll.resetSlots();
  }
}

TEST_F(DressTest, SlotsCanBeChangedAndPutBack) {
  doll.setPicture("head", "");
  doll.setSlotTint("hand", {1, 1, 1, 0.5f});
  EXPECT_EQ(shown(1), "");
  EXPECT_FLOAT_EQ(doll.slotTint("hand").a, 0.5f);
  doll.resetPicture("head");
  EXPECT_EQ(doll.picture("head"), "hat");
  doll.resetSlots();
  EXPECT_FLOAT_EQ(doll.slotTint("hand").a, 1);
  // An unknown slot and an unknown picture report one error each, and the head keeps its hat.
  doll.setPicture("tail", "hat");
  doll.setPicture("head", "crown");
  EXPECT_EQ(doll.picture("head"), "hat");
  EXPECT_EQ(game.errors.size(), 2u);

  doll.tracks().set(0, "wink");
  doll.tracks().advance(0.25f);
  EXPECT_EQ(doll.picture("head"), "bare");
  EXPECT_EQ(doll.slotTint("head"), (Color{0, 0.75f, 0.25f, 0.75f}));
  doll.tracks().advance(0.25f);
  EXPECT_EQ(doll.picture("head"), "");
  // The fade starts from the last tint shown, (0, 0.5, 0.5, 0.5). Half of its 0.1 s later the tint
  // is half-way to the slot's red, (1, 0, 0, 1).
  doll.tracks().setEmpty(0, 0.1f);
  doll.tracks().advance(0.05f);
  EXPECT_EQ(doll.picture("head"), "hat") << "pictures switch at once";
  EXPECT_EQ(doll.slotTint("head"), (Color{0.5f, 0.25f, 0.25f, 0.75f})) << "tints fade";
}

TEST_F(DressTest, InACanvasAUnitOfThePicturesIsOneOfTheCanvas) {
  // Without a skin only the hat is shown, 40 units wide, hence 0.4.
  const Rect inWorld = doll.bounds();
  EXPECT_FLOAT_EQ(inWorld.width, 0.4f);
  doll.setInCanvas(true);
  EXPECT_FLOAT_EQ(doll.bounds().width, 40);
  EXPECT_FLOAT_EQ(doll.bone("hand").worldPosition().y, 100);
}

}  // namespace
