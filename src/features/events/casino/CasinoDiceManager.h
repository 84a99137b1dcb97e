// The dice: the player stacks chips on the sums that two dice can show, and Bruna lifts the cup.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/clips/AnimationClip.h"
#include "features/events/casino/CasinoGame.h"

class Button;
class ClipPlayer;
class Sprite;

// One sum on the table.
class CasinoDiceBetArea : public Component {
 public:
  void RaiseBet();
  void Display();
  void Clear();
  void Win();

  Ref<Label> Rate;
  // The sum, which is also the key of its stake.
  std::string ID;
  int betCount = 0;

 private:
  std::vector<Ref<Object>> BetsIcons;
  Ref<Object> WinObject;

  FIELDS(CasinoDiceBetArea, Component, BetsIcons, Rate, ID, WinObject)
  OPERATIONS(CasinoDiceBetArea, RaiseBet)
};

class CasinoDiceManager : public CasinoGame {
 public:
  Routine Bet();
  void ClearAll();

  static inline bool CanBet = false;

  void enabled() override;
  void frame() override;

 private:
  Routine Open();
  void Ready();
  Routine OfferRoll();
  // None without a chip, and where an area holds more than it may.
  ServerAPI::Bets Stakes() const;
  Routine ShowRoll(CasinoResult roll);
  void SetDice(int first, int second);

  Ref<ClipPlayer> DiceAnimation;
  std::shared_ptr<AnimationClip> AnimationPre, AnimationOpen;
  Ref<Sprite> Dice1, Dice2;
  // In the order of the server's odds.
  std::vector<Ref<CasinoDiceBetArea>> BetAreas;
  Ref<Label> BetTotal;
  // Both buttons, and each of them.
  Ref<Object> BetBtn;
  Ref<Button> rollButton, takeBackButton;
  Voices open, win, lose;
  Ref<UITemplateCard> result;
  int OneBetCoin = 100;

  FIELDS(CasinoDiceManager, CasinoGame, DiceAnimation, AnimationPre, AnimationOpen, Dice1, Dice2,
         BetAreas, BetTotal, BetBtn, rollButton, takeBackButton, open, win, lose, result)
  OPERATIONS(CasinoDiceManager, Bet, ClearAll)
};
