/*
 * Declares the two kinds of bundle part, which share one label and differ in how they show a
 * product.
 */
#pragma once

#include "GCore/economy/MetaProduct.h"
#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Only.h"
#include "engine/core/Texts.h"
#include "ui/framework/Types.h"

namespace KTV {

// A part of a bundle: what it is, and how much of it.
class UIStoreSpecialRewardContainer : public engine::Component {
 public:
  void InitalizeWithCurrency(int currency, engine::Color textColor, const std::string& postfix);
  // The base version ignores the product and writes only the count; the chest part overrides it
  // because it needs the chest itself.
  virtual void InitalizeWithMetaProduct(std::shared_ptr<kvlib::MetaProduct> metaProduct, int count,
                                        engine::Color textColor);

 protected:
  friend void describe(engine::Type<UIStoreSpecialRewardContainer>& type);
  // Subclasses set the label through this, as the pointer to it is private.
  void Write(const std::string& text, engine::Color color);

 private:
  engine::Label* rewardValueText_ = nullptr;
};
void describe(engine::Type<UIStoreSpecialRewardContainer>& type);

// Its chests. In the store a tap shows what may be in them.
class UIStoreSpecialRewardChests : public UIStoreSpecialRewardContainer {
 public:
  void InitalizeWithMetaProduct(std::shared_ptr<kvlib::MetaProduct> metaProduct, int count,
                                engine::Color textColor) override;
  void onDisable() override;

 private:
  friend void describe(engine::Type<UIStoreSpecialRewardChests>& type);
  void OnOpenChestDetails();
  engine::Only<UIInstanceMain> uiInstanceMain_;
  engine::Only<UIChestSpawner> uiChestSpawner_;
  engine::UiRect* chestContainer_ = nullptr;
  // Optional, so it may be null.
  engine::Label* chestsCount_ = nullptr;
  // Tested before use, since it is empty until the first fill.
  engine::LifeRef<UIChestObject> chestObject_;
  // Kept from the last fill because the tap that needs it comes later and brings no product along.
  std::shared_ptr<kvlib::MetaProduct> metaProduct_;
};

}  // namespace KTV
