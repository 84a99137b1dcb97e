#include "features/equipment/pieces/UIEquipmentInfo.h"

#include <algorithm>

#include "core/scenes/CoRoutineHub.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/Log.h"
#include "engine/tweens/Tweener.h"
#include "engine/values/Json.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "features/cards/CardAPI.h"
#include "features/cards/growth/Growth.h"
#include "features/equipment/EquipmentAPI.h"
#include "features/equipment/UIEquipAbility.h"
#include "features/equipment/pieces/UIBuildInfo.h"
#include "lobby/LobbyMode.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/cards/Card.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"
#include "model/things/AssetLocker.h"
#include "ui/framework/Ports.h"
#include "ui/framework/lists/TypedList.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIPopUpOptions.h"
#include "ui/framework/screens/UIViewFlow.h"
#include "ui/framework/widgets/SwitchGOButton.h"

REGISTER_COMPONENT(UIEquipType);
REGISTER_COMPONENT(UIAssetLockAndSell);
REGISTER_COMPONENT(UIEquipmentInfo);

namespace {
using EventNote::EventName;
constexpr Asking kOneThing{.captions = {}, .followsUp = true};
// Above these ranks the picture, and then the name, shine.
constexpr int kPlainPicture = 2, kPlainName = 4;

void ShowAll(const std::vector<Ref<Object>>& objects, bool isShown) {
  for (const Ref<Object>& object : objects) SetShown(object, isShown);
}

void Enable(const Ref<Button>& button, bool isEnabled) {
  if (button) button->SetInteractable(isEnabled);
}

void Shine(const Ref<Object>& effect, bool shines) {
  if (!effect) return;
  for (Tweener* tweener : effect->GetAll<Tweener>()) {
    tweener->SetEnabled(shines);
    if (!shines) continue;
    tweener->ResetToBeginning();
    tweener->PlayForward();
  }
}

// True when there is a line.
bool ShowLines(const Ref<TypedList>& table, const AbilityStatus::ForDouble& status) {
  if (!table) return false;
  const std::vector<std::string> lines = Pieces::ExtraLines(status);
  table->Show<Label>(lines, [](Label& row, const std::string& line) { row.SetText(line); });
  return !lines.empty();
}

const FillPort<UIPorts> filledForCells([](UIPorts& ports) {
  ports.fillEquipmentInfo = [](Object& screen, std::shared_ptr<Asset> asset) {
    auto* card = screen.GetInChildren<UIEquipmentInfo>(true);
    if (card && asset) card->InitialForDetail(0, asset);
    return card && asset;
  };
});

const FillPort<FeaturePorts> filledForLobby([](FeaturePorts& ports) {
  ports.showDetails = [others = ports.showDetails](Object& screen, int id, std::vector<int> idList,
                                                   std::function<void()> closed) {
    auto* card = screen.GetInChildren<UIEquipmentInfo>(true);
    const bool isPiece = SerialDataInfo::GetDataTypeByID(id) == SerialDataInfo::Type::EQUIPMENT;
    if (!card || !isPiece) return others(screen, id, std::move(idList), std::move(closed));
    card->InitialForDetail(0, Pieces::MadeUp(id), {.refreshPanelCB = std::move(closed)});
    screen.SetActive(true);
  };
});
}  // namespace

// ---- A kind

void UIEquipType::Setup(int id, bool active) {
  this->id = id;
  if (active) SetActive(true);
  RefreshUI();
}

void UIEquipType::Setup(RecordPtr<EquipTypeInformation> info, bool active) {
  if (!info) return;
  this->info = info;
  Setup(info->id, active);
}

void UIEquipType::RefreshUI() {
  if (!info || info->id != id) info = EquipTypeData::GetInstance().Find(id);
  if (!info) return SetActive(false);
  if (icon) info->GetSprite(icon.Get());
  SetText(typeName, info->GetName());
}

void UIEquipType::enabled() { RefreshUI(); }

// ---- Lock and sale

void UIAssetLockAndSell::Setup(const std::string& assetID, SellCallback sold) {
  Setup(ClientData::instance().GetAsset(assetID), std::move(sold));
}

void UIAssetLockAndSell::Setup(std::shared_ptr<Asset> shown, SellCallback sold) {
  if (!shown) return SetActive(false);
  asset = std::move(shown);
  sellCB = std::move(sold);
  SetShown(isLocked, asset->isLocked);
  SetShown(unlock, !asset->isLocked);
  RefreshSellButton(true);
}

void UIAssetLockAndSell::RefreshSellButton(bool otherConditionMatch) {
  SetShown(sellBtn, true);
  Enable(sellBtn, otherConditionMatch && asset && asset->CanSell());
}

void UIAssetLockAndSell::Clear() {
  asset = nullptr;
  SetShown(isLocked, false);
  SetShown(unlock, false);
}

void UIAssetLockAndSell::ClickLocker() {
  if (asset) CoRoutineHub::GetInstance().StartRoutine(Lock(Ref(this), asset));
}

void UIAssetLockAndSell::SellAsset() {
  if (asset) CoRoutineHub::GetInstance().StartRoutine(Sell(asset, sellCB));
}

Routine UIAssetLockAndSell::Lock(Ref<UIAssetLockAndSell> self, std::shared_ptr<Asset> asset) {
  const std::string collection =
      asset->GetAssetType() == SerialDataInfo::Type::CARD ? "Card" : "Asset";
  const std::vector<AssetLocker> lines{{asset->assetID, !asset->isLocked}};
  const Answer answer = co_await Ask(kOneThing, ServerAPI::LockAssets, collection, lines);
  if (!answer && !answer.isInDoubt) co_return;
  if (self && self->asset == asset) self->Setup(asset->assetID, self->sellCB);
  EventNote::EventNote::TriggerEvent(EventName::EquipmentLockChange,
                                     EventNote::EquipmentLockChangeData(asset->assetID));
}

Routine UIAssetLockAndSell::Sell(std::shared_ptr<Asset> asset, SellCallback sold) {
  const SerialDataInfo::Type kind = asset->GetAssetType();
  const std::string type = kind == SerialDataInfo::Type::EQUIPMENT ? "equip"
                           : kind == SerialDataInfo::Type::CARD    ? "card"
                                                                   : "";
  const Answer answer = co_await Ask(kOneThing, ServerAPI::DoAction, type, std::string("sell"),
                                     Json(asset->assetID), Json(""), Json());
  if (answer && sold) sold();
}

// ---- Giving the card something to show

UIEquipmentInfo* UIEquipmentInfo::GetEquipDetailUI(int equipID, const EquipmentInformation* info) {
  const EquipmentData::DetailUI name = EquipmentData::GetEquipDetailUI(equipID, info);
  Object* screen = LobbyMode::instance
                       ? LobbyMode::instance->Screens().OpenUI(name.bundle, name.asset, true)
                       : nullptr;
  return screen ? screen->GetInChildren<UIEquipmentInfo>(true) : nullptr;
}

std::string UIEquipmentInfo::LevelDisplayString(int levelDisplayType, int enhanceValue) {
  return Caption::Get(Format("2_equip_level_type_{0}", levelDisplayType),
                      std::to_string(int64_t{enhanceValue} + (levelDisplayType == 1)));
}

bool UIEquipmentInfo::IsOwn() const {
  if (isOtherPlayerData) return false;
  if (!thisAsset) return true;
  const auto& others = ClientData::instance().targetTempAsset;
  return Pieces::Owned(thisAsset->assetID) && std::ranges::find(others, thisAsset) == others.end();
}

void UIEquipmentInfo::InitialForDetail(int idx, AssetPtr asset, EquipmentCallbacks callbacks,
                                       int equipmentType) {
  const bool isEmpty = !asset;
  Setup(idx, std::move(asset));
  refreshPanelCB = callbacks.refreshPanelCB;
  callbacks_ = std::move(callbacks);
  SetShown(BtnObjs, IsOwn());
  if (IsOwn()) NameButtons();
  this->equipmentType = equipmentType;
  RefreshButtonUI();
  SetShown(noneEquipmentHint, isEmpty);
  SetShown(noneEquipmentHintObject, isEmpty);
  if (!isEmpty) return;
  SetActive(true);
  if (equipTypeUI) equipTypeUI->Setup(equipmentType, true);
  const auto type = EquipTypeData::GetInstance().Find(equipmentType);
  SetText(noneEquipmentHint, type ? type->GetName() : "");
}

// Tutorials find them by these.
void UIEquipmentInfo::NameButtons() {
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

bool UIEquipmentInfo::SetupPreviewByID(int equipmentID, int enhance, int limit) {
  const auto fail = [&](const std::string& reason) {
    return FailSetupPreview(equipmentID, enhance, limit, reason);
  };
  const AssetPtr piece = Pieces::MadeUp(equipmentID);
  if (!piece) return fail("equipment data does not exist");
  const Pieces::Record record = Pieces::RecordOf(*piece);
  if (limit < 0 || limit > record->limit) {
    return fail(Format("limit must be between 0 and {0}", record->limit));
  }
  const int cap = record->GetEnhanceMax(record->rare);
  if (enhance < 0 || enhance > cap) return fail(Format("level must be between 0 and {0}", cap));
  piece->limit = limit;
  piece->attribute[AttributeKey::Equip::enhance] = enhance;
  ClearPreviewCallbacks();
  equipmentType = record->type;
  Setup(-1, piece);
  DisablePreviewActions();
  return true;
}

bool UIEquipmentInfo::FailSetupPreview(int equipmentID, int level, int limit,
                                       const std::string& reason) {
  LogWarning(
      Format("UIEquipmentInfo.SetupPreviewByID failed. id:{0}, level:{1}, limit:{2}, reason:{3}",
             equipmentID, level, limit, reason));
  UITemplateCard::ResetAllData();
  ClearPreviewCallbacks();
  equipmentType = -1;
  ResetUI({});
  DisablePreviewActions();
  return false;
}

void UIEquipmentInfo::ClearPreviewCallbacks() {
  refreshPanelCB = nullptr;
  callbacks_ = {};
  infoList.clear();
}

void UIEquipmentInfo::DisablePreviewActions() {
  canEquip = canLimitBreak = canRefine = canRefineBonus = canRareUp = false;
  SetShown(BtnObjs, false);
  if (lockAndSell) lockAndSell->Clear();
  SetShown(lockAndSell, false);
  SetShown(equipedCard, false);
  HideHints();
}

void UIEquipmentInfo::ShowInvalidEquip(bool show) { SetShown(invalidEquipObject, show); }
void UIEquipmentInfo::ShowDisableMask(bool show) {
  SetShown(disableMask, show);
  if (show) HideHints();
}

void UIEquipmentInfo::SetOwnLibrary(bool own) {
  SetShown(stuffStarGrid, own);
  SetShown(sfoAbilityNameLabel, own);
  SetShown(sfoAbilityValueLabel, own);
  if (cardIcon) cardIcon->SetColor(own ? Color{1, 1, 1, 1} : iconDisableColor);
  ShowDisableMask(!own);
}

// ---- Drawing

void UIEquipmentInfo::RefreshUI(const std::string& specifyUUID) {
  if (!info_equip) return ResetUI(specifyUUID);
  ShowAll(pieceObjects, true);
  SetShown(noneEquipmentHint, false);
  SetShown(noneEquipmentHintObject, false);
  UITemplateCard::RefreshUI(specifyUUID);
  const AssetPtr piece = thisAsset ? thisAsset : Pieces::MadeUp(id);
  if (stuffTexture) info->GetTexture(stuffTexture.Get());
  ShowLevel(*piece);
  ShowEffects(info->rare);
  RefreshLockAndSell();
  if (equipTypeUI) equipTypeUI->Setup(info_equip->equipType(), true);
  ShowWearer(*piece);
  if (BtnObjs) RefreshButtonUI();
  SetShown(cardBorder, true);
  ShowAbilities(*piece);
  ShowTags();
  ShowExtras(*piece);
  RefreshInfoTable();
}

void UIEquipmentInfo::ShowLevel(const Asset& piece) {
  if (stuffName && Pieces::Bonus(piece) > 0) {
    stuffName->SetText(Format("{0} +{1}", stuffName->Text(), Pieces::Bonus(piece)));
  }
  const int enhance = Pieces::Enhance(piece);
  const std::string level = LevelDisplayString(levelDisplayType, enhance);
  SetText(levelLabel, level);
  SetShown(levelLabel, !level.empty() && (enhance > 0 || !hidesFirstLevel));
  if (levelMaxLabel) {
    levelMaxLabel->SetText(
        std::to_string(info_equip->GetEnhanceMax(piece.rare) + (levelDisplayType == 1)));
  }
  if (rareLabel) rareLabel->SetText(Caption::GetRare(info->rare));
  if (bpLabel) bpLabel->SetText(CountText(Pieces::Power(piece)));
}

void UIEquipmentInfo::ShowEffects(int rare) {
  SetShown(cardImgFX, rare > kPlainPicture);
  Shine(cardImgFX, rare > kPlainPicture);
  Shine(nameFX, rare > kPlainName);
}

void UIEquipmentInfo::RefreshLockAndSell() {
  const bool canSell = info_equip && info_equip->canSell;
  SetShown(banSellHint, info_equip && !canSell);
  SetShown(lockedMark, thisAsset && thisAsset->isLocked);
  if (!lockAndSell) return;
  const bool isOffered = canSell && thisAsset && IsOwn();
  lockAndSell->SetActive(isOffered);
  if (!isOffered) return lockAndSell->Clear();
  lockAndSell->Setup(thisAsset, [self = Ref(this)] {
    if (self) self->Close();
  });
}

void UIEquipmentInfo::ShowWearer(const Asset& piece) {
  const ClientData& account = ClientData::instance();
  std::shared_ptr<Card> wearer;
  if (!piece.bindingAssetID.empty()) {
    wearer = FindFirst(IsOwn() ? account.myCards : account.targetTempPlayerCards,
                       [&](const Card& card) { return card.assetID == piece.bindingAssetID; });
  }
  slot = wearer ? Pieces::SlotOf(piece, *wearer) : -1;
  if (wearer && equipedCard) equipedCard->Setup(0, wearer);
  SetShown(equipedCard, wearer != nullptr);
  ShowAll(isEquipedTag, wearer != nullptr);
  ShowAll(isntEquipedTag, !wearer);
}

void UIEquipmentInfo::ShowAbilities(const Asset& piece) {
  if (!abilityScrollView) return;
  const auto stats = info_equip->GetAbilityList(Pieces::Enhance(piece), piece.limit, piece.rare,
                                                Pieces::Bonus(piece));
  abilityScrollView->Show<UIEquipAbility>(
      std::vector(stats.begin(), stats.end()),
      [](UIEquipAbility& row, const auto& stat) { row.Setup(stat.first, stat.second, true); });
}

void UIEquipmentInfo::ShowTags() {
  if (!tagPrefab || !tagTable) return;
  TagLabels::Show(info_equip->tag, *tagPrefab, *tagTable, tagList, infoList);
  const bool hasTags = std::ranges::any_of(
      tagList, [](const Ref<Label>& label) { return label->GetObject().IsActiveSelf(); });
  tagTable->SetActive(hasTags);
  SetShown(emptyTagHint, !hasTags);
  if (infoBtn) infoBtn->ForceClose();
}

void UIEquipmentInfo::ShowExtras(const Asset& piece) {
  if (buildInfo) {
    buildInfo->Setup_byID(piece.GetAttribute(AttributeKey::Equip::buildID),
                          piece.GetAttribute(AttributeKey::Equip::buildID_suffix), -1,
                          piece.assetID);
  }
  ShowAll(build_closeWhenEmpty, buildInfo && buildInfo->buildAbilityCounter > 0);
  AbilityStatus::ForDouble custom, total;
  if (ability_customize || all_extra_ability_uitable) {
    custom = info_equip->GetCustomizeAbility(piece).value_or(custom);
    total = BuildData::GetInstance().GetStatus(piece);
    AbilityStatus::MergeAbility(total, custom);
  }
  ShowAll(customize_closeWhenEmpty, ShowLines(ability_customize, custom));
  ShowAll(allExtraAbility_closeWhenEmpty, ShowLines(all_extra_ability_uitable, total));
}

void UIEquipmentInfo::RefreshInfoTable() {
  for (const Ref<Arrangement>& table : infoTable) table->Reposition();
  if (equipInfoScroll) equipInfoScroll->ResetPosition();
}

void UIEquipmentInfo::ResetUI(const std::string& specifyUUID) {
  UITemplateCard::ResetUI(specifyUUID);
  ShowAll(pieceObjects, false);
  for (const Ref<Label>& label : {levelLabel, levelMaxLabel, rareLabel, bpLabel})
    SetText(label, "");
  SetShown(levelLabel, false);
  SetShown(stuffTexture, false);
  ShowEffects(0);
  RefreshLockAndSell();
  SetShown(equipTypeUI, false);
  ShowWearer(Asset());
  if (abilityScrollView) {
    abilityScrollView->Show<UIEquipAbility>(std::vector<int>(), [](UIEquipAbility&, int) {});
  }
  if (buildInfo) buildInfo->RestUI();
  SetShown(tagTable, false);
  SetShown(cardBorder, false);
  RefreshButtonUI();
}

void UIEquipmentInfo::HideHints() {
  ShowAll({hint_refine, hint_refineBonus, hint_limitBreak, hint_rareUp, hint_customize,
           hint_canEquip, hint_canUpgrade},
          false);
}

void UIEquipmentInfo::RefreshButtonUI() {
  const Asset* piece = info_equip ? thisAsset.get() : nullptr;
  const bool isOwn = IsOwn();
  // Answers whether the player can pay for it.
  const auto offer = [&](EquipAction action, const Ref<Button>& button, const Ref<Object>& hint) {
    const bool isPossible = piece && EquipActions::IsPossible(action, *piece);
    const bool isAlwaysShown = action == EquipAction::Refine || action == EquipAction::RareUp;
    SetShown(button, isAlwaysShown || (piece && EquipActions::Exists(action, *piece)));
    Enable(button, isPossible);
    const bool isMarked = action != EquipAction::RefreshBuild &&
                          action != EquipAction::ReCustomize &&
                          action != EquipAction::ClearCustomize;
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
  SetShown(hint_canUpgrade, canRefine || canRefineBonus || canLimitBreak || canRareUp);
  canEquip = isOwn && equipmentType != -1 && ClientData::instance().HasOtherEquip(equipmentType);
  SetShown(hint_canEquip, canEquip && !piece);
  SetShown(unbindBtn, piece && slot != -1);
  for (const Ref<Arrangement>& grid : buttonGrid) grid->RepositionLater();
}

// ---- Actions

void UIEquipmentInfo::Offer(EquipAction action, int fitting) {
  if (!thisAsset || !IsOwn() || !EquipActions::IsPossible(action, *thisAsset)) return;
  const Ref<UIEquipmentInfo> self(this);
  EquipActions::Offer(action, *thisAsset,
                      {.wearerID = thisAsset->bindingAssetID,
                       .fitting = fitting,
                       .done =
                           [self](const EquipActions::Step& step) {
                             if (self) self->Done(step);
                           },
                       .lost =
                           [self] {
                             if (self) self->Close();
                           }});
}

void UIEquipmentInfo::Redraw() {
  if (!thisAsset) return;
  Setup(index, Pieces::Owned(thisAsset->assetID), clickCB);
  RefreshButtonUI();
}

void UIEquipmentInfo::Done(const EquipActions::Step& step) {
  Redraw();
  const EquipmentCallbacks told = callbacks_;
  const AssetPtr piece = Pieces::Owned(step.assetID);
  switch (step.action) {
    case EquipAction::RefineBonus:
      if (told.refineBonusCB) told.refineBonusCB(piece, slot);
      break;
    case EquipAction::LimitBreak:
      if (told.limitBreakCB) told.limitBreakCB(!step.materialID.empty(), piece, slot);
      break;
    case EquipAction::RareUp:
      if (told.refreshPanelCB) told.refreshPanelCB();
      break;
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
    const auto status = info_equip->GetCustomizeAbility(thisAsset->rare, {fitting});
    options.push_back({Caption::Get("2_equip_customize_times", std::to_string(fitting.slot)) +
                           Caption::Get("2_equip_customize_timesAndContent_link") +
                           (status ? status->GetAbilityString() : ""),
                       [self = Ref(this)](int chosen) {
                         if (self) self->ClickReCustomize_doubleCheck(chosen);
                       }});
  }
  if (options.size() == 1) return ClickReCustomize_doubleCheck(0);
  UIPopUpOptions::Open(info->GetName(),
                       Caption::Get("2_equip_customize_redo_choose_customize_times"),
                       std::move(options), [] {});
}

void UIEquipmentInfo::ClickReCustomize_doubleCheck(int chosen) {
  if (!thisAsset) return;
  const auto fittings = Pieces::Fittings(*thisAsset);
  if (chosen < 0 || chosen >= std::ssize(fittings)) {
    return LogWarning("Cannot find attribute() or customize times(-1)");
  }
  Offer(EquipAction::ReCustomize, fittings[static_cast<size_t>(chosen)].slot);
}

Routine UIEquipmentInfo::ClickUnbind() {
  if (!thisAsset || !IsOwn() || slot == -1) co_return;
  const int from = slot;
  const Ref<UIEquipmentInfo> self(this);
  co_await Growth::Take(
      {.lost = [self] { self->Close(); },
       .send = EquipActions::Unbinding(thisAsset->assetID, thisAsset->bindingAssetID, from),
       .redraw =
           [self, from] {
             if (!self) return;
             self->Redraw();
             const auto told = self->callbacks_.unbindCB;
             // It may still be worn when the answer was lost.
             if (told && self->thisAsset && self->thisAsset->bindingAssetID.empty())
               told(self->thisAsset, from);
           }});
}

void UIEquipmentInfo::ClickChangeEquip() {
  if (const auto told = callbacks_.unbindCB; told && IsOwn()) told(thisAsset, slot);
}

void UIEquipmentInfo::WatchInfo(Ref<Object> go) {
  if (go && infoLabel && infoBtn)
    TagLabels::WatchInfoAction(go->Name(), infoList, *infoLabel, *infoBtn);
}

void UIEquipmentInfo::Close() {
  auto* screen = closesScreen ? GetObject().GetInParents<UIViewFlow>() : nullptr;
  screen ? screen->Close() : SetActive(false);
  if (const Action refresh = refreshPanelCB) refresh();
}

// ---- Following the lock

void UIEquipmentInfo::enabled() {
  UITemplateCard::enabled();
  RefreshInfoTable();
  EventNote::EventNote::RegisterEvent(EventName::EquipmentLockChange,
                                      EventNote::Handler<&UIEquipmentInfo::LockChanged>(this));
}

void UIEquipmentInfo::disabled() {
  EventNote::EventNote::RemoveEvent(EventName::EquipmentLockChange,
                                    EventNote::Handler<&UIEquipmentInfo::LockChanged>(this));
}

void UIEquipmentInfo::LockChanged(const EventNote::IEventData* data) {
  const auto* change = dynamic_cast<const EventNote::EquipmentLockChangeData*>(data);
  if (!change || !thisAsset || change->assetID != thisAsset->assetID || !IsOwn()) return;
  thisAsset = Pieces::Owned(change->assetID);
  RefreshLockAndSell();
}
