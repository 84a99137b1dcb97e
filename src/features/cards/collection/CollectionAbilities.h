// What collecting adds to the stats. The server works the totals out; these show how far one card
// has come on her three curves, and what the items that strengthen everybody add up to.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "features/cards/profile/CardView.h"
#include "features/cards/profile/ProfilePage.h"
#include "masterdata/account/CurveAbilityData.h"

class Arrangement;
class Label;
class StarAnimation;
class UISkillInfo;

// The rows of a curve around a value. Each may be null.
struct CurveStages {
  using Row = RecordPtr<CurveAbilityInformation>;
  static CurveStages At(const std::vector<Row>& rows, int value);

  // Where the next stage begins, or else the reached one.
  int NextOrdinal() const { return next ? next->ordinal : current ? current->ordinal : 0; }

  Row current, next;
};

// Any of its widgets may be missing; its layout is collection/gains.
class UICardLibraryAbilityObject : public Component {
 public:
  // Both hide it when there is no card.
  void ShowCurrent(const Card* card) { Show(card, Reach::Now); }
  void ShowMax(const Card* card) { Show(card, Reach::AtMost); }

  static std::string GetCurveAbilityDataString(const CurveAbilityInformation* row);

  // The widgets of one curve.
  struct Line {
    Ref<Label> currentValueLabel, nextValueLabel, nextOrdinalLabel;
    // Shown while no stage is reached.
    Ref<Object> disableObject;
    FIELDS(Line, void, currentValueLabel, nextValueLabel, nextOrdinalLabel, disableObject)
  };

 private:
  enum class Reach { Now, AtMost };
  void Show(const Card* card, Reach reach);
  void ShowLine(const Line& line, int curve, int value, Reach reach) const;
  void ShowSkill(const Line& line, UISkillInfo* row, int skillID, Reach reach) const;

  Ref<UISkillInfo> skill1InfoObj, skillUltInfoObj;
  Ref<Label> levelLabel;
  std::vector<Ref<StarAnimation>> limits;
  Line limit, level, skill1, skillUlt;
  // Shows a copy of the card.
  CardView view_;

  FIELDS(UICardLibraryAbilityObject, Component, skill1InfoObj, skillUltInfoObj, levelLabel, limits,
         limit, level, skill1, skillUlt)
};

// Puts those stages into a profile.
class CollectionGainsPage : public ProfilePage {
 public:
  void Show() override;

 private:
  Ref<UICardLibraryAbilityObject> uiCardLibraryAbilityObject;
  bool showsMax = false;

  FIELDS(CollectionGainsPage, ProfilePage, uiCardLibraryAbilityObject, showsMax)
};

class UIAbilityItemInfoPanel : public Component {
 public:
  // Draws only when the sums have changed.
  void Refresh();

  void enabled() override { Refresh(); }
  void frame() override { Refresh(); }

 private:
  Ref<Arrangement> grid;
  Ref<Label> noneLabel, hpLabel, mpLabel, atkLabel, defLabel, agiLabel, magLabel, mdefLabel;
  std::optional<std::array<int64_t, 7>> shownSums_;

  FIELDS(UIAbilityItemInfoPanel, Component, grid, noneLabel, hpLabel, mpLabel, atkLabel, defLabel,
         agiLabel, magLabel, mdefLabel)
};
