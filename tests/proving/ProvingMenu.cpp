#include "tests/proving/ProvingMenu.h"

#include "engine/core/Template.h"
#include "engine/core/Time.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollRect.h"

void describe(engine::Type<ProvingMenu>& type) {
  type.field("list", &ProvingMenu::list_).fromChildren().required();
  type.field("row", &ProvingMenu::row_).required();
  type.field("rows", &ProvingMenu::rows_);
}
static engine::Registered<ProvingMenu> registered;

void ProvingMenu::onCreate() {
  engine::Object* content = list_->object().find("Content");
  for (int i = 1; i <= rows_; ++i) {
    engine::Object& row = engine::Template::instantiate(*row_, {}, {}, content);
    row.getInChildren<engine::Label>()->setText("<sprite=5> " + std::to_string(i * 250) + "   <sprite=3> " +
                                                std::to_string(i * 7));
  }
}

void ProvingMenu::onFrame() {
  list_->setVerticalNormalizedPosition(0.5f + 0.5f * std::cos(static_cast<float>(engine::Time::now()) * 0.8f));
}
