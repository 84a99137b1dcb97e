/*
 * Shows that Singleton uses the set in use on the calling thread: the second thread starts with a
 * blank Chart and leaves the game's unchanged.
 */
#include <gtest/gtest.h>

#include <string>
#include <thread>

#include "engine/Singleton.h"

namespace {
std::string gone;

struct Chart {
  ~Chart() { gone += "chart " + name; }
  std::string name = "blank";
};
struct Pilot {
  Pilot() { Singleton<Chart>(); }
  ~Pilot() { gone += "pilot with " + Singleton<Chart>().name + ", "; }
};

TEST(SingletonsTest, AThreadBesideTheGameHasItsOwn) {
  Singleton<Chart>().name = "the game's";
  std::thread([] {
    Singletons own;
    const Singletons::InUse inUse(own);
    EXPECT_EQ(Singleton<Chart>().name, "blank");
    Singleton<Chart>().name = "the server's";
    Singleton<Pilot>();
  }).join();
  // The pilot is destroyed before the chart, so its destructor can still read the name.
  EXPECT_EQ(gone, "pilot with the server's, chart the server's");
  EXPECT_EQ(Singleton<Chart>().name, "the game's");
  ResetSingletons();
}
}  // namespace
