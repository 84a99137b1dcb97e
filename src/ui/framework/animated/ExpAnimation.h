// A bar of experience that counts a gain up through the levels it crosses. The count runs each time
// the object is shown. Any of its widgets may be missing.
//
//   bar->Setup(card.experience, gained, info.expCurve, CardData::GetMaxLevel(card, false));
//   bar->Play();
// Source: Gains.cpp
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class Arrangement;
class Label;
class ProgressBar;
class Tweener;

class ExpAnimation : public Component {
 public:
  // `nowExp` is the total after the gain. Nothing is shown yet.
  void Setup(int nowExp, int addExp, int curve, int maxLv);
  // Shows how things stood before the gain; the count goes on from there.
  void UpdateUI();
  // Shows the object and counts from the start, whether it was shown or not.
  void Play();
  void UpdateTable();
  bool IsCounting() const { return addExpRatio > 0; }

  Ref<Label> LvLabel, LvMaxLabel;
  Ref<Object> LvMaxReachHint;
  Ref<Label> AddExpLabel, NowExpLabel, NowTotalExpLabel, NowExpDenominatorLabel, MaxTotalExpLabel;
  Ref<ProgressBar> ExpBar, totalExpBar;
  Ref<Tweener> LevelUpAnimate;
  std::vector<Ref<Arrangement>> table;
  // The gain's caption is "x_btSettle_" and this, or "addExp".
  std::string key;

  bool IsLevelup = false;
  // The level that is shown.
  int originLevel = 1;

  void enabled() override { UpdateUI(); }
  void frame() override;

 private:
  void LevelUp();
  void ShowLevel();
  void ShowBar();
  int Total(int level) const;
  int Span(int level) const { return Total(level) - Total(level - 1); }
  int LevelOf(int experience) const;
  // Completed levels, and the share of the present one as the fraction.
  double Position(int experience) const;
  int ExpBefore() const;

  int nowExp = 0, addExp = 0, expCurve = 0, maxLevel = 1, maxTotalExp = 0;
  // The fills that are still to run, and how full the bar is.
  double addExpRatio = 0, barValue = 0;

  FIELDS(ExpAnimation, Component, LvLabel, LvMaxLabel, LvMaxReachHint, AddExpLabel, NowExpLabel,
         NowTotalExpLabel, NowExpDenominatorLabel, MaxTotalExpLabel, ExpBar, totalExpBar,
         LevelUpAnimate, table, key)
};
