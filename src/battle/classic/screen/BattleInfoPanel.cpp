#include "battle/classic/screen/BattleInfoPanel.h"

#include <algorithm>
#include <utility>

#include "battle/classic/TurnBaseBattleController.h"
#include "battle/classic/TurnBaseBattleUIBase.h"
#include "battle/rules/BattleUnitData.h"
#include "core/files/FileManager.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "lobby/ScreenName.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "masterdata/skills/BuffData.h"
#include "ui/framework/bound/BattleBuff.h"
#include "ui/framework/bound/ConditionUI.h"

REGISTER_COMPONENT(BattleInfoPanel);
REGISTER_COMPONENT(InfoPanel);

namespace {
template <typename Line>
Line& CopyInto(const Arrangement& table, const Line& module) {
  Object& copy = Object::Copy(module.GetObject(), {.parent = &table.GetObject(),
                                                   .active = Object::CopyOptions::Active::Yes,
                                                   .resetPlace = true});
  return *copy.Get<Line>();
}

// That line, shown; made when it is the first time.
template <typename Line>
Line& LineAt(int index, std::vector<Ref<Line>>& lines, const Arrangement& table,
             const Line& module) {
  if (index >= std::ssize(lines)) lines.emplace_back(&CopyInto(table, module));
  lines[index]->SetActive(true);
  return *lines[index];
}

ScreenName NameOf(const std::string& path) {
  const FileManager::Path parts = FileManager::AnalysisPath(path);
  return {parts.package, parts.asset};
}
}  // namespace

void BattleInfoPanel::OpenForBattle() {
  const auto& controller = TurnBaseBattleController::Instance;
  if (!controller || controller->IsDecided()) return;
  Setup(*controller->Setup().map);
  UpdateTurn(std::max(1, controller->TurnCount()));
  controller->OpenSetting();
}

void BattleInfoPanel::Setup(const BattleMapInformation& mapInfo) {
  const auto area = BattleAreaData::GetInstance().GetDataInfo(mapInfo.areaID);
  SetText(areaName, area ? area->GetName() : "");
  SetText(questSubName, mapInfo.GetSubName());
  SetText(questName, mapInfo.GetName());
  SetText(maxTurn, mapInfo.maxTurn == -1 ? Caption::Get("2_lobby_btSettle_noTurn")
                                         : std::to_string(mapInfo.maxTurn));
  if (winCondTable && winCondModule) ShowWinConditions(mapInfo);
  if (starCondTable && starCondModule) ShowStarConditions(mapInfo);
  if (retreatBtn) retreatBtn->SetStateCustom(!mapInfo.cantRetreat);
  SetShown(settingsBtn, NameOf(settingsScreen).Exists());
  _isInitialize = true;
}

void BattleInfoPanel::ShowWinConditions(const BattleMapInformation& mapInfo) {
  for (const auto& line : winList) line->SetActive(false);
  for (int i = 0; i < std::ssize(mapInfo.winType); ++i) {
    LineAt(i, winList, *winCondTable, *winCondModule).Setup(i, mapInfo);
  }
  winCondTable->Reposition();
}

void BattleInfoPanel::ShowStarConditions(const BattleMapInformation& mapInfo) {
  for (int i = 0; i < std::ssize(mapInfo.starType); ++i) {
    LineAt(i, starList, *starCondTable, *starCondModule).Setup(i, mapInfo, mapInfo.IsGotStar(i));
  }
  starCondTable->Reposition();
}

void BattleInfoPanel::UpdateTurn(int _nowTurn) {
  SetText(nowTurn, std::to_string(_nowTurn));
  SetActive(true);
}

void BattleInfoPanel::enabled() { _isInitialize ? UIViewFlow::enabled() : SetActive(false); }

void BattleInfoPanel::RetreatBattle() { TurnBaseBattleController::Instance->RetreatBattle(); }

void BattleInfoPanel::OpenSettings() {
  const ScreenName name = NameOf(settingsScreen);
  TurnBaseBattleController::Instance->turnBaseBattleUI->OpenUI(name.bundle, name.asset, true);
}

// ---- A unit

void InfoPanel::Open(const BattleUnitData& data) {
  SetActive(true);
  Lv->SetText(Format("Lv. {0}", data.level));
  Name->SetText(data.Name);
  HP->SetText(Format("{0} / {1}", int{data.hp}, int{data.maxHp}));
  MP->SetText(std::to_string(int{data.mp}));
  DEX->SetText("100");
  for (const auto& label : {DEX, CRI, FLEE}) label->SetColor({});
  ShowStat(*ATK, data.atk, data.final_atk());
  ShowStat(*DEF, data.def, data.final_def());
  ShowStat(*MAG, data.mag, data.final_mag());
  ShowStat(*MDEF, data.mdef, data.final_mdef());
  ShowStat(*AGI, data.agi, data.final_agi());
  ShowBuffs(data);
}

void InfoPanel::ShowStat(Label& label, int base, double final) const {
  label.SetText(final == base ? std::to_string(base) : Format("{0}", static_cast<float>(final)));
  label.SetColor(final > base ? raisedColor : final < base ? loweredColor : Color());
}

void InfoPanel::ShowBuffs(const BattleUnitData& data) {
  for (const auto& cell : std::exchange(Buffs, {})) {
    cell->SetActive(false);
    cell->GetObject().Destroy();
  }
  buffTemplate->SetActive(false);
  for (const Buff& buff : BuffManager::GetInstance().GetBuff(data.Key())) {
    if (!buff.record) continue;
    LogInfo(
        Format("[buff] {0} stack:{1} trun:{2}", buff.record->GetName(), buff.Stack, buff.LeftTurn));
    BattleBuff& cell = *Buffs.emplace_back(&CopyInto(*grid, *buffTemplate));
    cell.Setup(BuffData::GetInstance().GetDataInfo(buff.BuffID), &buff);
  }
  grid->Reposition();
}
