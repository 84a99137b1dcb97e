/*
 * Shows what a card wears in each slot and lets the player fill, empty or swap the slots. A slot's
 * number is its index in the card's equipmentType, and the same number finds the worn piece and
 * goes into the requests. Pieces are picked either in the panel beside the slots, which works on
 * selectingEquipmentSlotID, or in a separate selector. Both ways end in Bind or Unbind and then in
 * Send, whose step redraws through the profile's refresher. Another player's card can only be
 * looked at.
 */
#include "features/cards/slots/EquipmentPage.h"

#include <algorithm>
#include <array>

#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/cards/CardAPI.h"
#include "features/cards/growth/CharaPotentialPanel.h"
#include "features/cards/growth/Growth.h"
#include "features/cards/profile/CharaProfile.h"
#include "features/equipment/bag/EquipmentUpgradePanel.h"
#include "features/equipment/lists/UIAssetPanel.h"
#include "features/equipment/lists/UIEquipmentAssetPanel.h"
#include "features/equipment/pieces/EquipActions.h"
#include "features/equipment/pieces/Pieces.h"
#include "features/equipment/pieces/UIBuildInfo.h"
#include "features/equipment/pieces/UIEquipmentInfo.h"
#include "features/equipment/presets/UIPresetPanel.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Dialogs.h"

REGISTER_COMPONENT(EquipmentPage);

namespace {
constexpr FailureCaptions kChange{"2_lobby_character_change_equip",
                                  "2_lobby_character_change_equip_failed"};

int SlotCount(const CardView& view) {
  return static_cast<int>(view.cardInfo->equipmentType.size());
}

// -1 for a slot that she does not have.
int TypeOf(const CardView& view, int slot) {
  // Only the upper end is tested, so the slot must not be negative.
  return slot < SlotCount(view) ? view.cardInfo->equipmentType[static_cast<size_t>(slot)] : -1;
}

// Splits the slots in two: with `wearable` those whose type is equipment, without it those whose
// type is marked isntEquipment. A slot of unknown type is in neither list.
std::vector<int> SlotsOf(const CardView& view, bool wearable) {
  std::vector<int> slots;
  for (int slot = 0; slot < SlotCount(view); ++slot) {
    const auto type = EquipTypeData::GetInstance().Find(TypeOf(view, slot));
    if (type && type->isntEquipment != wearable) slots.push_back(slot);
  }
  return slots;
}

bool IsEquipmentSlotValid(const CardView& view, int slot) {
  return std::ranges::count(SlotsOf(view, true), slot) > 0;
}

// Only wearable slots can be locked; the others count as open whatever the card's progress.
bool IsLocked(const CardView& view, int slot) {
  return IsEquipmentSlotValid(view, slot) && !Pieces::IsSlotOpen(*view.card, slot);
}

// Goes by the references stored in the card, not by the pieces they point to.
std::vector<int> FilledSlots(const CardView& view) {
  std::vector<int> filled;
  for (int slot = 0; slot < SlotCount(view); ++slot) {
    const std::string key = AttributeKey::Card::weaponSlot + std::to_string(slot);
    if (!view.card->reference.Get(key).empty()) filled.push_back(slot);
  }
  return filled;
}

// True when at least one slot is empty, not locked, and has a piece of its type to go into it.
bool CanFillAny(const CardView& view, bool wearable) {
  return view.IsOwn() && std::ranges::any_of(SlotsOf(view, wearable), [&](int slot) {
           return !view.Worn(slot) && !IsLocked(view, slot) &&
                  ClientData::instance().HasOtherEquip(TypeOf(view, slot));
         });
}

bool CanUpgradeAny(const CardView& view, bool wearable) {
  using enum EquipAction;
  return view.IsOwn() && std::ranges::any_of(SlotsOf(view, wearable), [&](int slot) {
           const auto piece = view.Worn(slot);
           return piece && std::ranges::any_of(std::array{Refine, RefineBonus, LimitBreak, RareUp},
                                               [&](EquipAction action) {
                                                 // The same action must be both possible and
                                                 // affordable. A piece that could be refined without
                                                 // the means, and has the means for a limit break it
                                                 // cannot take, does not count.
                                                 return EquipActions::IsPossible(action, *piece) &&
                                                        EquipActions::IsAffordable(action, *piece);
                                               });
         });
}

// Two reasons may share one badge.
void ShowBadges(std::initializer_list<std::pair<Ref<Object>, bool>> badges) {
  // All are hidden first and the due ones shown afterwards. In a single pass a badge shared by a
  // due reason and a later one that is not due would be hidden again.
  for (const auto& [badge, isDue] : badges) SetShown(badge, false);
  for (const auto& [badge, isDue] : badges) {
    if (isDue) SetShown(badge, true);
  }
}

// May return null, after a warning, so callers have to check.
UIPresetPanel* PresetPanel() {
  UIPresetPanel* presets = UIPresetPanel::GetInstance();
  if (!presets) LogWarning("Get PresetPanel failed.");
  return presets;
}
}  // namespace

// ---- The slots

void EquipmentPage::Show() {
  const CardView& view = View();
  if (equipRefineBtn) equipRefineBtn->SetInteractable(SlotCount(view) > 0);
  SetText(equipToggle, Caption::Get(view.isOtherPlayerData ? "2_lobby_equip_title"
                                                           : "2_lobby_character_equipRefine"));
  // All four are off for another player's card, since both checks start with IsOwn.
  ShowBadges({{hint_equipment_canEquip, CanFillAny(view, true)},
              {hint_equipment_canUpgrade, CanUpgradeAny(view, true)},
              {hint_isntEquipment_canEquip, CanFillAny(view, false)},
              {hint_isntEquipment_canUpgrade, CanUpgradeAny(view, false)}});
}

void EquipmentPage::ShowContent() {
  SetShown(equipmentToolObj, View().IsOwn());
  if (unbindAllButton) unbindAllButton->SetInteractable(!FilledSlots(View()).empty());
  ShowList(equip2ScrollView, true);
  ShowList(equipScrollView, false);
  // These cells are fixed and matched by position. With 3 slots and 5 cells, the cells 0 to 2 are
  // filled and the cells 3 and 4 are hidden and marked invalid.
  for (int slot = 0; const auto& cell : tollenEquipSlots) {
    const bool isHers = slot < SlotCount(View());
    cell->SetActive(isHers);
    cell->ShowInvalidEquip(!isHers);
    if (isHers) ShowSlot(*cell, slot);
    ++slot;
  }
  if (simpleBuildList) {
    std::vector<int> buildIDs;
    for (int slot = 0; slot < SlotCount(View()); ++slot) {
      const Piece piece = View().Worn(slot);
      // Empty slots and pieces without a build give 0 and are left out; two pieces of the same
      // build are listed twice.
      const int id = piece ? piece->GetAttribute(AttributeKey::Equip::buildID) : 0;
      if (id > 0) buildIDs.push_back(id);
    }
    simpleBuildList->SetActive(!buildIDs.empty());
    simpleBuildList->Setup(std::move(buildIDs));
  }
  // After a refresh the open choice is rebuilt too, or it would still show the pieces as they were
  // before the change. This puts the selection back on the worn piece.
  if (selectingEquipmentSlotID >= 0) ShowChoice();
}

void EquipmentPage::ShowList(const Ref<BaseScrollView>& list, bool wearable) {
  if (!list) return;
  list->Show<UIEquipmentInfo>(SlotsOf(View(), wearable),
                              [this](UIEquipmentInfo& row, int slot) { ShowSlot(row, slot); });
}

// Sets up a cell for a slot, filled or empty. Cells may have shown something else before, so every
// callback is set again each time.
void EquipmentPage::ShowSlot(UIEquipmentInfo& cell, int slot) {
  const Piece piece = View().Worn(slot);
  // Asks the whole profile to refresh, as a better piece may change more than this cell.
  const auto redraw = [refresh = Profile().Refresher()](const Piece&, int) { refresh(); };
  cell.isOtherPlayerData = !View().IsOwn();
  // Keeps an empty slot from carrying the id of a piece that the cell showed before.
  if (!piece) cell.id = -1;
  // The cell's unbind action does not take the piece off at once; it opens the selector for the
  // slot, where picking nothing takes it off.
  cell.InitialForDetail(slot, piece,
                        {.refineCB = redraw,
                         .refineBonusCB = redraw,
                         .unbindCB = [this, slot](const Piece&, int) { ChangeEquipCB(slot); }},
                        TypeOf(View(), slot));
  cell.slot = slot;
  cell.ShowDisableMask(IsLocked(View(), slot));
  cell.clickCB = [this, slot](auto&, auto) { ClickEquipmentSlotCB(slot); };
  cell.longPressCB = [this, piece](auto&, auto) { OpenAssetDetail(piece); };
  // Has to follow the assignments above, because it replaces both callbacks: a tap now acts as a
  // long press.
  if (!View().IsOwn()) {
    // To be looked at, as anywhere.
    cell.longPressCB = {};
    cell.clickCB = [](UITemplateCard& tapped, auto) { tapped.LongPressThis(); };
  }
  if (auto* button = cell.GetComponent<Button>()) {
    // Named after the slot, so the id stays the same whichever piece is worn.
    button->buttonID = "EquipedEquipment_" + std::to_string(slot);
    button->RegisterID();
  }
}

// A locked slot leads to the offer to unlock it. A slot that is not wearable, or a layout without
// the panel beside the slots, leads to the selector. Otherwise the choice opens next to the slots.
void EquipmentPage::ClickEquipmentSlotCB(int slot) {
  if (IsLocked(View(), slot)) return void(StartRoutine(OfferPotential()));
  if (!equipAssetPanel || !IsEquipmentSlotValid(View(), slot)) return ChangeEquipCB(slot);
  // Set first, because ShowChoice and SelectEquipCB read the slot from here.
  selectingEquipmentSlotID = slot;
  ShowChoice();
}

Routine EquipmentPage::OfferPotential() {
  if (co_await Confirm(Caption::Get("2_lobby_character_equipmentSlot_popup_isLocked_title"),
                       Caption::Get("2_lobby_character_equipmentSlot_popup_isLocked_msg"),
                       Caption::Get("2_lobby_character_equipmentSlot_popup_isLocked_ok"))) {
    CharaPotentialPanel::OpenFor(View(), Profile().Refresher());
  }
}

void EquipmentPage::OpenAssetDetail(Piece piece) {
  // An empty slot has no detail, so a long press on it does nothing.
  const Ref detail = piece ? UIEquipmentInfo::GetEquipDetailUI(piece->id) : nullptr;
  if (!detail) return;
  detail->InitialForDetail(0, piece,
                           {.unbindCB = [detail](const Piece&, int) { detail->Close(); },
                            .refreshPanelCB = Profile().Refresher()});
}

// ---- Picking beside the slots

void EquipmentPage::ShowChoice() {
  // Needs a slot of 0 or more in selectingEquipmentSlotID. Unlike the selector, the list below
  // also holds pieces that other cards wear; Bind asks before taking one.
  const Piece worn = View().Worn(selectingEquipmentSlotID);
  SetShown(choice, true);
  UIEquipmentAssetPanel::Offer offer{
      .list = Pieces::OwnedOfType(TypeOf(View(), selectingEquipmentSlotID)),
      .clickAssetCB = [this](Piece piece) { SelectEquipCB(std::move(piece)); }};
  if (worn) offer.picked = {worn};
  // Compares asset ids, so the worn piece is found even if the list holds another object for it.
  offer.rules.pinToTop = [worn](const Asset& piece) {
    return worn && piece.assetID == worn->assetID;
  };
  equipAssetPanel->Setup(std::move(offer));
  // Brings the detail and the buttons in line with the worn piece; with an empty slot nothing is
  // selected.
  SelectEquipCB(worn);
}

void EquipmentPage::SelectEquipCB(Piece piece) {
  // Only the id is kept, and BindEquip looks the piece up again when it is needed.
  equipAssetPanelSelectingEquipAssetID = piece ? piece->assetID : "";
  SetShown(equipmentDetailInfo, piece != nullptr);
  if (equipmentDetailInfo && piece) {
    equipmentDetailInfo->InitialForDetail(selectingEquipmentSlotID, piece);
  }
  const Piece worn = View().Worn(selectingEquipmentSlotID);
  const bool isWorn = worn && piece && worn->assetID == piece->assetID;
  // Exactly one of the three shows: bind for an empty slot, unbind when the picked piece is the
  // worn one, switch when it is not. With piece A worn, picking A gives unbind and picking B gives
  // switch.
  SetShown(equipmentBindButton, !worn);
  SetShown(equipmentUnbindButton, isWorn);
  SetShown(equipmentSwitchButton, worn && !isWorn);
  if (equipmentBindButton) equipmentBindButton->SetInteractable(piece != nullptr);
  for (const auto& button : equipmentUpgradeMenuButton) button->SetInteractable(piece != nullptr);
}

void EquipmentPage::DeselectEquipmentSlot() {
  // -1 means that no slot is chosen, and keeps ShowContent from opening the choice again.
  selectingEquipmentSlotID = -1;
  equipAssetPanelSelectingEquipAssetID.clear();
  SetShown(choice, false);
}

Routine EquipmentPage::BindEquip() {
  // The piece may be gone since it was picked; then nothing is sent.
  const Piece picked = Pieces::Owned(equipAssetPanelSelectingEquipAssetID);
  if (picked && selectingEquipmentSlotID >= 0) co_await Bind(picked, selectingEquipmentSlotID);
}

Routine EquipmentPage::UnbindEquip() {
  if (selectingEquipmentSlotID < 0) co_return;
  // The parentheses matter: they make one entry holding the slot's number, so slot 3 gives a list
  // with just 3.
  co_await Unbind(equipAssetPanelSelectingEquipAssetID, std::vector(1, selectingEquipmentSlotID));
}

void EquipmentPage::OpenEquipmentRefine() {
  EquipmentUpgradePanel* panel = EquipmentUpgradePanel::GetEquipmentRefineUI();
  if (!panel) return;
  // Set before the panel is shown, so that closing it redraws this page with the changed piece.
  // OpenEquipmentLimitBreak does the same.
  panel->onClose = Profile().Refresher();
  panel->ShowRefine(equipAssetPanelSelectingEquipAssetID);
}

void EquipmentPage::OpenEquipmentLimitBreak() {
  EquipmentUpgradePanel* panel = EquipmentUpgradePanel::GetEquipmentLimitBreakUI();
  if (!panel) return;
  panel->onClose = Profile().Refresher();
  panel->ShowLimitBreak(equipAssetPanelSelectingEquipAssetID);
}

// ---- Picking in the selector

void EquipmentPage::ChangeEquipCB(int slot) {
  UIAssetPanel* selector = View().IsOwn() ? UIAssetPanel::OpenEquipSelector() : nullptr;
  if (!selector) return;
  Pieces::List pieces = Pieces::OwnedOfType(TypeOf(View(), slot));
  // Leaves out what other cards wear, but keeps free pieces and those that she wears herself, in
  // whichever slot.
  std::erase_if(pieces, [this](const Piece& piece) {
    return !piece->bindingAssetID.empty() && piece->bindingAssetID != View().card->assetID;
  });
  const Piece worn = View().Worn(slot);
  // Runs when the player has picked, by which time the page may be gone or hidden; hence the Ref
  // and the test of IsActive.
  const auto picked = [self = Ref(this), slot, worn](const Pieces::List& picks) {
    if (!self || !self->IsActive() || (picks.empty() && !worn)) return;
    // Picking nothing takes off the worn piece; with nothing worn either, the line above has
    // already returned.
    self->StartRoutine(picks.empty() ? self->Unbind(worn->assetID, {slot})
                                     : self->Bind(picks.front(), slot));
  };
  selector->Setup(std::move(pieces),
                  IsEquipmentSlotValid(View(), slot) ? "EquipSelect" : "EquipSelect_isnt", 1,
                  worn ? Pieces::List{worn} : Pieces::List{}, picked, true);
}

// ---- The requests

Routine EquipmentPage::Bind(Piece piece, int slot) {
  const bool isHers = piece->bindingAssetID == View().card->assetID;
  // A piece that she already wears can move to an empty slot, but not to a filled one: from slot 0
  // to a filled slot 1 nothing is sent.
  if (isHers && View().Worn(slot)) co_return;
  // The player is asked only when another of their own cards wears the piece. A refusal ends here,
  // before anything is sent.
  if (const CardView holder = CardView::Mine(piece->bindingAssetID); holder && !isHers) {
    const std::string question =
        Caption::Get("2_lobby_character_equipment_bind_equipmentIsBindingWarning_msg",
                     {holder.cardInfo->GetName(), holder.cardInfo->GetTitle()});
    if (!co_await Confirm(
            Caption::Get("2_lobby_character_equipment_bind_equipmentIsBindingWarning_title"),
            question)) {
      co_return;
    }
  }
  // The body maps the piece's asset id to the slot: piece "a7" for slot 2 becomes {"a7": 2}.
  co_await Send("bind", piece->assetID, Json::Object().Set(piece->assetID, slot));
}

// Hands back the routine of Send itself, so the caller has to await or start it.
Routine EquipmentPage::Unbind(std::string assetID, std::vector<int> slots) {
  return Send("unbind", std::move(assetID),
              Json::Object({{"slotIDs", Json::List(slots.begin(), slots.end())}}));
}

Routine EquipmentPage::UnbindAllEquip() {
  const std::vector<int> filled = FilledSlots(View());
  // No piece is named here; Send turns the empty id into a null value, and the slot numbers alone
  // say what comes off.
  if (!filled.empty()) co_await Unbind({}, filled);
}

Routine EquipmentPage::Send(const char* action, std::string assetID, Json json) {
  // Both requests pass through here, so this stops changes to another player's card even where the
  // caller did not test for it, as in UnbindAllEquip.
  if (!View().IsOwn()) co_return;
  // The call is packed with its arguments and left to Growth::Take to run, together with the
  // captions and the redraw.
  Growth::Step step{.captions = kChange,
                    .screen = Profile(),
                    .send = Asked::Bind(
                        ServerAPI::DoAction, std::string("equip"), std::string(action),
                        assetID.empty() ? Json() : Json(assetID), Json(View().card->assetID), json),
                    .redraw = Profile().Refresher()};
  co_await Growth::Take(std::move(step));
}

// ---- Other screens

void EquipmentPage::OpenEquipment() {
  CharaProfile* screen = View().IsOwn() ? CharaProfile::GetCharaEquipmentUI() : nullptr;
  if (!screen) return;
  // The other screen gets the same list of cards, so the player may leave it on a different one.
  // The profile then turns to that card, if it still exists.
  screen->InitialData({.assetID = View().card->assetID,
                       .assetidList = Profile().Opened().assetidList,
                       .closeCBWithAssetID = [profile = Ref(&Profile())](const std::string& last) {
                         if (profile) profile->TurnTo(last);
                       }});
  screen->Open();
}

void EquipmentPage::EquipSaveToPreset() {
  if (auto* presets = View().IsOwn() ? PresetPanel() : nullptr) {
    presets->Setup_savePreset(View().card->reference);
  }
}

void EquipmentPage::EquipChangeFromPreset() {
  if (auto* presets = View().IsOwn() ? PresetPanel() : nullptr) {
    // Needs the refresher, since choosing a preset changes what the card wears; saving one only
    // reads the card's references.
    presets->Setup_selectPresetToCard(View().card->assetID, Profile().Refresher());
  }
}
