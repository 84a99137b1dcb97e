// How a fighter stands, in either kind of battle: her stats, her buffs and her shield.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/objects/Object.h"
#include "engine/values/Color.h"
#include "engine/values/VectorFields.h"

class BattleUnitData;
class Label;
class Sprite;
class TypedList;

// What her buffs have raised or lowered has a colour of its own. Any of its widgets may be missing.
class UIBattleStatus : public Component {
 public:
  using UnitPtr = std::shared_ptr<const BattleUnitData>;

  void Setup(UnitPtr unitData);
  void OnBuffListClick();

  // For a battle in turns: whom the block belongs to now, and how many turns have begun.
  std::function<UnitPtr()> Unit;
  std::function<int()> TurnCount;

  void frame() override;

 private:
  void Refresh();
  void ShowStat(const Ref<Label>& label, const std::string& text, double value, double base) const;
  void ShowWhole(const Ref<Label>& label, double value, int base) const;
  void ShowRate(const Ref<Label>& label, double rate, double base) const;

  Color normalColor{1, 1, 1, 1}, buffColor{0.5f, 0.5f, 1, 1}, nerfColor{1, 0.5f, 0.5f, 1};
  bool refreshOnUpdate = true;
  std::string heroineTitleEmptyKey;
  std::string levelFormat = "Lv.{0}", hpFormat = "{0}/{1}", elem_prefix = "icon_element_";
  Ref<Label> level, cardName, unitName, hp;
  Ref<Sprite> element;
  Ref<Object> hpObject;
  Ref<Label> atk, def, mag, mdef, agi, cri, criReduce, criDmg, criDmgReduce, skillPower,
      skillPowerReduce, damageReduceRate, damageReduceRateReduce, peneration;
  UnitPtr data;

  FIELDS(UIBattleStatus, Component, normalColor, buffColor, nerfColor, refreshOnUpdate,
         heroineTitleEmptyKey, level, levelFormat, cardName, unitName, element, elem_prefix,
         hpObject, hp, hpFormat, atk, def, mag, mdef, agi, cri, criReduce, criDmg, criDmgReduce,
         skillPower, skillPowerReduce, damageReduceRate, damageReduceRateReduce, peneration)
  OPERATIONS(UIBattleStatus, OnBuffListClick)
};

// The list of one fighter's buffs in a battle in turns; a scene has one.
class UIBattleStatusManager : public Component {
 public:
  static inline Ref<UIBattleStatusManager> ins;
  // Whether it is open; kept from one battle to the next.
  static inline bool IsShow = false;

  void Show() { SetActive(IsShow = true); }
  void Close() { SetActive(IsShow = false); }
  void ShowBuff(const BattleUnitData& unit);
  void CloseBuff() { BuffList->SetActive(false); }

  void created() override { ins = this; }
  void started() override { SetActive(IsShow); }

 private:
  // The pop-up, and its rows of UIBuffInfo.
  Ref<Object> BuffList;
  Ref<TypedList> BuffGrid;

  FIELDS(UIBattleStatusManager, Component, BuffList, BuffGrid)
  OPERATIONS(UIBattleStatusManager, Show, Close, CloseBuff)
};

class UIBattleShield : public Component {
 public:
  void Open() { SetActive(true); }
  void Close() { SetActive(false); }

  Ref<::Label> Label;

 private:
  FIELDS(UIBattleShield, Component, Label)
  OPERATIONS(UIBattleShield, Open, Close)
};
