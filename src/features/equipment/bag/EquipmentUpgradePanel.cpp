/*
 * Draws one owned piece with the step it can take next, sends that step and draws the result. Show
 * stores which piece and which kind of step, and RefreshUI rebuilds the page from the account, so
 * clicks, account events and a finished request all end in the same redraw. RefreshUI also sets
 * takesCopy_, on which ShowMaterial, Gather and ClickConfirm rely. A copy chosen in the picker
 * waits in pickedID_ and becomes materialID_ only when the player confirms it.
 */
#include "features/equipment/bag/EquipmentUpgradePanel.h"

#include <algorithm>
#include <cmath>

#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "features/cards/growth/Growth.h"
#include "features/equipment/UIEquipAbility.h"
#include "features/equipment/lists/UIEquipmentAssetPanel.h"
#include "features/equipment/pieces/UIEquipmentInfo.h"
#include "lobby/LobbyMode.h"
#include "masterdata/items/Asset.h"
#include "ui/display/effects/WidgetSpiritGatherEffect.h"
#include "ui/framework/cells/CostLine.h"
#include "ui/framework/lists/TypedList.h"
#include "ui/framework/widgets/StarAnimation.h"

REGISTER_COMPONENT(EquipmentRefineDetailObject);
REGISTER_COMPONENT(EquipmentUpgradePanel);

namespace {
using EventNote::EventName;
constexpr EventName kChanges[] = {EventName::EquipmentLockChange, EventName::UpdateAsset,
                                  EventName::UpdateItem};
// Stats are doubles, so a difference below this counts as none and the row shows the plain value
// without a bracket.
constexpr double kSame = 1e-9;

// A copy that was refined even once, or whose limit was raised, is never offered as material.
bool IsUntouched(const Asset& copy) { return Pieces::Enhance(copy) == 0 && copy.limit == 0; }
// Stricter than IsUntouched: an untouched copy that cannot be sold is still listed in the picker,
// but greyed and not selectable.
bool IsMaterial(const Asset& copy) { return copy.CanSell() && IsUntouched(copy); }

// Without the sign, which a difference keeps only below 0.
std::string Figure(const std::string& key, double value) {
  std::string text = AbilityStatus::GetEnhanceString(key, value);
  // Only leading spaces and pluses go: "+12" becomes "12", while "-3" stays as it is. The default
  // plus format writes its own plus, and the minus format relies on the sign kept here.
  return text.erase(0, text.find_first_not_of(" +"));
}

EquipmentUpgradePanel* Get(LobbyScreen screen) {
  return LobbyMode::instance
             ? LobbyMode::instance->Screens().GetScreen<EquipmentUpgradePanel>(screen)
             : nullptr;
}
}  // namespace

void EquipmentRefineDetailObject::Setup(const Pieces::Piece& equipAsset) {
  if (!equipAsset) return;
  if (refineEquipmentInfo) refineEquipmentInfo->Setup(0, equipAsset);
  // The label copies the display type of the info widget, so that the present and the next level
  // are written in the same style; without the widget, type 0 is used.
  const int type = refineEquipmentInfo ? refineEquipmentInfo->levelDisplayType : 0;
  SetText(refineAfterLevelLabel,
          UIEquipmentInfo::LevelDisplayString(type, Pieces::Enhance(*equipAsset) + 1));
  if (refineRequirementsTable) refineRequirementsTable->RepositionLater();
}

EquipmentUpgradePanel* EquipmentUpgradePanel::GetEquipmentRefineUI() {
  return Get(LobbyScreen::EquipmentRefine);
}

EquipmentUpgradePanel* EquipmentUpgradePanel::GetEquipmentLimitBreakUI() {
  return Get(LobbyScreen::EquipmentLimitBreak);
}

void EquipmentUpgradePanel::Show(UpgradeType type, const std::string& assetID) {
  upgradeType = type;
  assetID_ = assetID;
  // The copy was chosen for the piece shown before, so it must not carry over to this one.
  materialID_.clear();
  SetShown(limitBreakEquipmentAssetPanel, false);
  SetActive(true);
  RefreshUI();
}

void EquipmentUpgradePanel::Close() {
  UIViewFlow::Close();
  // The callback is taken out of onClose before it runs. A second Close then does not call it
  // again, and a host that sets a new onClose from inside the callback does not lose it.
  if (const auto tell = std::exchange(onClose, nullptr)) tell();
}

EquipAction EquipmentUpgradePanel::Action() const {
  return upgradeType == UpgradeType::Refine ? EquipAction::Refine : EquipAction::LimitBreak;
}

// ---- Drawing

void EquipmentUpgradePanel::RefreshUI() {
  // Only the ID is kept between redraws; the piece is looked up each time because it may have
  // changed or left the account.
  const Pieces::Piece piece = Pieces::Owned(assetID_);
  const Pieces::Record record = piece ? Pieces::RecordOf(*piece) : nullptr;
  // A missing piece or record counts as not possible too, so the page falls back to the layout for
  // a finished piece.
  const bool isPossible = record && EquipActions::IsPossible(Action(), *piece);
  levelMaxUIObject->SetActive(!isPossible);
  levelUpUIObject->SetActive(isPossible);
  // Off first, so that both early returns below leave nothing to confirm.
  levelUpConfirmButton->SetInteractable(false);
  if (!record) return;
  (isPossible ? levelUpEquipmentInfo : levelMaxEquipmentInfo)->Setup(0, piece);
  if (!isPossible) return;

  const bool refines = upgradeType == UpgradeType::Refine;
  // The bool adds 0 or 1, so exactly one of the two rises. A piece at level 3 and limit 1 becomes
  // 4 and 1 when refined, 3 and 2 when its limit is broken.
  const int enhance = Pieces::Enhance(*piece) + refines, limit = piece->limit + !refines;
  ShowPreview(*piece, enhance, limit);
  SetText(refineAfterLevelLabel,
          UIEquipmentInfo::LevelDisplayString(levelUpEquipmentInfo->levelDisplayType, enhance));
  StarAnimation::AutoInitializeList(limitBreakAfterLimitGrid.Get(), limitBreakAfterLimits,
                                    record->limit, limit, record->limit);
  std::vector<Stuff> costs = EquipActions::Cost(Action(), *piece);
  // A cost line with the piece's own ID stands for another copy of it. It leaves the list, since
  // the slot shows it instead, and takesCopy_ must be set before ShowMaterial reads it.
  takesCopy_ = std::erase_if(costs, [&](const Stuff& line) { return line.id == piece->id; }) > 0;
  levelUpRequirementTable->Show<CostLine>(costs, [](CostLine& row, auto& line) { row.Show(line); });
  // Before the button, because this may clear a materialID_ that no longer qualifies.
  ShowMaterial();
  // A refinement depends on its price, a limit break on a chosen copy where it takes one.
  levelUpConfirmButton->SetInteractable(refines ? EquipActions::IsAffordable(Action(), *piece)
                                                : !takesCopy_ || !materialID_.empty());
}

void EquipmentUpgradePanel::ShowPreview(const Asset& piece, int enhance, int limit) {
  const Pieces::Record record = Pieces::RecordOf(piece);
  const int bonus = Pieces::Bonus(piece);
  // Both lists use the same rarity and bonus, so the rows differ only by what the step itself
  // changes.
  const auto before =
      record->GetAbilityList(Pieces::Enhance(piece), piece.limit, piece.rare, bonus);
  const auto after = record->GetAbilityList(enhance, limit, piece.rare, bonus);
  levelUpAbilityScrollView->Show<UIEquipAbility>(
      std::vector(after.begin(), after.end()),
      [this, before](UIEquipAbility& row, const auto& stat) {
        const auto& [key, value] = stat;
        row.Setup(key, value, true);
        // For a stat written as a whole number, 100 before and 112 after gives "100" and "(+12)"
        // in the default format; 50 and 45 gives "50" and "(-5)".
        const double now = before.Get(key), change = value - now;
        row.SetEnhanceLabel(std::abs(change) < kSame
                                ? Figure(key, value)
                                : Format(change > 0 ? levelUpAbilityPlusStringFormat
                                                    : levelUpAbilityMinusStringFormat,
                                         Figure(key, now), Figure(key, value),
                                         Figure(key, change)));
      });
}

// A copy that was locked, put on or sold meanwhile is dropped.
void EquipmentUpgradePanel::ShowMaterial() {
  Pieces::Piece material = Pieces::Owned(materialID_);
  // The comma keeps both resets under the condition, so the local pointer and the stored ID are
  // dropped together.
  if (!material || !IsMaterial(*material)) material = nullptr, materialID_.clear();
  SetShown(limitBreakRequirementSlot, takesCopy_);
  SetShown(limitBreakRequirementEmpty, !material);
  if (!limitBreakRequirementCard) return;
  if (material) {
    // The filled card still reacts to a click by opening the picker again, which lets the player
    // swap the copy.
    limitBreakRequirementCard->Setup(0, material,
                                     [this](auto&, auto) { ClickSelectLimitBreakRequirement(); });
  }
  limitBreakRequirementCard->SetActive(material != nullptr);
}

// ---- The step

void EquipmentUpgradePanel::Gather() {
  if (!spiritGatherEffect) return;
  auto& sources = spiritGatherEffect->sourcePoints;
  // The sources of the last run may belong to rows that have since been rebuilt.
  sources.clear();
  // With a copy the particles rise from its card alone, otherwise from each cost row.
  if (takesCopy_ && limitBreakRequirementCard) {
    sources.emplace_back(limitBreakRequirementCard->GetObject());
  } else {
    for (CostLine* row : levelUpRequirementTable->Rows<CostLine>())
      sources.emplace_back(row->GetObject());
  }
  // One particle for each source, so three cost rows give three. The count has to be set before
  // Play.
  spiritGatherEffect->particleCount = static_cast<int>(sources.size());
  spiritGatherEffect->Play();
}

Routine EquipmentUpgradePanel::ClickConfirm() {
  // Checked again at the click: without the piece, or without a copy that the last redraw asked
  // for, nothing is sent.
  if (!Pieces::Owned(assetID_) || (takesCopy_ && materialID_.empty())) co_return;
  Gather();
  const EquipActions::Step step{.action = Action(), .assetID = assetID_, .materialID = materialID_};
  co_await Growth::Take({.screen = this, .send = EquipActions::RequestOf(step)});
  // The player may have closed the page while the request ran. The redraw shows the next step, and
  // ShowMaterial drops the copy if it no longer qualifies.
  if (IsActive()) RefreshUI();
}

// ---- The copy

void EquipmentUpgradePanel::ClickSelectLimitBreakRequirement() {
  const Pieces::Piece piece = Pieces::Owned(assetID_);
  if (!piece || !limitBreakEquipmentAssetPanel) return;
  Pieces::List copies = Pieces::CopiesOf(*piece);
  // Raised copies disappear from the list altogether; those that merely cannot be sold stay,
  // pinned to the end.
  std::erase_if(copies, [](const auto& copy) { return !IsUntouched(*copy); });
  const auto clicked = [this](const Pieces::Piece& copy) {
    if (copy) limitBreakEquipmentDetailInfo->InitialForDetail(-1, copy);
    limitBreakEquipmentDetailInfo->SetActive(copy != nullptr);
  };
  // Picks go to pickedID_ only, so cancelling leaves materialID_ untouched. Just the first pick
  // counts.
  const auto picked = [this](const Pieces::List& picks) {
    pickedID_ = picks.empty() ? "" : picks.front()->assetID;
    limitBreakEquipmentAssetPanelConfirmButton->SetInteractable(!picks.empty());
  };
  // Clears the details, the pick and the button left from an earlier opening. This comes before
  // Setup, so that it cannot wipe out a selection reported from there.
  clicked(nullptr);
  picked({});
  const auto isInUse = [](const Asset& copy) { return !IsMaterial(copy); };
  limitBreakEquipmentAssetPanel->Setup(
      {.list = std::move(copies),
       .picked = {Pieces::Owned(materialID_)},
       .clickAssetCB = clicked,
       .selectedCB = picked,
       .rules = {.canSelect = IsMaterial, .isGreyed = isInUse, .pinToEnd = isInUse}});
}

void EquipmentUpgradePanel::ClickConfirmLimitBreakRequirement() {
  limitBreakEquipmentAssetPanel->Close();
  // The copy may have been locked while the picker was open; RefreshUI tests it again through
  // ShowMaterial before it enables the confirm button.
  materialID_ = pickedID_;
  RefreshUI();
}

void EquipmentUpgradePanel::ClickCancelLimitBreakRequirement() {
  limitBreakEquipmentAssetPanel->Close();
}

// ---- Following the account

void EquipmentUpgradePanel::AccountChanged(const EventNote::IEventData*) { RefreshUI(); }

// Events are followed only while the page is enabled; Show redraws on opening, which covers
// changes made in between.
void EquipmentUpgradePanel::enabled() {
  UIViewFlow::enabled();
  for (const EventName change : kChanges) {
    EventNote::EventNote::RegisterEvent(
        change, EventNote::Handler<&EquipmentUpgradePanel::AccountChanged>(this));
  }
}

void EquipmentUpgradePanel::disabled() {
  UIViewFlow::disabled();
  // Must mirror enabled: the same events with the same handler, or a registration would be left
  // behind.
  for (const EventName change : kChanges) {
    EventNote::EventNote::RemoveEvent(
        change, EventNote::Handler<&EquipmentUpgradePanel::AccountChanged>(this));
  }
}
