/*
 * Runs the bag's pages, the page of equipment by kind and the sale page. A click on a kind's tab
 * sets the current type and refreshes the list, whose clicks set the picked piece for the detail
 * card and the buttons. The sale, refine and limit break pages are opened from there and get a
 * Refresher() as onClose, so the list is read again once they close. Pieces are remembered by
 * asset id and looked up anew, since a sale may have removed them.
 */
#include "features/equipment/bag/BackpackPanel.h"

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/equipment/bag/EquipmentUpgradePanel.h"
#include "features/equipment/lists/UIEquipmentAssetPanel.h"
#include "features/equipment/pieces/UIEquipmentInfo.h"
#include "lobby/LobbyMode.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/items/Asset.h"
#include "masterdata/items/ItemData.h"
#include "ui/framework/screens/Dialogs.h"

REGISTER_COMPONENT(BackpackPanel);
REGISTER_COMPONENT(EquipmentTypeTabObject);
REGISTER_COMPONENT(BackpackEquipmentPanel);
REGISTER_COMPONENT(EquipmentSellPanel);

namespace {
// Without a piece the card is only hidden and keeps its old content, so it mustn't be shown by
// other means.
void ShowIn(UIEquipmentInfo& card, const Pieces::Piece& piece) {
  if (piece) card.InitialForDetail(-1, piece);
  card.SetActive(piece != nullptr);
}

// Both the piece and its master record have to allow the sale; a piece without a record is kept.
bool IsForSale(const Asset& piece) {
  const Pieces::Record record = Pieces::RecordOf(piece);
  return piece.CanSell() && record && record->canSell;
}

// Builds the text from the inside out: one line for each kind of proceeds, then the block around
// the lines, then the question. An item without data keeps its line, with an empty name.
std::string SaleQuestion(const Pieces::List& picks) {
  std::string lines;
  for (const Stuff& line : Pieces::Proceeds(picks)) {
    const auto item = ItemData::GetInstance().Find(line.id);
    lines += Caption::Get(
        "2_lobby_equipSell_checkSell_msg_param0_param0",
        {Format("<{0}>", line.id), item ? item->GetName() : "", CountText(line.amount)});
  }
  return Caption::Get("2_lobby_equipSell_checkSell_msg",
                      Caption::Get("2_lobby_equipSell_checkSell_msg_param0", lines));
}
}  // namespace

// ---- The screen

void BackpackPanel::PresetPage(Page page) { ShowPage(pages.at(static_cast<size_t>(page))); }

// Compares by object, so a page that isn't in the list hides them all. Each page needs a mark at
// the same index, or at() throws.
void BackpackPanel::ShowPage(Ref<Object> page) {
  for (const Ref<Object>& mark : marks) mark->SetActive(false);
  for (size_t i = 0; i < pages.size(); ++i) {
    const bool isChosen = pages[i].Get() == page.Get();
    pages[i]->SetActive(isChosen);
    if (isChosen) marks.at(i)->SetActive(true);
  }
}

// ---- Equipment by kind

const RecordPtr<EquipTypeInformation>& EquipmentTypeTabObject::Type() const {
  // Needs data that is set and of the equipment kind: the cast to a reference throws on any other
  // type. UpdateDisplay() therefore returns early without data.
  return dynamic_cast<const EquipmentTypeTabData&>(*data).typeData;
}

void EquipmentTypeTabObject::UpdateDisplay() {
  UITabObjectVer2::UpdateDisplay();
  if (!data) return;
  for (const Ref<UIEquipType>& icon : {bgIcon, selectingIcon}) {
    if (icon) icon->Setup(Type(), true);
  }
  if (Button* button = GetComponent<Button>()) {
    // Each kind gets its own id before it is registered: type 3 becomes "gear_kind_3".
    button->buttonID = Format("gear_kind_{0}", Type()->id);
    button->RegisterID();
  }
}

void BackpackEquipmentPanel::MakeTabs() {
  UITabVer2::DataList kinds;
  for (const auto& type : EquipTypeData::GetInstance().GetDataInfos(false)) {
    auto kind = std::make_shared<EquipmentTypeTabData>();
    kind->typeData = type;
    kinds.push_back(std::move(kind));
  }
  categoryTab->Initialize(std::move(kinds));
  for (const Ref<UITabObjectVer2>& tab : categoryTab->tabObjectList) {
    tab->AddOnClickListener([this](UITabObjectVer2& clicked) { OnCategoryTabClick(clicked); });
  }
}

void BackpackEquipmentPanel::enabled() {
  // Tabs are made once and kept. The first is clicked on every enabling, because disabled() has
  // reset the type to -1.
  if (categoryTab->tabObjectList.empty()) MakeTabs();
  if (!categoryTab->tabObjectList.empty()) categoryTab->tabObjectList.front()->ClickTab();
}

void BackpackEquipmentPanel::disabled() {
  currentType = -1;
  selectingEquipAssestID.clear();
}

void BackpackEquipmentPanel::OnCategoryTabClick(UITabObjectVer2& tab) {
  currentType = dynamic_cast<EquipmentTypeTabObject&>(tab).Type()->id;
  // The old pick belongs to another kind; cleared, it lets the list pick its first piece.
  selectingEquipAssestID.clear();
  Refresh();
}

void BackpackEquipmentPanel::Refresh() {
  for (const Ref<Object>& object : closeWhenSellOpen) object->SetActive(true);
  // Read before SelectEquipCB(nullptr) below, which clears the id it is looked up by.
  const Pieces::Piece picked = Pieces::Owned(selectingEquipAssestID);
  Pieces::List pieces = Pieces::OwnedOfType(currentType);
  SelectEquipCB(nullptr);
  // Has to come before the list is moved into the panel.
  sellButton->SetInteractable(!pieces.empty());
  equipmentAssetPanel->Setup(
      {.list = std::move(pieces),
       .picked = {picked},
       .clickAssetCB =
           [this](const Pieces::Piece& piece) { piece ? SelectEquipCB(piece) : Refresh(); },
       .clickFirstAsset = true});
}

void BackpackEquipmentPanel::SelectEquipCB(const Pieces::Piece& piece) {
  selectingEquipAssestID = piece ? piece->assetID : "";
  ShowIn(*equipmentDetail, piece);
  refineButton->SetInteractable(piece != nullptr);
  limitbreakButton->SetInteractable(piece != nullptr);
}

// The host may be gone or hidden when the other page closes. A hidden one needs no refresh, as
// enabled() clicks a tab again.
std::function<void()> BackpackEquipmentPanel::Refresher() {
  return [self = Ref(this)] {
    if (self && self->IsActive()) self->Refresh();
  };
}

void BackpackEquipmentPanel::ClickSell() {
  EquipmentSellPanel* page = EquipmentSellPanel::GetEquipmentSellUI();
  if (!page) return;
  page->Show(currentType);
  page->onClose = Refresher();
  // Refresh() shows these again when the sale page closes.
  for (const Ref<Object>& object : closeWhenSellOpen) object->SetActive(false);
}

void BackpackEquipmentPanel::ClickRefine() {
  EquipmentUpgradePanel* page = EquipmentUpgradePanel::GetEquipmentRefineUI();
  if (!page) return;
  page->ShowRefine(selectingEquipAssestID);
  page->onClose = Refresher();
}

void BackpackEquipmentPanel::ClickLimitBreak() {
  EquipmentUpgradePanel* page = EquipmentUpgradePanel::GetEquipmentLimitBreakUI();
  if (!page) return;
  page->ShowLimitBreak(selectingEquipAssestID);
  page->onClose = Refresher();
}

// The piece is looked up again, and nothing opens if the account no longer holds it.
void BackpackEquipmentPanel::ClickDetail() {
  const Pieces::Piece piece = Pieces::Owned(selectingEquipAssestID);
  auto* card = piece ? UIEquipmentInfo::GetEquipDetailUI(piece->id) : nullptr;
  if (card) card->InitialForDetail(0, piece);
}

// ---- The sale

EquipmentSellPanel* EquipmentSellPanel::GetEquipmentSellUI() {
  if (!LobbyMode::instance) return nullptr;
  return LobbyMode::instance->Screens().GetScreen<EquipmentSellPanel>(LobbyScreen::EquipmentSell);
}

void EquipmentSellPanel::Show(int equipmentType) {
  Setup(equipmentType);
  SetActive(true);
}

// Clears the detail and the selection first, so that a second sale can't start with pieces of the
// last one. The limit is the whole list, but pieces that can't be sold are greyed, pinned to the
// end and not selectable.
void EquipmentSellPanel::Setup(int equipmentType) {
  equipType = equipmentType;
  ClickEquipmentAssetCB(nullptr);
  SelectEquipmentAssetCB({});
  const Pieces::List pieces = Pieces::OwnedOfType(equipType);
  const auto isKept = [](const Asset& piece) { return !IsForSale(piece); };
  equipmentAssetPanel->Setup(
      {.list = pieces,
       .selectMax = static_cast<int>(pieces.size()),
       .clickAssetCB = [this](const Pieces::Piece& piece) { ClickEquipmentAssetCB(piece); },
       .selectedCB = [this](const Pieces::List& picks) { SelectEquipmentAssetCB(picks); },
       .rules = {.canSelect = IsForSale, .isGreyed = isKept, .pinToEnd = isKept},
       .marksOnePick = true});
}

void EquipmentSellPanel::ClickEquipmentAssetCB(const Pieces::Piece& piece) {
  ShowIn(*equipmentDetail, piece);
  SetShown(noDetailHint, !piece);
}

void EquipmentSellPanel::SelectEquipmentAssetCB(const Pieces::List& picks) {
  selectedEquipmetnAssetList = picks;
  confirmSellButton->SetActive(!picks.empty());
  selectHintObject->SetActive(picks.empty());
}

Routine EquipmentSellPanel::ClickConfirmSell() {
  // A copy, so that the question and the sale name the same pieces even if the selection changes
  // while the dialog is open.
  const Pieces::List picks = selectedEquipmetnAssetList;
  if (picks.empty()) co_return;
  if (!co_await Confirm(Caption::Get("2_lobby_equipSell_checkSell_title"), SaleQuestion(picks))) {
    co_return;
  }
  const Answer answer = co_await EquipActions::Sell(Pieces::IDsOf(picks));
  // A lost answer closes the page; after any other the list is read again from the account and the
  // selection starts empty.
  answer.isLost ? Close() : Setup(equipType);
}

void EquipmentSellPanel::Close() {
  UIViewFlow::Close();
  // Emptied before the call, so it runs once for each opening, and the callback may set a new one.
  if (const auto tell = std::exchange(onClose, nullptr)) tell();
}
