/*
 * Draws one piece of equipment on whatever widgets the layout has, or an empty slot when there is
 * no piece. InitialForDetail and SetupPreviewByID hand a piece to the inherited Setup and then
 * adjust what depends on the occasion. RefreshUI draws in a fixed order and gives way to ResetUI
 * when there is no equipment record. IsOwn decides about the buttons, the sale and whose cards are
 * searched for the wearer. While enabled, the card listens for lock changes and for a newly
 * fetched account.
 */
#include "features/equipment/pieces/UIEquipmentInfo.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/Log.h"
#include "engine/tweens/Tweener.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "features/equipment/UIEquipAbility.h"
#include "features/equipment/pieces/UIBuildInfo.h"
#include "lobby/LobbyMode.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/cards/Card.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"
#include "ui/framework/Ports.h"
#include "ui/framework/lists/TypedList.h"
#include "ui/framework/screens/UIViewFlow.h"
#include "ui/framework/widgets/SwitchGOButton.h"

REGISTER_COMPONENT(UIEquipmentInfo);

namespace {
using EventNote::EventName;
// Above these ranks the picture, and then the name, shine.
constexpr int kPlainPicture = 2, kPlainName = 4;

void ShowAll(const std::vector<Ref<Object>>& objects, bool isShown) {
  for (const Ref<Object>& object : objects) SetShown(object, isShown);
}

// Switching on restarts each tween from its beginning, so a reused cell does not carry on in the
// middle. Switching off only disables them, without a reset.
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
  // The capture is evaluated before the assignment, so others holds the handler that stood here
  // until now. Without it, details of anything but equipment would be lost.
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

// ---- Giving the card something to show

UIEquipmentInfo* UIEquipmentInfo::GetEquipDetailUI(int equipID, const EquipmentInformation* info) {
  const EquipmentData::DetailUI name = EquipmentData::GetEquipDetailUI(equipID, info);
  Object* screen = LobbyMode::instance
                       ? LobbyMode::instance->Screens().OpenUI(name.bundle, name.asset, true)
                       : nullptr;
  return screen ? screen->GetInChildren<UIEquipmentInfo>(true) : nullptr;
}

// Under type 1, enhance 0 reads 1 and enhance 4 reads 5; other types show the value itself. The
// sum is made in 64 bits, so the largest int does not overflow.
std::string UIEquipmentInfo::LevelDisplayString(int levelDisplayType, int enhanceValue) {
  return Caption::Get(Format("2_equip_level_type_{0}", levelDisplayType),
                      std::to_string(int64_t{enhanceValue} + (levelDisplayType == 1)));
}

// An empty slot counts as the player's own unless isOtherPlayerData is set. A piece must be found
// in the account by its ID and must not be one of the objects in targetTempAsset. That second test
// compares pointers, not IDs.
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
  // Copied before the next line moves callbacks away as a whole; afterwards it could be empty.
  refreshPanelCB = callbacks.refreshPanelCB;
  callbacks_ = std::move(callbacks);
  SetShown(BtnObjs, IsOwn());
  if (IsOwn()) NameButtons();
  this->equipmentType = equipmentType;
  RefreshButtonUI();
  SetShown(noneEquipmentHint, isEmpty);
  SetShown(noneEquipmentHintObject, isEmpty);
  if (!isEmpty) return;
  // ShowWearer turns this tag on whenever it finds no wearer, so an empty slot of another player
  // has to lose it again here.
  ShowAll(isntEquipedTag, IsOwn());
  SetActive(true);
  if (equipTypeUI) equipTypeUI->Setup(equipmentType, true);
  const auto type = EquipTypeData::GetInstance().Find(equipmentType);
  SetText(noneEquipmentHint, type ? type->GetName() : "");
}

bool UIEquipmentInfo::SetupPreviewByID(int equipmentID, int enhance, int limit) {
  const auto fail = [&](const std::string& reason) {
    return FailSetupPreview(equipmentID, enhance, limit, reason);
  };
  const AssetPtr piece = Pieces::MadeUp(equipmentID);
  if (!piece) return fail("equipment data does not exist");
  const Pieces::Record record = Pieces::RecordOf(*piece);
  // Both bounds are inclusive and are checked before the piece is changed: with a record limit of
  // 5, 0 to 5 pass and 6 fails. The level cap comes from the record's own rarity.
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
  // Comes after Setup, because drawing sets the sale, the wearer and the buttons again.
  DisablePreviewActions();
  return true;
}

bool UIEquipmentInfo::FailSetupPreview(int equipmentID, int level, int limit,
                                       const std::string& reason) {
  LogWarning(
      Format("UIEquipmentInfo.SetupPreviewByID failed. id:{0}, level:{1}, limit:{2}, reason:{3}",
             equipmentID, level, limit, reason));
  // Named with its base class because this class overrides ResetAllData with an empty body; the
  // plain call would clear nothing.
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
  // A card without an asset still has an id, and a piece made up from it supplies the values to
  // draw. thisAsset stays null, which keeps the sale off.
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
  // Comes last, because the steps above show and hide rows and so change the heights the tables
  // are placed by.
  RefreshInfoTable();
}

void UIEquipmentInfo::ShowLevel(const Asset& piece) {
  // Appends to the text already in the label, so the base RefreshUI has to write the plain name
  // first. Run twice without it, "Bow +2" would become "Bow +2 +2".
  if (stuffName && Pieces::Bonus(piece) > 0) {
    stuffName->SetText(Format("{0} +{1}", stuffName->Text(), Pieces::Bonus(piece)));
  }
  const int enhance = Pieces::Enhance(piece);
  const std::string level = LevelDisplayString(levelDisplayType, enhance);
  SetText(levelLabel, level);
  SetShown(levelLabel, !level.empty() && (enhance > 0 || !hidesFirstLevel));
  if (levelMaxLabel) {
    // Gets the same extra 1 as the level: under type 1 a cap of 20 reads 21, as does a piece that
    // has reached it. The cap follows the piece's present rarity.
    levelMaxLabel->SetText(
        std::to_string(info_equip->GetEnhanceMax(piece.rare) + (levelDisplayType == 1)));
  }
  if (rareLabel) rareLabel->SetText(Caption::GetRare(info->rare));
  if (bpLabel) bpLabel->SetText(CountText(Pieces::Power(piece)));
}

// The comparisons are strict: rank 3 lights the picture alone, rank 5 the name too, and the 0 from
// ResetUI neither. nameFX only stops its tweens, while cardImgFX is hidden as well.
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
  // The sale may finish after the card is gone, so the callback holds a Ref and tests it instead
  // of a bare this.
  lockAndSell->Setup(thisAsset, [self = Ref(this)] {
    if (self) self->Close();
  });
}

void UIEquipmentInfo::ShowWearer(const Asset& piece) {
  const ClientData& account = ClientData::instance();
  std::shared_ptr<Card> wearer;
  if (!piece.bindingAssetID.empty()) {
    // Only the owner's cards are searched. A bindingAssetID that is not found among them counts as
    // not worn: slot becomes -1 and the tags change over.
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
  // Looks for active labels instead of an empty tagList, because a label may stay in the list
  // while it is switched off.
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
    // Merged into total, so that custom still stands alone for its own table while total covers
    // the build and the customisation.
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
  // A blank Asset has no bindingAssetID, so this takes the path without a wearer and clears slot,
  // equipedCard and the tags.
  ShowWearer(Asset());
  if (abilityScrollView) {
    abilityScrollView->Show<UIEquipAbility>(std::vector<int>(), [](UIEquipAbility&, int) {});
  }
  if (buildInfo) buildInfo->RestUI();
  SetShown(tagTable, false);
  SetShown(cardBorder, false);
  RefreshButtonUI();
}

void UIEquipmentInfo::WatchInfo(Ref<Object> go) {
  if (go && infoLabel && infoBtn)
    TagLabels::WatchInfoAction(go->Name(), infoList, *infoLabel, *infoBtn);
}

void UIEquipmentInfo::Close() {
  auto* screen = closesScreen ? GetObject().GetInParents<UIViewFlow>() : nullptr;
  screen ? screen->Close() : SetActive(false);
  // Calls a copy, because the callback may set this card up again and so replace refreshPanelCB
  // while it is still running.
  if (const Action refresh = refreshPanelCB) refresh();
}

// ---- Following the account

void UIEquipmentInfo::enabled() {
  UITemplateCard::enabled();
  RefreshInfoTable();
  EventNote::EventNote::RegisterEvent(EventName::EquipmentLockChange,
                                      EventNote::Handler<&UIEquipmentInfo::LockChanged>(this));
  EventNote::EventNote::RegisterEvent(EventName::AccountFetched,
                                      EventNote::Handler<&UIEquipmentInfo::AccountFetched>(this));
}

// Removes exactly what enabled registered, built from the same method and object. A handler left
// behind could be called after the card is destroyed.
void UIEquipmentInfo::disabled() {
  EventNote::EventNote::RemoveEvent(EventName::EquipmentLockChange,
                                    EventNote::Handler<&UIEquipmentInfo::LockChanged>(this));
  EventNote::EventNote::RemoveEvent(EventName::AccountFetched,
                                    EventNote::Handler<&UIEquipmentInfo::AccountFetched>(this));
}

// Lists see to their own cells.
void UIEquipmentInfo::AccountFetched(const EventNote::IEventData*) {
  if (!lockAndSell || !thisAsset) return;
  // IsOwn asks the account as it is now, while lockAndSell still shows the state of the last
  // drawing. If it is active although the piece is no longer owned, the piece has gone since then.
  if (IsOwn()) return Redraw();
  // It was offered for sale, and has been sold.
  if (lockAndSell->IsActive()) Close();
}

void UIEquipmentInfo::LockChanged(const EventNote::IEventData* data) {
  const auto* change = dynamic_cast<const EventNote::EquipmentLockChangeData*>(data);
  if (!change || !thisAsset || change->assetID != thisAsset->assetID || !IsOwn()) return;
  // IsOwn has just found this ID in the account, so the new pointer is not null. Fetching it again
  // lets RefreshLockAndSell read isLocked from the current record.
  thisAsset = Pieces::Owned(change->assetID);
  RefreshLockAndSell();
}
