// The workshop's page with what no battle in turns shows.
#include <gtest/gtest.h>

#include "battle/classic/screen/Actors.h"
#include "engine/clips/ClipPlayer.h"
#include "player/WorkshopPage.h"

namespace {
TEST(BattleParts, StandInTheWorkshop) {
  PlayerOnPage player("battle-parts");
  player.Settle();
  const ClipPlayer& clips = *player.Find("model")->Get<ClipPlayer>();
  player.Tap("sample_action");
  EXPECT_TRUE(clips.IsPlaying("Action"));
  player.Picture("workshop_battle_parts");
  // By now the action has run out and the model has fallen back to Idle by itself.
  player.Wait(2.1f);
  EXPECT_FALSE(clips.IsPlaying("Action"));
  EXPECT_TRUE(clips.IsPlaying("Idle"));

  player.Tap("sample_cutscene");
  player.Wait(0.5f);
  // It has to stop here on failure, because the next line dereferences the cutscene.
  ASSERT_TRUE(CutsceneObject::GetCurrent());
  EXPECT_EQ(CutsceneObject::GetCurrent()->GetObject().Position().x, 2000);
  player.Picture("workshop_battle_cutscene");
  // Half a second has passed before the picture, so the cutscene must have removed itself about
  // 2.1 seconds after the tap.
  player.Wait(1.6f);
  EXPECT_FALSE(CutsceneObject::GetCurrent());

  player.Tap("sample_buffs");
  player.Settle();
  player.Picture("workshop_battle_states");
}
}  // namespace
