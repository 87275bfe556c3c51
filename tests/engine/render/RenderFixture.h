#pragma once

#include <gmock/gmock.h>

#include "../core/TestGame.h"
#include "engine/core/Object.h"
#include "engine/render/Camera.h"
#include "engine/render/Pixels.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"

// A small picture of a scene, 100 pixels for a world unit, with the world's origin in the middle.
class RenderTest : public testing::Test {
 protected:
  static constexpr int WIDTH = 200, HEIGHT = 100;
  explicit RenderTest(engine::Renderer::Mode mode = engine::Renderer::Mode::Memory) {
    game.write("layers.json5", "['Default', 'Unlit']");
    game.write("rendering.json5", R"({ unlitObjects: ['Unlit'], sortingLayers: [
        { name: 'Sky', lit: false }, { name: 'Back', lights: 1 }, { name: 'Default', lights: 0.25, reached: true }, { name: 'Front' }] })");
    game.write("art/pictures.json5", "{ screen: 100 }");
    svg("white", 20, 20, rect(0, 0, 20, 20, "#ffffff"));
    renderer = &game.app.addSystem<engine::Renderer>(
        engine::Renderer::Options{.mode = mode, .width = WIDTH, .height = HEIGHT});
    camera = &engine::Object::create("camera").add<engine::Camera>();
    camera->setSize(0.5f);
    camera->setBackground({0, 0, 0, 1});
  }

  static std::string rect(int x, int y, int width, int height, const std::string& color) {
    return "<rect x='" + std::to_string(x) + "' y='" + std::to_string(y) + "' width='" + std::to_string(width) +
           "' height='" + std::to_string(height) + "' fill='" + color + "'/>";
  }
  void svg(const std::string& name, int width, int height, const std::string& shapes) {
    game.write("art/" + name + ".svg", "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + std::to_string(width) +
                                           "\" height=\"" + std::to_string(height) + "\">" + shapes + "</svg>");
  }
  engine::Sprite& sprite(const std::string& picture, engine::Vec3 at = {}, engine::Color color = {}) {
    auto& result = engine::Object::create(picture).add<engine::Sprite>();
    result.setPicture(engine::Picture::get(picture));
    result.setColor(color);
    result.object().setPosition(at);
    return result;
  }

  void draw() {
    game.frames(1);
    const std::string file = game.app.dataFolder() + "frame.png";
    renderer->savePicture(file);
    picture = engine::decodePicture(file);
  }
  // Of the last picture drawn, at a point of the world as the one camera sees it. As 0xrrggbb.
  uint32_t at(float x, float y) const {
    return pixel(static_cast<int>(x * 100) + WIDTH / 2, HEIGHT / 2 - 1 - static_cast<int>(y * 100));
  }
  uint32_t pixel(int x, int y) const {
    const uint32_t abgr = picture.row(y)[x];
    return (abgr & 255) << 16 | (abgr & 0xff00) | (abgr >> 16 & 255);
  }

  TestGame game;
  engine::Renderer* renderer;
  engine::Camera* camera;
  engine::Pixels picture;
};

// Each part of the colour within two steps.
MATCHER_P(Looks, color, "") {
  *result_listener << std::hex << "0x" << arg;
  for (const int shift : {0, 8, 16}) {
    if (std::abs(static_cast<int>(arg >> shift & 255) - static_cast<int>(color >> shift & 255)) > 2) return false;
  }
  return true;
}
