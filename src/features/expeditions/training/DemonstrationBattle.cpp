/*
 * Plays a battle scene in lobby mode, draws it into a texture and starts it over whenever its
 * controller calls back. Play takes the hold, makes texture and scene if they are missing, and
 * fades in; StartOver fades out, discards the scene and calls Play again. hold_ spans the time the
 * show may run: frame() stops everything once it is no longer current, and disabled() gives it up.
 */
#include "features/expeditions/training/DemonstrationBattle.h"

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

std::shared_ptr<const BattleMapInformation> DemonstrationBattle::QuestFor(int areaID, int layer) {
  if (!BattleAreaData::GetInstance().Find(areaID)) return nullptr;
  for (int questID = layer; questID >= 0; --questID) {
    // In an area with quests 0, 3 and 7, layer 5 tries 5 and 4 in vain and gives 3.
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
  // FadeTo starts from the colour it finds, so black makes the first picture rise from 0.
  texture->SetColor({0, 0, 0, 1});
}

void DemonstrationBattle::Play(int layer) {
  const int seed = BattleDataCache::randomSeed;
  if (layer_ != layer || seed_ != seed) Discard();
  // Stored before the early returns, because PlayLater takes the layer from here.
  layer_ = layer;
  seed_ = seed;
  if (!battleTemplate || (battleSceneObject && battleSceneObject->IsActive())) return;
  const auto quest = QuestFor(AreaID(), layer);
  if (!quest) return;
  // The story that was read last may not have been recorded yet.
  if (!BattleHold::IsRecordFree()) return void(StartRoutine(PlayLater()));
  BattlePlan plan = PlanFor(*quest);
  plan.type = "normal";
  plan.isLobbyMode = true;
  hold_.emplace(plan);
  if (!renderTexture) MakeTexture();

  if (!battleSceneObject) {
    // Copied inactive, so that it stands in its place before it is switched on.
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

Routine DemonstrationBattle::PlayLater() {
  co_await Until(BattleHold::IsRecordFree);
  Play(layer_);
}

Routine DemonstrationBattle::StartOver() {
  // Cleared before the fade, so that leaving the screen meanwhile makes disabled() discard this
  // scene instead of keeping it.
  isBattleScenePlaying = false;
  FadeTo(0);
  co_await Seconds(battleSceneFadeDuration);
  // A new layer's battle may have begun meanwhile, or a real one from a screen above.
  if (isBattleScenePlaying || !hold_ || !hold_->IsCurrent()) co_return;
  Discard();
  Play(layer_);
}

// Whoever sets out from a screen above this one ends the show.
void DemonstrationBattle::frame() {
  // disabled() empties hold_, so this happens once and not on every frame.
  if (hold_ && !hold_->IsCurrent()) disabled();
}

void DemonstrationBattle::disabled() {
  // A battle still in progress is merely switched off, and Play can go on with it for the same
  // layer and seed.
  if (!isBattleScenePlaying) Discard();
  if (battleSceneObject) battleSceneObject->SetActive(false);
  hold_.reset();
}

int DemonstrationBattle::AreaID() const {
  return ConfigIntData::GetInstance().GetConfig(battleSceneAreaIDKey);
}

void DemonstrationBattle::Discard() {
  if (battleSceneObject) battleSceneObject->Destroy();
  battleSceneObject = nullptr;
  isBattleScenePlaying = false;
}

void DemonstrationBattle::FadeTo(float brightness) {
  // Two motions at once would both write the colour. The new one starts from the present
  // brightness, so a fade cut off at 0.4 goes on from 0.4.
  fade_.Cancel();
  fade_ = Motion::Between<float>(
      texture->Color().r, brightness, battleSceneFadeDuration,
      [picture = texture](float value) { picture->SetColor({value, value, value, 1}); });
  fade_.TieTo(texture);
}
