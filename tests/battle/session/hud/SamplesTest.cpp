// The workshop's pages with what no battle shows yet.
#include <gtest/gtest.h>

#include "engine/widgets/Picture.h"
#include "player/WorkshopPage.h"

namespace {

TEST(Samples, ThePlainDisplay) {
  PlayerOnPage player("battle-plain");
  player.WaitFor("01:15");
  // The plate stays out of use until sample_nerve is tapped.
  EXPECT_FALSE(player.CanUse("crew/plate"));
  player.Tap("sample_nerve");
  EXPECT_TRUE(player.CanUse("crew/plate"));
  player.Tap("sample_auto");
  player.Tap("sample_dark");
  player.Wait(0.5f);
  // The hit comes last and is read soon after, because its texts pass: two seconds later "149" and
  // "All Twenty" must be gone.
  player.Tap("sample_hit");
  player.Wait(0.3f);
  for (const char* text : {"On", "All Twenty", "149", "12", "A Shorter Way"}) {
    EXPECT_TRUE(player.Sees(text)) << text;
  }
  // The health bar has to stand over the crab, give or take 4 units sideways.
  EXPECT_NEAR(player.Find("bar/health")->WorldPosition().x, player.Find("crab")->WorldPosition().x,
              4);
  EXPECT_NEAR(player.Find("quay")->Get<::Picture>()->Color().r, 0.2f, 0.01f);
  player.Picture("workshop_battle_plain");
  player.Wait(2);
  EXPECT_FALSE(player.Sees("149"));
  EXPECT_FALSE(player.Sees("All Twenty"));
}

}  // namespace
