#include "battle/session/BattleScene.h"

#include "battle/rules/BattleReplayLog.h"
#include "core/files/FileManager.h"
#include "engine/objects/Object.h"
#include "masterdata/quests/BattleMapData.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(BattleScene);

namespace {
bool IsFoughtInTurns() {
  using Cache = BattleDataCache;
  const BattleLog* stored = Cache::replayMode() ? Cache::replayRawData.get() : nullptr;
  const auto map = BattleMapData::GetInstance().GetDataInfo(
      stored ? stored->areaID : Cache::areaID, stored ? stored->questID : Cache::questID);
  return map && (map->IsGvGBattle() || !map->script.empty());
}
}  // namespace

void BattleScene::created() {
  UIPopUp_::InitUIPopUp(nullptr, dialog.Get());
  FileManager::Path battle = FileManager::AnalysisPath(turnBattle);
  if (!IsFoughtInTurns() || !FileManager::HasUI(battle.package, battle.asset)) {
    battle = FileManager::AnalysisPath(laneBattle);
  }
  FileManager::OpenUI(battle.package, battle.asset, &GetObject());
}
