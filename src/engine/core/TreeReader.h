#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Content.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"

namespace engine {

// A tree of objects as a file describes it, with what trees made from it must know of its fields.
struct ContentTree {
  using FieldOf = std::pair<const Component*, const TypeInfo::Field*>;
  std::unique_ptr<Object> root;
  std::set<FieldOf> given;  // by the file or by a template that it uses
  std::set<FieldOf> wired;  // left out and filled by rule; a tree made from this one finds its own
  bool read = false;        // all objects and components are there
  bool ready = false;       // and all their references
};

// Copies components, children and placement of a tree into a fresh object, without running a hook. `skip` leaves single
// fields as they are.
void copyTree(const Object& from, Object& to, Remap& remap, const std::set<ContentTree::FieldOf>* skip = nullptr);

// A whole tree from a text: read and finished. Templates that it names are loaded.
std::unique_ptr<Object> readTree(std::string_view json5, const std::string& file, std::string name);

// Reads one file of objects, a template or a scene.
class TreeReader {
 public:
  using Use = std::function<const ContentTree&(const std::string& path, const Content& in)>;
  TreeReader(ContentTree& tree, Use use);

  void read(std::string_view json5, const std::string& file, std::string name);  // everything but references
  void finish();  // references, rules for those left out, then the configure hooks

  static std::map<std::string, Template::ShortForm>& shortForms();

 private:
  void readObject(Object& object, const Content& in, bool fresh);
  void readUse(Object& object, const Content& in);
  void readChildren(Object& object, const Content& in);
  void readComponents(Object& object, const TypeInfo& type, const Content& in);
  void readComponent(Component& component, const Content& in);
  void fill(Component& component);

  ContentTree& tree_;
  Use use_;
  std::string file_;
  std::unique_ptr<Linker> linker_;
  std::map<const Component*, int> lines_;  // where each was last named
};

}  // namespace engine
