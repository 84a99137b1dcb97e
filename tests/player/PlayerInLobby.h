// A player who is signed in and stands in the lobby, without the scenes before it. The account is
// the seasoned one, changed as the test needs it:
//
//   PlayerInLobby player([&](Account& account) { account["giftList"].Add(gift); });
//   player.Tap("lobby_gifts");
//   player.Settle();
#pragma once

#include <functional>
#include <string>

#include "localserver/Account.h"
#include "player/Player.h"

class PlayerInLobby : public Player {
 public:
  using Change = std::function<void(Account& account)>;
  enum Start { Seasoned, Newcomer };

  explicit PlayerInLobby(const Change& change = {}) : PlayerInLobby(Seasoned, change) {}
  explicit PlayerInLobby(Start start, const Change& change = {});

  // Into the lobby again.
  void StartAgain() override;
  // Reads or changes the account on the server; the game is not told.
  void OnServer(const Change& change) { Server().ChangeAccount(kUID, change); }
  // The game asks for the whole account anew.
  void Refresh();

  static constexpr const char* kUID = "U-PLAYER";

 private:
  void Enter();
};
