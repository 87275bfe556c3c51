#pragma once

#include "engine/core/Component.h"
#include "game/framework/ISpawnable.h"
#include "ui/framework/Types.h"

namespace KTV {

// The small tile of a card in rows and grids. Still without its looks.
class CardAccessTile : public engine::Component, public ISpawnable {
 public:
  kvlib::ICard* CardInfo = nullptr;
  engine::CanvasGroup& CanvasGroup() const { return *canvasGroup_; }
  // The large one that it grows into.
  const CardDataTile& DataTileTemplate() const { return *dataTileTemplate_; }
  void SetDataTileTemplate(CardDataTile& original) { dataTileTemplate_ = &original; }

  virtual void ReloadSkinEquipped() {}  // for the tiles of heroes

  void OnSpawn() override {}
  void OnDespawn() override {}

 protected:
  friend void describe(engine::Type<CardAccessTile>& type);
  engine::CanvasGroup* canvasGroup_ = nullptr;
  CardDataTile* dataTileTemplate_ = nullptr;
  engine::Image *cardImage_ = nullptr, *cardBackgrounImage_ = nullptr;
  engine::Label* cardsCountText_ = nullptr;
  engine::Material *enabledStateCardImageMaterial_ = nullptr, *disabledStateCardImageMaterial_ = nullptr,
                   *enabledStateBackgroundImageMaterial_ = nullptr, *disabledStateBackgroundImageMaterial_ = nullptr;
  engine::Image* equippedImage_ = nullptr;  // may be none
};
void describe(engine::Type<CardAccessTile>& type);

}  // namespace KTV
