// The bonuses that the player has for a time. The lobby's compact list leads to the full one, that
// to a benefit's details, and those to where it applies.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "ui/framework/lists/BaseScrollViewObject.h"

class BaseUITable;
class Label;
class Sprite;
struct Benefit;

// A row, and also the details. Any of the widgets may be missing.
class UIBenefit : public BaseScrollViewObject {
 public:
  using Clicked = std::function<void(const std::shared_ptr<Benefit>& benefit)>;

  // Also shows it.
  void Setup(std::shared_ptr<Benefit> benefit, Clicked clicked);
  // The player's of that id.
  void Setup(int id, Clicked clicked);
  void Clk();
  void Open() { SetActive(true); }
  void Close() { SetActive(false); }

  Ref<Sprite> icon;
  Ref<Label> infoLabel, timeLabel, sourceLabel;
  // Shown while there is a place where the benefit applies.
  Ref<Object> goButton;

  void enabled() override;

 private:
  void RefreshUI();

  std::shared_ptr<Benefit> dataRef;
  Clicked clickCB;

  FIELDS(UIBenefit, BaseScrollViewObject, icon, infoLabel, timeLabel, sourceLabel, goButton)
  OPERATIONS(UIBenefit, Clk, Open, Close)
};

enum class BenefitTap { FullList, Details, SpeedAccess };
constexpr std::string_view kBenefitTapNames[] = {"fullList", "details", "speedAccess"};
constexpr auto& NamesOf(BenefitTap) { return kBenefitTapNames; }

class UIBenefitList : public Component {
 public:
  // Shows it with that filter (BenefitRules.h).
  void Setup(std::string pType, std::vector<int> pArray1, std::vector<int> pArray2, int p1, int p2);
  void ForceRefresh();
  void Close() { SetActive(false); }
  std::vector<std::shared_ptr<Benefit>> GetDisplayList() const;

  // Or only the first of each condition.
  bool uicond_showAll = false;
  BenefitTap uicond_clickType = BenefitTap::FullList;
  std::string paramType;
  std::vector<int> paramArray1, paramArray2;
  int param1 = -1, param2 = -1;
  // One of the two.
  Ref<BaseScrollView> scrollView;
  Ref<BaseUITable> table;
  // Hidden while nothing is listed; may be missing.
  Ref<Object> plate;

  void enabled() override { ForceRefresh(); }

 private:
  bool SetupRow(Object& row, const std::shared_ptr<Benefit>& benefit);
  void Tapped(const std::shared_ptr<Benefit>& benefit) const;

  FIELDS(UIBenefitList, Component, uicond_showAll, uicond_clickType, paramType, paramArray1,
         paramArray2, param1, param2, scrollView, table, plate)
  OPERATIONS(UIBenefitList, ForceRefresh, Close)
};
