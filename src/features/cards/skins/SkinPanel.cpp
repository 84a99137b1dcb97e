/*
 * Lets the player try on a card's looks and sends the chosen one to the server on closing. Setup
 * builds the list of looks and picks the first to show; each tap on a cell leads back to Preview,
 * which marks that look, redraws the list and keeps a copy of it. Close reads this copy, so what
 * was previewed last is what is asked for.
 */
#include "features/cards/skins/SkinPanel.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "engine/values/Json.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "features/cards/CardAPI.h"
#include "features/cards/profile/CardView.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/Ports.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

REGISTER_COMPONENT(UISkinInfo);
REGISTER_COMPONENT(SkinPanel);

namespace {
// The first look has no item and counts as 0, both in the search for the worn skin and in the
// request.
int ItemOf(const SkinObjData& look) { return look.skinItemData ? look.skinItemData->id : 0; }

// Takes its arguments by value, since it goes on after the panel has closed. A look that is not
// owned only brings up a hint after half a second, and nothing is sent.
Routine ChangeSkin(std::string assetID, SkinObjData look, SkinPanel::Action changed) {
  if (!look.isOwn) {
    co_await Seconds(0.5f);
    co_return UIPopUpNoReply::Quick(Caption::Get("2_lobby_skin_isNotOwn_hint"));
  }
  const Json wanted = Json::Object({{"id", ItemOf(look)}});
  const Answer answer = co_await Ask(Asking{.followsUp = true}, ServerAPI::DoAction, "card",
                                     "changeSkin", Json(assetID), Json(), wanted);
  // Without an answer neither the owner's callback nor the lobby's card is refreshed.
  if (!answer) co_return;
  if (changed) changed();
  LobbyMode::instance->Display().RefreshLobbyCard(0);
}

const FillPort<UIPorts> filled([](UIPorts& ports) {
  ports.previewSkin = [](int cardID, int skinItemID, UIPorts::Action refresh) {
    SkinPanel* panel = SkinPanel::GetSkinPanelUI();
    if (!panel) return;
    // 0 comes from a card's own screen, so its refresh is passed on and the other screens stay
    // open.
    if (skinItemID == 0) return panel->Setup(cardID, 0, std::move(refresh));
    // From a skin's own cell, which may stand on any screen.
    if (panel->IsActive()) return;
    // Must come before Setup, which is what shows the panel.
    LobbyMode::instance->Screens().CloseAllUI();
    panel->Setup(cardID, skinItemID, {});
  };
});
}  // namespace

std::string SkinObjData::Name() const {
  return skinItemData ? skinItemData->GetName() : Caption::Get("2_lobby_skin_original");
}

void UISkinInfo::Setup(const SkinObjData& look, std::function<void()> clickCB) {
  // The look already shown gets no callback, so tapping it does nothing.
  this->clickCB = look.isPreview ? nullptr : std::move(clickCB);
  if (!look.cardData->GetSprite(icon.Get())) LogWarning("Setup MyUnitSprite failed (small sprite)");
  skinName->SetText(look.Name());
  lockObj->SetActive(!look.isOwn);
  selectObj->SetActive(look.isPreview);
}

void UISkinInfo::OnClick_PreviewSkin() {
  // The copy keeps the callback alive while Preview sets up the cells again and replaces clickCB.
  if (const auto click = clickCB) click();
}

SkinPanel* SkinPanel::GetSkinPanelUI() {
  if (!LobbyMode::IsInLobby()) return nullptr;
  return LobbyMode::instance->Screens().GetScreen<SkinPanel>(LobbyScreen::SkinPanel);
}

void SkinPanel::Setup(int cardID, int previewSkinItemID, Action updateCB) {
  originalCardID = cardID;
  this->updateCB = std::move(updateCB);
  UpdateSkinList();
  // An unknown card yields no looks, and the panel stays hidden.
  if (skinList.empty()) return;
  SetActive(true);
  const CardView own = CardView::Mine(cardID);
  NotOwnHint->SetActive(!own);
  const int worn = own ? own.card->GetAttribute(AttributeKey::Card::skin) : 0;
  // With items 0, 501 and 502 in the list, a wish for 502 gives index 2. A skin that is not in the
  // list falls back to the first look.
  const auto first =
      std::ranges::find(skinList, previewSkinItemID != 0 ? previewSkinItemID : worn, ItemOf);
  Preview(first == skinList.end() ? 0 : static_cast<size_t>(first - skinList.begin()),
          kListToStart);
}

void SkinPanel::UpdateSkinList() {
  const CardData& cards = CardData::GetInstance();
  skinList.clear();
  const auto base = cards.GetDataInfo(originalCardID);
  if (!base) return;
  skinList.push_back({nullptr, base, static_cast<bool>(CardView::Mine(originalCardID))});
  for (const auto& item : ItemData::GetInstance().GetInfoListByUsage(ItemUsageType::Skin)) {
    // param1 names the card that the skin belongs to, param2 the card record that holds its look.
    // Skins without such a record are left out.
    const auto look = item->param1 == originalCardID ? cards.GetDataInfo(item->param2) : nullptr;
    if (look) skinList.push_back({item, look, ClientData::instance().GetAmount(item->id) > 0});
  }
}

// The index must lie within skinList; Setup makes sure that the list is not empty.
void SkinPanel::Preview(size_t index, ListPlace place) {
  for (size_t i = 0; i < skinList.size(); ++i) skinList[i].isPreview = i == index;
  previewSkinData = skinList[index];
  scrollView->Show<UISkinInfo>(
      skinList,
      [this](UISkinInfo& cell, const SkinObjData& look, int i) {
        cell.Setup(look, [this, i] { Preview(static_cast<size_t>(i), kListStays); });
      },
      place);
  UpdateSkinInfo(previewSkinData);
  StartRoutine(myUnitSprite->Setup_big(previewSkinData.cardData, nullptr, true, {}, 0));
}

void SkinPanel::UpdateSkinInfo(const SkinObjData& look) {
  currentSkinName->SetText(look.Name());
  currentSkinInfo->SetText(look.skinItemData
                               ? look.skinItemData->GetInfo()
                               : Format(Caption::Get("2_lobby_skin_original_Info"),
                                        look.cardData->GetTitle(), look.cardData->GetName()));
}

void SkinPanel::Close() {
  if (const CardView own = CardView::Mine(originalCardID); own && IsActive()) {
    // Runs on the lobby rather than on the panel, which is about to close. It has to start before
    // UIViewFlow::Close, as a panel that is no longer active sends nothing.
    LobbyMode::instance->StartRoutine(ChangeSkin(own.card->assetID, previewSkinData, updateCB));
  }
  UIViewFlow::Close();
}
