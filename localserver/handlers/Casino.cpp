// The games at the Second Helping, which are played for buttons. The campaign's record says what a
// play costs and account/casino.json what it pays; here the dice fall.
#include <algorithm>
#include <cctype>
#include <cmath>

#include "localserver/Account.h"
#include "localserver/Arena.h"

namespace {
// "Dice" is told as "dice".
std::string MemberOf(const Json& type) {
  std::string name = type.ToText();
  if (!name.empty()) name[0] = static_cast<char>(std::tolower(name[0]));
  return name;
}

const Json& RowsOf(Account& account, const std::string& game) {
  const Json& rows = account.Data()["account/casino"][game];
  if (rows.IsNull()) throw Refusal("That table is being polished.");
  return rows;
}

const Action getCasinoData("GetCasinoData", [](Account& account, const Json& wanted) {
  account.also.Set("casinoData", RowsOf(account, MemberOf(wanted["type"])));
});

struct Play {
  Account& account;
  const Json& rows;
  const Json& settings;
  int coin;

  int Price() const { return settings["consume"].ToInt(); }

  void PayForChips(const Json& bets, int mostInOnePlace) const {
    int chips = 0;
    for (const auto& [place, bet] : bets.Entries()) {
      if (bet.ToInt() < 0 || bet.ToInt() > mostInOnePlace) throw Refusal("Too many in one place.");
      chips += bet.ToInt();
    }
    if (chips == 0) throw Refusal("Nothing on the table.");
    account.Pay(coin, chips * Price());
  }

  // The free plays go first.
  void PayForSpin() const {
    if (account.Plays(settings["playLogKey"].ToText()) < settings["playLogLimit"].ToInt()) {
      return account.Play(settings);
    }
    account.Pay(coin, Price());
  }

  // Gives the prize, and answers the result that tells of it.
  Json Win(int id, int amount) const {
    Json line = Json::Object({{"id", id}, {"amount", amount}});
    if (amount > 0) account.Reward({line});
    return line;
  }
};

// ---- Each game takes its stake, gives its prize and answers what has come up.

Json RollDice(const Play& play, const Json& bets) {
  play.PayForChips(bets, play.settings["limit"].ToInt());
  const int first = Draw(1, 7), second = Draw(1, 7), sum = first + second;
  int pay = 0;
  for (const Json& row : play.rows.Items()) {
    if (row["summary"] == sum) pay = row["pay"].ToInt();
  }
  Json result = play.Win(play.coin, pay * bets[std::to_string(sum)].ToInt() * play.Price());
  result.Set("dice1", first);
  result.Set("dice2", second);
  result.Set("summary", sum);
  return result;
}

Json Race(const Play& play, const Json& bets) {
  // The race's limit counts coins.
  play.PayForChips(bets, play.settings["limit"].ToInt() / std::max(play.Price(), 1));
  // The better the chances, the more often she wins.
  double drawn = Draw(0, 10000) / 10000.0;
  const Json* winner = &play.rows.At(0);
  for (const Json& runner : play.rows.Items()) {
    winner = &runner;
    drawn -= runner["predictWinRate"].ToDouble();
    if (drawn < 0) break;
  }
  const int cardID = (*winner)["id"].ToInt();
  const int forOneChip = static_cast<int>(std::lround((*winner)["pay"].ToDouble() * play.Price()));
  Json result = play.Win(play.coin, forOneChip * bets[std::to_string(cardID)].ToInt());
  result.Set("amount", forOneChip);
  result.Set("cardID", cardID);
  return result;
}

Json SpinWheel(const Play& play) {
  play.PayForSpin();
  const int fields = static_cast<int>(play.rows.Size()), field = Draw(0, fields);
  const Json& row = play.rows.At(field);
  Json result = play.Win(row["id_reward"].ToInt(), row["amount_reward"].ToInt());
  // Somewhere about the field's middle; the first one's is at 0.
  const double stop = (field + Draw(-25, 26) / 100.0) / fields;
  result.Set("normalize", stop - std::floor(stop));
  return result;
}

Json PullLever(const Play& play) {
  play.PayForSpin();
  constexpr int kSymbols = 7;
  Json::List symbols = {Draw(1, kSymbols + 1), Draw(1, kSymbols + 1), Draw(1, kSymbols + 1)};
  int pay = 0;
  for (const Json& row : play.rows.Items()) {
    bool fits = true;
    for (int i = 0; i < 3; ++i) {
      const Json& wanted = row["symbol" + std::to_string(i + 1)];
      fits = fits && (wanted == symbols[i] || wanted.ToInt() < 0);  // -1 is any
    }
    if (fits) pay = std::max(pay, row["pay"].ToInt());
  }
  Json result = play.Win(play.coin, pay);
  result.Set("symbol", std::move(symbols));
  return result;
}

const Action getCasinoResult("GetCasinoResult", [](Account& account, const Json& wanted) {
  const std::string game = MemberOf(wanted["type"]);
  const Json& campaign = EventOf(account, "casino");
  const Play play{account, RowsOf(account, game), campaign[game], campaign["items"].At(0).ToInt()};
  const Json result = game == "dice"   ? RollDice(play, wanted["dice"])
                      : game == "race" ? Race(play, wanted["cardList"])
                      : game == "slot" ? PullLever(play)
                                       : SpinWheel(play);
  account.also.Set(game, result);
});
}  // namespace
