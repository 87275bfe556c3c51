#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

#include "tests/GCore/CoreGame.h"
#include "tests/base/PrintJson.h"

namespace kvlib {

// EXPECT_THAT([&] { ... }, fails("the whole message"));
inline auto fails(const std::string& message) { return testing::ThrowsMessage<std::runtime_error>(message); }

// A test that begins with the game core running as for a new player, its worlds bound. To shape the worlds, change them
// in the constructor of a derived fixture, or later and restart().
//
// Whatever is logged as an error fails the test; one that provokes errors looks at them and clears the list.
class CoreFixture : public testing::Test, public CoreGame {
 protected:
  void SetUp() override { start(); }
  void TearDown() override {
    stop();
    EXPECT_THAT(errors, testing::IsEmpty());
  }
};

}  // namespace kvlib
