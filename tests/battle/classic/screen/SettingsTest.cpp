// The lobby's settings menu, from the pause of a battle in turns.
#include <gtest/gtest.h>

#include "PlayerInTurns.h"
#include "engine/loop/Time.h"

namespace {
TEST(TurnSettings, OpenFromThePauseAndRestartAtUsualSpeed) {
  PlayerInTurns player;
  player.Enter(PlayerInTurns::kLunch);
  player.WaitForWheel();
  player.Use("battle_pause");
  player.Use("battle_settings");
  player.Picture("settings_battle");
  player.Use("settings_coupon");
  player.Tap("input");
  player.Type("NINTHBELL");
  player.Use("popup_yes");
  EXPECT_TRUE(player.Sees("Stamped"));
  player.Use("popup_ok");
  player.Use("rows/captain");
  player.Use("settings_close");
  // Closing the settings leads back to the pause, so time must still stand still.
  EXPECT_EQ(Time::Scale(), 0);

  player.Use("battle_settings");
  player.Use("settings_language");
  // The change of language leads to the title, which has no pause to close; the time scale of 0
  // must not be carried along.
  player.Tap("日本語");
  player.WaitFor("title_menu");
  EXPECT_EQ(Time::Scale(), 1);
}
}  // namespace
