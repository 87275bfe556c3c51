#pragma once

#include "GCore/economy/BaseOffer.h"
#include "GCore/economy/OfferInfo.h"
#include "tests/ui/framework/HubGame.h"
#include "ui/framework/ScreenData.h"

// The hub as the game runs it: the status bar follows the balances, and what is bought is shown.
class ShopGame : public HubGame {
 public:
  explicit ShopGame(Mode mode = Mode::Nothing);
  ~ShopGame() override = default;

  void own(int crystals, int gold, int tokens = 0);
  kvlib::InventoryInternal& inventory();
  void killAndRestart();
  void reach(int totalIndex);  // a level of the campaign

  // Frames, with purchases shown as they come.
  void run(float seconds);
  // Taps through rewards, messages and questions until one of these screens is on top and rests.
  bool returnTo(std::initializer_list<KTV::ScreenBase*> screens);
  bool answer(bool yes);  // the question whether to spend crystals; false when there is none
  bool isOnTop(KTV::ScreenBase* screen);

  struct Kind {
    const char* name;
    KTV::UIOfferType type;
    std::shared_ptr<kvlib::BaseOffer> offer;
  };
  // Every offer that the home screen may show.
  std::vector<Kind> offers();
  std::shared_ptr<kvlib::BaseOffer> offer(const kvlib::OfferInfo& info);

 private:
  void connect();
  size_t shown_ = 0;  // of the purchases
};
