/*
 * Takes jobs as text from the simulation server, sets up the inventory for each and starts the
 * wanted level. Commands arrive on the server's thread and are passed on through
 * CoreNativeBehaviour before they touch the game. A job lasts from startJob() to onJobResult(),
 * which frees the handler for the next one and sends the answer.
 */
#include "GCore/core/SimulationHandler.h"

#include "GCore/core/GCore.h"
#include "GCore/core/LevelBinder.h"
#include "GCore/core/SimulationJob.h"
#include "GCore/core/SimulationServer.h"
#include "NativeComm/util/CoreNativeBehaviour.h"
#include "base/Log.h"
#include "engine/core/Format.h"

namespace kvlib {

using Papka::Simulation::Job;
using Papka::Simulation::JobResult;
using Papka::Simulation::Server;

// server_ is the last member, so it is built after and destroyed before the ones that its callback
// leads to.
SimulationHandler::SimulationHandler(GCore& core, InventoryInternal& inventory)
    : core_(core),
      inventory_(inventory),
      server_(std::make_unique<Server>([this](const Text& data) { onCommand(data); }, GCore::settings().simulationHost,
                                       GCore::settings().simulationPort)) {}

SimulationHandler::~SimulationHandler() = default;

void SimulationHandler::onCommand(const Text& data) {
  if (!data) return;
  // The text is copied because the command runs later, and the handler may be gone by then.
  NativeComm::CoreNativeBehaviour::run([self = base::Ref(this), text = *data] {
    if (self) self->startJob(text);
  });
}

void SimulationHandler::startJob(const std::string& text) {
  if (isInJob_) {
    // The second command is dropped without an answer to the server.
    base::Log::info("!!! We are already in a job");
    return;
  }
  isInJob_ = true;
  try {
    const Job job(text);
    job.initInventory(inventory_);
    LevelBinder* level = core_.findLevelByWorldAndIndex(job.getWorldId(), job.getLevelIndex());
    if (!level) throw std::runtime_error("Unknown level");
    if (!level->isCampaignLevel()) throw std::runtime_error("Not a campaign level");
    if (level->getVersion() != job.getLevelVersion()) {
      // For job version 3 and level version 4 the text says client 3, server 4.
      return onJobResult(
          JobResult(engine::format("{0}, index: {1} versions missmatch! Client version: {2}, server version: {3}",
                                   job.getWorldId(), job.getLevelIndex(), job.getLevelVersion(), level->getVersion())));
    }
    // isInJob_ stays set after this, until onJobResult() gets the outcome.
    level->startSimulation(job.getHitPercentage(), job.getDifficultyRatio());
  } catch (const std::exception& failure) {
    const std::string error = std::string("Remote EX: ") + failure.what() + ", json: " + text;
    base::Log::error("EX: " + error);
    // A failed job must end here too, or every later command would be dropped as a second job.
    onJobResult(JobResult(error));
  }
}

void SimulationHandler::onJobResult(const JobResult& js) {
  isInJob_ = false;
  sendJobResult(js);
}

void SimulationHandler::sendJobResult(const JobResult& js) { server_->sendJobResult(base::writeJson(js.getData())); }

}  // namespace kvlib
