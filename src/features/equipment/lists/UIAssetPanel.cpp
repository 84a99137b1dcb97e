/*
 * Runs the screens that show or choose equipment, on top of a PieceList that holds offer, picks
 * and highlight. Setup decides by the maximum and the callback whether a tap opens a piece,
 * answers at once or collects picks for Ok; it also clears the hooks, so callers set OkStateCheck
 * and the like after it and before Open. RefreshUI wires the list and fills it, and Filled then
 * brings the buttons and the side card into line. Selling and locking open a second such panel as
 * chooser and pass its picks to a routine that asks the server.
 */
#include "features/equipment/lists/UIAssetPanel.h"

#include <algorithm>
#include <set>

#include "core/scenes/CoRoutineHub.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Sprite.h"
#include "features/equipment/EquipmentAPI.h"
#include "features/equipment/lists/UIIncreasePanel.h"
#include "features/equipment/pieces/UIEquipmentInfo.h"
#include "lobby/LobbyAPI.h"
#include "lobby/LobbyMode.h"
#include "lobby/ports/FeaturePorts.h"
#include "lobby/tabs/TabHost.h"
#include "masterdata/account/CurveData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/items/Asset.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/things/AssetLocker.h"
#include "model/things/HoldingCaps.h"
#include "model/things/UseItemCache.h"
#include "ui/framework/Ports.h"
#include "ui/framework/bound/HoldingNumber.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/sorting/DisplayTypeData.h"
#include "ui/framework/sorting/UISortNFilterHint.h"

REGISTER_COMPONENT(UIAssetCard);
REGISTER_COMPONENT(UIAssetPanel);
REGISTER_COMPONENT(UIAssetPanelOverwriteClick);

namespace {
constexpr FailureCaptions kLock{"", "2_lobby_asset_updateFailed"};

void Enable(const Ref<Button>& button, bool isEnabled) {
  if (button) button->SetInteractable(isEnabled);
}

// Takes the pieces by value, so the caller's list keeps its members. The rule has to be set,
// unlike those handled by PieceList.
Pieces::List Where(Pieces::List pieces, const PieceList::Rule& rule) {
  std::erase_if(pieces, [&](const Pieces::Piece& piece) { return !rule(*piece); });
  return pieces;
}

bool IsLocked(const Asset& piece) { return piece.isLocked; }

bool HasBuyers(const Asset& piece) {
  const Pieces::Record record = Pieces::RecordOf(piece);
  return record && record->canSell;
}

const FillPort<FeaturePorts> filled([](FeaturePorts& ports) {
  ports.showEquipmentCatalogue = [](Object& screen, FeaturePorts::PickedAssets picked) {
    auto* panel = screen.Get<UIAssetPanel>();
    if (!panel) return;
    Pieces::List kinds;
    for (const auto& kind : EquipmentData::GetInstance().GetFakeAssetList()) {
      // A copy, because the id is overwritten below and the shared list of kinds must not change
      // with it.
      kinds.push_back(std::make_shared<Asset>(*kind));
      // The list tells its pieces apart by this.
      kinds.back()->assetID = "kind-" + std::to_string(kind->id);
    }
    panel->Setup(std::move(kinds), DisplayTypeData::EQUIP_LIBRARY, 1, {}, std::move(picked), false);
  };
});
}  // namespace

// ---- The plain cell

void UIAssetCard::Setup(std::shared_ptr<Asset> shown, ClickCB callback, bool getInfo) {
  asset = std::move(shown);
  clkCB = std::move(callback);
  // Without `getInfo` the card goes on with the info that it already has; if it has none, it is
  // drawn empty.
  if (asset && getInfo) info = SerialDataInfo::GetDataInfoByID(asset->id);
  asset&& info ? RefreshUI() : ResetUI();
}

void UIAssetCard::ResetUI() {
  SetText(nameLabel, "");
  SetShown(icon, false);
  SetShown(texture, false);
  Enable(clickButton, false);
}

void UIAssetCard::RefreshUI() {
  SetText(nameLabel, info->GetName());
  if (icon) info->GetSprite(icon.Get());
  if (texture) info->GetTexture(texture.Get());
  // Without a callback there is nothing to tap, so the button is hidden.
  SetShown(clickButton, clkCB != nullptr);
  Enable(clickButton, true);
}

void UIAssetCard::ClickAsset() {
  // Called through a copy, as the listener may set this card up anew and so replace `clkCB`.
  if (const ClickCB tell = clkCB) tell(asset);
}

// ---- Setting it up

UIAssetPanel* UIAssetPanel::OpenEquipSelector() {
  if (!LobbyMode::instance) return nullptr;
  return LobbyMode::instance->Screens().OpenUIByConfig<UIAssetPanel>("2_lobby_asset_equipSelect",
                                                                     false);
}

// For looking only: with no callback a tap opens the piece, and with a maximum of 0 the buttons
// for picking stay hidden.
void UIAssetPanel::Setup(Pieces::List pieces, const std::string& type, bool active) {
  Setup(std::move(pieces), type, 0, {}, {}, active);
}

void UIAssetPanel::Setup(Pieces::List pieces, const std::string& type, int selectMax,
                         const Pieces::List& alreadySelect, SelectCallback callback, bool active) {
  displayType = type;
  selectCB = std::move(callback);
  // Hooks of an earlier use would otherwise judge the new pieces. Whoever needs them sets them
  // after this call.
  OkStateCheck = nullptr;
  SelectAllFilter = nullptr;
  keepsPicks_ = false;
  list->Offer(std::move(pieces), selectMax, alreadySelect);
  // Offered only where everything fits: 5 pieces with a maximum of 5 get the two buttons, 5 with a
  // maximum of 3 do not. Counted after Offer, which drops null pieces.
  const bool offersAll = selectMax > 1 && selectMax == std::ssize(list->Offered());
  SetShown(removeAllButton, offersAll);
  SetShown(selectAllButton, offersAll);
  SetShown(removeOneButton, selectMax == 1);
  // With a maximum of 1 the tap itself is the answer, so no OK is needed.
  SetShown(okButton, selectMax > 1);
  Enable(removeOneButton, !list->Picks().empty() && !list->Offered().empty());
  if (active) Open();
}

// An active panel would not be enabled a second time, so it is redrawn directly; otherwise
// `enabled` does the drawing.
void UIAssetPanel::Open() { IsActive() ? RefreshUI() : SetActive(true); }

void UIAssetPanel::enabled() {
  UIViewFlow::enabled();
  RefreshUI();
}

void UIAssetPanel::Close() {
  // Forgotten here, so that the next opening does not start from the old piece.
  list->highlightedID.clear();
  // As a page it goes with the screen that it stands in, unless that closes its pages itself.
  Object* parent = isIgnoreManagement ? GetObject().Parent() : nullptr;
  UIViewFlow* screen = parent ? parent->GetInParents<UIViewFlow>() : nullptr;
  screen && !dynamic_cast<TabHost*>(screen) ? screen->Close() : UIViewFlow::Close();
}

// ---- Drawing

void UIAssetPanel::RefreshUI() {
  const std::string words = "2_lobby_asset_" + displayType;
  if (titleLabel) titleLabel->SetText(Caption::Get(words + "_uititle"));
  if (hintLabel) hintLabel->SetText(Caption::Get(words + "_uiHint"));
  list->emptyHint = Caption::Get(displayType.empty() ? "2_lobby_asset_empty" : words + "_empty");
  list->clicked = [this](Pieces::Piece piece) { Clicked(std::move(piece)); };
  // Named with its class on purpose: a long press opens the full detail screen in
  // UIAssetPanelOverwriteClick too, where a tap just fills the side card.
  list->pressed = [this](Pieces::Piece piece) { UIAssetPanel::OpenAssetDetail(std::move(piece)); };
  // Update has filled the list by itself, so only what surrounds it has to follow.
  list->updated = [this] { Filled(); };
  // Comes before Fill, which takes sort type, order and filter from this hint.
  list->sfoHint->Initialize(displayType, [this] { SortNFilterCB(); });
  list->Fill();
  Filled();
}

void UIAssetPanel::SortNFilterCB() {
  // Has to be a copy, since Fill rewrites the list behind the reference.
  const Pieces::List before = list->Listed();
  list->Fill();
  if (!keepsPicks_ && !list->Picks().empty()) {
    const Pieces::List& now = list->Listed();
    // Sets ignore the order, so a new sorting keeps the picks while another filter drops them: a,
    // b, c turned into c, b, a changes nothing, but a, b clears them.
    if (std::set(before.begin(), before.end()) != std::set(now.begin(), now.end())) {
      list->SetPicks({});
    }
  }
  Filled();
}

void UIAssetPanel::Filled() {
  const Pieces::List& listed = list->Listed();
  if (holdingNumber) {
    const bool isWorn = displayType.find("_isnt") == std::string::npos;
    holdingNumber->Setup(
        isWorn ? HoldingNumber::Type::equipment : HoldingNumber::Type::isntEquipment,
        static_cast<int>(listed.size()));
  }
  Enable(sellButton, !listed.empty());
  Enable(lockButton, !listed.empty());
  SetShown(nonSelectedSubHint, listed.empty());
  SetShown(subInfo, !listed.empty());
  if (subInfo && !listed.empty()) {
    const Pieces::Piece last = list->FindListed(list->highlightedID);
    // Keeps the highlighted piece if it is still listed, else takes the first, so that the side
    // card does not show a piece that the filter has hidden.
    Clicked(last ? last : listed.front());
  }
  UpdateButtons();
}

void UIAssetPanel::UpdateButtons() {
  list->DrawMarks();
  Enable(removeAllButton, list->CanDropListed());
  Enable(selectAllButton, list->CanPickAll(SelectAllFilter));
  // Without OkStateCheck the button stays disabled.
  Enable(okButton, OkStateCheck && OkStateCheck(list->Picks()));
}

// ---- Picking

void UIAssetPanel::Clicked(Pieces::Piece piece) {
  selectCB ? ClickAssetCB(std::move(piece)) : OpenAssetDetail(std::move(piece));
}

// The collection reports the tap and stays open, without touching the picks. A single choice
// replaces the pick and confirms it at once. With a larger maximum the tap adds or removes the
// piece, and a refused one leaves the buttons as they are.
void UIAssetPanel::ClickAssetCB(Pieces::Piece piece) {
  list->highlightedID = piece->assetID;
  if (displayType == DisplayTypeData::EQUIP_LIBRARY) {
    list->DrawMarks();
    if (const SelectCallback tell = selectCB) tell({piece});
  } else if (list->Most() == 1) {
    list->SetPicks({piece});
    Ok();
  } else if (list->Toggle(piece)) {
    UpdateButtons();
  }
}

// What is done there comes back through the account.
void UIAssetPanel::OpenAssetDetail(Pieces::Piece piece) {
  if (auto* card = UIEquipmentInfo::GetEquipDetailUI(piece->id)) card->InitialForDetail(0, piece);
}

void UIAssetPanel::SelectAll() {
  list->PickAll(SelectAllFilter);
  UpdateButtons();
}

void UIAssetPanel::DeSelectAll() {
  list->DropListed();
  UpdateButtons();
}

// It closes first, so that the caller may open the next screen.
void UIAssetPanel::Ok() {
  // Both are copied, because closing or the callback itself may change the panel that holds them.
  const SelectCallback tell = selectCB;
  const Pieces::List picks = list->Picks();
  // With several picks the panel stays open, and it is left to the callback what becomes of it.
  if (list->Most() <= 1) Close();
  if (tell) tell(picks);
}

// The caller hears an empty list, which stands for "nothing chosen".
void UIAssetPanel::RemoveThis() {
  list->SetPicks({});
  Ok();
}

// ---- Many at once

void UIAssetPanel::Extra_SellMode() {
  UIAssetPanel* picker = list->Offered().empty() ? nullptr : OpenEquipSelector();
  if (!picker) return;
  const Pieces::List offer = Where(
      list->Offered(), [](const Asset& piece) { return !piece.isLocked && HasBuyers(piece); });
  // The maximum is the size of the offer, so all of it may be picked. If only one piece can be
  // sold, the maximum is 1 and a tap leads straight to the question in SellPicks.
  picker->Setup(
      offer, displayType + "_sells", static_cast<int>(offer.size()), {},
      [self = Ref(this)](const Pieces::List& picks) {
        CoRoutineHub::GetInstance().StartRoutine(SellPicks(self, picks));
      },
      false);
  picker->OkStateCheck = [](const Pieces::List& picks) { return !picks.empty(); };
  // Names what "select all" skips: pieces with a binding can still be picked, but only one by one.
  picker->SelectAllFilter = [](const Asset& piece) { return !piece.bindingAssetID.empty(); };
  picker->Open();
}

// Takes its arguments by value, since it goes on after the callback that started it has returned.
Routine UIAssetPanel::SellPicks(Ref<UIAssetPanel> self, Pieces::List picks) {
  if (picks.empty() || !self) co_return;
  if (!co_await Confirm(Caption::Get("2_lobby_asset_CheckSellTitle_" + self->displayType),
                        Caption::Get("2_lobby_asset_CheckSellMsg_" + self->displayType))) {
    co_return;
  }
  const Answer answer =
      co_await EquipActions::Sell(Pieces::IDsOf(picks), UIPorts::Current().playGatherEffect);
  // `self` is tested again, as the panel may have gone during the waits.
  if (answer.isLost && self) self->Close();
}

void UIAssetPanel::Extra_LockMode() {
  UIAssetPanel* picker = list->Offered().empty() ? nullptr : OpenEquipSelector();
  if (!picker) return;
  const Pieces::List offer = Where(list->Offered(), HasBuyers);
  // Starts with the locked pieces picked, so that the picks mean "shall be locked" and taking one
  // back means unlocking it.
  picker->Setup(
      offer, displayType + "_locks", static_cast<int>(offer.size()), Where(offer, IsLocked),
      [self = Ref(this), chooser = Ref(picker)](const Pieces::List& picks) {
        CoRoutineHub::GetInstance().StartRoutine(LockPicks(self, chooser, picks));
      },
      false);
  // No picks is a valid answer here: it unlocks everything that is listed.
  picker->OkStateCheck = [](const Pieces::List&) { return true; };
  // Set after Setup, which resets it. Without it a change of filter would drop the picks, and OK
  // would then unlock pieces that the player never touched.
  picker->keepsPicks_ = true;
  picker->Open();
}

// Only what the filter shows is changed.
Routine UIAssetPanel::LockPicks(Ref<UIAssetPanel> self, Ref<UIAssetPanel> picker,
                                Pieces::List picks) {
  const std::vector<std::string> shown = Pieces::IDsOf(picker->list->Listed());
  // Begins as everything listed and loses each pick, which leaves what shall be unlocked. With a,
  // b, c listed, b locked, and a and d picked, a gets locked, b unlocked, c needs no line, and d
  // is passed over because the filter hides it.
  std::set<std::string> unpicked(shown.begin(), shown.end());
  std::vector<AssetLocker> lines;
  for (const Pieces::Piece& pick : picks) {
    if (unpicked.erase(pick->assetID)) lines.emplace_back(pick->assetID, true);
  }
  // Read from the account again, since the offer may still hold the old lock state.
  for (const Pieces::Piece& piece : Pieces::Fresh(picker->list->Offered())) {
    if (piece->isLocked && unpicked.contains(piece->assetID))
      lines.emplace_back(piece->assetID, false);
  }
  if (lines.empty()) co_return;
  const Answer answer = co_await Ask(kLock, ServerAPI::LockAssets, std::string("Asset"), lines);
  if (answer.isLost && self) self->Close();
  // The chooser may have been closed while the server was asked.
  if (!picker || !picker->IsActive()) co_return;
  // The picks are set from the account, so they show what is really locked. This comes before
  // Update, which carries them over and redraws list and buttons.
  picker->list->SetPicks(Where(Pieces::Fresh(picker->list->Offered()), IsLocked));
  picker->list->Update();
}

// ---- The inventory

void UIAssetPanelOverwriteClick::enabled() {
  // Passes false because the panel is being enabled already; the call below draws it once, with
  // the pieces in place.
  Setup(ClientData::instance().GetEquipListByType(displayType), displayType, false);
  UIAssetPanel::enabled();
}

void UIAssetPanelOverwriteClick::OpenAssetDetail(Pieces::Piece piece) {
  // With `subInfo` the piece is shown beside the list, which stays open; without it the tap is
  // handled as a choice.
  if (!subInfo) return ClickAssetCB(std::move(piece));
  list->highlightedID = piece->assetID;
  list->DrawMarks();
  auto* card = dynamic_cast<UIEquipmentInfo*>(subInfo.Get());
  card ? card->InitialForDetail(0, piece) : subInfo->Setup(0, piece);
}

void UIAssetPanelOverwriteClick::OpenProfile() {
  // Does nothing when no piece is highlighted or the filter hides it.
  if (auto piece = list->FindListed(list->highlightedID)) UIAssetPanel::OpenAssetDetail(piece);
}

// Works out the next purchase of room. It answers false and leaves `data` alone when the purchases
// are used up, or when the curve or the price has no entry for the next one.
bool UIAssetPanelOverwriteClick::NextExpansion(IncreaseConsumeData& data) {
  auto& config = ConfigIntData::GetInstance();
  const int most = config.GetConfig("expandAsset_curve_max_times");
  const int bought =
      ClientData::instance().myProfile->GetAttribute(AttributeKey::Account::expandAssetTimes);
  if (bought >= most) return false;
  // The curve holds totals, so one purchase adds the difference of two steps. With 2 bought, 20 at
  // step 2 and 35 at step 3, the next one adds 15; a missing earlier step counts as 0.
  std::optional<int> before, after;
  for (const auto& step : CurveData::GetInstance().GetDataInfos(
           config.GetConfig("expandAsset_curve_eachTime_sizeAdd"))) {
    // Nothing is added before the first purchase, whatever the curve begins with.
    if (step->ordinal == bought && bought > 0) before = step->param;
    if (step->ordinal == bought + 1) after = step->param;
  }
  const auto price = RefineData::GetInstance().GetDataInfo(
      config.GetConfig("expandAsset_refine_eachTime_consume"), bought + 1, false);
  if (!after || !price || price->GetAllRequire().empty()) return false;
  data = {.increase_targetName = Caption::Get("ui_increase_expandasset_targetName"),
          .increase_targetAmount = *after - before.value_or(0),
          .increase_targetOrigin = HoldingCaps::maxsize_equip(),
          .consume = price->GetAllRequire().front(),
          .times_stillCan = most - bought,
          .times_max = most,
          .actionTitle = Caption::Get("ui_increase_expandasset_title"),
          .actionName = Caption::Get("ui_increase_expandasset_actionName"),
          .actionState = [](const IncreaseConsumeData& offer) {
            // Asks for the amount each time it is called, so it follows what the player holds at
            // that moment.
            return ClientData::instance().GetAmount(offer.consume.id) >= offer.consume.amount &&
                   offer.times_stillCan > 0;
          }};
  return true;
}

void UIAssetPanelOverwriteClick::ClickAddAssetSize() {
  const bool isOffered = UIIncreasePanel::Open(
      NextExpansion,
      [](const IncreaseConsumeData& offer, ServerAPI::callback_sro done) {
        // UseItem is not handed the price, which goes through this shared cache instead. It is
        // emptied first, so that nothing left from another use is spent along with it.
        UseItemCache::instance().Clear();
        UseItemCache::instance().stuffs.push_back(offer.consume);
        return ServerAPI::UseItem(UseItemType::USE, -1, std::move(done));
      },
      [count = holdingNumber](const IncreaseConsumeData&) {
        if (count) count->RefreshUI();
      });
  if (!isOffered) UIPopUpNoReply::Quick(Caption::Get("ui_increasePanel_times_reachMax"));
}
