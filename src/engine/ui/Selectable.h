#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvent.h"

namespace engine {

class Picture;

// A colour for each state of a control.
struct ColorBlock {
  Color normal, highlighted, pressed, selected, disabled;
  float fadeDuration = 0.1f;
};
void describe(Type<ColorBlock>& type);

// Other pictures for its states; none: the normal one.
struct StatePictures {
  Picture *highlighted = nullptr, *pressed = nullptr, *selected = nullptr, *disabled = nullptr;
};
void describe(Type<StatePictures>& type);

// A control that can be pressed and selected, and shows it: by another picture, by a colour over its picture, and by
// its face, the part with caption and icons, which follows the plate down when pressed and pales when disabled.
class Selectable : public UiElement,
                   public IPointerEnterHandler,
                   public IPointerExitHandler,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public ISelectHandler,
                   public IMoveHandler {
 public:
  enum class State : uint8_t { Normal, Highlighted, Pressed, Selected, Disabled };

  bool isInteractable() const { return interactable_ && groupsAllow_; }  // itself, and every group above
  void setInteractable(bool interactable);
  State state() const { return shown_; }
  const ColorBlock& colors() const { return colors_; }
  void setColors(const ColorBlock& colors) { colors_ = colors; }
  Graphic* target() const { return target_; }

  Rect seenAt() const;  // in pixels, whichever camera shows it

  // Whether keyboard and gamepad can use it now.
  virtual bool canBeSelected() const;
  // The nearest one in this direction that can be selected.
  Selectable* findNext(Direction direction) const;
  // The first one that can be selected, as one reads; of all, or of those below an object.
  static Selectable* first(const Object* below = nullptr);

  // Shows a state; called with every change of it.
  virtual void doStateTransition(State state, bool instant);
  virtual void instantClearState();  // forgets pointer and selection and looks normal at once
  virtual void onCanvasGroupChanged();

  void onPointerEnter(PointerEvent& event) override;
  void onPointerExit(PointerEvent& event) override;
  void onPointerDown(PointerEvent& event) override;
  void onPointerUp(PointerEvent& event) override;
  void onSelect() override;
  void onDeselect() override;
  void onMove(Direction direction) override;

  void onEnable() override;
  void onDisable() override;

 protected:
  friend void describe(Type<Selectable>& type);
  void updateState(bool instant);

 private:
  static constexpr float PALE = 0.5f;                                // what a disabled face keeps of its alpha
  bool keepsLooks() const { return interactable_ && !groupsGrey_; }  // though a group above holds it back
  void showPicture(State state);

  Graphic* target_ = nullptr;
  ColorBlock colors_;
  StatePictures pictures_;
  Picture* normal_ = nullptr;  // the target's own
  UiRect* face_ = nullptr;
  Vec2 pressShift_;
  Object* focus_ = nullptr;  // shown while it's selected
  bool interactable_ = true;
  bool navigable_ = true;  // by keyboard and gamepad

  bool groupsAllow_ = true;
  bool groupsGrey_ = false;
  bool inside_ = false, pressed_ = false, selected_ = false;
  bool pale_ = false;  // how the face is shown now
  Vec2 shifted_;
  State shown_ = State::Normal;
  bool keptLooks_ = true;  // when that was shown
};

}  // namespace engine
