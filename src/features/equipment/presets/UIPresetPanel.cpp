/*
 * Stores worn equipment in numbered presets, or dresses a card from one of them. An empty
 * cardAssetID means saving, a filled one means dressing, and both Setup methods fix this before
 * they activate the panel. Activation builds the tabs, and Initialize then lists the presets of
 * the active tab. A chosen preset travels from its UIPresetCard through a callback to SaveToPreset
 * or SaveIntoCard. What is shown is read anew from the account after a request.
 */
#include "features/equipment/presets/UIPresetPanel.h"

#include <charconv>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/Json.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/cards/CardAPI.h"
#include "features/equipment/EquipmentAPI.h"
#include "features/equipment/pieces/UIEquipmentInfo.h"
#include "lobby/LobbyMode.h"
#include "lobby/gating/Locker.h"
#include "masterdata/account/VIPCurveData.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/items/Asset.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"
#include "model/things/Preset.h"
#include "ui/framework/bound/DataSource.h"
#include "ui/framework/lists/TypedList.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUpInput.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/tabs/UITab.h"
#include "ui/framework/tabs/UITabObject.h"
#include "ui/framework/widgets/SwitchGOButton.h"

REGISTER_COMPONENT(UIPresetCard);
REGISTER_COMPONENT(UIPresetPanel);

namespace {
// Neither kind of request reports its own failure, because Worked already puts up a toast.
constexpr Asking kQuietly{.captions = {}, .showsFailure = false};
constexpr Asking kBind{.captions = {}, .followsUp = true, .showsFailure = false};

int Config(const char* key) { return ConfigIntData::GetInstance().GetConfig(key); }
bool IsVIP(const std::string& page) { return page.starts_with("tabvip"); }

// "tab_3" gives 3 and "tabvip_12" gives 12. Without an underscore the search result wraps round to
// the start of the text, and a letter there leaves the number at 0.
int NumberOf(const std::string& page) {
  int number = 0;
  std::from_chars(page.data() + (page.find('_') + 1), page.data() + page.size(), number);
  return number;
}

// A failure is only a toast here.
bool Worked(const Answer& answer) {
  if (!answer && !answer.isDropped) UIPopUpNoReply::Quick(answer.Explain("", ""));
  return static_cast<bool>(answer);
}

// The account's own record changes only with the reply.
Routine Store(Preset preset) { Worked(co_await Ask(kQuietly, ServerAPI::SetPreset, preset)); }

// The parameters are taken by value, because the coroutine waits for the server and references to
// the caller's temporaries would not last that long.
RoutineOf<bool> Dress(Asking asking, std::string action, std::string cardAssetID, Json slots) {
  co_return Worked(co_await Ask(asking, ServerAPI::DoAction, std::string("equip"), action, Json(),
                                Json(cardAssetID), slots));
}
}  // namespace

// ---- The rules

std::vector<std::string> Presets::Pages() {
  std::vector<std::string> pages;
  for (int i = 0; i < Config("preset_tab_max_size"); ++i)
    pages.push_back("tab_" + std::to_string(i));
  for (int i = 0; i < Config("preset_tab_vip_max_size"); ++i) {
    pages.push_back("tabvip_" + std::to_string(i));
  }
  return pages;
}

std::vector<int> Presets::IDsOn(const std::string& page) {
  const int size = Config("preset_preTab_max_size");
  // With 5 presets to a page, "tab_2" holds 10 to 14. VIP pages count from 0 again, so vipStartID
  // is added to keep their ids apart: "tabvip_1" starts at vipStartID plus 5.
  const int first = NumberOf(page) * size + (IsVIP(page) ? Preset::vipStartID() : 0);
  std::vector<int> ids;
  for (int i = 0; i < size; ++i) ids.push_back(first + i);
  return ids;
}

int Presets::VIPLevelOf(const std::string& page) {
  if (!IsVIP(page)) return 0;
  int level = 0;
  const auto rows = VIPCurveData::GetInstance().GetDataInfos(VIPCurveData::TYPE::PresetPage);
  // Walks back from the last row while param1 still exceeds the page's number, and keeps the
  // ordinal of the earliest row reached. With ordinals 3, 5, 8 and param1 1, 2, 2, page "tabvip_1"
  // passes 8 and 5, stops at 3 and gives 5. This needs rows in rising order.
  for (auto row = rows.rbegin(); row != rows.rend() && (*row)->param1 > NumberOf(page); ++row) {
    level = (*row)->ordinal;
  }
  return level;
}

OrderedMap<std::string, int> Presets::Bindings(const Preset& preset, const Asset& card) {
  OrderedMap<std::string, int> slots;
  const auto wearer = CardData::GetInstance().Find(card.id);
  // A preset can outlive its pieces and name slots this card lacks, so each entry is tested again:
  // still owned, a slot within range, of the same type and open.
  for (const auto& [key, assetID] : preset.reference) {
    const Pieces::Piece piece = Pieces::Owned(assetID);
    const Pieces::Record record = piece ? Pieces::RecordOf(*piece) : nullptr;
    const int slot = Pieces::SlotNumber(key);
    if (!wearer || !record || slot < 0 || slot >= std::ssize(wearer->equipmentType)) continue;
    const bool fits = wearer->equipmentType[static_cast<size_t>(slot)] == record->type;
    if (fits && Pieces::IsSlotOpen(card, slot)) slots[assetID] = slot;
  }
  return slots;
}

// ---- One preset

void UIPresetCard::Setup(int id, SelectCallback selected, StatusCallback statusWanted) {
  presetId = id;
  selectCallback = std::move(selected);
  showStatusCallback = std::move(statusWanted);
  Show();
}

void UIPresetCard::Show() {
  const auto preset = ClientData::instance().GetPreset(presetId);
  presetName->SetPlain(true);
  presetName->SetText(preset->name.empty() ? Preset(presetId).name : preset->name);
  Pieces::List slots;
  AssetList pieces;
  int64_t power = 0;
  // slots keeps a null for each empty slot, so its index is the slot number, while pieces has only
  // real ones. With slots 0 and 2 filled, slots is a, null, c and pieces is a, c.
  for (int slot = 0; slot < Config("equipmentType_max_size"); ++slot) {
    slots.push_back(Pieces::Owned(
        preset->reference.Get(AttributeKey::Card::weaponSlot + std::to_string(slot))));
    if (!slots.back()) continue;
    pieces.push_back(slots.back());
    power += Pieces::Power(*slots.back());
  }
  equipList->Show<UIEquipmentInfo>(slots, [](UIEquipmentInfo& cell, const auto& piece, int slot) {
    cell.Setup(slot, piece);
    cell.SetActive(true);
  });
  ability = AbilityStatus::ParseForView(
      AbilityStatus::ParseToInt(EquipmentData::GetAbility(pieces, {}, false)));
  equipBP->SetText(Caption::Get("2_lobby_preset_bpHint", CountText(power)));
  btn_clearAll->SetInteractable(!pieces.empty());
  btn_showStatus->SetInteractable(!pieces.empty());
}

void UIPresetCard::EditName() {
  const Preset preset = *ClientData::instance().GetPreset(presetId);
  const UIPopUpInputData rules(preset.name, "", Config("2_lobby_presetName_msgSize"),
                               TextValidation::None, 2, 1);
  UIPopUpInput::Open(
      Caption::Get("2_lobby_preset_editName"), "",
      [self = Ref(this), preset](const std::string& name) {
        // The preset was copied when the dialog opened, so the name goes to the one being edited
        // even if this cell has since been given another id.
        Preset renamed = preset;
        renamed.name = name;
        if (self && self->IsActive()) self->StartRoutine(self->SetPresetAPI(renamed));
      },
      [] {}, &rules);
}

void UIPresetCard::ClearAll() {
  Preset cleared = *ClientData::instance().GetPreset(presetId);
  cleared.reference.clear();
  StartRoutine(SetPresetAPI(cleared));
}

Routine UIPresetCard::SetPresetAPI(Preset changed) {
  co_await Store(changed);
  // Also runs after a failure, and then draws the account's unchanged preset again.
  Show();
}

void UIPresetCard::SelectThis() {
  if (const auto tell = selectCallback) tell(*ClientData::instance().GetPreset(presetId));
}

void UIPresetCard::ShowStatus() {
  if (showStatusCallback) showStatusCallback(ability);
}

// ---- The screen

UIPresetPanel* UIPresetPanel::GetInstance() {
  if (!LobbyMode::instance) return nullptr;
  return LobbyMode::instance->Screens().OpenUIByConfig<UIPresetPanel>("2_lobby_preset", false);
}

void UIPresetPanel::Setup_savePreset(const Reference& worn) {
  reference.clear();
  for (const auto& [key, assetID] : worn) {
    if (Pieces::SlotNumber(key) >= 0) reference[key] = assetID;
  }
  cardAssetID.clear();
  setFinishedCallback = nullptr;
  // Comes last, because enabled reads the mode from the fields set above.
  SetActive(true);
}

void UIPresetPanel::Setup_selectPresetToCard(std::string card, std::function<void()> finished) {
  reference.clear();
  cardAssetID = std::move(card);
  setFinishedCallback = std::move(finished);
  SetActive(true);
}

void UIPresetPanel::enabled() {
  UIViewFlow::enabled();
  abilityUI->ForceClose();
  uiTab->Initialize(
      "Prest", Presets::Pages(), true, [this] { Initialize(); },
      [this](UITabObject& tab, const std::string& key) { SetupTabCallback(tab, key); });
  for (UITabObject* tab : uiTab->GetObject().GetAllInChildren<UITabObject>()) {
    SetupTabCallback(*tab, tab->key);
  }
  Initialize();
}

// A lock does not look at the VIP level by itself, so this one is switched off and set here.
void UIPresetPanel::SetupTabCallback(UITabObject& tabObj, const std::string& tabKey) {
  Locker* locker = tabObj.locker ? tabObj.locker->Get<Locker>() : nullptr;
  if (!locker) return;
  // Level 0 marks a page that is free for everyone, and its lock stays off. Otherwise an active
  // lock means locked, and IsUnLock is handed hintStr, which is emptied first so that no old text
  // remains.
  locker->VIPLevel = Presets::VIPLevelOf(tabKey);
  locker->hintStr.clear();
  locker->SetActive(
      locker->VIPLevel > 0 &&
      !Locker::IsUnLock(locker->hintStr, UnlockConditions{.VIPLevel = locker->VIPLevel}));
}

std::string UIPresetPanel::AboutCard(const char* caption) const {
  const auto card = ClientData::instance().GetAsset(cardAssetID);
  const auto record = card ? CardData::GetInstance().Find(card->id) : nullptr;
  return record ? Caption::Get(caption, {record->GetTitle(), record->GetName()}) : "";
}

void UIPresetPanel::Initialize() {
  const bool saves = cardAssetID.empty();
  hint->SetText(saves ? Caption::Get("2_lobby_preset_hint_save")
                      : AboutCard("2_lobby_preset_hint_select"));
  const auto selected = [this, saves](const Preset& preset) {
    StartRoutine(saves ? SaveToPreset(preset) : SaveIntoCard(preset));
  };
  view->Show<UIPresetCard>(
      Presets::IDsOn(uiTab->activeTab),
      [this, selected](UIPresetCard& cell, int id) {
        cell.Setup(id, selected, [this](const auto& stats) { ShowAbilityCallback(stats); });
      },
      kListStays);
}

void UIPresetPanel::ShowAbilityCallback(const AbilityStatus::ForInt& stats) {
  ability->SetSource(WriteJson(stats));
  abilityUI->ForceOpen();
}

Routine UIPresetPanel::SaveToPreset(Preset preset) {
  // Only the pieces are replaced; the chosen preset keeps its id and name.
  preset.reference = reference;
  co_await Store(preset);
  Initialize();
}

Routine UIPresetPanel::SaveIntoCard(Preset preset) {
  if (!co_await Confirm(Caption::Get("2_lobby_character_equipFromPreset"),
                        AboutCard("2_lobby_preset_setFromPresetHint"))) {
    co_return;
  }
  // Looked up only after the answer, since the card may have changed or gone while the question
  // was open.
  const auto card = ClientData::instance().GetAsset(cardAssetID);
  if (!card) co_return;
  Json slots = Json::Object();
  for (const auto& [assetID, slot] : Presets::Bindings(preset, *card)) slots.Set(assetID, slot);
  if (slots.Size() == 0) {
    co_return UIPopUpNoReply::Quick(Caption::Get("2_lobby_preset_setFromPresetFailed_empty"));
  }
  // Lists each filled slot, not just those the preset will use. If 0, 1 and 2 are worn and the
  // preset fits 0 and 2, all three are taken off and slot 1 ends up empty.
  Json::List filled;
  for (const auto& [key, worn] : card->reference) {
    if (!worn.empty() && Pieces::SlotNumber(key) >= 0) filled.emplace_back(Pieces::SlotNumber(key));
  }
  const Json takenOff = Json::Object({{"slotIDs", filled}});
  // A bare card needs no unbind request. If unbinding fails, isFree is false and the bind request
  // is not sent.
  const bool isFree = filled.empty() || co_await Dress(kQuietly, "unbind", cardAssetID, takenOff);
  const bool isDressed = isFree && co_await Dress(kBind, "bind", cardAssetID, slots);
  // Her slots may have changed whatever has failed.
  const auto finished = setFinishedCallback;
  // After a failure the panel stays open for another choice. finished is a copy, so closing the
  // panel cannot take it away before it is called.
  if (isDressed) Close();
  if (finished) finished();
}
