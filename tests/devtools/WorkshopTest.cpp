/*
 * Scrolls through a list of a thousand parcels by flick and by scroll bar, and checks that rows
 * far down can still be tapped. The count on the page has to survive the jump back to the start.
 */
#include <gtest/gtest.h>

#include "player/Player.h"
#include "engine/objects/Object.h"
#include "engine/widgets/EventSystem.h"

namespace {

TEST(Workshop, APlayerScrollsALongListToItsEndAndTapsARow) {
  Player player({.scene = "99_Workshop"});
  player.WaitFor("Good evening, Captain.", 60);
  player.WaitFor("Parcel 1");
  player.Wait(0.3f);
  player.Picture("workshop");

  // Flicks in the list, then pulls the scroll bar's thumb to the lower end.
  const Vec2 row = EventSystem::ScreenPlaceOf(*player.Find("Pearl"));
  // 200 units in a tenth of a second make a flick: the list should run on after release, past the
  // second row but not to the end.
  player.Drag(row, row + Vec2{0, 200}, 0.1f);
  player.Picture("workshop-flick");
  player.Wait(0.5f);
  EXPECT_FALSE(player.Sees("Parcel 2"));
  EXPECT_FALSE(player.Sees("Parcel 1,000"));
  const Vec2 thumb = EventSystem::ScreenPlaceOf(*player.Find("thumb"));
  player.Drag(thumb, thumb - Vec2{0, 700});
  player.WaitFor("Parcel 1,000", 2);
  player.Tap("Parcel 1,000");
  player.WaitFor("1 of 1,000 aboard", 1);
  player.Picture("workshop-end");

  player.Tap("workshop_first");
  player.WaitFor("Lantern oil", 5);
  player.Tap("workshop_take");
  // The one parcel tapped at the end of the list still counts, and ten more have joined it.
  player.WaitFor("11 of 1,000 aboard", 1);
}

}  // namespace
