/*
 * Runs the embedded equipment list for its host. Setup hands the pieces and rules to PieceList and
 * wires its events, each fill redraws the marks, and a tap changes the picks. Taps, the two
 * buttons and list updates end in Report, which redraws before it tells the host, so the host
 * hears of picks that are already marked. The host's callbacks stay in offer_ until the next
 * Setup, also after Close.
 */
#include "features/equipment/lists/UIEquipmentAssetPanel.h"

#include "engine/widgets/Button.h"
#include "features/equipment/pieces/UIEquipmentInfo.h"
#include "masterdata/items/Asset.h"
#include "ui/framework/sorting/DisplayTypeData.h"
#include "ui/framework/sorting/UISortNFilterHint.h"

REGISTER_COMPONENT(UIEquipmentAssetPanel);

void UIEquipmentAssetPanel::Setup(Offer offer) {
  offer_ = std::move(offer);
  list->Offer(std::move(offer_.list), offer_.selectMax, offer_.picked, offer_.rules);
  list->marksPicks = offer_.selectMax != 1 || offer_.marksOnePick;
  list->clicked = [this](Pieces::Piece piece) { ClickAssetCB(std::move(piece)); };
  list->pressed = [this](Pieces::Piece piece) { PressAssetCB(std::move(piece)); };
  list->updated = [this] { Updated(); };
  // A host that only refreshes the list leaves the player where they were.
  const bool isSame = !list->Picks().empty() && list->Picks()[0]->assetID == list->highlightedID;
  // The highlight survives only when it is the first pick of the new offer. An active panel then
  // keeps its place in the list, otherwise it goes back to the start.
  if (!isSame) list->highlightedID.clear();
  if (!offer_.active) return;
  IsActive() ? RefreshUI(isSame ? kListStays : kListToStart) : SetActive(true);
}

void UIEquipmentAssetPanel::Open() { IsActive() ? RefreshUI() : SetActive(true); }

void UIEquipmentAssetPanel::Close() {
  list->Offer({}, 0, {});
  list->highlightedID.clear();
  onClose.Invoke(GetObject());
  SetActive(false);
}

void UIEquipmentAssetPanel::RefreshUI(ListPlace place) {
  if (list->sfoHint) {
    list->sfoHint->Initialize(DisplayTypeData::EQUIP_SELECTOR, [this] { Fill(kListToStart); });
  }
  Fill(place);
}

void UIEquipmentAssetPanel::Fill(ListPlace place) {
  list->Fill(place);
  // Used up by the first fill, so that a later change of the filter does not pick a piece by
  // itself.
  const bool picksFirst = std::exchange(offer_.clickFirstAsset, false);
  if (list->Listed().empty()) return ShowPicks();
  if (picksFirst && list->Picks().empty()) list->SetPicks({list->Listed().front()});
  // With one pick allowed, each fill reports that pick again, changed or not. A callback that
  // refreshes this panel directly would come round here without end.
  if (list->Most() == 1 && !list->Picks().empty()) Choose(list->Picks().front());
  ShowPicks();
}

void UIEquipmentAssetPanel::ClickAssetCB(Pieces::Piece piece) {
  if (focusClickItem) list->Focus(*piece);
  const bool isSingle = list->Most() == 1 && !offer_.marksOnePick;
  // With the old pick dropped first, the tapped piece replaces it, and a second tap on the same
  // piece picks it again instead of dropping it.
  if (isSingle) list->SetPicks({});
  list->Toggle(piece);
  Choose(std::move(piece));
}

void UIEquipmentAssetPanel::Choose(Pieces::Piece piece) {
  list->highlightedID = piece->assetID;
  Report();
  // Copied before the call, since the host may call Setup from it, which replaces offer_ and the
  // function in it.
  if (const auto tell = offer_.clickAssetCB) tell(std::move(piece));
}

// What is done there comes back through the account.
void UIEquipmentAssetPanel::PressAssetCB(Pieces::Piece piece) {
  if (auto* card = UIEquipmentInfo::GetEquipDetailUI(piece->id)) card->InitialForDetail(0, piece);
}

void UIEquipmentAssetPanel::Updated() {
  const auto tell = offer_.clickAssetCB;
  if (tell && !list->highlightedID.empty()) tell(Pieces::Owned(list->highlightedID));
  Report();
}

void UIEquipmentAssetPanel::ShowPicks() {
  list->DrawMarks();
  if (selectAllButton) selectAllButton->SetInteractable(list->CanPickAll(SelectAllFilter));
  if (removeAllButton) removeAllButton->SetInteractable(list->CanDropListed());
}

void UIEquipmentAssetPanel::Report() {
  ShowPicks();
  if (const auto tell = offer_.selectedCB) tell(Pieces::List(list->Picks()));
}

void UIEquipmentAssetPanel::SelectAll() {
  if (!list->HasRoom()) return;
  list->PickAll(SelectAllFilter);
  Report();
}

void UIEquipmentAssetPanel::DeselectAll() {
  if (list->Picks().empty()) return;
  list->DropListed();
  Report();
}
