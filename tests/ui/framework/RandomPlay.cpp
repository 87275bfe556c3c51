#include "tests/ui/framework/RandomPlay.h"

#include <gtest/gtest.h>

#include <map>
#include <random>

#include "engine/ui/Canvas.h"
#include "ui/framework/ScreenBase.h"

using namespace KTV;

void playAtRandom(ScreenManagerBase& manager, const std::vector<ScreenBase*>& screens,
                  const std::function<void(int frames)>& pass, int rounds,
                  const std::function<std::any(ScreenBase*)>& dataFor) {
  std::map<ScreenBase*, std::string> reports;  // one letter for each
  const auto note = [&](ScreenManagerBase::OnScreenEvent& event, char letter) {
    const ScreenManagerBase::OnScreenEvent::Listener listener = [&reports, letter](ScreenBase* screen) {
      reports[screen] += letter;
    };
    event.add(listener);
    return std::shared_ptr<void>(nullptr, [&event, listener](void*) { event.remove(listener); });
  };
  const std::shared_ptr<void> notes[] = {note(ScreenManagerBase::OnOpenScreenAnimationStarted, 'o'),
                                         note(ScreenManagerBase::OnOpenScreenAnimationEnded, 'O'),
                                         note(ScreenManagerBase::OnCloseScreenAnimationStarted, 'c'),
                                         note(ScreenManagerBase::OnCloseScreenAnimationEnded, 'C')};

  std::mt19937 random(7);
  const auto chance = [&](size_t of) { return random() % of; };
  for (int round = 0; round < rounds; ++round) {
    for (int step = 0; step < 12; ++step) {
      ScreenBase* any = screens[chance(screens.size())];
      const std::any data = dataFor ? dataFor(any) : std::any();
      const bool animated = chance(3) > 0;
      ScreenBase* top = manager.GetScreenOnTop();
      switch (chance(8)) {
        case 0:
          if (top) top->PerformBack();
          break;
        case 1:
          if (manager.IsScreenOpen(any)) manager.CloseScreen(any, animated);
          break;
        case 2:
          if (top) manager.ToggleScreen(top, any, data, animated);
          break;
        case 3:
          if (chance(4) == 0) manager.CloseAllScreensAndClearQueue({});
          break;
        default:
          manager.OpenScreen(any, data, animated);
      }
      pass(static_cast<int>(chance(12)));
    }
    pass(360);

    ScreenBase* top = manager.GetScreenOnTop();
    ASSERT_FALSE(manager.IsAnyScreenAnimating()) << round;
    if (!top || !top->IsPopup()) ASSERT_EQ(manager.EnqueuedScreensCount(), 0) << round;
    for (ScreenBase* each : screens) {
      const std::string what = "round " + std::to_string(round) + ": " + each->object().name();
      const bool isOpen = manager.IsScreenOpen(each);
      ASSERT_EQ(each->ScreenCanvas()->isEnabled(), isOpen) << what;
      if (isOpen) ASSERT_EQ(each->IsInteractable(), each == top) << what;
      ASSERT_EQ(each->ScreenCanvas()->isTouchable(), each == top) << what;
      const std::string& report = reports[each];
      for (size_t i = 0; i < report.size(); ++i) ASSERT_EQ(report[i], "oOcC"[i % 4]) << what;
      ASSERT_EQ(report.size() % 4, isOpen ? 2u : 0u) << what;
    }
    if (top && top->IsPopup()) manager.CloseScreen(top, false);
  }
}
