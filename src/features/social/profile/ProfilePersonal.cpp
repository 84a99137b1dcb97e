/*
 * Shows one player's profile and, on the own one, sends the changes made there. Show and both
 * Setups lead to Open, which stores whose profile it is and then activates the screen, so that
 * enabled() can draw from that state. Drawing goes through Profile() and Represent(), which choose
 * between the account and the record in myData. The edits of the own profile go through Edit to
 * RedrawAfter, which awaits the answer and redraws only on success.
 */
#include "features/social/profile/ProfilePersonal.h"

#include <algorithm>

#include "battle/session/players/UIPlayerTitle.h"
#include "core/files/FileManager.h"
#include "core/scenes/CoRoutineHub.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/ProgressBar.h"
#include "features/cards/list/CardFill.h"
#include "features/cards/list/CardSelector.h"
#include "features/cards/profile/CharaProfile.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "lobby/ProfileEdit.h"
#include "lobby/ProfileRequest.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/lobby/TagData.h"
#include "model/ClientData.h"
#include "model/social/PlayerData.h"
#include "story/avatar/ChangeAvatar.h"
#include "ui/display/artwork/CharacterCardCG.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/tabs/UITagSelectPanel.h"
#include "ui/framework/widgets/SwitchGOButton.h"
#include "ui/framework/widgets/TypedByPlayer.h"

REGISTER_COMPONENT(ProfilePersonal);

namespace {
// Hands Show to the ports when the program's statics are set up, so callers can open a profile
// through the port without including this class.
const FillPort<FeaturePorts> filled([](FeaturePorts& ports) {
  ports.openProfile = ProfilePersonal::Show;
});

void ShowNumber(const Ref<Label>& label, int64_t number) { SetText(label, CountText(number)); }

int64_t OwnedTitles() {
  // Counts entries, not amounts: a title held three times in one entry adds 1, and one with amount
  // 0 adds nothing.
  return std::ranges::count_if(ClientData::instance().myItems, [](const auto& item) {
    const auto info = ItemData::GetInstance().GetDataInfo(item->id);
    return info && info->usage == ItemUsageType::Title && item->amount > 0;
  });
}

std::vector<std::string> OwnedCards(CardType kind) {
  std::vector<std::string> assetIDs;
  for (const auto& card : CardFill::OfKind(kind)) assetIDs.push_back(card->assetID);
  return assetIDs;
}

std::string Joined(const TagData::Infos& tags) {
  std::string text;
  for (const auto& tag : tags) {
    if (!tag) continue;
    // The first name stands plain and every later one goes through the format caption, so A, B, C
    // becomes A, then the formatted B, then the formatted C. Testing the text instead of an index
    // keeps this right when leading tags are null.
    text +=
        text.empty() ? tag->GetName() : Caption::Get("2_lobby_story_tag_format", tag->GetName());
  }
  return text;
}
}  // namespace

// ---- Opening and closing

ProfilePersonal* ProfilePersonal::GetInstance() {
  if (!LobbyMode::instance) return nullptr;
  return LobbyMode::instance->Screens().OpenUIByConfig<ProfilePersonal>("2_lobby_profile_personal",
                                                                        false);
}

void ProfilePersonal::Show(const std::string& UID) {
  if (ProfilePersonal* screen = GetInstance()) screen->Setup(UID);
}

void ProfilePersonal::Setup(const std::string& UID) {
  Open(UID, ClientData::instance().GetPlayerInfo(UID));
}

void ProfilePersonal::Setup(std::shared_ptr<const PlayerData> info) {
  // A record without a profile has no UID to open by, so the call does nothing.
  if (info && info->profile) Open(info->profile->UID, info);
}

void ProfilePersonal::Open(const std::string& UID, std::shared_ptr<const PlayerData> info) {
  // All three fields must be set before SetActive, because enabled() reads them through Profile().
  // isMyProfile decides alone which source is used; for the own UID myData is ignored even if a
  // record was passed.
  myUID = UID;
  myData = std::move(info);
  isMyProfile = myUID == ClientData::instance().myProfile->UID;
  SetActive(true);
}

void ProfilePersonal::enabled() {
  watchDog_avatarChange = false;
  // Somebody of whom no record was found has no profile; the screen goes off again before the base
  // class enters it into the view flow.
  if (!Profile()) return SetActive(false);
  UIViewFlow::enabled();
  RefreshUI();
}

void ProfilePersonal::frame() {
  // Redraws once after two things have come together: the flag set by ActiveWatchDog_ChangeAvatar
  // and the lobby's own sign that the teammate needs refreshing. Clearing the flag before the
  // redraw keeps it to one redraw for each time it is set.
  if (!watchDog_avatarChange || !represnet_mainAvatar || !isMyProfile) return;
  if (!LobbyMode::instance || !LobbyMode::instance->IsNeededRefreshTeammate()) return;
  watchDog_avatarChange = false;
  RefreshUI();
}

void ProfilePersonal::Close() {
  watchDog_avatarChange = false;
  if (changeAvatar_panel) changeAvatar_panel->Close();
  UIViewFlow::Close();
}

// ---- Drawing

std::shared_ptr<const UserInfo> ProfilePersonal::Profile() const {
  // The own profile is read from the account at every call and not kept, so a redraw after an edit
  // shows what the account holds by then.
  if (isMyProfile) return ClientData::instance().myProfile;
  return myData ? myData->profile : nullptr;
}

std::shared_ptr<Card> ProfilePersonal::Represent(SupportTime timing) const {
  // Needs a profile: callers have checked Profile() first. For somebody else that check also
  // proves myData is set, as their profile comes out of it. The own profile passes null in place
  // of a card list.
  return Profile()->GetRepresentCard(timing, isMyProfile ? nullptr : &myData->cards,
                                     timing == SupportTime::represents_memoryCard);
}

void ProfilePersonal::RefreshUI() {
  const auto profile = Profile();
  // AccountFetched and the operations can call this at any time, also before a profile has been
  // opened. The Show functions below rely on this check and dereference the profile freely.
  if (!profile) return;
  ShowTexts(*profile);
  ShowLevel(*profile);
  if (myTitle_ui) myTitle_ui->SetUID(isMyProfile ? "" : myUID);
  ShowFigures();
  if (represnet_battle) {
    ShowCell(*represnet_battle, Represent(SupportTime::represents_battle_normal));
  }
  if (represnet_memoryCard) {
    ShowCell(*represnet_memoryCard, Represent(SupportTime::represents_memoryCard));
  }
  ShowTotals(*profile);
  for (const Ref<Object>& control : btnChange) SetShown(control, isMyProfile);
  RefreshProfileTagList();
}

void ProfilePersonal::ShowTexts(const UserInfo& profile) {
  const auto& own = ClientData::instance().myProfilePrivate;
  ShowTyped(myName, profile.name);
  ShowTyped(myEventName, isMyProfile && own ? own->eventName : "");
  SetText(myBirthDay, Format(Caption::Get("2_profile_personal_birthdayFormat"), profile.birthMonth,
                             profile.birthDay));
  ShowNumber(myBirthDay_month, profile.birthMonth);
  ShowNumber(myBirthDay_day, profile.birthDay);
  ShowTyped(myPublicID, profile.publicID);
  ShowTyped(myKnightName,
            profile.knightName.empty() ? Caption::Get("2_lobby_knight_empty") : profile.knightName);
  ShowTyped(myIntroduction, profile.introduction);
}

void ProfilePersonal::ShowLevel(const UserInfo& profile) {
  ShowNumber(myLevel, profile.GetLevel());
  ShowNumber(Level, profile.GetLevel());
  // With 150 of 600 the share is 0.25 and the rate reads 25.00%. The cast matters, since dividing
  // the integers would give 0 for every unfinished level. When next is 0 or less the share is 1,
  // which fills the bar and avoids dividing by zero.
  const int now = profile.GetNowLevelExperience(), next = profile.GetNextLevelExperience();
  // Nothing follows the highest level.
  const double share = next > 0 ? static_cast<double>(now) / next : 1;
  if (MyExpProgress) MyExpProgress->SetValue(static_cast<float>(share));
  SetText(MyExpRate, Format("{0:0.00%}", share));
  SetText(MyExpLabel, CountText(now) + "/" + CountText(next));
}

void ProfilePersonal::ShowTotals(const UserInfo& profile) {
  // The stored layer counts from 0 and is shown from 1, so 0 reads as 1. Widening to 64 bits comes
  // first, so the addition cannot overflow an int.
  ShowNumber(myTeamTrainingLayer, int64_t{profile.GetTeamTrainingLayer()} + 1);
  ShowNumber(myYggdrasillCount, std::ssize(profile.yggdrasillLearnedIDs));
  ShowNumber(myExpeditionCollectionTotalLevel, profile.GetTotalExpeditionCollectionLevel());
  ShowNumber(amount_charBpSum, std::max(profile.totalCardBp, 0));
  ShowNumber(amount_charLvSum, profile.GetAttribute("cardLevelSummary"));
  // The own cards and titles are counted from what the account holds now; for others only the
  // figures carried in their profile are available.
  ShowNumber(amount_char, isMyProfile ? std::ssize(CardFill::OfKind(CardType::Unit))
                                      : profile.GetAttribute("cardsize"));
  ShowNumber(amount_title, isMyProfile ? OwnedTitles() : profile.GetAttribute("titlesize"));
  ShowNumber(amount_friend, profile.GetAttribute("friend"));
  SetText(amount_loginDay, "");
  const int rank = profile.GetAttribute("pvpHighestRank");
  // Ranks start at 1, so 0 or less shows the caption for no rank instead of a number.
  SetText(pvpHighestRank,
          rank < 1 ? Caption::Get("2_lobby_profile_public_no_rank") : CountText(rank));
}

void ProfilePersonal::ShowFigures() {
  const auto card = Represent(SupportTime::represents_profile);
  // Without a card the figure is cleared explicitly, since the widget may still show the player
  // drawn before.
  if (represnet_profile && card) {
    CoRoutineHub::GetInstance().StartRoutine(
        represnet_profile->Setup_big(card->GetSkinInfo(), Profile(), false, {}, 0));
  } else if (represnet_profile) {
    represnet_profile->Clear_big(true);
  }
  if (characterCardCGRoot) ShowArtwork(card.get());
  if (represnet_mainAvatar) {
    represnet_mainAvatar->Setup_small(CardData::GetInstance().GetDataInfoMain(), Profile());
  }
}

void ProfilePersonal::ShowArtwork(const Card* card) {
  // Hides and forgets the last artwork before any of the early returns, so a card without artwork
  // does not leave the previous one standing.
  SetShown(std::exchange(hadlingcharacterCardCG, {}), false);
  const auto info = card ? CardData::GetInstance().GetDataInfo(card->id) : nullptr;
  if (!info || info->cgPrefab1Bundle.empty() || info->cgPrefab1Asset.empty()) return;
  const std::string &bundle = info->cgPrefab1Bundle, &asset = info->cgPrefab1Asset;
  // Loaded views are kept by bundle and asset, so bundle a with asset b is stored as a_b and only
  // shown again next time. The reference points into the map, so assigning to it fills the entry.
  // A failed load leaves the entry empty, and the next draw tries again.
  Ref<Object>& view = characterCardCGDictionary[bundle + "_" + asset];
  if (!view) view = FileManager::OpenUI(bundle, asset, characterCardCGRoot.Get(), true);
  if (!view) return LogWarning("ProfilePersonal.RefreshUI cannot find ui:" + bundle + "/" + asset);
  hadlingcharacterCardCG = view;
  view->SetActive(true);
  if (auto* artwork = view->Get<CharacterCardCG>()) {
    artwork->Setup(card, info, CharacterCardCG::AnimaitonType::ByPlayerCardData);
  }
  RefreshViewFlowPanels();
}

void ProfilePersonal::ShowCell(UITemplateCard& cell, std::shared_ptr<Card> card) {
  UITemplateCard::Callback open;
  // Only other players' cards open from here, by tap and by long press alike. The callback holds
  // the card itself, so it stays valid after this draw; it dereferences it, and a cell without a
  // card is switched off at the end.
  if (!isMyProfile) open = [this, card](UITemplateCard&, auto) { OpenOthersCard(*card); };
  cell.Setup(0, card, open, Profile());
  cell.longPressCB = open;
  // Cells are reused from one profile to the next, so the callback is reset before it is set for
  // somebody else. Otherwise the own profile could keep the one from an earlier visit.
  cell.updateSkinCB = nullptr;
  if (!isMyProfile) cell.updateSkinCB = [this] { RefreshUI(); };
  cell.SetActive(card != nullptr);
}

void ProfilePersonal::RefreshProfileTagList() {
  const std::vector<int> ids =
      isMyProfile ? ClientData::instance().GetMyProfileTagList() : Profile()->profileTagList;
  // The infoList passed here is the one WatchTagInfo later consults with the name of the touched
  // tag.
  if (tagTable && tagPrefab) TagLabels::Show(ids, *tagPrefab, *tagTable, tagList, infoList);
  if (tagLabel) tagLabel->SetText(Joined(TagData::GetInstance().GetDataInfosByID(ids)));
}

// ---- Every profile's controls

void ProfilePersonal::CopyPublicID() {
  LobbyMode::instance->Panels().CopyClipboardAndNotice(Profile()->publicID);
}

void ProfilePersonal::WatchTagInfo(Ref<Object> tag) {
  if (infoLabel && infoBtn) TagLabels::WatchInfoAction(tag->Name(), infoList, *infoLabel, *infoBtn);
}

// With what she wears, and the player's other cards of her kind to page through.
void ProfilePersonal::OpenOthersCard(const Card& card) const {
  CharaProfile* screen = card.cardType == static_cast<int>(CardType::Unit)
                             ? CharaProfile::GetCharaProfileUI()
                             : CharaProfile::GetMemoryCardProfileUI();
  if (!screen || !myData) return;
  // The other player's cards and assets go to the account's temporary slots before the screen is
  // given its data, which is marked as another player's. The list to page through holds only cards
  // of the same type: from three units and two memory cards, a unit gets three IDs.
  ClientData::instance().targetTempPlayerCards = myData->cards;
  ClientData::instance().targetTempAsset = myData->assets;
  std::vector<std::string> assetIDs;
  for (const auto& other : myData->cards) {
    if (other && other->cardType == card.cardType) assetIDs.push_back(other->assetID);
  }
  screen->InitialData(
      {.assetID = card.assetID, .assetidList = assetIDs, .isOtherPlayerData = true});
  screen->Open();
}

// ---- Changing the own one

Routine ProfilePersonal::RedrawAfter(RoutineOf<Answer> edit) {
  // The screen may be destroyed during the wait. The Ref is taken before it and tested first
  // afterwards, so no member is touched on a screen that is gone, and a closed one is not redrawn.
  // A failure that is not a loss leaves the drawing as it was.
  const Ref<ProfilePersonal> self(this);
  const Answer answer = co_await std::move(edit);
  if (!self || !IsActive()) co_return;
  if (answer.isLost) Close();
  if (answer) RefreshUI();
}

void ProfilePersonal::ChangeName() {
  if (isMyProfile) Edit(ProfileEdit::Name());
}

void ProfilePersonal::ChangeEventName() {
  if (isMyProfile) Edit(ProfileEdit::StoryName());
}

void ProfilePersonal::ChangeIntro() {
  if (isMyProfile) Edit(ProfileEdit::Introduction());
}

void ProfilePersonal::ChangeDisplay(SupportTime selectTiming) {
  CardSelector* picker = isMyProfile ? CardSelector::GetCardSelectorUI() : nullptr;
  if (!picker) return;
  const bool isMemory = selectTiming == SupportTime::represents_memoryCard;
  const CardType kind = isMemory ? CardType::MemoryCard : CardType::Unit;
  // The current choice may be removed only for the memory card, and only when there is one. The
  // chosen timing is bound into okCB, so SetDisplay knows which of the three displays the picked
  // card is for.
  picker->Setup(CardSelector::One{
      .displayList = OwnedCards(kind),
      .cardType = kind,
      .canRemoveOrigin = isMemory && Represent(selectTiming),
      .hintKey = isMemory ? "2_lobby_change_memoryCard_display" : "2_lobby_change_display",
      .okCB = std::bind_front(&ProfilePersonal::SetDisplay, this, selectTiming)});
  picker->updateCB = [this] { RefreshUI(); };
  picker->Open();
}

// Only the memory can be taken away, by the empty text.
void ProfilePersonal::SetDisplay(SupportTime selectTiming, const std::string& assetID) {
  const bool isMemory = selectTiming == SupportTime::represents_memoryCard;
  // The test depends on the ID: an empty one returns unless this is the memory card, any other
  // returns unless the player has that card.
  if (assetID.empty() ? !isMemory : !CardView::Mine(assetID)) return;
  // Captures by value, because the edit runs as a routine and may outlive assetID, which is only a
  // reference here.
  Edit(ProfileEdit::Change(
      [=](UserInfo& copy) { return copy.SetRepresentCard(selectTiming, assetID, isMemory); }));
}

void ProfilePersonal::Change_Avatar() {
  if (!changeAvatar_panel) return;
  const ClientData& account = ClientData::instance();
  changeAvatar_panel->SetActive(true);
  changeAvatar_panel->Setup(ChangeAvatar::Mode::Profile, account.myProfile,
                            account.myProfilePrivate, [this] {
                              // The request is taken from the panel before it closes, so what is
                              // sent no longer depends on the panel's state.
                              const ProfileRequest request = changeAvatar_panel->Request();
                              changeAvatar_panel->Close();
                              Edit(request.Send());
                            });
}

void ProfilePersonal::SelectProfileTag() {
  UITagSelectPanel* picker = LobbyMode::instance->Panels().GetTagSelectUI();
  if (!picker) return;
  const auto closed = [this](const std::vector<int>& chosen, bool isCancelled) {
    if (isCancelled) return;
    // Cancelling sends nothing. The chosen IDs are copied into the edit, as the reference is only
    // good during the callback. Sorting makes the stored list independent of the order of picking:
    // 7, 3, 5 is kept as 3, 5, 7.
    Edit(ProfileEdit::Change([chosen](UserInfo& copy) {
      copy.profileTagList = chosen;
      std::ranges::sort(copy.profileTagList);
      return true;
    }));
  };
  picker->Setup(
      TagData::GetInstance().GetTagIDByUsage(TagData::Usage::UserProfile),
      ClientData::instance().GetMyProfileTagList(), closed,
      Caption::Get("2_lobby_TagSelect_hint_UserProfile"),
      ConfigStringData::GetInstance().GetConfigIntByLang("2_profile_personal_changeTagMax"));
}
