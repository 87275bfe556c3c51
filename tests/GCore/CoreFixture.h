#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <ostream>

#include "tests/GCore/CoreGame.h"

namespace base {
inline void PrintTo(const Json& value, std::ostream* out) { *out << writeJson(value); }
}  // namespace base

namespace kvlib {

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
