/*
 * Reads a simulation job from JSON and builds the JSON of its result. The numbers read through
 * intIn() count as 0 when absent, while the difficulty ratio must be a valid number in text form.
 * A result holds either the figures of a played level or just an error.
 */
#include "GCore/core/SimulationJob.h"

#include <charconv>

#include "GCore/core/ICard.h"
#include "GCore/core/InventoryInternal.h"
#include "GCore/core/Read.h"

namespace kvlib::Papka::Simulation {

Job::Job(const std::string& text) : data_(base::parseJson(text)) {
  if (!data_.isObject()) throw std::runtime_error("A job must be an object");
}

std::string Job::getWorldId() const { return data_.get("wid").asString(); }
int Job::getLevelIndex() const { return intIn(data_, "lidx"); }
int Job::getHitPercentage() const { return intIn(data_, "hpe"); }
int Job::getLevelVersion() const { return intIn(data_, "lvlv"); }

float Job::getDifficultyRatio() const {
  const Json value = data_.get("difr");
  const std::string& text = value.asString();
  float ratio = 0;
  // The whole text must be a number: "0.5" gives 0.5, but "0.5x" and an empty text throw.
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), ratio);
  if (error != std::errc() || end != text.data() + text.size()) throw std::runtime_error("Not a number: " + text);
  return ratio;
}

// Sets the player's values first and then each listed card by its id. An unknown id throws midway,
// and the values set before it stay.
void Job::initInventory(InventoryInternal& inventory) const {
  inventory.setSimulationParams(intIn(data_, "rk"), intIn(data_, "xp"), intIn(data_, "strs"), intIn(data_, "c"),
                                intIn(data_, "g"), 0, 0, data_.get("eqw").asString(), textIn(data_, "eqg"));
  for (const auto& [id, card, line] : data_.get("crds").entries()) {
    ICard* known = inventory.getCardById(id);
    if (!known) throw std::runtime_error("Unknown card: " + id);
    known->setSimulationParams(intIn(card, "c"), intIn(card, "l"));
  }
}

// A level that wasn't completed reports 0 stars, whatever was passed in.
JobResult::JobResult(bool completed, int stars, int hitPercentage, int durationSeconds, int remainingHealth,
                     int autoAimPercentage)
    : data_(Json::object({{PREF_COMPLETED, completed ? 1 : 0},
                          {PREF_STARS, completed ? stars : 0},
                          {PREF_HIT_PER, hitPercentage},
                          {PREF_DURATION, durationSeconds},
                          {PREF_REMAINING_HEALTH, remainingHealth},
                          {PREF_AUTO_AIM_PERCENTAGE, autoAimPercentage}})) {}

// Cuts the text after LONGEST_ERROR characters; a shorter one stays whole.
JobResult::JobResult(const std::string& error) : data_(Json::object({{PREF_ERROR, error.substr(0, LONGEST_ERROR)}})) {}

// None for the result of a played level, which has no such key.
Text JobResult::getError() const { return textIn(data_, PREF_ERROR); }

}  // namespace kvlib::Papka::Simulation
