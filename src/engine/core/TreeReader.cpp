/*
 * Builds a tree of objects from a JSON5 text in two stages. read() makes objects and components
 * and sets their fields, first copying the templates named by 'use', while references are left
 * with the linker. finish() then links them, fills fields that were left out, checks for missing
 * ones and runs the configure hooks. The sets `given` and `wired` carry from one tree to the next
 * which fields were written and which were found by rule. copyTree() is the shared way to
 * duplicate a tree, for 'use' as well as for instantiating.
 */
#include "engine/core/TreeReader.h"

#include "engine/core/Layers.h"
#include "engine/core/World.h"

namespace engine {

namespace {

// Makes the whole structure without touching the components' fields, and notes each pair of
// original and copy in `remap` and `components`. Destroyed children are left out.
void copyObjects(const Object& from, Object& to, Remap& remap,
                 std::vector<std::pair<const Component*, Component*>>& components) {
  remap.add(&from, &to);
  to.setLayer(from.layer());
  to.setPosition(from.position());
  to.setRotation(from.rotation());
  to.setScale(from.scale());
  to.setActive(from.isActiveSelf());
  for (const auto& component : from.components()) {
    Component& copy = to.add(component->type());
    copy.setEnabled(component->isEnabled());
    remap.add(component.get(), &copy);
    components.emplace_back(component.get(), &copy);
  }
  for (const auto& child : from.children()) {
    if (!child->isDestroyed()) copyObjects(*child, to.addChild(child->name()), remap, components);
  }
}

std::map<std::string, Template::ShortForm> ownShortForms() {
  return {
      {"at",
       [](Object& object, const Content& in, Linker& linker) {
         Vec3 position;
         ContentValue<Vec3>::read(position, in, linker);
         object.setPosition(position);
       }},
      {"angle", [](Object& object, const Content& in, Linker&) { object.setAngle(static_cast<float>(in.number())); }},
      {"scale",
       [](Object& object, const Content& in, Linker& linker) {
         // One number scales all axes alike. Two values leave the depth at 1, so [2, 3] becomes
         // (2, 3, 1).
         if (in.value.isNumber()) return object.setScale(static_cast<float>(in.number()));
         Vec3 scale;
         ContentValue<Vec3>::read(scale, in, linker);
         if (in.value.size() == 2) scale.z = 1;
         object.setScale(scale);
       }},
      {"active",
       [](Object& object, const Content& in, Linker& linker) {
         bool active = true;
         ContentValue<bool>::read(active, in, linker);
         object.setActive(active);
       }},
      {"layer",
       [](Object& object, const Content& in, Linker&) {
         const int layer = Layers::find(in.text());
         if (layer < 0) in.failUnknown("there is no layer '" + in.text() + "'", in.text(), Layers::names());
         object.setLayer(layer);
       }},
  };
}

}  // namespace

void copyTree(const Object& from, Object& to, Remap& remap, const std::set<ContentTree::FieldOf>* skip) {
  std::vector<std::pair<const Component*, Component*>> components;
  copyObjects(from, to, remap, components);
  // A second pass, because a field may refer to an object or component further down the tree; by
  // now `remap` knows a counterpart for each of them.
  for (const auto& [original, copy] : components) {
    const TypeInfo& type = original->type();
    const void* source = type.self(const_cast<Component&>(*original));
    void* target = type.self(*copy);
    for (const TypeInfo::Field& field : type.fields()) {
      // `skip` names the original's components, not the copies.
      if (!skip || !skip->count({original, &field})) field.copy(source, target, remap);
    }
  }
}

// Starts with the built-in forms; adding one under the same key replaces it.
std::map<std::string, Template::ShortForm>& TreeReader::shortForms() {
  static auto& forms = *new std::map<std::string, Template::ShortForm>(ownShortForms());
  return forms;
}

TreeReader::TreeReader(ContentTree& tree, Use use) : tree_(tree), use_(std::move(use)) {}

void TreeReader::read(std::string_view json5, const std::string& file, std::string name) {
  file_ = file;
  const base::Json json = base::parseJson5(json5, file);
  // The root exists before the linker, which is given it to search from.
  tree_.root = World::make(std::move(name), true);
  linker_ = std::make_unique<Linker>(tree_.root.get());
  readObject(*tree_.root, {json, file_, 1}, true);
  tree_.read = true;
}

// `fresh` says that this object was just made, not copied from a template. A template can be
// copied into a fresh object only.
void TreeReader::readObject(Object& object, const Content& in, bool fresh) {
  // 'use' is handled before all other keys, wherever it stands in the text, so the object's own
  // entries change what the template brought.
  for (const auto& entry : in.fields()) {
    if (entry.key != "use") continue;
    if (!fresh) in.of(entry).fail("'" + object.name() + "' comes from a template already; it can't use another one");
    readUse(object, in.of(entry));
  }
  for (const auto& entry : in.fields()) {
    const Content value = in.of(entry);
    // Set anew for each entry, since reading the children under 'in' leaves it at one of them.
    linker_->current = &object;
    if (entry.key == "use") continue;
    if (entry.key == "in") {
      readChildren(object, value);
    } else if (auto form = shortForms().find(entry.key); form != shortForms().end()) {
      // Short forms are asked first and so hide a component of the same name.
      form->second(object, value, *linker_);
    } else if (const TypeInfo* type = TypeInfo::find(entry.key); type && type->isComponent()) {
      readComponents(object, *type, value);
    } else {
      std::vector<std::string> known{"use", "in"};
      for (const auto& [key, each] : shortForms()) known.push_back(key);
      for (const TypeInfo* each : TypeInfo::all()) {
        if (each->isComponent()) known.push_back(each->name());
      }
      value.failUnknown("'" + entry.key + "' is neither a component nor a short form (children stand under 'in')",
                        entry.key, known);
    }
  }
}

void TreeReader::readUse(Object& object, const Content& in) {
  const ContentTree& used = use_(in.text(), in);
  Remap remap;
  // Fields that the template filled by rule are not copied. They stay at their defaults and fill()
  // finds them again in this tree, where something else may fit.
  copyTree(*used.root, object, remap, &used.wired);
  for (const auto& [component, field] : used.given) {
    // What the template's text gave counts as given here too, or fill() would overwrite it by
    // rule.
    tree_.given.emplace(static_cast<const Component*>(remap.find(component)), field);
  }
  // Until the text names such a component itself, errors about it point to the line of 'use'.
  eachComponent(object, [&](Component& component) { lines_[&component] = in.line; });
}

void TreeReader::readChildren(Object& object, const Content& in) {
  for (const auto& entry : in.fields()) {
    Object* child = nullptr;
    for (const auto& each : object.children()) {
      // A child of that name which came with the template is changed in place; otherwise a new one
      // is added.
      if (each->name() == entry.key) child = each.get();
    }
    const bool fresh = !child;
    if (fresh) child = &object.addChild(entry.key);
    readObject(*child, in.of(entry), fresh);
  }
}

void TreeReader::readComponents(Object& object, const TypeInfo& type, const Content& in) {
  std::vector<Component*> present;
  for (const auto& component : object.components()) {
    if (&component->type() == &type) present.push_back(component.get());
  }
  if (!in.isListNotFields()) {
    // A single description changes the first component of exactly this type, or adds one when
    // there is none.
    readComponent(present.empty() ? object.add(type) : *present.front(), in);
    return;
  }
  for (size_t i = 0; i < in.value.size(); ++i) {  // several of one kind
    // Entries match the present components by position: with one from the template and a list of
    // three, the first is changed and two are added.
    readComponent(i < present.size() ? *present[i] : object.add(type), in.of(in.list()[i]));
  }
}

void TreeReader::readComponent(Component& component, const Content& in) {
  lines_[&component] = in.line;
  const TypeInfo& type = component.type();
  for (const auto& entry : in.fields()) {
    // Any component can be switched with 'enabled', unless its type describes a field of that
    // name, which then gets the value.
    if (entry.key == "enabled" && !type.field("enabled")) {
      bool enabled = true;
      ContentValue<bool>::read(enabled, in.of(entry), *linker_);
      component.setEnabled(enabled);
      continue;
    }
    const TypeInfo::Field& field = detail::fieldFor(type, in, entry);
    field.read(type.self(component), in.of(entry), *linker_);
    // Other fields needn't be noted, as fill() asks for these two kinds alone.
    if (field.wireValue || field.missingValue) tree_.given.emplace(&component, &field);
  }
}

void TreeReader::fill(Component& component) {
  const TypeInfo& type = component.type();
  void* self = type.self(component);
  for (const TypeInfo::Field& field : type.fields()) {
    const bool given = tree_.given.count({&component, &field});
    // The rule runs before the check below, so a required field that it could fill isn't reported.
    // A given field is left alone, even if its value is empty.
    if (field.wireValue && !given) {
      field.wire(self, &component.object());
      tree_.wired.emplace(&component, &field);
    }
    if (field.missingValue && !given && field.missing(self)) {
      const base::Json none;
      Content{none, file_, lines_[&component]}.fail(type.name() + " on '" + component.object().name() + "' needs '" +
                                                    field.name + "'");
    }
  }
}

// The order matters: links first, then rules and checks for the whole tree, and the hooks in a
// pass of their own, so that onConfigure() finds the other components filled too. If anything
// throws, `ready` stays false and use() refuses the tree.
void TreeReader::finish() {
  linker_->link();
  eachComponent(*tree_.root, [&](Component& component) { fill(component); });
  eachComponent(*tree_.root, [&](Component& component) {
    try {
      component.onConfigure();
    } catch (const std::exception& error) {
      const base::Json none;
      Content{none, file_, lines_[&component]}.fail(component.type().name() + " on '" + component.object().name() +
                                                    "': " + error.what());
    }
  });
  tree_.ready = true;
}

}  // namespace engine
