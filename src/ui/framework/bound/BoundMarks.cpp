// The small displays of one thing each: a condition, a date, a storage, a buff.
#include "battle/rules/BuffManager.h"
#include "core/Ports.h"
#include "core/files/FileManager.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "masterdata/skills/BuffData.h"
#include "model/account/UserInfo.h"
#include "model/things/HoldingCaps.h"
#include "ui/framework/bound/BattleBuff.h"
#include "ui/framework/bound/ConditionUI.h"
#include "ui/framework/bound/HintNewTimeUI.h"
#include "ui/framework/bound/HoldingNumber.h"
#include "ui/framework/widgets/StarAnimation.h"

REGISTER_COMPONENT(ConditionUIReach);
REGISTER_COMPONENT(ConditionUIStar);
REGISTER_COMPONENT(ConditionUIWin);
REGISTER_COMPONENT(HintNewTimeUI);
REGISTER_COMPONENT(HoldingNumber);
REGISTER_COMPONENT(BattleBuff);

using std::to_string;

namespace {
// A buff of more turns lasts as long as the battle.
constexpr int kMostTurns = 256;

// The names end the keys of settings and captions, as in "max_size_gift" and "2_lobby_size_gift",
// so changing one here needs the same change there. A type that is not in the table gives "none".
std::string NameOf(HoldingNumber::Type type) {
  using enum HoldingNumber::Type;
  constexpr std::pair<HoldingNumber::Type, const char*> kNames[] = {
      {equipment, "equipment"},
      {isntEquipment, "isntEquipment"},
      {gift, "gift"},
      {friend_now, "friend_now"},
      {friend_apply, "friend_apply"},
      {friend_invitation, "friend_invitation"}};
  for (const auto& [known, name] : kNames) {
    if (known == type) return name;
  }
  return "none";
}
}  // namespace

// ---- Conditions

void ConditionUIReach::Setup(bool reach, const std::string& info) {
  // Stored before UpdateSprite, which reads it. As enabled() calls UpdateSprite too, the state is
  // applied again at each showing.
  isReach = reach;
  SetText(conditionLabel, info);
  UpdateSprite();
  SetActive(true);
}

void ConditionUIReach::ChangeStatus() {
  isReach = !isReach;
  UpdateSprite();
}

void ConditionUIReach::UpdateSprite() {
  // The two sprites are opposites, so one call must always set both.
  SetShown(reachSprite, isReach);
  SetShown(notReachSprite, !isReach);
}

void ConditionUIStar::Setup(int index, const BattleMapInformation& map, bool isReach) {
  SetText(condition, map.GetStarConditionInfo(index));
  starReacher->Setup(isReach, false);
}

void ConditionUIWin::Setup(int index, const BattleMapInformation& map) {
  condition->SetText(map.GetWinConditionInfo(index));
}

// ---- HintNewTimeUI

void HintNewTimeUI::RefreshUI() {
  const std::optional<DateTime> start = DateTime::Parse(startTime);
  const DateTime now = CorePorts::Current().serverTime();
  // A date that cannot be parsed hides the mark. With 8 days it still shows at 7.9 and goes at
  // exactly 8.0. A start in the future gives a negative span, which counts as new.
  SetActive(start && (now - *start).TotalDays() < timeSpanLessThanDay);
}

// ---- HoldingNumber

int HoldingNumber::MaxOf(Type type) {
  // The two kinds of equipment take their limits from HoldingCaps and do not use the "max_size_"
  // settings.
  if (type == Type::equipment) return HoldingCaps::maxsize_equip();
  if (type == Type::isntEquipment) return HoldingCaps::maxsize_isntEquip();
  const int configured = ConfigIntData::GetInstance().GetConfig("max_size_" + NameOf(type));
  if (type != Type::friend_now) return configured;
  // Only friend_now gets the VIP addition: 50 configured and 20 extra make 70. A negative extra
  // counts as 0, so it cannot lower the configured limit.
  return configured + std::max(0, UserInfo::GetVIPParam(VIPCurveData::TYPE::FriendLimit).param1);
}

void HoldingNumber::Setup(Type type, int held) {
  holdingType = type;
  // The count is kept as the caller gave it, whereas the limit is worked out anew at each
  // RefreshUI. A caller whose count changes has to call Setup again.
  size = held;
  RefreshUI();
}

void HoldingNumber::RefreshUI() {
  max = MaxOf(holdingType);
  if (title) title->SetText(Caption::Get("2_lobby_size_" + NameOf(holdingType)));
  SetText(sizeLabel, to_string(size));
  SetText(maxLabel, to_string(max));
}

// ---- BattleBuff

void BattleBuff::Setup(std::shared_ptr<const BuffInformation> info, const Buff* buff) {
  // A record that is passed in wins over the one that the buff's id would find. If there is still
  // none after this, dataInfo becomes null and the placeholders are shown.
  if (!info && buff) info = BuffData::GetInstance().GetDataInfo(buff->BuffID);
  dataInfo = info;
  if (!info) return ResetUI();
  SetText(BuffName, info->GetName());
  SetText(BuffInfo, info->GetInfo());
  // Without a fighter's buff there is no current stack, so the label is emptied rather than
  // showing 0.
  SetText(Stack, buff ? to_string(buff->Stack) : "");
  SetText(MaxStack, to_string(info->maxStack));
  // A borne buff shows the turns it has left, a bare record its full length.
  const int turns = buff ? buff->LeftTurn : info->turn;
  // 256 is still shown as a number, 257 as "--".
  SetText(Turn, turns > kMostTurns ? "--" : to_string(turns));
  if (Sprite) ShowSign(*Sprite, info.get());
}

void BattleBuff::Setup_byId(int buffID) {
  // With no buff given, the stack stays blank and the turns come from the record.
  Setup(BuffData::GetInstance().GetDataInfo(buffID), nullptr);
}

void BattleBuff::ResetUI() {
  // Clears what an earlier buff left in the labels, so that a reused display does not mix two
  // buffs.
  for (const Ref<Label>& label : {BuffName, Turn}) SetText(label, "??");
  for (const Ref<Label>& label : {BuffInfo, Stack, MaxStack}) SetText(label, "");
  if (Sprite) ShowSign(*Sprite, nullptr);
}

void BattleBuff::ShowSign(::Sprite& sign, const BuffInformation* info) {
  // The configured default below serves both a null record and one whose GetSprite reports
  // failure.
  if (info && info->GetSprite(&sign)) return;
  ConfigStringData& config = ConfigStringData::GetInstance();
  sign.SetAtlas(FileManager::LoadIcon(config.GetConfig("4_battle_default_buff_bundle"),
                                      config.GetConfig("4_battle_default_buff_atlas")));
  sign.SetSpriteName(config.GetConfig("4_battle_default_buff_icon"));
  sign.SetActive(true);
}
