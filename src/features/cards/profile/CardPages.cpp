/*
 * Fills the pages of a profile from the card that View() currently gives them. Showing a page
 * writes its widgets anew, so the same page serves one card after another, and Forget puts away
 * what the last one left behind, such as her voice or an open explanation. Some state outlives a
 * change of card on purpose of the code's flow: the near or far view, the choice about carried
 * keepsakes and whether the collection panel is open. Figures, slides and downloads run on after
 * the call that started them, so their order and the checks around them matter.
 */
#include "features/cards/profile/CardPages.h"

#include <algorithm>

#include "battle/rules/BattleFormula.h"
#include "core/files/DownloadImgManager.h"
#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/texts/Caption.h"
#include "core/texts/LanguageLoader.h"
#include "core/texts/ReplaceAll.h"
#include "engine/tweens/PlaceTweens.h"
#include "engine/values/Json.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/TouchTarget.h"
#include "features/cards/profile/CharaProfile.h"
#include "features/equipment/consume/ItemConsumerForCardExp.h"
#include "features/social/chat/UIChatPanel.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyStories.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/skills/SkillData.h"
#include "masterdata/skills/Strength.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/display/artwork/CharacterCardCG.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/animated/NumAnimation.h"
#include "ui/framework/bound/DataSource.h"
#include "ui/framework/cells/ThingPictures.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/widgets/RoleIconDisplayer.h"
#include "ui/framework/widgets/StarAnimation.h"
#include "ui/framework/widgets/SwitchGOButton.h"

REGISTER_COMPONENT(FigurePage);
REGISTER_COMPONENT(AbilityPage);
REGISTER_COMPONENT(AboutPage);
REGISTER_COMPONENT(LibraryAbilityPage);

namespace {
// Shared by the slide of the figure and that of the collection panel.
constexpr float kSlideSeconds = 0.3f;

AbilityStatus::ForInt ForView(const AbilityStatus::ForDouble& status) {
  return AbilityStatus::ParseForView(AbilityStatus::ParseToInt(status));
}

std::string ResistancesOf(const CardInformation& info) {
  // The data holds the factor that remains, the page shows what is taken off: 0.75 gives 25, 1
  // gives 0 and 1.25 gives -25.
  const auto share = [](double factor) { return BattleFormula::ToInt((1 - factor) * 100); };
  return Json::Object({{"resistance_earth", share(info.resistance_earth)},
                       {"resistance_water", share(info.resistance_water)},
                       {"resistance_fire", share(info.resistance_fire)},
                       {"resistance_wind", share(info.resistance_wind)},
                       {"resistance_light", share(info.resistance_light)},
                       {"resistance_dark", share(info.resistance_dark)}})
      .Write();
}

void SetSwitch(const Ref<SwitchGOButton>& button, bool isOn) {
  if (button) isOn ? button->ForceOpen() : button->ForceClose();
}
}  // namespace

// ---- She herself

void FigurePage::Show() {
  ShowPlate();
  // This decides whether Face is active, which ShowFigure asks below, so it has to come first.
  ShowArtwork();
  UpdateFavoriteUI();
  for (const auto& control : pagingControls) control->SetActive(Profile().CanPage());
  if (bg) {
    const CardInformation& info = *View().cardInfo;
    bg->SetEnabled(!info.bgAsset.empty());
    if (!info.bgAsset.empty())
      bg->SetTexture(FileManager::LoadTexture(info.bgBundle, info.bgAsset));
  }
  // With no time to slide, she is put straight into the view last chosen, which stays the same
  // from card to card until the page is enabled again.
  UpdateFacePosition(0);
  if (Face && IsActive()) StartRoutine(ShowFigure());
}

// What one has said is not left in the mouth of the next.
void FigurePage::Forget() {
  if (Face) Face->CV_Close(true);
}

Routine FigurePage::ShowFigure() {
  // Held across the wait below, during which the player may page on. If the view then has another
  // card, this routine is out of date and stops before it sets up the small figure or speaks.
  const auto card = View().card;
  if (Face->IsActive()) {
    co_await Face->Setup_big(card->GetSkinInfo(), nullptr, true, {}, card->limit);
    if (card != View().card) co_return;
    Face->Setup_small(card->GetSkinInfo(), nullptr);
  } else {
    // Behind an artwork of her own she is only heard.
    Face->unitID_cv = card->GetSkinInfo()->id;
  }
  // She does not greet twice in a row when the page is merely shown again. Paging from one to
  // another and back lets her speak again, as only the last id is remembered.
  if (!LobbyDisplay::autoPlayCV() || Face->unitID_cv == lastPlayCVCardID) co_return;
  lastPlayCVCardID = Face->unitID_cv;
  CV();
}

void FigurePage::ShowArtwork() {
  // Without a root for it no artwork is asked for, and the figure is shown. With an artwork the
  // figure is hidden, and the other methods take the inactive Face as the sign of that.
  const bool hasArtwork = characterCardCGRoot &&
                          artworks_.Show(*characterCardCGRoot, View().cardInfo, View().card.get());
  SetShown(Face, !hasArtwork);
  if (hasArtwork) Profile().RefreshViewFlowPanels();
}

void FigurePage::ShowPlate() {
  const Card& card = *View().card;
  const CardInformation& info = *View().cardInfo;
  SetText(Name, info.GetName());
  SetText(Title, info.GetTitle());
  StarAnimation::AutoInitializeList(starGrid.Get(), stars, info.RareMax(), card.rare, info.rare);
  for (const auto& hint : limitObject_unreach6Hint) {
    // With a threshold of 6 the hint stays for 0 to 5 limit breaks and goes at 6.
    hint->SetActive(card.limit < info.tachieSpineUse_limit);
  }
  ThingPictures::ShowRareIcon(rareIcon.Get(), card.rare);
  // A border of the card's own goes first, and the one for her rarity is the fallback.
  if (!ThingPictures::ShowOwnBorder(borderIcon.Get(), info)) {
    ThingPictures::ShowBorder(borderIcon.Get(), card.rare);
  }
}

void FigurePage::CV() {
  if (Face) Face->CV_TriggerSpeak(LobbyDisplay::playCVType());
}

void FigurePage::SwitchFacePosition() {
  // An artwork stays where it is, and answers.
  if (Face && !Face->IsActive()) return CV();
  // Switched before the call, because UpdateFacePosition takes its target from isShort.
  isShort = !isShort;
  UpdateFacePosition(kSlideSeconds);
}

void FigurePage::UpdateFacePosition(float seconds) {
  if (!faceParent) return;
  // One chain of assignments starts both tweens and gives them the same easing, so that place and
  // size change together.
  TweenPosition::Begin(*faceParent, seconds, isShort ? face_short_pos : face_long_pos).ease =
      TweenScale::Begin(*faceParent, seconds, isShort ? face_short_scale : face_long_scale).ease =
          Ease::OutCubic;
}

// The interface is all that stands beside her and her background, and this page's own controls.
void FigurePage::SwitchInfoUIState() {
  // The list itself is the state: empty means that nothing is hidden, so this call hides.
  // Otherwise the exchange empties it while its parts are shown again, and the method ends there.
  const bool hides = hidden_.empty();
  for (const auto& part : std::exchange(hidden_, {})) SetShown(part, true);
  SetShown(returnTouch, hides);
  if (!hides) return;
  // A part also stays if what is kept lies somewhere inside it, since hiding a parent would hide
  // the child with it.
  const auto holds = [](const Object& part, const Object* kept) {
    return kept && (kept == &part || kept->IsChildOf(part));
  };
  // The profile's children are gone through first, then this page's own, because the part of the
  // profile that holds the figure has to stay and still has controls to hide.
  for (const Object* parent : {&Profile().GetObject(), &GetObject()}) {
    for (Object* part : parent->Children()) {
      const bool stays = holds(*part, faceParent.Get()) || holds(*part, returnTouch.Get()) ||
                         holds(*part, characterCardCGRoot.Get()) ||
                         holds(*part, bg ? &bg->GetObject() : nullptr);
      // Parts that were already hidden are not noted, so bringing the interface back does not show
      // them by mistake.
      if (!stays && part->IsActiveSelf()) hidden_.emplace_back(part);
    }
  }
  for (const auto& part : hidden_) part->SetActive(false);
}

void FigurePage::SetupFullBodyTex() {
  const auto info = View().cardInfo;
  // The moving figure is used if it reaches from head to foot and there is a widget for it. In
  // other cases the picture is downloaded.
  const bool isFigure = info->tachieSpineIsFull && fullBodySprite;
  SetShown(fullBodySprite, isFigure);
  SetShown(fullBodyTexture, !isFigure);
  if (isFigure) {
    StartRoutine(fullBodySprite->Setup_big(info, nullptr, true, {}, 0));
  } else if (fullBodyTexture) {
    // Emptied first, so that the last card's picture does not stand there while the new one is on
    // its way.
    fullBodyTexture->SetTexture(nullptr);
    DownloadImgManager::GetInstance().DownloadImg(info->GetTachieFullBodyURL(),
                                                  fullBodyTexture.Get(), nullptr, true);
  }
}

void FigurePage::UpdateFavoriteUI() {
  SetSwitch(favoriteBtn, std::ranges::count(CardData::GetFavoriteList(), View().card->id) > 0);
}

void FigurePage::TriggerFavorite() {
  std::vector<int> favourites = CardData::GetFavoriteList();
  // Erasing tells whether she was in the list: with 4 and 9 stored, card 9 leaves just 4, and a
  // second touch finds nothing to erase and adds 9 again. The result is stored before
  // UpdateFavoriteUI asks for the list once more.
  if (std::erase(favourites, View().card->id) == 0) favourites.push_back(View().card->id);
  ClientConfig::Set(ClientConfigKey::ForString::favoriteCardList, WriteJson(favourites));
  UpdateFavoriteUI();
}

// ---- What she is worth

void AbilityPage::Forget() { SetSwitch(infoBtn, false); }

void AbilityPage::ShowContent() {
  const CardView& view = View();
  if (LvExpInfo) {
    LvExpInfo->Setup(view.card->experience, view.cardInfo->expCurve,
                     CardData::GetMaxLevel(*view.card, false), view.isOtherPlayerData);
  }
  if (resistance) resistance->SetSource(ResistancesOf(*view.cardInfo));
  StarAnimation::AutoInitializeList(limitGrid.Get(), limits, view.cardInfo->limit, view.card->limit,
                                    view.cardInfo->limit);
  ShowKind();
  if (passiveSkillLabel) ShowPassiveSkill();
  // Kept apart from the rest, because SwitchEquipAbilityUI has to refresh this part alone.
  UpdateAbilityUI();
}

void AbilityPage::ShowPassiveSkill() {
  const CardInformation& info = *View().cardInfo;
  const int limit = View().card->limit;
  // Which skill it is depends on her limit breaks, and so does its text. If there is none the
  // label is emptied, or the last card's skill would remain.
  const auto skill = SkillData::GetInstance().Find(info.GetPassiveSkill(limit));
  passiveSkillLabel->SetText(skill ? skill->GetInfo(info.atk, info.mag, 0, 0, limit) : "");
}

void AbilityPage::ShowKind() {
  const CardInformation& info = *View().cardInfo;
  // A prefix of "big" and element 3 give the sprite "big3". The sign of a job is formed likewise,
  // with "c" in front: job 4 gives "c4".
  if (ElemS) UICard::InitializeSpriteContent(ElemS.Get(), elemS_prefix + std::to_string(info.elem));
  if (ElemB) UICard::InitializeSpriteContent(ElemB.Get(), elemB_prefix + std::to_string(info.elem));
  if (JobS) UICard::InitializeSpriteContent(JobS.Get(), "c" + std::to_string(info.job));
  if (Job) Job->SetText(Caption::Get("2_lobby_character_job", info.GetJob()));
  if (roleIconDisplayer) roleIconDisplayer->Show(info.role);
  if (tagTable && tagPrefab) TagLabels::Show(info.tag, *tagPrefab, *tagTable, tagList, infoList);
}

void AbilityPage::UpdateAbilityUI() {
  const CardInformation& info = *View().cardInfo;
  // The same input serves all the sums below, so that total and parts rest on the same conditions.
  // The power is worked out before isShowIsntEquip is set, and therefore does not change with the
  // switch.
  GetStatusInput input = View().StatusInput();
  // The panels may leave something out; her strength is the same everywhere.
  if (BPNum) BPNum->Setup(StrengthOf(info.GetStatus_all(input)));
  input.isShowIsntEquip = isShowIsntEquipAbility;
  const auto total = ForView(info.GetStatus_all(input)), base = ForView(info.GetStatus_base(input));
  const auto worn = ForView(info.GetStatus_equips(input));
  const auto other = ForView(info.GetStatus_other(input));
  if (ability_total) ability_total->SetSource(WriteJson(total));
  if (ability_base) ability_base->SetSource(WriteJson(base));
  SetSwitch(switchEquipAbility, isShowIsntEquipAbility);
  if (!ability_extra) return;
  Json changes = Json::Object();
  for (const AbilityStatus::Stat& stat : AbilityStatus::Stats()) {
    const std::string text = AbilityStatus::ValueChangeProcess(
        ability_extra_invisibleZero, stat.Of(base), stat.Of(worn), stat.Of(other));
    // Puts a space between a closing bracket and the sign after it: "]+15" becomes "] +15" and
    // "]-5" becomes "] -5".
    changes.Set(stat.name, ReplaceAll(ReplaceAll(text, "]+", "] +"), "]-", "] -"));
  }
  ability_extra->SetSource(changes.Write());
}

void AbilityPage::SwitchEquipAbilityUI() {
  // Changed first, as both the refresh and the message below go by the new state.
  isShowIsntEquipAbility = !isShowIsntEquipAbility;
  UpdateAbilityUI();
  UIPopUpNoReply::Quick(Caption::Get(isShowIsntEquipAbility ? "cards_strength_withKeepsakes"
                                                            : "cards_strength_withoutKeepsakes"));
}

void AbilityPage::WatchInfo(Ref<Object> pressed) {
  // The explanation of a stat is added when it is asked for: an object named "HP" gets the caption
  // "ability_info_HP". Another name, such as a tag's, adds nothing here and is looked up among the
  // explanations as they are.
  for (const std::string stat : {"HP", "MP", "SP", "ATK", "DEF", "AGI", "CRI", "MAG", "MDEF"}) {
    if (stat == pressed->Name()) infoList[stat] = Caption::Get("ability_info_" + stat);
  }
  TagLabels::WatchInfoAction(pressed->Name(), infoList, *infoLabel, *infoBtn);
}

// ---- What is on file

void AboutPage::ShowContent() {
  const CardInformation& info = *View().cardInfo;
  const auto charInfo = CharBaseData::GetInstance().Find(info.libraryInfo);
  // Without an entry for her this passes null, which empties the facts, and the text below falls
  // back to the card's own.
  ShowFacts(charInfo ? &*charInfo : nullptr);
  // The player's profile goes into the story for the main character alone; for others it is null.
  const UserInfo* avatar = info.isMain ? ClientData::instance().myProfile.get() : nullptr;
  SetText(base_info,
          charInfo ? charInfo->GetStory(Profile().CardOfBaseInfo().get(), avatar) : info.GetInfo());
  SetShown(gossipBtn, Profile().OffersGossip() && !View().isOtherPlayerData);
  SetShown(libraryBtn, View().IsOwn());
  SetShown(PreviewEventBtn, ProjectConfig::isAdult == ProjectConfig::EVENT_TYPE::ADULT &&
                                !info.previewEvent_eventName.empty());
  // The layout follows once texts and buttons are settled, since it depends on what is shown, and
  // the scroll position is reset last.
  if (tlGrid) tlGrid->Reposition();
  if (base_table) base_table->Reposition();
  if (base_infoView) base_infoView->ResetPosition();
}

void AboutPage::ShowFacts(const CharBaseInformation* charInfo) {
  // All are emptied first, so that no fact of the last card stays when this one has no entry.
  for (const auto& label : {base_lastName, base_birthday, base_birthplace, base_camp, base_favorate,
                            base_hate, base_voice, base_cv, base_height, base_weight, base_age}) {
    SetText(label, "");
  }
  if (!charInfo) return;
  const auto& player = ClientData::instance().myProfile;
  // The main character has the player's birthday. Until the profile is there, the one on file is
  // used, as for all others.
  const bool isPlayer = View().cardInfo->isMain && player;
  SetText(base_birthday,
          CharBaseData::GetBirth(0, isPlayer ? player->birthMonth : charInfo->birthMonth,
                                 isPlayer ? player->birthDay : charInfo->birthDay));
  SetText(base_lastName, charInfo->GetLastName());
  SetText(base_birthplace, LanguageLoader::ProcessString(charInfo->birthPlace));
  SetText(base_camp, LanguageLoader::ProcessString(charInfo->camp));
  SetText(base_favorate, LanguageLoader::ProcessString(charInfo->favorite));
  SetText(base_hate, LanguageLoader::ProcessString(charInfo->hate));
  SetText(base_height, Format("{0}", charInfo->height));
  SetText(base_weight, Format("{0}", charInfo->weight));
  SetText(base_age, charInfo->GetAge());
  const auto voiced = [](const std::string& name) {
    // An empty name stays empty, or the caption would stand there with nobody in it.
    return name.empty() ? name : Caption::Get("2_lobby_system_Library_cv", name);
  };
  SetText(base_voice, voiced(charInfo->voice));
  SetText(base_cv, voiced(charInfo->GetCV()));
}

void AboutPage::OpenGossipPanel() {
  auto* gossip =
      LobbyMode::instance->Screens().OpenUIByConfig<GossipScreen>("2_lobby_gossipPanel", false);
  if (!gossip) return;
  // If the card in view is not the player's, their own card of the same id is looked for. If they
  // have none, the one in view is used.
  const CardView owned = View().IsOwn() ? View() : CardView::Mine(View().card->id);
  gossip->Setup(true, owned ? owned.card : View().card);
}

void AboutPage::Comment() {
  // The chat is chosen by the card's id as text, so card 12 leads to "12".
  UIChatPanel::OpenChat(ChatType::card, std::to_string(View().card->id));
}

void AboutPage::PreviewEvent() {
  const CardInformation& info = *View().cardInfo;
  // An empty name means that she has no event to preview, the same test that hides the button.
  if (info.previewEvent_eventName.empty()) return;
  LobbyStories::TriggerEvent({.name = info.previewEvent_eventName,
                              .showSkipPoPUP = true,
                              .startIndex = info.previewEvent_startIndex,
                              .endIndex = info.previewEvent_endIndex,
                              .tagList = info.tag});
}

// ---- What she adds to the collection

void LibraryAbilityPage::Show() {
  const bool hasAny = View().cardInfo->HasLibraryAbility();
  SetShown(libraryAbilityButton, hasAny);
  // This can close the panel but not open it: an open one stays open if the next card has such an
  // ability too, and a closed one stays closed.
  isOpenlibraryAbility &= hasAny;
  SetShown(libraryAbilityObject, isOpenlibraryAbility);
  if (!libraryAbilityObject) return;
  // Set at once, without a slide, so that the place agrees with the state for a new card.
  libraryAbilityObject->SetPosition(isOpenlibraryAbility ? libraryAbilityOpenPos
                                                         : libraryAbilityClosePos);
}

void LibraryAbilityPage::Slide(bool opens) {
  // The exchange notes the new state and gives back the old. If they are equal there is nothing to
  // slide, so leaving the page with the panel closed does nothing. Without a panel the state is
  // left alone.
  if (!libraryAbilityObject || std::exchange(isOpenlibraryAbility, opens) == opens) return;
  // It has to be active for the slide to be seen, also on its way out; it is hidden when the tween
  // ends.
  libraryAbilityObject->SetActive(true);
  TweenPosition& way = TweenPosition::Begin(*libraryAbilityObject, kSlideSeconds,
                                            opens ? libraryAbilityOpenPos : libraryAbilityClosePos);
  way.ease = Ease::OutCubic;
  // Asks for the state at the end of the slide rather than the one it began with, so a panel that
  // has been opened again is not hidden.
  way.onFinished.Set([this] { SetShown(libraryAbilityObject, isOpenlibraryAbility); });
  if (opens) return;
  // It is gone before a second touch comes, which does not mean what lies behind.
  for (const TouchTarget* target : libraryAbilityObject->GetAll<TouchTarget>()) {
    EventSystem::NoteHidden(*target);
  }
}
