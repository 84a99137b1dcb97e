/*
 * Builds the cards that a profile shows for records instead of for the player's own cards. The
 * listing given to InitialData steers the rest: PresetCard makes a card from its id, Turn moves
 * the id along the list and redraws, and GetStories looks up the stories of the same id. The ports
 * let other screens reach the profile; in both, InitialData comes before RefreshUI or Open, so
 * that the listing is in place when it is drawn. The variant for given cards keeps a list of cards
 * and writes a new listing at each turn.
 */
#include "features/cards/collection/CharaProfileLibrary.h"

#include <algorithm>

#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyMode.h"
#include "lobby/Retelling.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/CharEventData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/skills/AttributeKey.h"
#include "masterdata/skills/SkillData.h"
#include "ui/framework/Ports.h"

REGISTER_COMPONENT(CharaProfileLibrary);
REGISTER_COMPONENT(CharaProfileByTarget);

namespace {
using StoryPtr = CharaProfile::StoryPtr;

// The rank and the limit breaks go in through the constructor, because the highest level is then
// asked of the card itself. Skills without a record are passed over.
std::shared_ptr<Card> AtHerBest(const CardInformation& info) {
  auto card = std::make_shared<Card>("", info.id, info.RareMax(), info.limit, 0, info.cardType);
  card->SetLevel(CardData::GetMaxLevel(*card, true), &info);
  for (const CardSkillLimited& entry : info.GetAllSkill(info.limit)) {
    const auto skill = SkillData::GetInstance().GetDataInfo(entry.id);
    if (!skill) continue;
    const std::string id = std::to_string(entry.id);
    card->attribute[AttributeKey::Card::skill + id] = skill->GetEnhanceMax(false, false);
    // Written only when there is an awakened maximum, so other skills get no such entry.
    if (skill->enhanceMax_awaken > 0) {
      card->attribute[AttributeKey::Card::awakenSkill + id] = skill->enhanceMax_awaken;
    }
  }
  // This attribute holds experience, not a level, so the highest level is turned into the most
  // experience that still counts as that level.
  card->attribute[AttributeKey::Card::kizuna] =
      ExpCurveData::GetInstance().GetMostExpOfLevel(info.GetKizunaMax(), info.GetKizunaCurve());
  return card;
}

bool IsBattle(const CharEventInformation& story) {
  return story.type == CharEventInformation::CHAR_EVENT_TYPE::BATTLE;
}

// Applies to battles alone: one is dropped when its quest is unknown or when both its texts are
// empty. A quest with just an ending text stays.
bool HasNothingToTell(const StoryPtr& story) {
  if (!IsBattle(*story)) return false;
  const auto quest = BattleMapData::GetInstance().GetDataInfo(story->cardID, story->id);
  return !quest || (quest->story.empty() && quest->endStory.empty());
}

// The story is taken by value, so that the coroutine holds its own pointer across the waits. A
// battle whose quest is not found ends at once, without any fade.
Routine Replay(StoryPtr story) {
  constexpr float kToBlackSeconds = 0.5f, kToClearSeconds = 1.45f;
  if (!IsBattle(*story)) {
    co_await Retelling::Scene({.name = story->eventName, .outline = story->GetOutline()},
                              story->isAdult);
  } else if (auto quest = BattleMapData::GetInstance().GetDataInfo(story->cardID, story->id)) {
    // The wait is as long as the fade, half a second, so the quest starts on a black screen.
    LobbyMode::instance->Blocker().FadeToBlack(kToBlackSeconds);
    co_await Seconds(kToBlackSeconds);
    co_await Retelling::Quest(quest);
    LobbyMode::instance->Blocker().FadeToClear(kToClearSeconds);
  }
}

// On the lobby, so that the blocker is lifted whatever becomes of the profile.
void ClickStoryCB(StoryPtr story) { LobbyMode::instance->StartRoutine(Replay(std::move(story))); }

// Takes an index that has run over either end. With 5 entries, -1 gives (-1 + 5) % 5 = 4 and 5
// gives 10 % 5 = 0. The list must not be empty, and the index may not lie below minus its size.
template <typename Entry>
const Entry& Wrapped(const std::vector<Entry>& list, ptrdiff_t index) {
  return list[static_cast<size_t>((index + std::ssize(list)) % std::ssize(list))];
}

CharaProfileLibrary* ProfileOf(LobbyScreen screen) {
  if (!LobbyMode::IsInLobby()) return nullptr;
  return LobbyMode::instance->Screens().GetScreen<CharaProfileLibrary>(screen);
}

// Answers false for a screen without this profile, so that the caller can tell that nothing was
// filled.
const FillPort<UIPorts> filled([](UIPorts& ports) {
  ports.fillCardProfile = [](Object& screen, int cardID, UIPorts::Action updated) {
    auto* profile = screen.Get<CharaProfileLibrary>();
    if (!profile) return false;
    profile->InitialData({.id = cardID, .closeCB = std::move(updated)});
    profile->RefreshUI();
    return true;
  };
});

const FillPort<FeaturePorts> filledForLobby([](FeaturePorts& ports) {
  // The handler that was in the port before is kept in `others`, and gets the screens that do not
  // carry this profile.
  ports.showDetails = [others = ports.showDetails](Object& screen, int id, std::vector<int> idList,
                                                   FeaturePorts::Action closed) {
    auto* profile = screen.Get<CharaProfileLibrary>();
    if (!profile) return others(screen, id, std::move(idList), std::move(closed));
    profile->InitialData({.id = id, .idList = std::move(idList), .closeCB = std::move(closed)});
    profile->Open();
  };
});
}  // namespace

CharaProfileLibrary* CharaProfileLibrary::GetCharaProfileLibraryUI() {
  return ProfileOf(LobbyScreen::CharaProfileLibrary);
}
CharaProfileLibrary* CharaProfileLibrary::GetMemoryCardProfileLibraryUI() {
  return ProfileOf(LobbyScreen::MemoryCardProfileLibrary);
}

void CharaProfileLibrary::InitialData(Listing listing) {
  listing_ = std::move(listing);
  isEnemy = listing_.isEnemy;
  // Reads the callback from the member, since the parameter has been moved from by now.
  InitialData(Opening{.closeCB = listing_.closeCB});
}

void CharaProfileLibrary::Close() {
  listing_.isOpenFromLiraryList = false;
  CharaProfile::Close();
}

// Three outcomes: an empty view for an unknown id, the card at her best for an ordinary listing,
// and for a target listing the given card or a plain one at the record's first rank.
CardView CharaProfileLibrary::PresetCard() {
  const auto info = CardData::GetInstance().GetDataInfo(listing_.id);
  if (!info) return {};
  if (!listing_.isByTarget) return {AtHerBest(*info), info};
  // A copy, so that the changes below do not reach the caller's card.
  const auto card = listing_.targetCard ? std::make_shared<Card>(*listing_.targetCard)
                                        : std::make_shared<Card>("", info->id, info->rare, 0, 0, 0);
  // A copy that nobody owns cannot be changed.
  card->assetID.clear();
  card->cardType = info->cardType;
  return {card, info};
}

void CharaProfileLibrary::Turn(int step) {
  const std::vector<int>& ids = listing_.idList;
  if (ids.empty()) return;
  const auto at = std::ranges::find(ids, listing_.id);
  // An id that is not in the list enters it at the near end: step 1 starts from -1 and lands on 0,
  // step -1 starts from 0 and wraps to the last.
  const ptrdiff_t from = at != ids.end() ? at - ids.begin() : step > 0 ? -1 : 0;
  listing_.id = Wrapped(ids, from + step);
  // The given card belongs to the first id alone; records reached by paging are shown at their
  // best.
  listing_.isByTarget = false;
  ForgetCard();
  RefreshUI();
}

std::shared_ptr<Card> CharaProfileLibrary::OwnCard() const {
  return isEnemy ? nullptr : CardView::Mine(listing_.id).card;
}

// Without a card of the player's own, a copy of the one in view is set back to no limit breaks and
// the first rank. The view must hold a card by then.
std::shared_ptr<const Card> CharaProfileLibrary::CardOfBaseInfo() const {
  if (auto own = OwnCard()) return own;
  const auto plain = std::make_shared<Card>(*View().card);
  plain->limit = 0;
  plain->rare = View().cardInfo->rare;
  return plain;
}

CharaProfile::Stories CharaProfileLibrary::GetStories() const {
  const auto own = OwnCard();
  // The player's own card goes in if there is one, otherwise the one in view; the flag after it is
  // true in the second case.
  Stories stories{CharEventData::GetInstance().GetDataInfos(listing_.id), own ? own : View().card,
                  !own, ClickStoryCB};
  std::erase_if(stories.list, HasNothingToTell);
  return stories;
}

// ---- Given cards

void CharaProfileByTarget::InitialData(std::shared_ptr<Card> card, CardList cards) {
  targetList = std::move(cards);
  InitialData(Listing{.id = card ? card->id : -1, .isByTarget = true, .targetCard = card});
}

void CharaProfileByTarget::Turn(int step) {
  // The position is found from the card in view, so there must be one; an empty list would also
  // leave Wrapped dividing by zero.
  if (targetList.empty() || !View()) return;
  const auto at = std::ranges::find(targetList, View().card->id, &Card::id);
  // Both arguments are copied into by-value parameters before InitialData replaces `targetList`,
  // so passing the list to its own setter is fine.
  InitialData(Wrapped(targetList, (at != targetList.end() ? at - targetList.begin() : 0) + step),
              targetList);
  RefreshUI();
}
