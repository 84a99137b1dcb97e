#include <gtest/gtest.h>

#include "app/Player.h"

namespace {

// What a new player sees, from the first picture to the lobby.
TEST(Start, ANewPlayerComesFromThePortalToTheLobby) {
  Player player;
  player.WaitFor("portal_enter");
  player.Picture("road-1-portal");
  player.Tap("name");
  player.Type("Yun Hai");
  player.Tap("portal_enter");
  player.WaitFor("warning");
  player.Wait(2.5f);
  player.Picture("road-2-logo");
  player.Wait(3.5f);
  player.Picture("road-3-warning");
  player.WaitFor("title_start", 40);
  player.Wait(0.5f);
  player.Picture("road-4-title");
  player.Tap("title_start");
  player.WaitFor("treaty_ok");
  player.Tap("treaty_agree");
  player.Wait(0.5f);
  player.Picture("road-5-treaty");
  player.Tap("treaty_ok");
  player.WaitFor("popup_ok", 20);
  player.Wait(0.5f);
  player.Picture("road-6-download");
  player.Tap("popup_ok");
  player.Wait(1);
  player.Picture("road-7-progress");
  player.WaitFor("download_goOn", 60);
  player.Tap("download_goOn");
  player.WaitFor("lobby_character");
  player.Wait(3);
  player.Picture("road-8-lobby");
}

}  // namespace
