/*
 * Writes a distance on a road sign: the number as it is passed in, followed by m or ft depending
 * on UIInstanceMain::isMetric.
 */
#include "game/levels/modes/GameplayScoreSign.h"

#include "engine/core/Type.h"
#include "engine/render/text/WorldText.h"
#include "ui/framework/UIInstanceMain.h"

namespace KTV {

void describe(engine::Type<GameplayScoreSign>& type) {
  type.field("metersText", &GameplayScoreSign::metersText_).fromChildren().required();
}
static engine::Registered<GameplayScoreSign> registered;

void GameplayScoreSign::Initalize(int metres) {
  metersText_->setText(
      engine::format(UIInstanceMain::isMetric ? "{0:N0}<size=0.45>m</size>" : "{0:N0}<size=0.45>ft</size>", metres));
}

}  // namespace KTV
