#pragma once

namespace KTV {

// Components on the root of a pooled object hear through it when the object is handed out and taken back.
class ISpawnable {
 public:
  virtual ~ISpawnable() = default;
  virtual void OnSpawn() = 0;    // handed out and active
  virtual void OnDespawn() = 0;  // taken back, still active
};

}  // namespace KTV
