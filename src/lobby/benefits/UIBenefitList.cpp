/*
 * Picks the player's benefits that pass a filter and shows them as rows; UIBenefit serves as the
 * row and as the details screen. ForceRefresh() fills the list, and SetupRow() ties each row's tap
 * to Tapped(), which opens the full list, opens the details or goes straight to the destination.
 * The filter fields are read anew at each refresh, so Setup() stores them before it shows or
 * refreshes the list.
 */
#include "lobby/benefits/UIBenefitList.h"

#include "core/texts/Caption.h"
#include "core/time/TimeLeft.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "lobby/LobbyMode.h"
#include "lobby/benefits/BenefitRules.h"
#include "lobby/commands/CommandManager.h"
#include "masterdata/items/QualificationData.h"
#include "model/ClientData.h"
#include "model/things/Qualify.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/BaseUITable.h"
#include "ui/framework/lists/BaseUITableObject.h"

REGISTER_COMPONENT(UIBenefit);
REGISTER_COMPONENT(UIBenefitList);

namespace {
// It ends with what grants it, where that ends first.
std::string RestTimeOf(const Benefit& benefit) {
  const Qualify* grant = GrantOf(benefit);
  // Of a grant ending on day 12 and a benefit ending on day 20, the grant's period is shown;
  // without a grant it is the benefit's own.
  const bool endsWithGrant = grant && grant->GetEndTime() < benefit.time().GetEndTime();
  const TimePeriod time = endsWithGrant ? grant->GetTime() : benefit.time();
  return TimeLeftText(time);
}

std::string SourceOf(const Benefit& benefit) {
  const Qualify* grant = GrantOf(benefit);
  // A benefit that none of the player's qualifications grants counts as coming from an activity.
  if (!grant) return Caption::Get("2_lobby_benefit_source_activity");
  const auto record = QualificationData::GetInstance().GetDataInfo(grant->id);
  return Caption::Get("2_lobby_benefit_source_from",
                      record ? record->GetName() : Caption::Get("x_unknow"));
}

void SpeedAccess(const std::shared_ptr<Benefit>& benefit) {
  if (const auto command = SpeedAccessOf(*benefit)) CommandManager::Execute(*command);
}
}  // namespace

// ---- A benefit

void UIBenefit::Setup(int id, Clicked clicked) {
  for (const auto& benefit : ClientData::instance().benefit) {
    if (benefit && benefit->id == id) return Setup(benefit, std::move(clicked));
  }
  // What was shown before stays, as nothing has been changed yet.
  LogWarning(Format("Benefit is missing. [{0}]", id));
}

void UIBenefit::Setup(std::shared_ptr<Benefit> benefit, Clicked clicked) {
  if (!benefit) return LogWarning("Benefit is missing.");
  dataRef = std::move(benefit);
  clickCB = std::move(clicked);
  SetupUID(Format("{0}_{1}_{2}", dataRef->condition, dataRef->paramType, dataRef->id));
  RefreshUI();
  // Only after dataRef is set, since enabled() closes a benefit without one.
  Open();
}

void UIBenefit::enabled() {
  if (!dataRef) Close();
}

void UIBenefit::RefreshUI() {
  if (icon) dataRef->GetSprite(icon.Get());
  SetText(infoLabel, dataRef->GetInfo());
  SetText(timeLabel, RestTimeOf(*dataRef));
  SetText(sourceLabel, SourceOf(*dataRef));
  if (!goButton) return;
  const auto command = SpeedAccessOf(*dataRef);
  // A command alone is not enough: the button also needs a screen for it.
  goButton->SetActive(command && CommandManager::HasScreen(*command));
}

void UIBenefit::Clk() {
  // Both are copied for the call, as the handler may set this object up anew and so replace them.
  if (const Clicked clicked = clickCB) clicked(std::shared_ptr(dataRef));
}

// ---- The list

void UIBenefitList::Setup(std::string pType, std::vector<int> pArray1, std::vector<int> pArray2,
                          int p1, int p2) {
  paramType = std::move(pType);
  paramArray1 = std::move(pArray1);
  paramArray2 = std::move(pArray2);
  param1 = p1;
  param2 = p2;
  // Activating runs enabled(), which refreshes; a list that is already active gets no such call.
  IsActive() ? ForceRefresh() : SetActive(true);
}

std::vector<std::shared_ptr<Benefit>> UIBenefitList::GetDisplayList() const {
  using Amount = BenefitFilter::Amount;
  // Filled by position, so this order has to follow the fields of BenefitFilter; swapping the two
  // lists or the two numbers would still compile.
  return BenefitFilter{paramType, paramArray1, paramArray2, param1, param2}.Pick(
      ClientData::instance().benefit, uicond_showAll ? Amount::All : Amount::OneOfEachCondition);
}

void UIBenefitList::ForceRefresh() {
  const auto benefits = GetDisplayList();
  SetShown(plate, !benefits.empty());
  // A row without a UIBenefit is reported as unused through isUsed.
  auto fill = [this](int, const std::shared_ptr<Benefit>& benefit, auto& row, bool& isUsed) {
    isUsed = SetupRow(row.GetObject(), benefit);
  };
  // With both given, only the scroll view is filled.
  if (scrollView) {
    scrollView->SetSort(BaseScrollView::SortByNumericNameAscending);
    ::StartRoutine(scrollView->ShowList(benefits, fill, {}, kListToStart));
  } else if (table) {
    table->SetSort(BaseScrollView::SortByNumericNameAscending);
    ::StartRoutine(table->ShowListWithInfo(benefits, fill));
  }
}

bool UIBenefitList::SetupRow(Object& row, const std::shared_ptr<Benefit>& benefit) {
  auto* cell = row.Get<UIBenefit>();
  if (!cell) {
    LogWarning(Format("Didn't attach UIBenefit script. (benefit id: {0})", benefit->id));
    return false;
  }
  cell->Setup(benefit, [this](const auto& tapped) { Tapped(tapped); });
  return true;
}

void UIBenefitList::Tapped(const std::shared_ptr<Benefit>& benefit) const {
  LobbyMode& lobby = *LobbyMode::instance;
  switch (uicond_clickType) {
    case BenefitTap::FullList:
      // The other list gets this one's filter, but decides by its own uicond_showAll whether
      // conditions may repeat.
      if (auto* all = lobby.Screens().OpenUIByConfig<UIBenefitList>("2_lobby_benefit", false)) {
        all->Setup(paramType, paramArray1, paramArray2, param1, param2);
      }
      return;
    case BenefitTap::Details:
      if (auto* details = lobby.Screens().OpenUIByConfig<UIBenefit>("2_lobby_benefitInfo", false)) {
        // In the details a tap runs SpeedAccess(), which does nothing for a benefit without a
        // destination.
        details->Setup(benefit, SpeedAccess);
      }
      return;
    case BenefitTap::SpeedAccess:
      return SpeedAccess(benefit);
  }
}
