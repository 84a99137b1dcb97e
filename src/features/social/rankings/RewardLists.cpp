/*
 * Fills two lists of rewards, one by points and one by places, either inside another screen or on
 * one that they share. The static Open methods look the rows up by type where needed, have
 * OpenAlone bring up the shared screen with the other list closed, and pass the rows to
 * Initialize. Initialize drops rows without gifts and gives the scroll view a function that sets
 * up a cell from a row. Both kinds of cell read their gifts through LinesOf and draw them with
 * ShowLines.
 */
#include "features/social/rankings/RewardLists.h"

#include <algorithm>
#include <utility>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Sprite.h"
#include "lobby/LobbyMode.h"
#include "masterdata/SerialDataInfo.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/account/RewardPointData.h"
#include "masterdata/account/RewardRankData.h"
#include "masterdata/items/GiftLines.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/BaseUITable.h"

REGISTER_COMPONENT(UIRewardPointObject);
REGISTER_COMPONENT(UIRewardPointList);
REGISTER_COMPONENT(UIRewardRankObject);
REGISTER_COMPONENT(UIRewardRankList);

namespace {
// The settings that say how many of a row's slots count.
constexpr char kSlots[] = "stuffMax_rankRuleReward";
constexpr char kSlotsOfPlaces[] = "stuffMax_rankReward";

// `slots` is the key of a setting, not a number. The count is looked up at each call.
std::vector<Stuff> LinesOf(const GiftContents& row, const char* slots) {
  return GetGifts(row, ConfigIntData::GetInstance().GetConfig(slots), "", "_gift{0}");
}

// The row is dereferenced, so the lists passed to Initialize must hold no null pointers.
bool GivesNothing(const std::shared_ptr<const GiftContents>& row) {
  return LinesOf(*row, kSlots).empty();
}

void ShowLines(BaseUITable& table, std::vector<Stuff> lines) {
  table.Show<UITemplateCard>(std::move(lines), [](UITemplateCard& cell, const Stuff& line,
                                                  int index) { cell.Setup(index, line); });
}

// One screen holds both lists, of which it shows the one that is asked for.
template <typename List, typename Other>
List* OpenAlone() {
  // When the screen or the list in it is not found, callers get null and do nothing more. The
  // other list is closed and this one turned on before the screen is activated, so its pages are
  // right by then.
  Object* screen = LobbyMode::instance->Screens().OpenByConfig("2_lobby_rankreward", false);
  List* list = screen ? screen->GetInChildren<List>(true) : nullptr;
  if (!list) return nullptr;
  if (Other* other = screen->GetInChildren<Other>(true)) other->Close();
  list->SetActive(true);
  screen->SetActive(true);
  return list;
}
}  // namespace

// ---- By points

void UIRewardPointObject::Setup(const RewardPointInformation& pointReward, bool isReceived) {
  const ExpCurveData& curves = ExpCurveData::GetInstance();
  rank->SetText(pointReward.GetRankName());
  // A rank starts where the level before it ends, hence the minus one: the row for level 3 shows
  // the total for level 2.
  point->SetText(CountText(curves.GetTotalExpByLevel(pointReward.level - 1, pointReward.curve)));
  SerialDataInfo::GetSprite(rankIcon.Get(), pointReward.atlasName, pointReward.iconName);
  isRecivedTag->SetActive(isReceived);
  ShowLines(*rewardTable, LinesOf(pointReward, kSlots));
}

void UIRewardPointList::Open(const std::string& type, const std::vector<int>& levelLog) {
  Open(RewardPointData::GetInstance().GetDataInfos(type), levelLog);
}

void UIRewardPointList::Open(Rows rewardList, const std::vector<int>& levelLog) {
  auto* list = OpenAlone<UIRewardPointList, UIRewardRankList>();
  if (list) list->Initialize(std::move(rewardList), levelLog);
}

void UIRewardPointList::Initialize(Rows rewardList, const std::vector<int>& levelLog) {
  // Holds its own copy of the levels, since it is copied on into the cell function below, which
  // must not depend on a parameter passed by reference.
  const auto isReceived = [levelLog](const auto& row) {
    return std::ranges::count(levelLog, row->level) > 0;
  };
  std::erase_if(rewardList, GivesNothing);
  // False sorts before true, so rows not yet received come first, and each group runs by level.
  // With levels 1 to 4, of which 1 and 2 were received, the order is 3, 4, 1, 2.
  std::ranges::sort(rewardList, {},
                    [&](const auto& row) { return std::pair(isReceived(row), row->level); });
  scrollView->Show<UIRewardPointObject>(std::move(rewardList),
                                        [isReceived](UIRewardPointObject& cell, const auto& row) {
                                          cell.Setup(*row, isReceived(row));
                                        });
}

// ---- By places

void UIRewardRankObject::Setup(const RewardRankInformation& rankReward) {
  // A zero at either end means that there are no places to name, and a dash is shown. 1 to 1 takes
  // the caption for a single place, 4 to 10 the one with both ends.
  const int first = rankReward.rankStart, last = rankReward.rankEnd;
  if (first == 0 || last == 0) {
    ranking->SetText("-");
  } else if (first == last) {
    ranking->SetText(Caption::Get("20_ranking_reward_ranking_S", CountText(first)));
  } else {
    ranking->SetText(
        Caption::Get("20_ranking_reward_ranking", {CountText(first), CountText(last)}));
  }
  // The table is optional in this cell; without it just the places are shown.
  if (uiTable) ShowLines(*uiTable, LinesOf(rankReward, kSlotsOfPlaces));
}

void UIRewardRankList::Open(const std::string& type) {
  Open(RewardRankData::GetInstance().GetDataInfos(type));
}

void UIRewardRankList::Open(Rows rewardList) {
  auto* list = OpenAlone<UIRewardRankList, UIRewardPointList>();
  if (list) list->Initialize(std::move(rewardList));
}

void UIRewardRankList::Initialize(Rows rewardList) {
  std::erase_if(rewardList, GivesNothing);
  // Unlike the rows by points, these are not sorted here: they are passed on in the order in which
  // they came.
  scrollView->Show<UIRewardRankObject>(
      std::move(rewardList), [](UIRewardRankObject& cell, const auto& row) { cell.Setup(*row); });
}
