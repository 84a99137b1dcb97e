// Betting on the race: four heroines with their odds, and a place for chips before each. The race
// itself is a screen of its own (CasinoRaceShow.h), after which this one loads the next runners.
#pragma once

#include <string>
#include <vector>

#include "features/events/casino/CasinoGame.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Button;
class MyUnitSprite;

// The chips on one runner.
class CasinoRaceBetArea : public Component {
 public:
  void RaiseBet();
  void Display();
  void Clear();

  // The runner's card.
  std::string ID;
  // Those that are drawn, and those that are staked.
  int betCount = 0, acutualbetCount = 0;
  // The most that may be staked.
  int limit = 0;

 private:
  std::vector<Ref<Object>> BetsIcons;

  FIELDS(CasinoRaceBetArea, Component, BetsIcons)
  OPERATIONS(CasinoRaceBetArea, RaiseBet)
};

class CasinoRaceItem : public BaseScrollViewObject {
 public:
  void Setup(const CasinoData::Race& data, int idx);

  Ref<CasinoRaceBetArea> Table;

 private:
  Ref<Label> TitleText, NameText, payValue, staValue, wisValue, powValue, lukValue;
  Ref<MyUnitSprite> Character;

  FIELDS(CasinoRaceItem, BaseScrollViewObject, TitleText, NameText, payValue, staValue, wisValue,
         powValue, lukValue, Character, Table)
};

class CasinoRaceManager : public CasinoGame {
 public:
  void Setup();
  Routine Bet();
  void ClearAll();

  static inline bool CanBet = false;

  void enabled() override;
  void frame() override;

 private:
  Routine Load();
  Routine RefreshUI();
  void AddRunner(int index, const CasinoData::Race& runner, BaseScrollViewObject& cell,
                 bool& shown);
  void SetButtons(bool canBeUsed);
  // None without a chip, and where a runner carries more than she may.
  ServerAPI::Bets Stakes() const;
  // -1 for a card that does not run.
  int IndexOf(int cardID) const;
  bool CanShow(const CasinoResult& outcome) const override;
  void OpenShow(const CasinoResult& outcome);

  Ref<BaseScrollView> scrollView;
  Ref<Button> BetButton, UnBetButton;
  Ref<Label> BetTotal;
  std::vector<CasinoData::Race> casinoDatas;
  std::vector<Ref<CasinoRaceItem>> competitors;
  int OneBetCoin = 0;

  FIELDS(CasinoRaceManager, CasinoGame, scrollView, BetButton, UnBetButton, BetTotal)
  OPERATIONS(CasinoRaceManager, Bet, ClearAll)
};
