/*
 * Shows the player's own rank at the top and, below it, a page for one rank at a time. enabled
 * reads the player's total and starts on the own rank; Prev and Next go through TurnTo, which
 * keeps the rank in range. Each change ends in UpdateUI, which fills the whole page from the perks
 * of targetVIPLv: progress, title, conditions, rewards and buttons.
 */
#include "features/expeditions/vip/VIPPanel.h"

#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/Contains.h"
#include "engine/values/NumberFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ProgressBar.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/items/GiftLines.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/TypedList.h"

REGISTER_COMPONENT(VIPConditionObject);
REGISTER_COMPONENT(VIPPanel);

using std::to_string;

namespace {
using Type = VIPCurveData::TYPE;

// Unknown ones are left out.
std::string NamesOfItems(const std::vector<int>& ids) {
  std::string names;
  for (const int id : ids) {
    const auto item = ItemData::GetInstance().Find(id);
    if (!item) continue;
    if (!names.empty()) names += Caption::Get("x_eventmode_switchLog_prefix");
    names += item->GetName();
  }
  return names.empty() ? Caption::Get("x_none") : names;
}
}  // namespace

// The first parameter in use wins, and -1 marks param1 and param2 as unused. A param1 of 5 gives
// "5", or the item's name for a title. With both at -1 and a param3 of {7, 8}, the answer is "2",
// or the two names for login bonus content.
std::string VIPConditionObject::ParameterOf(const VIPCurveInformation& info) {
  if (info.param1 != -1) {
    return info.type == Type::ExtraTitle ? NamesOfItems({info.param1}) : to_string(info.param1);
  }
  if (info.param2 != -1) return FormatNumber(info.param2);
  if (info.type == Type::LoginBonusExtraContent) return NamesOfItems(info.param3);
  return to_string(info.param3.size());
}

void VIPConditionObject::Setup(const VIPCurveInformation& info) {
  const std::string type = to_string(static_cast<int>(info.type));
  condition->SetText(Caption::Get("2_vip_condition_type_" + type));
  SetText(content, Caption::Get("2_vip_content_type_" + type, ParameterOf(info)));
}

int VIPPanel::vipCurve() { return ConfigIntData::GetInstance().GetConfig("vipExpCurve"); }
int VIPPanel::vipLvMax() { return ConfigIntData::GetInstance().GetConfig("vipMaxLevel"); }
int VIPPanel::vipRewardSize() {
  return ConfigIntData::GetInstance().GetConfig("stuffMax_vipReachReward");
}

void VIPPanel::enabled() {
  UIViewFlow::enabled();
  vipCashier = UserInfo::GetVIPCashier();
  targetVIPLv = UserInfo::GetVIPLevel(vipCashier);
  vipLevel_now->SetText(Caption::Get("2_vip_nowLevel", to_string(targetVIPLv)));
  vipExp_now->SetText(CountText(vipCashier));
  UpdateUI();
}

void VIPPanel::TurnTo(int level) {
  // With a highest rank of 10, asking for 11 gives 10 and asking for -1 gives 0.
  targetVIPLv = std::max(0, std::min(level, vipLvMax()));
  UpdateUI();
}

void VIPPanel::UpdateUI() {
  const int total = ExpCurveData::GetInstance().GetTotalExpByLevel(targetVIPLv, vipCurve());
  vipLevel_preview->SetText(Caption::Get("2_vip_prevLevel", to_string(targetVIPLv)));
  vipExpNext_preview->SetText(CountText(total));
  // The first rank is everybody's.
  vipExpNext_preview->SetActive(total > 0);
  vipExpProgress_preview->SetActive(total > 0);
  // A total of 300 towards 1200 gives 0.25. For a rank already passed the quotient goes above 1. A
  // rank that costs nothing counts as full, which also avoids dividing by zero.
  vipExpProgress_preview->SetValue(
      total > 0 ? static_cast<float>(vipCashier) / static_cast<float>(total) : 1);

  VIPCurveData::Infos perks = VIPCurveData::GetInstance().GetDataInfoByLevel(targetVIPLv);
  const auto title =
      std::ranges::find_if(perks, [](const auto& perk) { return perk->type == Type::ExtraTitle; });
  // A title perk without a positive param1 keeps the title object hidden, yet it is still taken
  // out of the list below.
  titleObject->SetActive(title != perks.end() && (*title)->param1 > 0);
  if (title != perks.end()) {
    titleObject->Setup(**title);
    // Erasing makes the iterator invalid, so this comes after its last use. From here on the title
    // is in neither the table nor the rewards.
    perks.erase(title);
  }
  conditionTable->Show<VIPConditionObject>(
      perks, [](VIPConditionObject& row, const auto& perk) { row.Setup(*perk); });
  ShowRewards(perks);
  UpdateBtn();
}

void VIPPanel::ShowRewards(const VIPCurveData::Infos& perks) {
  std::vector<Stuff> rewards;
  for (const auto& perk : perks) {
    // The gifts of all the rank's remaining perks are joined into one list, in the order of the
    // perks.
    const std::vector<Stuff> gifts = GetGifts(*perk, vipRewardSize(), "", "_gift{0}");
    rewards.insert(rewards.end(), gifts.begin(), gifts.end());
  }
  const std::vector<int>& received = ClientData::instance().myProfile->vipLevelGiftsLog;
  // The log holds whole ranks, so the hint is for the page and not for single gifts. A rank
  // without rewards shows none.
  alreadyReceivedRewardHint->SetActive(!rewards.empty() && Contains(received, targetVIPLv));
  rewardTable->Show<UITemplateCard>(
      std::move(rewards),
      [](UITemplateCard& cell, const Stuff& reward, int index) { cell.Setup(index, reward); });
}

void VIPPanel::UpdateBtn() {
  // The same limits as in TurnTo, so a button is off where a press would change nothing.
  btn_prev->SetStateCustom(targetVIPLv > 0);
  btn_next->SetStateCustom(targetVIPLv < vipLvMax());
}
