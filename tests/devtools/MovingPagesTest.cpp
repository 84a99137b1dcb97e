/*
 * Plays through the workshop's animated and scrolling pages as a player would. The tests wait for
 * what becomes visible, act by taps and drags, and then compare places or shader values once the
 * movement is over. They measure places during the run, so a drag begins where the thing really
 * is.
 */
#include <gtest/gtest.h>

#include "engine/figures/Figure.h"
#include "engine/models/MeshRenderer.h"
#include "engine/widgets/EventSystem.h"
#include "player/WorkshopPage.h"
#include "ui/display/effects/MovingTextures.h"
#include "ui/framework/scrolling/UICenterOn.h"

namespace {
Vec2 PlaceOf(Player& player, std::string_view what) {
  // Waits first, since the result of Find is used without a check.
  player.WaitFor(what, 1);
  return EventSystem::ScreenPlaceOf(*player.Find(what));
}

TEST(MovingPages, ATimelineDissolvesItsVisitor) {
  PlayerOnPage player("dissolve");
  const Figure& visitor = *player.Find("visitor")->Get<Figure>();
  player.WaitUntil([&] { return visitor.shader.amount > 0.4f; }, "the visitor to fade");
  player.Picture("workshop-dissolve");
  EXPECT_EQ(visitor.AnimationName(), "idle");
  // One more second lets the fade run out, so the amount can be compared with exactly 1 below.
  player.Wait(1);
  EXPECT_FLOAT_EQ(visitor.shader.amount, 1);
  player.Tap("workshop_again");
  // No wait here: the tap has to set the amount back at once.
  EXPECT_EQ(visitor.shader.amount, 0);

  player.TurnTo("tweens");
  player.WaitFor("1000 parcels", 2);
  player.WaitFor("The tide turns at nine.", 1);
  player.WaitFor("NewLabel", 10);
  player.Wait(1.6f);
  player.Picture("workshop-tweens");

  player.TurnTo("effects");
  EXPECT_FALSE(player.Sees("High tide"));
  player.TapAt(PlaceOf(player, "slider") + Vec2{100, 0});
  player.WaitFor("High tide", 1);
  player.Picture("workshop-effects");
  // Each picture on the sheet takes a quarter of its width and half of its height.
  EXPECT_EQ(player.Find("sheet")->GetInChildren<AnimatedUV>()->renderer->materials[0].scale,
            (Vec2{0.25f, 0.5f}));
}

TEST(MovingPages, StripsWrapAndPagesTurnByButtonAndByAShortDrag) {
  PlayerOnPage player("scrolling");
  player.Wait(1.5f);
  EXPECT_NEAR(player.Find("focus-bread")->WorldPosition().x, -720, 1);

  // To the right, where the last ones come in before the first.
  const Vec2 first = PlaceOf(player, "strip-bread");
  player.Drag(first, first + Vec2{300, 0}, 1);
  EXPECT_LT(PlaceOf(player, "strip-ink").x, PlaceOf(player, "strip-bread").x);

  const UICenterOn& carousel = *player.Find("carousel")->Get<UICenterOn>();
  // Taken while this page is in the middle, so it serves both as the place the next page must
  // reach and as the start of the drag.
  const Vec2 middle = PlaceOf(player, "quay");
  player.Tap("workshop_next");
  player.Wait(0.7f);
  EXPECT_NEAR(PlaceOf(player, "market").x, middle.x, 1);
  // A drag of 100 is enough to turn one page, from index 1 to 2. That is the last page, so the
  // button for the next one disappears.
  player.Drag(middle, middle - Vec2{100, 0}, 1);
  player.Wait(1.5f);
  EXPECT_EQ(carousel.activeIndex, 2);
  EXPECT_FALSE(player.Sees("workshop_next"));

  // The first of the row stops at the view's end and not in its middle.
  const Vec2 row = PlaceOf(player, "lite-rope");
  player.Drag(row, row + Vec2{700, 0});
  player.Wait(2);
  // Comes to -744, with a tolerance of 2 for the end of the movement.
  EXPECT_NEAR(player.Find("lite-ink")->WorldPosition().x, -280 - 520 + 56, 2);
  player.Picture("workshop-scrolling");
}
}  // namespace
