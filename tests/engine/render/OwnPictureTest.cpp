#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/Files.h"
#include "engine/render/OwnPicture.h"
#include "engine/render/Pixels.h"

using namespace engine;

// Bytes out of the network: a picture of a fair size or a refusal, never more memory than that.
TEST(OwnPicture, TakesPicturesAndNothingElse) {
  const std::string file = std::filesystem::temp_directory_path() / "duskmarrow-own.png";
  Pixels pixels(40, 30);
  std::fill_n(pixels.data.get(), pixels.count(), 0xffffffff);
  writePng(pixels, file);
  const std::string png = readFile(file);
  std::filesystem::remove(file);
  EXPECT_EQ(OwnPicture(png).picture()->size(), (Vec2{40, 30}));

  std::string huge = png;
  huge[17] = 1;  // 65,576 pixels wide
  const std::string jpeg =
      "\xff\xd8\xff\xe0" + std::string("\0\x04xx", 4) + "\xff\xc0" + std::string("\0\x0b\x08\x20\0\0\x10", 7);
  for (const std::string& bad : {std::string(), std::string("<svg width='9' height='9'/>"), png.substr(0, 20),
                                 png.substr(0, 60), huge, jpeg, jpeg.substr(0, 6)}) {
    EXPECT_THROW(OwnPicture{bad}, std::runtime_error) << bad.size();
  }
}
