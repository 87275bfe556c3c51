#include <gmock/gmock.h>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UiRect.h"
#include "game/framework/AudioControllerBase.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/framework/UIErrorMessagePopupScreen.h"
#include "ui/home/UIHomeScreen.h"
#include "ui/home/UISettingsScreen.h"

using namespace KTV;

TEST(Settings, SayAndChangeHowThingsAre) {
  HubGame game;
  auto& audio = *engine::Assets::only<AudioControllerBase>();
  game.core().setSoundCallback([&audio](bool isOn) { audio.TriggerAudioStateChanged(isOn); });
  UISettingsScreen& settings = *game.screens().Get<UISettingsScreen>();
  const auto part = [&](const char* name) -> engine::Object& { return *settings.object().find(name); };
  const auto text = [&](const char* name) { return part(name).getInChildren<engine::Label>()->text(); };
  const auto soundPicture = [&] { return part("Sound").find("Icon")->get<engine::Image>()->picture(); };
  game.open(*game.screens().Get<UIHomeScreen>());
  game.open(settings);
  EXPECT_EQ(text("Player"), "Player ID: NaN");
  EXPECT_EQ(text("Aim"), "AUTO AIM : 14.18");
  settings.object().getInChildren<engine::Slider>()->setValue(20.5f);
  settings.PerformBack();
  game.pass(1);
  EXPECT_EQ(game.core().getAimAssist(0), 20.5f);  // also with the next start
  game.open(settings);

  const engine::Picture* on = soundPicture();
  game.tap(part("Sound"));
  EXPECT_FALSE(game.core().getSoundState());
  EXPECT_NE(soundPicture(), on);
  game.pass(0.5f);  // not a double tap
  game.tap(part("Sound"));
  EXPECT_TRUE(game.core().getSoundState());
  EXPECT_EQ(soundPicture(), on);

  game.tap(part("SignIn"));  // waits for the platform's answer
  EXPECT_FALSE(part("SignIn").isActive());
  game.pass(0.5f);
  EXPECT_TRUE(UIErrorMessagePopupScreen::Instance()->ErrorMessageScreenOpened());  // and hears of it
  game.pass(10);
  ASSERT_TRUE(game.core().isLoggedInGameServices());
  const float height = engine::UiRect::of(part("Window")).height();
  settings.ReloadGameServices();
  game.frames();
  EXPECT_LT(engine::UiRect::of(part("Window")).height(), height);  // no gap is left
  EXPECT_FALSE(part("Services").isActive());  // this platform leaves signing out to its own settings
  EXPECT_THAT(game.errors, testing::IsEmpty());
}
