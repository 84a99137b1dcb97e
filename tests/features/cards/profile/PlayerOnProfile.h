// A player who has Wenna's profile open.
#pragma once

#include "features/cards/profile/CharaProfile.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "model/ClientData.h"
#include "player/PlayerInLobby.h"

inline constexpr int kWenna = 10101, kOmara = 10102, kMemory = 15002;

// Changes her on the server.
inline PlayerInLobby::Change Wenna(int level, int limit, Json attribute = Json::Object()) {
  return [=](Account& account) {
    const int curve = account.Data().Thing(kWenna)["expCurve"].ToInt();
    account.Get("card", "id", kWenna)
        .Set("experience", account.Data().ExperienceOf(curve, level))
        .Set("limit", limit)
        .Set("attribute", attribute);
  };
}

inline const Card& Hers(int id = kWenna) { return *CardView::Mine(id).card; }
inline int Held(int id) { return ClientData::instance().GetAmount(id); }

class PlayerOnProfile : public PlayerInLobby {
 public:
  explicit PlayerOnProfile(const Change& change = {}) : PlayerInLobby(change) {
    CommandData command(CommandType::CARD_PROFILE, kWenna, -1);
    command.strParam1 = Hers().assetID;
    CommandManager::Execute(command);
    Settle();
  }

  void Press(std::string_view what) {
    Tap(what);
    Settle();
  }
  // Waits for the result of a step, and for its end.
  void SeeResult() {
    WaitFor("growth_result");
    WaitUntil([this] { return !Sees("growth_result"); }, "the result's end");
    Wait(0.1f);
    Settle();
  }
  // The dialog's OK, and the question after it.
  void AgreeTwice() {
    Press("consume_ok");
    Tap("popup_yes");
    SeeResult();
  }
};
