// One race, made up to end with the winner whom the server has named, and the podium after it. The
// other places pay nothing. The running is a chain of tweens in the template (TweenPositionRace.h).
#pragma once

#include <functional>
#include <vector>

#include "features/events/casino/CasinoRules.h"
#include "net/CasinoData.h"
#include "ui/framework/screens/UIViewFlow.h"

class CasinoRaceItem;
class MyUnitSprite;
class UITemplateCard;

// An obstacle, with a picture for each kind.
class CasinoRaceShowSetTrap : public Component {
 public:
  void Setup(CasinoRules::Obstacle kind);

 private:
  std::vector<Ref<Object>> Image;

  FIELDS(CasinoRaceShowSetTrap, Component, Image)
};

// On a runner's figure of the podium.
class CasinoRaceShowGetNumber : public Component {
 public:
  void GetNumber(int placeFromZero, int chips);

  int number = 0, bet = 0;

  FIELDS(CasinoRaceShowGetNumber, Component)
};

// That figure's badge, and the chips that stood on her.
class CasinoRaceShowRank : public Component {
 public:
  void enabled() override;

 private:
  Ref<CasinoRaceShowGetNumber> Obj;
  std::vector<Ref<Object>> Image, Bet;

  FIELDS(CasinoRaceShowRank, Component, Obj, Image, Bet)
};

// The podium. Give it the outcome before it is shown.
class CasinoRaceShowFin : public Component {
 public:
  void Sort(const CasinoRules::Places& places);

  CasinoResult resultData;
  // How many bets the player had on the winner.
  int acutualbetCount = 0;

  void enabled() override;

 private:
  Ref<UITemplateCard> result;
  std::vector<Ref<MyUnitSprite>> spine;
  // By place.
  std::vector<int> Position{-600, -200, 200, 600};

  FIELDS(CasinoRaceShowFin, Component, result, spine, Position)
};

class CasinoRaceShow : public UIViewFlow {
 public:
  // There are four runners, and a row for each. The callback runs when the player goes back.
  void Setup(int chipsOnWinner, const CasinoResult& outcome, int winIdx,
             const std::vector<Ref<CasinoRaceItem>>& competitors,
             const std::vector<CasinoData::Race>& casinoDatas, std::function<void()> callback);
  // Leaves the track for the podium.
  void BtnClick();
  void Back();

 private:
  void LineUp(int runner, int cardID, int chips);

  // The four on the track, then the same on the podium.
  std::vector<Ref<MyUnitSprite>> teammates;
  // Lane by lane.
  std::vector<Ref<CasinoRaceShowSetTrap>> trap;
  // Shown with each runner on the track who carries chips.
  std::vector<Ref<Object>> backed;
  Ref<Object> Show;
  Ref<CasinoRaceShowFin> Fin;
  std::function<void()> CB;
  CasinoRules::Race race_;

  FIELDS(CasinoRaceShow, UIViewFlow, teammates, trap, backed, Show, Fin)
  OPERATIONS(CasinoRaceShow, BtnClick, Back)
};
