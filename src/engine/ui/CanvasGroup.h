#pragma once

#include "engine/ui/UiElement.h"

namespace engine {

// Fades everything below its object and decides whether it can be used.
class CanvasGroup : public UiElement {
 public:
  float alpha() const { return alpha_; }  // multiplies with those above
  void setAlpha(float alpha) { alpha_ = alpha; }
  bool isInteractable() const { return interactable_; }  // its own word; the buttons below look at all groups
  void setInteractable(bool interactable);
  bool blocksTouches() const { return blocks_; }  // off: pointers pass through all below
  void setBlocksTouches(bool blocks) { blocks_ = blocks; }
  // Whether its controls turn grey while it isn't interactable. A whole screen that moves or is covered keeps its
  // looks.
  bool greysOut() const { return greysOut_; }
  void setIgnoresParents(bool ignores);

  // What the groups on and above this object say together.
  struct Effect {
    float alpha = 1, light = 1;
    bool interactable = true, blocks = true;
    bool grey = false;
  };
  static Effect at(const UiRect& rect);
  Effect under(const Effect& above) const;

  void onEnable() override;
  void onDisable() override;

 private:
  friend void describe(Type<CanvasGroup>& type);
  void tellChildren();
  Effect with(const Effect& others) const;
  float alpha_ = 1;
  bool interactable_ = true;
  bool blocks_ = true;
  bool greysOut_ = true;
  bool darkens_ =
      false;  // its alpha takes the light away instead: what lies below a whole screen must not shine through
  bool ignoresParents_ = false;
};

}  // namespace engine
