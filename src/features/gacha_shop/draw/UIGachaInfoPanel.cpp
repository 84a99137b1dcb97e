/*
 * Shows the odds of a banner in two pairs of tables, one for the ordinary draws and one for the
 * guaranteed draw. Setup reads both lists from the client's data, writes the hints, hides the
 * second pair when its list is empty, and fills the tables through ShowLines and ShowSummary. It
 * starts ScrollToTop last, when the rows have been asked for. A click on a prize leads back to the
 * panel, which opens the prize together with the ids it has kept.
 */
#include "features/gacha_shop/draw/UIGachaInfoPanel.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <memory>
#include <utility>

#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "features/gacha_shop/draw/GachaMode.h"
#include "features/gacha_shop/draw/GachaRules.h"
#include "masterdata/SerialDataInfo.h"
#include "model/ClientData.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseUITable.h"

REGISTER_COMPONENT(UIGachaInfoObject);
REGISTER_COMPONENT(UIGachaInfoSummary);
REGISTER_COMPONENT(UIGachaInfoPanel);

namespace {
// In the order in which they first occur.
std::vector<int> RaritiesOf(const std::vector<GachaRateInfo>& lines) {
  std::vector<int> rarities;
  for (const GachaRateInfo& line : lines) {
    const int rare = GachaRules::RarityOf(line);
    if (std::ranges::find(rarities, rare) == rarities.end()) rarities.push_back(rare);
  }
  return rarities;
}

void ShowSummary(BaseUITable& table, const std::vector<int>& rarities,
                 const std::vector<GachaRateInfo>& lines) {
  // The lines are copied into the callback, so it does not depend on how long the caller's list
  // lives.
  table.Show<UIGachaInfoSummary>(rarities, [lines](UIGachaInfoSummary& row, int rare) {
    double sum = 0;
    for (const GachaRateInfo& line : lines) {
      // Two prizes of one rarity with 0.01 and 0.02 give a row of 3%.
      if (GachaRules::RarityOf(line) == rare) sum += line.probability;
    }
    row.Setup(rare, sum);
  });
}

// The heading stands over the ranks, the hint over the things themselves.
void ShowHint(Label& heading, Label& hint, std::string text) {
  heading.SetText(text + Caption::Get("gacha_byRank"));
  // The heading keeps its line breaks and the hint has none, so the heading must be set before
  // they are erased.
  std::erase(text, '\n');
  hint.SetText(text + Caption::Get("gacha_byThing"));
}

void ShowRarity(Sprite* sprite, const std::string& kind, int rare, bool pixelSize) {
  if (!sprite) return;
  auto& config = ConfigStringData::GetInstance();
  // Atlas and sprite are both looked up by kind and rarity: "border" and 3 read
  // ui_border_rare_atlas_3 and ui_border_rare_sprite_3.
  SerialDataInfo::GetSprite(sprite, config.GetConfig(Format("ui_{0}_rare_atlas_{1}", kind, rare)),
                            config.GetConfig(Format("ui_{0}_rare_sprite_{1}", kind, rare)),
                            pixelSize);
}
}  // namespace

void UIGachaInfoObject::Initialize(const GachaRateInfo& info, std::function<void(int id)> click) {
  // The id is taken from the cell at the moment of the click.
  cardIcon->Setup(0, GachaRules::StuffOf(info),
                  [click = std::move(click)](UITemplateCard& cell, auto) { click(cell.id); });
  rateLabel->SetText(GachaRules::RateText(info.probability));
}

void UIGachaInfoSummary::Setup(int rare, double probability) {
  ShowRarity(border.Get(), "border", rare, false);
  ShowRarity(rareIcon.Get(), "alphabet", rare, true);
  int place = 0;
  // The first stars are lit, as many as the rarity: 3 of five children leaves places 0, 1 and 2.
  // The grid is arranged afterwards, when it is settled which ones show.
  for (Object* star : star_grid->GetObject().Children()) star->SetActive(place++ < rare);
  star_grid->Reposition();
  // Rarity 0, which a prize without a record also has, gets this hint in place of stars.
  SetShown(emptyStarHint, rare < 1);
  // Rounding to three decimals hides the small errors of adding: 0.1 and 0.2 are shown as 30%.
  rate->SetText(Format("{0:0.###}%", probability * 100));
}

void UIGachaInfoPanel::Setup(const GachaInfo& gachaInfo) {
  SetActive(true);
  SetText(titleLabel, gachaInfo.GetName());
  const Lines normal = ClientData::instance().GetGachaInfoByGachaID(gachaInfo.id);
  const Lines ensured = ClientData::instance().GetGachaInfoEnsureByGachaID(gachaInfo.id);
  // The panel can be set up again for another banner, so the old ids must go. The new ones stay in
  // the order of the data, not in that of the table.
  contentsIDList.clear();
  for (const GachaRateInfo& line : normal) contentsIDList.push_back(line.id);

  // The 64 bits let std::abs work even for the smallest int. A negative size appears in the hints
  // without its sign but gets no range of draws.
  const int64_t size = static_cast<int>(gachaInfo.comboType());
  const std::string combo = std::to_string(std::abs(size));
  const std::string first = Caption::Get("x_gachaInfo_prob_hint1", combo);
  // A guaranteed draw takes one place of the combo, and the comparison counts as 1: a size of 10
  // gives "1" and "9" with such a draw, "1" and "10" without.
  const std::string which = size > 1 ? Caption::Get("x_gachaInfo_prob_hint2_combo",
                                                    {"1", std::to_string(size - !ensured.empty())})
                                     : "";
  ShowHint(*probabilitySummary_titleHint_normal, *hint_normal_label, first + which);
  ShowHint(*probabilitySummary_titleHint_ensure, *hint_ensure_label,
           first + Caption::Get("x_gachaInfo_prob_hint2_comboEnsure", combo));

  const bool hasEnsured = !ensured.empty();
  prob_ensure_border->SetActive(hasEnsured);
  hint_ensure_label->SetActive(hasEnsured);
  probabilitySummary_titleHint_ensure->SetActive(hasEnsured);
  probability_ensure_uitable->SetActive(hasEnsured);
  probabilitySummary_ensure_uitable->SetActive(hasEnsured);

  ShowLines(*probability_normal_uitable, normal);
  ShowSummary(*probabilitySummary_normal_uitable, RaritiesOf(normal), normal);
  if (hasEnsured) {
    ShowLines(*probability_ensure_uitable, ensured);
    // The rarities come from the normal list here too, so both summaries have the same rows in the
    // same order. One that the guaranteed draw can't give is shown with 0%.
    ShowSummary(*probabilitySummary_ensure_uitable, RaritiesOf(normal), ensured);
  }
  if (IsActive()) StartRoutine(ScrollToTop());
}

void UIGachaInfoPanel::ShowLines(BaseUITable& table, const Lines& lines) {
  table.Show<UIGachaInfoObject>(
      GachaRules::InListOrder(lines), [this](UIGachaInfoObject& row, const GachaRateInfo& line) {
        // The ids are read when the prize is clicked, so the rows of both tables page through the
        // list of the latest Setup.
        row.Initialize(line, [this](int id) { GachaMode::ShowPrize(id, contentsIDList); });
      });
}

// The tables take some frames to lay their rows out.
Routine UIGachaInfoPanel::ScrollToTop() {
  // The first pass runs at once and the other three in the frames after it.
  for (int frames = 4; frames > 0; --frames) {
    // Collected anew in each pass, since rows may have been added in between. The scroll position
    // is reset after the arranging, because moving the rows could shift the content again.
    const auto arrangements = scrollView->GetObject().GetAllInChildren<Arrangement>();
    std::for_each(arrangements.rbegin(), arrangements.rend(),
                  [](Arrangement* arrangement) { arrangement->Reposition(); });
    scrollView->ResetPosition();
    co_await NextFrame();
  }
}
