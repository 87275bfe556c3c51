/*
 * Gives the physics tests a running app with a Physics system, helpers that build objects, and a
 * component that records what the physics tells it. A test makes boxes, moves them and calls
 * step() or steps(); Witness hooks then write lines into one list shared by all witnesses, which
 * step() empties first and returns.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/core/App.h"
#include "engine/core/Layers.h"
#include "engine/core/Type.h"
#include "engine/physics/Body.h"
#include "engine/physics/Colliders.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Physics.h"
#include "tests/engine/core/TestGame.h"

namespace engine {

// Writes down what it is told, as "A enters B", and runs the reaction of the test.
class Witness : public Component {
 public:
  static inline std::vector<std::string> heard;
  std::function<void(const std::string& what, Collider& other)> react;
  // Grows over the whole life of the witness; step() empties only the shared lines.
  std::vector<Contact> contacts;

  void onTriggerEnter(Collider& other) override { hear(" enters ", other); }
  void onTriggerStay(Collider& other) override { hear(" stays with ", other); }
  void onTriggerExit(Collider& other) override { hear(" leaves ", other); }
  void onContact(const Contact& contact) override {
    contacts.push_back(contact);
    hear(" hits ", contact.other);
  }

 private:
  void hear(const std::string& what, Collider& other) {
    // Written before the reaction runs, so the line stands even if the reaction destroys either
    // object.
    heard.push_back(object().name() + what + other.object().name());
    if (react) react(what, other);
  }
};

class PhysicsTest : public testing::Test {
 protected:
  PhysicsTest() : physics(app.addSystem<Physics>()) {
    app.start();
    Witness::heard.clear();
  }

  Object& make(const std::string& name, const std::string& layer, Vec2 at) {
    Object& object = Object::create(name);
    object.setLayer(Layers::of(layer));
    object.setPosition(at);
    return object;
  }
  // A box of one unit with a witness.
  BoxCollider& box(const std::string& name, const std::string& layer, Vec2 at, bool trigger = true) {
    Object& object = make(name, layer, at);
    object.add<Witness>();
    auto& collider = object.add<BoxCollider>();
    collider.setTrigger(trigger);
    return collider;
  }
  // Adds a new Body on each call, so call it once for an object.
  Body& dynamic(Collider& collider) {
    auto& body = collider.object().add<Body>();
    body.setKind(Body::Kind::Dynamic);
    return body;
  }
  // Needs an object with a Witness, as box() makes them; make() adds none.
  Witness& witness(Collider& collider) { return *collider.get<Witness>(); }

  // What was heard in one step.
  std::vector<std::string> step() {
    Witness::heard.clear();
    physics.onStep();
    return Witness::heard;
  }
  void steps(int count) {
    for (int i = 0; i < count; ++i) physics.onStep();
  }

  // Order matters: the app is built from this folder's path, and physics refers to a system inside
  // the app.
  TestFolder content{"layers.json5", "collisions.json5"};
  App app{{.content = content.path()}};
  Physics& physics;
};

}  // namespace engine
