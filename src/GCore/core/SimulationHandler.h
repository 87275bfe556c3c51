#pragma once

#include "GCore/core/Types.h"
#include "base/Handle.h"

namespace kvlib {

namespace Papka::Simulation {
class JobResult;
class Server;
}  // namespace Papka::Simulation

// Development only: has levels played automatically for an outside balancing tool, one job at a time.
class SimulationHandler : public base::Referable {
 public:
  SimulationHandler(GCore& core, InventoryInternal& inventory);
  ~SimulationHandler() override;

  void onCommand(const Text& data);                          // from the server's thread; none: the connection broke
  void onJobResult(const Papka::Simulation::JobResult& js);  // ends the job
  void sendJobResult(const Papka::Simulation::JobResult& js);

 private:
  void startJob(const std::string& text);

  GCore& core_;
  InventoryInternal& inventory_;
  bool isInJob_ = false;
  std::unique_ptr<Papka::Simulation::Server> server_;
};

}  // namespace kvlib
