#pragma once

#include <string>

#include "base/Handle.h"

namespace engine {

class TypeInfo;
template <class T>
class Type;

// Configuration that all share, a live object read from content/assets/. Lives for the whole process and may keep
// state. All are created, then linked to each other, then enabled, before the first scene.
class Asset : public base::Referable {
 public:
  const std::string& name() const { return name_; }  // its path below content/assets/, without the ending
  const TypeInfo& type() const { return *type_; }

  virtual void onCreate() {}  // after its own values were read; references to others are not filled yet
  virtual void onLinked() {}  // all references of all assets are filled; nobody is enabled yet
  virtual void onEnable() {}
  virtual void onDisable() {}  // at the end of the process

 private:
  friend class AssetFile;
  std::string name_;
  const TypeInfo* type_ = nullptr;
};

}  // namespace engine
