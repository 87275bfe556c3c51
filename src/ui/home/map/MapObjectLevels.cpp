/*
 * Shows the levels of one world on its island: buttons, stars, the hero beside the selected level,
 * and a row of lamps with the star total. Initalize stores the world and the selection, and
 * ReloadData draws everything from these two. A choice of level changes the selection, draws
 * again, tells the map and then presses play on the details screen. A selection of -1 means none;
 * cast to size_t it becomes larger than any list, which the size checks rely on.
 */
#include "ui/home/map/MapObjectLevels.h"

#include "engine/core/Type.h"
#include "engine/render/Picture.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/framework/TimeController.h"
#include "game/levels/Level.h"
#include "game/levels/World.h"
#include "game/levels/tutorial/TutorialController.h"
#include "ui/framework/UIInstanceMain.h"
#include "ui/framework/widgets/ScreenAspectChangeDetector.h"
#include "ui/framework/widgets/UILevelSelectButton.h"
#include "ui/home/map/MapObject.h"
#include "ui/home/map/MapReward.h"
#include "ui/home/map/UIWorldMapDetailsScreen.h"

namespace KTV {

void describe(engine::Type<MapObjectLevels::MapRewardInfo>& type) {
  using T = MapObjectLevels::MapRewardInfo;
  type.field("levelIx", &T::levelIx);
  type.field("mapRewardPlaceholder", &T::mapRewardPlaceholder);
  type.field("shaker", &T::shaker);
}
void describe(engine::Type<MapObjectLevels>& type) {
  using T = MapObjectLevels;
  // Order matters: the place of a button among the children is the index of its level, and the
  // stars follow the same order.
  type.field("levelButtons", &T::levelButtons_).fromChildren();
  type.field("levelStars", &T::levelStars_).fromChildren();
  type.field("mapObject", &T::mapObject_);
  type.field("mapRewards", &T::mapRewards_);
  type.field("hero", &T::hero_);
  type.field("heroHeight", &T::heroHeight_);
  type.field("lamps", &T::lamps_);
  type.field("lampOn", &T::lampOn_);
  type.field("lampOff", &T::lampOff_);
  type.field("starsText", &T::starsText_);
  type.method("SetSelectedLevelIx", &T::SetSelectedLevelIx);
}
static engine::Registered<MapObjectLevels> registered;

// He breathes, and holds his rifle.
static void Stand(const engine::Object& hero) {
  // The hero needs a Skeleton among its children, as the result isn't tested. The two animations
  // lie on separate tracks and so run together.
  engine::Tracks& tracks = hero.getInChildren<engine::Skeleton>()->tracks();
  tracks.set(0, "idle");
  tracks.set(2, "rifle_idle");
}

void MapObjectLevels::onCreate() {
  if (hero_) Stand(hero_->object());
  ScreenAspectChangeDetector::OnOrientationChanged.add(base::method<&MapObjectLevels::OnOrientationChanged>(this));
}

void MapObjectLevels::onDestroy() {
  // The event is static and outlives the component; without this it would call one that is
  // destroyed.
  ScreenAspectChangeDetector::OnOrientationChanged.remove(base::method<&MapObjectLevels::OnOrientationChanged>(this));
}

void MapObjectLevels::Initalize(KTV::World* world, int selectedLevelIx) {
  world_ = world;
  selectedLevelIx_ = selectedLevelIx;
  ReloadData(false);
}

// at() throws for an index outside the list, -1 included. So the world needs at least as many
// levels as there are buttons.
const Level& MapObjectLevels::LevelAt(int levelIx) const { return *world_->Levels().at(static_cast<size_t>(levelIx)); }

engine::Tween MapObjectLevels::ReloadData(bool animated) {
  if (!world_) return {};
  // Without animation the sequence stays empty, and the buttons are set at once.
  const engine::Sequence sequence = animated ? engine::sequence() : engine::Sequence();
  for (int i = 0; i < static_cast<int>(levelButtons_.size()); ++i) {
    const bool isLatest = CheckIfIsLatestLevel(i);
    // For an animated reload the latest button is first set as an ordinary one, so that the second
    // call has a change to play.
    ReloadButton(i, isLatest && !animated, true);
    if (animated) sequence.insert(0, ReloadButton(i, isLatest, false));
  }
  PlaceHero();
  ShowProgress();
  return sequence.unscaled(TimeController::DevIgnoreUITimeScale);
}

engine::Tween MapObjectLevels::ReloadButton(int levelIx, bool isLatest, bool isInstant) const {
  const Level& level = LevelAt(levelIx);
  using State = LevelSelectButtonState;
  State state = level.IsComplete() ? State::Unlocked : State::UnlockedAndIncomplete;
  if (levelIx == selectedLevelIx_) state = State::UnlockedAndFocused;
  // The order of these lines is the ranking: locked beats focused, and focused beats complete. A
  // selected level in a locked world thus shows as locked.
  if (world_->IsLocked() || level.IsLocked()) state = State::Locked;
  const size_t place = static_cast<size_t>(levelIx);
  const engine::Tween change =
      levelButtons_[place]->Initialize(state, isLatest, isInstant, level.LevelTotalIndex(), level.Stars());
  // There may be fewer star rows than buttons; the later buttons then do without.
  if (place < levelStars_.size()) {
    levelStars_[place]->object().setActive(level.IsComplete());
    levelStars_[place]->PopulateWithStars(level.Stars());
  }
  return change;
}

bool MapObjectLevels::CheckIfIsLatestLevel(int levelIx) const {
  if (world_->IsComplete() || world_->IsLocked() || LevelAt(levelIx).IsComplete()) return false;
  // The next level to play is an unfinished one right after a finished one. With levels 0 to 2
  // done it is 3, but not 4. The test for 0 comes first, so that no level -1 is asked for.
  return levelIx == 0 || LevelAt(levelIx - 1).IsComplete();
}

void MapObjectLevels::SetSelectedLevelIx(int levelIx) {
  // While a tutorial runs, a press on a level neither selects nor starts it.
  if (runningTutorialsInfo_->RunningTutorialsCount() > 0) return;
  // The selection has to be stored and told to the map before play is pressed, so that both know
  // the new level.
  SetSelectedLevelIxInternal(levelIx);
  uiInstanceMain_->Screens().Get<UIWorldMapDetailsScreen>()->OnPlayButtonPressed();
}

void MapObjectLevels::SetSelectedLevelIxInternal(int levelIx) {
  selectedLevelIx_ = levelIx;
  ReloadData(false);
  mapObject_->OnNewLevelSelected();
}

void MapObjectLevels::AnimateUnlockedButton() {
  const size_t place = static_cast<size_t>(selectedLevelIx_);
  // Leaves before LevelAt, which would throw for a selection of -1.
  if (!world_ || place >= levelButtons_.size()) return;
  const Level& level = LevelAt(selectedLevelIx_);
  levelButtons_[place]->Initialize(LevelSelectButtonState::UnlockedAndFocused, CheckIfIsLatestLevel(selectedLevelIx_),
                                   false, level.LevelTotalIndex(), level.Stars());
}

void MapObjectLevels::MarkAllLevelsSeen() {
  if (world_) world_->MarkAllLevelsSeen();
}

void MapObjectLevels::DeactivateShake() {
  for (const UILevelSelectButton* button : levelButtons_) {
    // A button may have no shaker.
    if (button->Shaker()) button->Shaker()->StopShakeAnimation();
  }
}

void MapObjectLevels::SetColorCoding(engine::Color btnTextColor, engine::Color roadColor) {
  for (UILevelSelectButton* button : levelButtons_) button->SetColors(btnTextColor, roadColor);
}

void MapObjectLevels::PlaceHero() {
  const size_t place = static_cast<size_t>(selectedLevelIx_);
  if (!hero_) return;
  // Without a selected level he is hidden and keeps his old place.
  hero_->object().setActive(place < levelButtons_.size());
  if (place >= levelButtons_.size()) return;
  const engine::UiRect& button = engine::UiRect::of(levelButtons_[place]->object());
  // A button at (120, -40) and a heroHeight_ of 30 put him at (120, -10).
  hero_->setAnchoredPosition(button.anchoredPosition() + engine::Vec2{0, heroHeight_});
}

void MapObjectLevels::ShowProgress() const {
  int stars = 0;
  const std::vector<Level*>& levels = world_->Levels();
  for (const Level* level : levels) stars += level->Stars();
  // Stops at the shorter of the two lists, and is passed over without lamps_. Each lamp needs an
  // Image and children named "Light" and "Hero".
  for (size_t i = 0; lamps_ && i < lamps_->children().size() && i < levels.size(); ++i) {
    const engine::Object& lamp = *lamps_->children()[i];
    const bool isNext = CheckIfIsLatestLevel(static_cast<int>(i));
    lamp.get<engine::Image>()->setPicture(levels[i]->IsComplete() ? lampOn_ : lampOff_);
    // The lamp of the next level turns transparent, and a small hero stands in its place.
    lamp.get<engine::Image>()->setAlpha(isNext ? 0 : 1);
    lamp.find("Light")->setActive(levels[i]->IsComplete());
    lamp.find("Hero")->setActive(isNext);
    if (isNext) Stand(*lamp.find("Hero"));
  }
  // Three stars a level: 20 stars in a world of 12 levels give "20/36".
  if (starsText_) starsText_->format("{0}/{1}", stars, 3 * levels.size());
}

}  // namespace KTV
