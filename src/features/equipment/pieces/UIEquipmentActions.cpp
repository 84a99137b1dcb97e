// What can be done to the piece on a detail card: its buttons, their hints, and what follows.
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "features/cards/growth/Growth.h"
#include "features/equipment/pieces/UIEquipmentInfo.h"
#include "model/ClientData.h"
#include "ui/framework/screens/UIPopUpOptions.h"

// ---- The buttons

// Tutorials find them by these.
void UIEquipmentInfo::NameButtons() {
  // The slot is part of the id, so it must be set before this runs. Slot 2 gives
  // "RefineEquipCard_2" on an object with "Card" in its name and "RefineEquip_2" elsewhere, which
  // keeps the two refine buttons apart; the other buttons have one name for both.
  const bool isCard = GetObject().Name().find("Card") != std::string::npos;
  const std::pair<Button*, const char*> names[] = {
      {changeEquipBtn.Get(), "ChangeEquip_"},
      {refineBtn.Get(), isCard ? "RefineEquipCard_" : "RefineEquip_"},
      {limitBreakBtn.Get(), "LimitBreakEquip_"},
      {rareUpBtn.Get(), "RareUpEquip_"},
      {refreshBuildBtn.Get(), "RefreshEquipBuild_"}};
  for (const auto& [button, name] : names) {
    if (!button) continue;
    button->buttonID = name + std::to_string(slot);
    button->RegisterID();
  }
}

void UIEquipmentInfo::HideHints() {
  for (const Ref<Object>& hint : {hint_refine, hint_refineBonus, hint_limitBreak, hint_rareUp,
                                  hint_customize, hint_canEquip, hint_canUpgrade}) {
    SetShown(hint, false);
  }
}

void UIEquipmentInfo::RefreshButtonUI() {
  // Without an equipment record the piece counts as missing, and no action is possible.
  const Asset* piece = info_equip ? thisAsset.get() : nullptr;
  const bool isOwn = IsOwn();
  // Answers whether the player can pay for it.
  const auto offer = [&](EquipAction action, const Ref<Button>& button, const Ref<Object>& hint) {
    const bool isPossible = piece && EquipActions::IsPossible(action, *piece);
    // These two keep their place even without a piece and are then only greyed out; the others
    // vanish when the piece's kind lacks the action.
    const bool isAlwaysShown = action == EquipAction::Refine || action == EquipAction::RareUp;
    SetShown(button, isAlwaysShown || (piece && EquipActions::Exists(action, *piece)));
    // Ownership is not asked here; Offer turns down a piece that is not the player's.
    if (button) button->SetInteractable(isPossible);
    // These three have no hint, so their cost is not looked at.
    const bool isMarked = action != EquipAction::RefreshBuild &&
                          action != EquipAction::ReCustomize &&
                          action != EquipAction::ClearCustomize;
    // isPossible implies that there is a piece, so it has to be tested before *piece is used.
    const bool isAffordable =
        isOwn && isPossible && isMarked && EquipActions::IsAffordable(action, *piece);
    SetShown(hint, isAffordable);
    return isAffordable;
  };
  canRefine = offer(EquipAction::Refine, refineBtn, hint_refine);
  canRefineBonus = offer(EquipAction::RefineBonus, refineBonusBtn, hint_refineBonus);
  canLimitBreak = offer(EquipAction::LimitBreak, limitBreakBtn, hint_limitBreak);
  canRareUp = offer(EquipAction::RareUp, rareUpBtn, hint_rareUp);
  offer(EquipAction::RefreshBuild, refreshBuildBtn, {});
  offer(EquipAction::Customize, customizeBtn, hint_customize);
  offer(EquipAction::ReCustomize, customizeReDoBtn, {});
  offer(EquipAction::ClearCustomize, customizeClearBtn, {});
  // An affordable customisation lights its own hint but not this one.
  SetShown(hint_canUpgrade, canRefine || canRefineBonus || canLimitBreak || canRareUp);
  canEquip = isOwn && equipmentType != -1 && ClientData::instance().HasOtherEquip(equipmentType);
  // canEquip is kept for a filled slot too, but the hint is for an empty one.
  SetShown(hint_canEquip, canEquip && !piece);
  SetShown(unbindBtn, piece && slot != -1);
  // Comes last, once it is settled which buttons are visible.
  for (const Ref<Arrangement>& grid : buttonGrid) grid->RepositionLater();
}

// ---- Actions

void UIEquipmentInfo::Offer(EquipAction action, int fitting) {
  // A button can be pressed on somebody else's piece, or after the piece has changed, so
  // everything is checked again; a failed check ends silently.
  if (!thisAsset || !IsOwn() || !EquipActions::IsPossible(action, *thisAsset)) return;
  const Ref<UIEquipmentInfo> self(this);
  EquipActions::Offer(action, *thisAsset,
                      {.wearerID = thisAsset->bindingAssetID,
                       .fitting = fitting,
                       .done =
                           [self](const EquipActions::Step& step) {
                             // The dialog can outlast the card, and runs this after each step,
                             // hence the weak reference and the test.
                             if (self) self->Done(step);
                           },
                       .lost =
                           [self] {
                             if (self) self->Close();
                           }});
}

void UIEquipmentInfo::Redraw() {
  if (!thisAsset) return;
  // Takes the piece from the account again, so that the card shows its new values; index and
  // callback stay the same.
  Setup(index, Pieces::Owned(thisAsset->assetID), clickCB);
  RefreshButtonUI();
}

void UIEquipmentInfo::Done(const EquipActions::Step& step) {
  // Comes before the callbacks, so that they find the card up to date.
  Redraw();
  // A copy, because a callback may set new callbacks on this card, which would otherwise destroy
  // the function that is running.
  const EquipmentCallbacks told = callbacks_;
  const AssetPtr piece = Pieces::Owned(step.assetID);
  switch (step.action) {
    case EquipAction::RefineBonus:
      if (told.refineBonusCB) told.refineBonusCB(piece, slot);
      break;
    case EquipAction::LimitBreak:
      // The flag is true when the limit break used up a copy of the piece.
      if (told.limitBreakCB) told.limitBreakCB(!step.materialID.empty(), piece, slot);
      break;
    case EquipAction::RareUp:
      if (told.refreshPanelCB) told.refreshPanelCB();
      break;
    // Refinements, new builds and all three customisation actions end here.
    default:
      if (told.refineCB) told.refineCB(piece, slot);
  }
}

void UIEquipmentInfo::ClickReCustomize() {
  if (!thisAsset || !IsOwn() || !EquipActions::IsPossible(EquipAction::ReCustomize, *thisAsset)) {
    return;
  }
  UIPopUpOptions::Options options;
  for (const auto& fitting : Pieces::Fittings(*thisAsset)) {
    // Asks for this one customisation alone, so each option shows its own effect and not the sum.
    const auto status = info_equip->GetCustomizeAbility(thisAsset->rare, {fitting});
    options.push_back({Caption::Get("2_equip_customize_times", std::to_string(fitting.slot)) +
                           Caption::Get("2_equip_customize_timesAndContent_link") +
                           (status ? status->GetAbilityString() : ""),
                       [self = Ref(this)](int chosen) {
                         // The popup answers with the option's place in the list, not with the
                         // number of the customisation.
                         if (self) self->ClickReCustomize_doubleCheck(chosen);
                       }});
  }
  // With a single customisation there is nothing to choose, so the popup is skipped.
  if (options.size() == 1) return ClickReCustomize_doubleCheck(0);
  UIPopUpOptions::Open(info->GetName(),
                       Caption::Get("2_equip_customize_redo_choose_customize_times"),
                       std::move(options), [] {});
}

void UIEquipmentInfo::ClickReCustomize_doubleCheck(int chosen) {
  if (!thisAsset) return;
  // Read again, since the piece may have changed while the popup was open.
  const auto fittings = Pieces::Fittings(*thisAsset);
  if (chosen < 0 || chosen >= std::ssize(fittings)) {
    return LogWarning("Cannot find attribute() or customize times(-1)");
  }
  // Turns the place into the number: with customisations 1 and 3, a choice of 1 gives number 3.
  Offer(EquipAction::ReCustomize, fittings[static_cast<size_t>(chosen)].slot);
}

Routine UIEquipmentInfo::ClickUnbind() {
  if (!thisAsset || !IsOwn() || slot == -1) co_return;
  // Kept from before the wait, so that the callback names the slot the piece was taken from, even
  // if the card has changed since.
  const int from = slot;
  const Ref<UIEquipmentInfo> self(this);
  co_await Growth::Take(
      {.lost = [self] { self->Close(); },
       .send = EquipActions::Unbinding(thisAsset->assetID, thisAsset->bindingAssetID, from),
       .redraw =
           [self, from] {
             if (!self) return;
             // Redrawn first, so that the callback gets the piece as the account has it after the
             // unbinding.
             self->Redraw();
             if (const auto told = self->callbacks_.unbindCB) told(self->thisAsset, from);
           }});
}

void UIEquipmentInfo::ClickChangeEquip() {
  // Sends nothing itself; it hands the piece and its slot to the callback that is also told of an
  // unbinding.
  if (const auto told = callbacks_.unbindCB; told && IsOwn()) told(thisAsset, slot);
}
