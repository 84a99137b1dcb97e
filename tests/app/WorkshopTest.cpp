/*
 * Starts the game straight in one scene, waits for its greeting and takes a picture.
 */
#include <gtest/gtest.h>

#include "app/Player.h"

namespace {

TEST(Workshop, ShowsWhatComesFromTheContentServer) {
  Player player({.scene = "99_Workshop"});
  player.WaitFor("Good evening, Captain.");
  player.Picture("workshop");
}

}  // namespace
