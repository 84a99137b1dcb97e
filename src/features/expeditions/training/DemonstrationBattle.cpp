#include "features/expeditions/training/DemonstrationBattle.h"

#include "battle/rules/BattleDataCache.h"
#include "battle/session/BattleController.h"
#include "core/settings/ConfigIntData.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Picture.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"

REGISTER_COMPONENT(DemonstrationBattle);

namespace {
void FillBattleRecord(const BattleMapInformation& quest) {
  BattleDataCache::ClearSetting();
  BattleDataCache::areaID = quest.areaID;
  BattleDataCache::questID = quest.questID;
  BattleDataCache::SetType("normal");
  BattleDataCache::teamID = ClientData::instance().GetTeamStatus("normal");
  BattleDataCache::isLobbyMode = true;
}
}  // namespace

std::shared_ptr<const BattleMapInformation> DemonstrationBattle::QuestFor(int areaID, int layer) {
  if (!BattleAreaData::GetInstance().Find(areaID)) return nullptr;
  for (int questID = layer; questID >= 0; --questID) {
    if (auto quest = BattleMapData::GetInstance().GetDataInfo(areaID, questID)) return quest;
  }
  return nullptr;
}

void DemonstrationBattle::MakeTexture() {
  const InterfaceRoot* root = InterfaceRoot::First();
  const Vec2 size = root ? root->GetObject().Size() : texture->Size();
  renderTexture =
      std::make_shared<RenderTexture>(static_cast<int>(size.x), static_cast<int>(size.y));
  texture->SetTexture(renderTexture);
  texture->SetSize(renderTexture->Size());
  texture->SetColor({0, 0, 0, 1});
}

void DemonstrationBattle::Play(int layer) {
  if (std::exchange(layer_, layer) != layer) Discard();
  if (!battleTemplate || (battleSceneObject && battleSceneObject->IsActive())) return;
  const auto quest = QuestFor(AreaID(), layer);
  if (!quest) return;
  FillBattleRecord(*quest);
  if (!renderTexture) MakeTexture();

  if (!battleSceneObject) {
    battleSceneObject =
        Object::Copy(battleTemplate->Original(), {nullptr, Object::CopyOptions::Active::No, true});
    battleSceneObject->SetPosition(position);
  }
  battleSceneObject->SetActive(true);
  auto* controller = battleSceneObject->Get<RBattleSystem::Client::BattleController>();
  controller->lobbyModeCallback = [self = Ref(this)] {
    if (self) self->StartRoutine(self->StartOver());
  };
  if (Camera* camera = controller->GetCamera()) camera->targetTexture = renderTexture;
  isBattleScenePlaying = true;
  FadeTo(1);
}

Routine DemonstrationBattle::StartOver() {
  isBattleScenePlaying = false;
  FadeTo(0);
  co_await Seconds(battleSceneFadeDuration);
  // A new layer's battle may have begun meanwhile.
  if (isBattleScenePlaying || !OwnsBattleRecord()) co_return;
  Discard();
  Play(layer_);
}

void DemonstrationBattle::disabled() {
  if (!isBattleScenePlaying) Discard();
  if (battleSceneObject) battleSceneObject->SetActive(false);
  BattleDataCache::isLobbyMode = false;
  if (OwnsBattleRecord()) BattleDataCache::ClearSetting();
}

int DemonstrationBattle::AreaID() const {
  return ConfigIntData::GetInstance().GetConfig(battleSceneAreaIDKey);
}

// The player may have set out for a real battle from a screen above this one.
bool DemonstrationBattle::OwnsBattleRecord() const {
  return BattleDataCache::areaID == AreaID() || BattleDataCache::areaID == -1;
}

void DemonstrationBattle::Discard() {
  if (battleSceneObject) battleSceneObject->Destroy();
  battleSceneObject = nullptr;
  isBattleScenePlaying = false;
}

void DemonstrationBattle::FadeTo(float brightness) {
  fade_.Cancel();
  fade_ = Motion::Between<float>(texture->Color().r, brightness, battleSceneFadeDuration,
                                 [picture = texture](float value) {
                                   picture->SetColor({value, value, value, 1});
                                 });
  fade_.TieTo(texture);
}
