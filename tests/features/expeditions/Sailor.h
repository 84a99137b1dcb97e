// A player in the lobby whose voyages can be made to have begun earlier.
#pragma once

#include <cstdint>
#include <string_view>

#include "battle/rules/BattleDataCache.h"
#include "localserver/ServerTime.h"
#include "localserver/Voyages.h"
#include "model/ClientData.h"
#include "player/PlayerInLobby.h"
#include "story/EventMode.h"

// Gives the expedition tests a lobby player and the means to set a voyage's start back on the
// server's account. SendOut fills in the voyage and leaves its start to BeginEarlier.
constexpr int kQuayRound = 71001, kMarketRound = 71002;
constexpr int kHarbour = 71501, kMailBoat = 71502, kWithWenna = 72001, kWithOmara = 72002;
constexpr int kAnchors = 20021, kShells = 20008, kSpareMinute = 21012;

inline int Held(int id) { return ClientData::instance().GetAmount(id); }

// Counts back from the server's present time. The entry has to exist already, which is why SendOut
// makes it first.
inline void BeginEarlier(Account& account, int id, int64_t minutes) {
  CountRounds(account);
  account.Get("myExpedition", "id", id)
      .Set("startTime", ServerDate(ServerTime() - minutes * kMinute));
}

inline void SendOut(Account& account, int id, int cardID, int64_t minutesAgo) {
  const Json assetID = account.Get("card", "id", cardID)["assetID"];
  account.GetOrAdd("myExpedition", "id", id)
      .Set("isStarted", true)
      .Set("assetIDs", Json::List{assetID})
      .Set("eventAssetID", assetID);
  BeginEarlier(account, id, minutesAgo);
}

class Sailor : public PlayerInLobby {
 public:
  using PlayerInLobby::PlayerInLobby;
  // These settings are static and would outlive the player into the next test.
  ~Sailor() override { BattleDataCache::ClearSetting(); }

  void Use(std::string_view what) {
    WaitFor(what);
    Tap(what);
    Settle();
  }
  // The condition is polled, so the flag keeps the skip to the first poll; later ones only answer
  // the question that may follow. It is cleared at the end for the next scene.
  void SkipScene() {
    WaitFor("story_skip");
    WaitUntil(
        [this] {
          if (Sees("popup_yes")) Tap("popup_yes");
          if (EventMode::eventRunning() && Sees("story_skip") && !hasSkipped_) Tap("story_skip");
          hasSkipped_ = true;
          return !EventMode::eventRunning();
        },
        "end of the scene");
    hasSkipped_ = false;
  }
  // The list, and the experience after it.
  void ReadRewards() {
    Use("reward_ok");
    Use("result_close");
  }

 private:
  bool hasSkipped_ = false;
};
