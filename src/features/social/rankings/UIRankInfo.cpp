/*
 * Shows one entry of a ranking in whatever labels, bar and hints its layout has. Each Setup stores
 * the entry and sets isUseMyRank, then gets Draw to run, at once or by way of enabled(). Draw
 * picks the player's or the guild's path and, by whether there is an entry, the method that fills
 * the widgets or the one that resets them. ShowStanding does the part that both kinds share; the
 * ranks by points and the way to the next one are worked out for players alone.
 */
#include "features/social/rankings/UIRankInfo.h"

#include <cmath>
#include <cstdint>
#include <utility>

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/SerialDataInfo.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/account/RewardPointData.h"
#include "model/account/UserInfo.h"
#include "model/features/CampaignInfo.h"
#include "model/social/Ranking.h"
#include "model/social/RankingKnight.h"
#include "ui/framework/widgets/TypedByPlayer.h"

REGISTER_COMPONENT(UIRankInfo);

using std::to_string;

// A smaller place is better: from 5 to 3 is rising, from 3 to 5 declining. A last place of 0 means
// that there was none before, so the entry is new. No place now, or a negative last one, gives no
// caption.
std::string UIRankInfo::ChangeCaption(int rank, int lastRank) {
  if (rank < 1 || lastRank < 0 || rank == lastRank) return {};
  if (lastRank == 0) return "20_ranking_hint_new";
  return rank < lastRank ? "20_ranking_hint_rising" : "20_ranking_hint_declining";
}

Object* UIRankInfo::ChooseLayout(const std::vector<Ref<Object>>& uiByType,
                                 const CampaignInfo& campaign) {
  // Layouts with another name are turned off in the same pass, so one left on by an earlier
  // campaign goes away. Should two share the name, both are shown and the later one is returned.
  const std::string key = Format("{0}_{1}", campaign.type, campaign.bossHPType);
  Object* chosen = nullptr;
  for (const Ref<Object>& layout : uiByType) {
    if (!layout) continue;
    layout->SetActive(layout->Name() == key);
    if (layout->Name() == key) chosen = layout.Get();
  }
  return chosen;
}

void UIRankInfo::Setup(std::shared_ptr<const Ranking> entry, std::string pointType,
                       std::shared_ptr<const UserInfo> user) {
  myRanking = std::move(entry);
  rewardPointType = std::move(pointType);
  myUserInfo = std::move(user);
  isUseMyRank = true;
  // A block that is already active gets no new enabled(), so it is drawn directly; an inactive one
  // is drawn by enabled() when it is turned on. The fields above must be set before either.
  IsActive() ? Draw() : SetActive(true);
}

void UIRankInfo::Setup(std::shared_ptr<const RankingKnight> entry, std::string pointType) {
  knightRanking = std::move(entry);
  rewardPointType = std::move(pointType);
  isUseMyRank = false;
  IsActive() ? Draw() : SetActive(true);
}

void UIRankInfo::ShowRank(std::shared_ptr<Ranking> entry, const std::string& pointType) {
  // With no user given, RefreshUI leaves the labels for name and level as they are.
  Setup(std::move(entry), pointType, nullptr);
}

void UIRankInfo::enabled() { Draw(); }

void UIRankInfo::Draw() {
  if (isUseMyRank) {
    myRanking ? RefreshUI() : ResetUI();
  } else {
    knightRanking ? RefreshUI_knight() : ResetUI_knight();
  }
  // Comes after both paths, so the new texts are in place by then.
  MiscUtilities::UpdateWidget(widgetList);
}

// Serves both kinds of entry because the fields it reads have the same names in each.
template <typename Entry>
void UIRankInfo::ShowStanding(const Entry& entry) {
  SetText(point, CountText(entry.point));
  SetText(highestPoint, CountText(entry.highestPoint));
  SetText(totalPoint, CountText(entry.totalPoint));
  // An entry without points is not marked as a best, though its 0 may equal the highest.
  SetShown(isMyHighestPointHint, entry.point >= 1 && entry.point >= entry.highestPoint);
  SetText(ranking, entry.rank < 1 ? "?" : CountText(entry.rank));
  // Where the layout does not ask for the change of place, the hint is not touched.
  if (!showRankingChange) return;
  const std::string change = ChangeCaption(entry.rank, entry.lastRank);
  SetText(lastRankingHint, change.empty() ? "" : Caption::Get(change));
  SetShown(lastRankingHint, !change.empty());
}

void UIRankInfo::RefreshUI() {
  ShowStanding(*myRanking);
  const RewardPointData& ranks = RewardPointData::GetInstance();
  const auto reached = ranks.GetDataInfo(rewardPointType, myRanking->point);
  SetText(rank, reached ? reached->GetRankName() : "");
  SetShown(rankIcon, reached != nullptr);
  if (reached) SerialDataInfo::GetSprite(rankIcon.Get(), reached->atlasName, reached->iconName);
  ShowWayOn(reached.get());
  if (const auto best = ranks.GetDataInfo(rewardPointType, myRanking->highestPoint)) {
    SetText(highestRank, best->GetRankName());
  }
  if (!myUserInfo) return;
  ShowTyped(playerName, myUserInfo->name);
  SetText(playerLV, to_string(myUserInfo->GetLevel()));
  SetShown(playerName, true);
  SetShown(playerLV, true);
}

void UIRankInfo::ShowWayOn(const RewardPointInformation* reached) {
  // `reached` is tested first, so myRanking is not read when it is null. ResetUI_knight relies on
  // this: it passes null at times when there may be no player's entry at all.
  const bool goesOn = reached && reached->level < myRanking->GetRewardPointMax();
  SetShown(pointBar, goesOn);
  for (const Ref<Object>& hint : hasNextPointHint) SetShown(hint, goesOn);
  if (!goesOn) return;
  const ExpCurveData& curves = ExpCurveData::GetInstance();
  const double way = curves.GetNowLevelRatioByExp(reached->curve, myRanking->point);
  // The whole part is dropped, so the bar shows the progress within the level: 3.25 fills a
  // quarter of it. A ratio that is not finite fills it completely.
  if (pointBar) pointBar->SetValue(std::isfinite(way) ? float(way - std::floor(way)) : 1);
  // The total of the current level is where the next rank begins. With a total of 500 and 420
  // points, the labels show 500 and 80.
  const int64_t next = curves.GetTotalExpByLevel(reached->level, reached->curve);
  SetText(nextPointLabel, CountText(next));
  SetText(nextPointThresoldLabel, CountText(next - myRanking->point));
}

void UIRankInfo::RefreshUI_knight() { ShowStanding(*knightRanking); }

void UIRankInfo::ResetUI() {
  // The guild's reset covers the widgets of both kinds, which leaves the name and level. These are
  // hidden as well, and RefreshUI shows them again once it has a user.
  ResetUI_knight();
  for (const Ref<Label>& label : {playerName, playerLV}) {
    SetText(label, "");
    SetShown(label, false);
  }
}

void UIRankInfo::ResetUI_knight() {
  for (const Ref<Label>& label : {point, highestPoint, totalPoint}) SetText(label, "0");
  // A dash stands for no entry at all, while ShowStanding writes a question mark for an entry that
  // has no place.
  for (const Ref<Label>& label : {rank, highestRank, ranking}) SetText(label, "-");
  SetText(lastRankingHint, "");
  SetShown(isMyHighestPointHint, false);
  SetShown(rankIcon, false);
  ShowWayOn(nullptr);
}
