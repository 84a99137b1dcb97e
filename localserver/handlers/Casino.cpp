// The games at the Second Helping, which are played for buttons. account/casino.json says what they
// pay; here the dice fall.
#include <algorithm>

#include "localserver/Account.h"

namespace {
// "Dice" is told as "dice".
std::string MemberOf(const Json& type) {
  std::string name = type.ToText();
  if (!name.empty()) name[0] = static_cast<char>(std::tolower(name[0]));
  return name;
}

const Json& GameOf(Account& account, const Json& type) {
  const Json& game = account.Data()["account/casino"][MemberOf(type)];
  if (game.IsNull()) throw Refusal("That table is being polished.");
  return game;
}

const Action getCasinoData("GetCasinoData", [](Account& account, const Json& wanted) {
  account.also.Set("casinoData", GameOf(account, wanted["type"])["rows"]);
});

// ---- Each game answers what has come up, and what it pays.

struct Play {
  const Json& rows;
  const Json& bets;
  Json result = Json::Object();
  int pay = 0;
};

void RollDice(Play& play) {
  int first = Draw(1, 7), second = Draw(1, 7), sum = first + second;
  play.result = Json::Object({{"dice1", first}, {"dice2", second}, {"summary", sum}});
  for (const Json& row : play.rows.Items()) {
    if (row["summary"] == sum) {
      play.pay = row["pay"].ToInt() * play.bets[std::to_string(sum)].ToInt();
    }
  }
}

void Race(Play& play) {
  // The better the chances, the more often she wins.
  double drawn = Draw(0, 10000) / 10000.0;
  const Json* winner = &play.rows.At(0);
  for (const Json& runner : play.rows.Items()) {
    winner = &runner;
    drawn -= runner["predictWinRate"].ToDouble();
    if (drawn < 0) break;
  }
  play.result.Set("cardID", (*winner)["id"]);
  int bet = play.bets[std::to_string((*winner)["id"].ToInt())].ToInt();
  play.pay = static_cast<int>((*winner)["pay"].ToDouble() * bet);
}

void SpinWheel(Play& play) {
  int place = Draw(0, static_cast<int>(play.rows.Size()));
  const Json& row = play.rows.At(place);
  play.result = Json::Object({{"id", row["id_reward"]}, {"amount", row["amount_reward"]}});
  // The middle of the field on which it stops.
  play.result.Set("normalize", (place + 0.5) / static_cast<double>(play.rows.Size()));
}

void PullLever(Play& play) {
  constexpr int kSymbols = 6;
  Json::List symbols = {Draw(0, kSymbols), Draw(0, kSymbols), Draw(0, kSymbols)};
  for (const Json& row : play.rows.Items()) {
    bool fits = true;
    for (int i = 0; i < 3; ++i) {
      const Json& wanted = row["symbol" + std::to_string(i + 1)];
      fits = fits && (wanted == symbols[i] || wanted.ToInt() < 0);  // -1 is any
    }
    if (fits) play.pay = std::max(play.pay, row["pay"].ToInt());
  }
  play.result.Set("symbol", std::move(symbols));
}

const Action getCasinoResult("GetCasinoResult", [](Account& account, const Json& wanted) {
  const Json& game = GameOf(account, wanted["type"]);
  std::string name = MemberOf(wanted["type"]);
  bool isDice = name == "dice", isRace = name == "race";
  const Json& bets = wanted[isDice ? "dice" : "cardList"];
  int staked = isDice || isRace ? 0 : 1;
  for (const auto& [place, bet] : bets.Entries()) {
    if (bet.ToInt() < 0 || bet.ToInt() > game["limit"].ToInt(1000)) throw Refusal("Too many.");
    staked += bet.ToInt();
  }
  if (staked == 0) throw Refusal("Nothing on the table.");
  int coin = account.Data()["account/casino"]["coin"].ToInt();
  account.Pay(coin, staked * game["consume"].ToInt(1));

  Play play{game["rows"], bets};
  (isDice ? RollDice : isRace ? Race : name == "slot" ? PullLever : SpinWheel)(play);
  if (play.pay > 0) {
    play.result.Set("id", coin);
    play.result.Set("amount", play.pay * game["consume"].ToInt(1));
  }
  if (play.result["amount"].ToInt() > 0) account.Reward({Line(play.result, "id")});
  account.also.Set(name, play.result);
});
}  // namespace
