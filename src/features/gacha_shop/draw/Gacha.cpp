/*
 * Plays the reveal of one thing as a row of stages. Gacha::Setup looks for the player's own copy,
 * dresses the surroundings and prepares the stages while they are hidden, then Next shows the
 * first. A stage loads its parts in Setup, starts its cut-in or story in enabled and watches for
 * its end in frame; its callback leads to Next again. After the last stage PlayEnd hides the
 * reveal, restores the lobby's artwork and calls the caller back.
 */
#include "features/gacha_shop/draw/Gacha.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "battle/session/ultimate/CutinControllor.h"
#include "core/files/FileManager.h"
#include "core/settings/ProjectConfig.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Renderer.h"
#include "engine/widgets/Sprite.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyStories.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharEventData.h"
#include "masterdata/skills/SkillData.h"
#include "model/ClientData.h"
#include "ui/display/audio/CVManager.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/display/audio/RareVoice.h"
#include "ui/framework/cells/UITemplateCard.h"

REGISTER_COMPONENT(GachaAnimatePoint);
REGISTER_COMPONENT(GachaBrand);
REGISTER_COMPONENT(Gacha);

namespace {
constexpr int kCutInFromRarity = 3;

template <typename Value>
std::shared_ptr<Card> OwnCard(Value Asset::*member, const Value& value) {
  // The field to compare is a parameter, so one search serves both asset ids and card ids. Where
  // several copies share an id, the first in myCards is taken; null means that none is owned.
  for (const auto& card : ClientData::instance().myCards) {
    if (card && *card.*member == value) return card;
  }
  return nullptr;
}
}  // namespace

void DrawWithPanelAbove(Object& guest) {
  // The search starts at the parent, so a panel on the guest itself is not mistaken for the one it
  // hangs in.
  const int order = guest.Parent()->GetInParents<Panel>()->Order();
  for (Panel* panel : guest.GetAllInChildren<Panel>()) panel->sortingOrder = order;
  for (Renderer* figure : guest.GetAllInChildren<Renderer>()) figure->SetSortingOrder(order);
}

// ---- A stage

void GachaAnimatePoint::Setup(const Stuff& stuff, const BaseDataInfo& baseInfo,
                              std::function<void()> endCallback) {
  this->endCallback = std::move(endCallback);
  card_ = Gacha::CardOf(baseInfo);
  isInitialize = false;
  eventName.clear();
  // Stages are reused, and a cut-in that was skipped before its end would otherwise stay behind as
  // a child.
  if (const auto old = std::exchange(cutinContorller, nullptr)) old->GetObject().Destroy();
  // This reads as (card of type 0) ? forHeroines : forOthers, so a thing without a card counts
  // among the others. The parts are joined with |=, which runs each of them even after an earlier
  // one had something to show.
  if (card_ && card_->cardType == 0 ? forHeroines : forOthers) {
    if (cv) isInitialize |= Speak();
    if (cgRoot) isInitialize |= OpenArtwork(stuff);
    if (IsCutIn) isInitialize |= LoadCutIn();
    if (baseCard) ShowFrame(stuff, baseInfo);
    if (traceEventMode) isInitialize |= FindStory(baseInfo);
  }
  SetShown(content, isInitialize);
}

// Only a card that is new tells it.
bool GachaAnimatePoint::FindStory(const BaseDataInfo& baseInfo) {
  // These tests also guard card_ below: with cardInfo set and no origin_cardInfo, CardOf has
  // returned cardInfo.
  if (!baseInfo.cardInfo || baseInfo.origin_cardInfo || !ProjectConfig::SHOW_CARD_FIRST_EVENT) {
    return false;
  }
  const auto event = CharEventData::GetInstance().GetStartedEvent(card_->id);
  if (event) eventName = event->eventName;
  return !eventName.empty();
}

bool GachaAnimatePoint::Speak() {
  if (!card_ || card_->rare <= 1) return false;
  const CVManager::Line line = CVManager::GetManager().PlayCV(card_->id, CVManager::Type::stage);
  cv->Setup(line.endSec, line.text);
  // Only a line with text counts as something to show.
  return !line.text.empty();
}

bool GachaAnimatePoint::OpenArtwork(const Stuff& stuff) {
  if (!card_) {
    CharacterCardCG::CloseActive();
    return false;
  }
  const auto own = OwnCard(&Card::assetID, stuff.assetID);
  const CharacterCardCG* artwork = CharacterCardCG::Open(card_, own.get(), cgRoot.Get());
  // She stands beside her plate, but her background is no wider than the widest screen.
  if (artwork && artwork->bgTextxureRoot) {
    // The opposite offset cancels that of the root: with the root at x = 200 the background sits
    // at -200 within it, and so at 0 in the root's parent.
    artwork->bgTextxureRoot->SetPosition(cgRoot->Position() * -1);
  }
  return true;
}

bool GachaAnimatePoint::LoadCutIn() {
  if (!card_ || card_->rare < kCutInFromRarity) return false;
  const auto skill = SkillData::GetInstance().Find(card_->ultimate);
  if (!skill || skill->cutScene.empty()) return false;
  const FileManager::Path path = FileManager::AnalysisPath(skill->cutScene);
  // A path that names no package is looked up in "cutscene".
  const auto cutIn =
      FileManager::LoadPrefab(path.package.empty() ? "cutscene" : path.package, path.asset);
  if (!cutIn) return false;
  // Copied inactive, so that the cut-in does not start during Setup; enabled() switches it on when
  // the stage's turn comes.
  Object& object = Object::Copy(cutIn->Original(), {&GetObject(), Object::CopyOptions::Active::No});
  // The lobby's camera sees it.
  for (Camera* camera : object.GetAllInChildren<Camera>(true)) camera->SetEnabled(false);
  cutinContorller = object.Get<CutinControllor>();
  if (!cutinContorller) object.Destroy();
  return static_cast<bool>(cutinContorller);
}

// For a converted card the stuff is what it was turned into, so the frame is built from the id of
// the card that was drawn. An owned copy takes precedence over both.
void GachaAnimatePoint::ShowFrame(const Stuff& stuff, const BaseDataInfo& baseInfo) {
  if (const auto own = card_ ? OwnCard(&Card::assetID, stuff.assetID) : nullptr) {
    baseCard->Setup(0, own);
  } else {
    // What can still be drawn again is nobody's yet.
    baseCard->Setup(0, baseInfo.origin_cardInfo ? Stuff(card_->id, 1) : stuff);
  }
  isInitialize = true;
}

void GachaAnimatePoint::enabled() {
  if (cutinContorller) {
    cutinContorller->SetActive(true);
    cutinContorller->Init(card_->id, card_->ultimate, nullptr, false, {});
  }
  if (eventName.empty()) return;
  // The name is taken out, so showing the stage again does not tell the story twice. The music is
  // noted in the capture, before the story starts, and resumed at its end unless the stage has
  // gone or been hidden by then.
  LobbyStories::TriggerEvent({.name = std::exchange(eventName, {})},
                             [self = Ref(this), music = MusicManager::current()] {
                               if (!self || !self->IsActive()) return;
                               if (!music.empty()) MusicManager::play(music, 1, 1);
                               self->CallEndCB();
                             });
}

// A cut-in destroys itself at its end.
void GachaAnimatePoint::frame() {
  // The reference turns null once the cut-in is destroyed, which is how its end is noticed. A
  // stage marked IsCutIn whose cut-in could not be loaded ends here too, even if another part has
  // something to show.
  if (!isInitialize || (IsCutIn && !cutinContorller)) CallEndCB();
}

// Their figures come some frames after them.
void GachaAnimatePoint::afterFrame() {
  if (cutinContorller) DrawWithPanelAbove(cutinContorller->GetObject());
  if (cgRoot) DrawWithPanelAbove(*cgRoot);
}

// A stage shown again without a new Setup therefore ends in its first frame.
void GachaAnimatePoint::disabled() { isInitialize = false; }

void GachaAnimatePoint::CallEndCB() {
  // The callback is copied because it may lead through Next and PlayEnd to a new Setup of this
  // same stage, which replaces endCallback while it is still running.
  if (const auto end = endCallback; end && IsActive()) end();
}

// ---- The plate

void GachaBrand::Setup(const CardInformation& cardInfo, bool isNew) {
  Rare = cardInfo.rare;
  Title->SetText(cardInfo.GetTitle());
  Name->SetText(cardInfo.GetName());
  SetText(Who, cardInfo.GetInfo());
  SetShown(Who, isNew);
}

void GachaBrand::enabled() {
  int place = 0;
  // With Rare at 3 and five children, places 0 to 2 are shown and 3 and 4 hidden. Setup merely
  // stores the number, so it has to come before the plate is enabled.
  for (Object* star : StarGrid->GetObject().Children()) star->SetActive(place++ < Rare);
  StarGrid->Reposition();
}

// ---- The whole

RecordPtr<CardInformation> Gacha::CardOf(const BaseDataInfo& baseInfo) {
  return baseInfo.origin_cardInfo ? baseInfo.origin_cardInfo : baseInfo.cardInfo;
}

void Gacha::Setup(const Stuff& stuff, const BaseDataInfo& baseInfo, Caller caller) {
  caller_ = std::move(caller);
  Stuff stuffData = stuff;
  if (stuffData.assetID.empty()) {
    // originID takes precedence: stuff with id 7 and originID 12 is looked up as card 12. The
    // asset id of the copy found lets the stages show that copy.
    const auto own = OwnCard(&Card::id, stuff.originID >= 1 ? stuff.originID : stuff.id);
    if (own) stuffData.assetID = own->assetID;
  }
  const CharacterCardCG* viewer = CharacterCardCG::GetActive();
  if (!caller_.isGacha && viewer && LobbyMode::instance->Display().lobbyCardID != 0) {
    lobbysCard_ = viewer->Shown();
  }
  // Dress gets the stuff as it came, not stuffData, because its test for a new card depends on
  // whether an asset id was given.
  Dress(stuff, baseInfo);
  for (const Ref<GachaAnimatePoint>& point : gachaAnimatePoints) {
    if (!point) continue;
    point->SetActive(false);
    point->Setup(stuffData, baseInfo, [this] { Next(); });
  }
  animateIndex = -1;
  Next();
}

void Gacha::Dress(const Stuff& stuff, const BaseDataInfo& baseInfo) {
  const auto card = CardOf(baseInfo);
  const int rare = card ? card->rare : baseInfo.originInfo ? baseInfo.originInfo->rare : 0;
  Color color{1, 1, 1, 1};
  if (!rarityColors.empty()) {
    const int last = static_cast<int>(rarityColors.size());
    // Rarities outside the list take its nearest end: with four colours, rarity 0 uses the first
    // and rarity 6 the fourth.
    Color::Parse(rarityColors[static_cast<size_t>(std::clamp(rare, 1, last) - 1)], color);
  }
  for (const Ref<Widget>& light : lights) light->SetColor(color);
  for (const Ref<Object>& part : splendour) part->SetActive(rare >= splendidFrom);
  if (face) face->SetSpriteName("back-" + std::to_string(std::clamp(rare, 1, 6)));
  const bool isConverted = baseInfo.origin_cardInfo != nullptr;
  if (instead && isConverted) instead->Setup(0, stuff.Duplicate());
  SetShown(instead, isConverted);
  const auto isSame = [&](const auto& own) { return own && own->id == stuff.id; };
  const auto copies = std::ranges::count_if(ClientData::instance().myCards, isSame);
  // Stuff with an asset id is taken to be in myCards already, so one copy still means new and two
  // do not. Without an asset id, one owned copy is enough to make it not new.
  const bool isNew = card && !isConverted && copies <= (stuff.assetID.empty() ? 0 : 1);
  SetShown(newMark, isNew);
  if (brand && card) brand->Setup(*card, isNew);
  SetShown(skipControl, !caller_.isGacha);
}

void Gacha::Next() {
  const auto at = [this](int index) { return gachaAnimatePoints[static_cast<size_t>(index)]; };
  const int count = static_cast<int>(gachaAnimatePoints.size());
  if (animateIndex >= 0 && animateIndex < count) SetShown(at(animateIndex), false);
  // Steps over empty places: with stages at 0 and 2 only, the index goes from 0 to 2, and then to
  // 3, which ends the reveal.
  do ++animateIndex;
  while (animateIndex < count && !at(animateIndex));
  if (animateIndex >= count) return PlayEnd();
  at(animateIndex)->SetActive(true);
}

// The callback comes by value, since it may call Setup, which replaces caller_ while the callback
// runs. It is called last so that a following reveal is not hidden again by this one.
void Gacha::End(NextCB callback) {
  SetActive(false);
  if (const auto card = std::exchange(lobbysCard_, {})) {
    LobbyMode::instance->Display().ShowCardArt(*card);
  }
  if (callback) callback();
}

void Gacha::disabled() {
  animateIndex = -1;
  if (CVManager::IsSpeaking()) CVManager::GetManager().Stop();
}
