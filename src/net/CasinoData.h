// The games of the casino: what they pay, and how a play has ended. The server decides both.
#pragma once

#include <memory>
#include <vector>

#include "net/APIData.h"

struct CasinoData {
  // Paid when both dice together show the sum.
  struct Dice {
    int pay = 0;
    int summary = 0;
    FIELDS(Dice, void, pay, summary)
  };
  struct Roulette {
    int id_reward = 0, amount_reward = 0;
    FIELDS(Roulette, void, id_reward, amount_reward)
  };
  struct Slot {
    int pay = 0;
    int symbol1 = 0, symbol2 = 0, symbol3 = 0;
    FIELDS(Slot, void, pay, symbol1, symbol2, symbol3)
  };
  // A runner.
  struct Race {
    int id = 0;
    int pow = 0, wis = 0, sta = 0, luk = 0;
    double predictWinRate = 0;
    double pay = 0;
    FIELDS(Race, void, id, pow, wis, sta, luk, predictWinRate, pay)
  };
};

struct CasinoResult {
  // The prize.
  int id = 0, amount = 0;
  // Where the wheel stops.
  double normalize = 0;
  // What the slot machine shows.
  std::vector<int> symbol;
  int dice1 = 0, dice2 = 0, summary = 0;
  // The runner that has won.
  int cardID = 0;
  FIELDS(CasinoResult, void, id, amount, normalize, symbol, dice1, dice2, summary, cardID)
};

namespace APIData {

template <typename Row>
struct GetCasinoData : Response {
  std::vector<Row> casinoData;
  FIELDS(GetCasinoData, Response, casinoData)
};
using GetCasinoData_dice = GetCasinoData<CasinoData::Dice>;
using GetCasinoData_roulette = GetCasinoData<CasinoData::Roulette>;
using GetCasinoData_slot = GetCasinoData<CasinoData::Slot>;
using GetCasinoData_race = GetCasinoData<CasinoData::Race>;

// Each game reads its own member.
struct GetCasinoResult : Response {
  std::shared_ptr<CasinoResult> roulette, slot, dice, race;
  FIELDS(GetCasinoResult, Response, roulette, slot, dice, race)
};

}  // namespace APIData
