// What a gacha can give and how likely that is: for each rarity and for each prize, and the same
// for the guaranteed draw of a combo. It is a dialog of its own, or a part of the merge page.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/framework/screens/UIViewFlow.h"

class BaseUITable;
class Grid;
class Label;
class ScrollView;
class Sprite;
class UITemplateCard;
struct GachaInfo;
struct GachaRateInfo;

// The row of a prize.
class UIGachaInfoObject : public Component {
 public:
  void Initialize(const GachaRateInfo& info, std::function<void(int id)> click);

 private:
  Ref<Label> rateLabel;
  Ref<UITemplateCard> cardIcon;

  FIELDS(UIGachaInfoObject, Component, rateLabel, cardIcon)
};

// The row of a rarity.
class UIGachaInfoSummary : public Component {
 public:
  void Setup(int rare, double probability);

 private:
  Ref<Label> rate;
  // Holds the stars.
  Ref<Grid> star_grid;
  // Any of these may be missing.
  Ref<Sprite> border, rareIcon;
  Ref<Object> emptyStarHint;

  FIELDS(UIGachaInfoSummary, Component, rate, star_grid, border, rareIcon, emptyStarHint)
};

class UIGachaInfoPanel : public UIViewFlow {
 public:
  void Setup(const GachaInfo& gachaInfo);

 private:
  using Lines = std::vector<GachaRateInfo>;

  void ShowLines(BaseUITable& table, const Lines& lines);
  Routine ScrollToTop();

  // May be missing.
  Ref<Label> titleLabel;
  Ref<Label> hint_normal_label, hint_ensure_label;
  Ref<Label> probabilitySummary_titleHint_normal, probabilitySummary_titleHint_ensure;
  Ref<BaseUITable> probability_normal_uitable, probability_ensure_uitable;
  Ref<BaseUITable> probabilitySummary_normal_uitable, probabilitySummary_ensure_uitable;
  Ref<Object> prob_ensure_border;
  Ref<ScrollView> scrollView;

  // What a prize's profile pages through.
  std::vector<int> contentsIDList;

  FIELDS(UIGachaInfoPanel, UIViewFlow, titleLabel, hint_normal_label, hint_ensure_label,
         probabilitySummary_titleHint_normal, probabilitySummary_titleHint_ensure,
         probability_normal_uitable, probability_ensure_uitable, probabilitySummary_normal_uitable,
         probabilitySummary_ensure_uitable, prob_ensure_border, scrollView)
};
