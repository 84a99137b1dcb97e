/*
 * Puts buffs into words, as rows in a list. UIBuffInfo describes buffs that a fighter bears, with
 * turns and stacks, and ShowAll makes its rows from the buffs it is given. UIBuffInfoList explains
 * buffs by their records alone: OpenList opens its screen in the lobby, and ids are turned into
 * records first, so both ways end in Setup_byInfos.
 */
#include "battle/session/overlays/UIBuffInfo.h"

#include <utility>

#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "masterdata/skills/BuffData.h"
#include "ui/framework/bound/BattleBuff.h"
#include "ui/framework/lists/TypedList.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(UIBuffInfo);
REGISTER_COMPONENT(UIBuffInfoList);

namespace {
constexpr int kMostTurns = 50;
}  // namespace

void UIBuffInfo::ShowAll(TypedList& list, std::vector<Buff> buffs) {
  // Must come before the rows are made, since each row reads through `record`.
  std::erase_if(buffs, [](const Buff& buff) { return !buff.record || buff.record->invisible; });
  list.Show<UIBuffInfo>(std::move(buffs),
                        [](UIBuffInfo& row, const Buff& buff) { row.Setup(*buff.record, buff); });
}

void UIBuffInfo::Setup(const BuffInformation& info, const Buff& buff) {
  if (BuffIcon) BattleBuff::ShowSign(*BuffIcon, &info);
  SetText(BuffName, info.GetName());
  SetText(BuffInfo, info.GetInfo());
  // 50 turns read "50", while 51 and more read "∞".
  SetText(Trun, buff.LeftTurn > kMostTurns ? "∞" : std::to_string(buff.LeftTurn));
  SetText(Stack, std::to_string(buff.Stack));
  SetShown(Stack, buff.Stack > 1);
}

void UIBuffInfoList::OpenList(const std::optional<std::vector<int>>& buffIDs,
                              const std::optional<Infos>& infos) {
  if (!buffIDs && !infos) return;
  const ScreenName name = ScreenName::ByKey("ui_buffList");
  Object* screen = LobbyMode::instance->Screens().OpenUI(name.bundle, name.asset, true);
  auto* list = screen ? screen->Get<UIBuffInfoList>() : nullptr;
  if (!list) return;
  UIViewFlow::PutUIToTheTop(*screen);
  // With both given, the records are shown and the ids ignored. The check at the top ensures that
  // the ids exist when the records don't.
  infos ? list->Setup_byInfos(*infos) : list->Setup_byIDs(*buffIDs);
}

void UIBuffInfoList::Setup_byIDs(const std::vector<int>& ids) {
  Setup_byInfos(BuffData::GetInstance().GetDataInfos(ids));
}

void UIBuffInfoList::Setup_byInfos(Infos infos) {
  uitable->Show<BattleBuff>(std::move(infos),
                            [](BattleBuff& row, const auto& info) { row.Setup(info, nullptr); });
}
