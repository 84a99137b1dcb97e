// A player who goes from the lobby's screens into battles, and ends them as the test needs it.
#pragma once

#include <string>

#include "player/PlayerInLobby.h"

class PlayerOnQuests : public PlayerInLobby {
 public:
  static constexpr int kQuay = 90000, kMarket = 90001, kStairs = 90002;
  static constexpr int kWashing = 91001, kRegatta = 91002;

  using PlayerInLobby::PlayerInLobby;
  ~PlayerOnQuests() override;

  // Taps it, and waits for all that follows.
  void Use(std::string_view what);
  // As a link or the finder would.
  void GoTo(int areaID, int questID);
  void WaitForBattle();
  // Both end in the lobby.
  void Win();
  void Lose();
  // Leaves the result to itself.
  void WinAndStay();
  void SkipStory();
  // That of a sweep or a story.
  void CloseResult();
  int TimesAsked(const std::string& function);

 private:
  void EndBattle(bool isWin);
};
