// The place, the figures and where they stand.
#include "battle/session/scene/BattleSceneSystem.h"

#include <algorithm>
#include <cmath>

#include "battle/rules/lane/BattleData.h"
#include "battle/rules/lane/BattleLogEntry.h"
#include "battle/session/BattlePlayer.h"
#include "battle/session/scene/CharacterSpineController.h"
#include "battle/session/scene/LaneCamera.h"
#include "battle/session/scene/LaneSpace.h"
#include "battle/session/scene/ScalingLocalPosition.h"
#include "battle/session/scene/UltimateStage.h"
#include "core/files/FileManager.h"
#include "engine/loop/Time.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Picture.h"

namespace RBattleSystem::Client {

REGISTER_COMPONENT(BattleSceneSystem);

namespace {
// Counted from 0 and wrapped by the number of lanes in ChooseLane: with two lanes it becomes lane
// 0.
constexpr int kHeroineLane = 2;
// How far those of one side are shown apart, and how far at most one stands back for that.
constexpr float kApart = 90, kFarthestBehind = 200;
// In which she makes most of that way.
constexpr float kStepBackSeconds = 0.3f;

// Where it waits for the first entry that places it.
Vec3 SpawnPlace(const ObservableBattleUnitData& unit, const Data::BattleSettings& settings) {
  // Faction 0 starts on the negative side and the other on the positive one, at the same distance
  // from the middle.
  if (!IsHeroineIndex(unit.idx)) {
    return {LaneSpace::XOf(unit.faction == 0 ? -settings.UnitSpawnPos : settings.UnitSpawnPos), 0,
            0};
  }
  // The heroine of faction 0 stands a little towards the camera. One of the other side starts at
  // the lane's origin.
  return unit.faction == 0 ? Vec3{LaneSpace::XOf(-settings.HeroineUnitSpawnPos), 0, -0.5f} : Vec3();
}
}  // namespace

void BattleSceneSystem::created() {
  Instance = this;
  // Holds until MoveFighters has figures to take the centre from.
  UnitCenter = GetObject().WorldPosition();
}

void BattleSceneSystem::destroyed() {
  // If another scene has made itself Instance by now, the centre belongs to it and stays.
  if (!Instance) UnitCenter = {};
}

// Has to come before CreateNewUnit, which reads the spawn places from these settings without a
// check.
void BattleSceneSystem::SetBattleDataRef(std::shared_ptr<const Data::BattleData> battleData) {
  initBattleData = std::move(battleData);
}

void BattleSceneSystem::SetUICamera(Camera* camera) { uiCam = camera; }

Camera* BattleSceneSystem::GetCamera() const { return mainCameraObj->Get<Camera>(); }

// ---- The place

void BattleSceneSystem::SetupBackground(const std::string& package, const std::string& asset) {
  // Without a root nothing is loaded, and if loading fails the place that is there stays.
  const auto place = BG_Root ? FileManager::LoadPrefab(package, asset) : nullptr;
  if (!place) return;
  Object& copy = LaneSpace::CopyInto(place->Original(), *BG_Root);
  if (auto* backdrop = BG_Root->Get<LaneBackdrop>()) backdrop->Spread(copy);
  copy.SetActive(true);
  if (BG_Root_VFX) ShowPlaceIn(*BG_Root_VFX);
}

void BattleSceneSystem::ShowPlaceIn(Object& stage) const {
  const Picture* background = GetBackground();
  if (!background) return;
  // The background's siblings, itself included, are the layers. Each is matched by name with an
  // object on the stage, and only its texture is carried over, so the stage keeps its own layout.
  // Layers without a counterpart are passed over.
  for (const Object* layer : background->GetObject().Parent()->Children()) {
    const Picture* picture = layer->Get<Picture>();
    const Object* there = picture ? stage.Find(layer->Name()) : nullptr;
    Picture* copy = there ? there->Get<Picture>() : nullptr;
    if (copy) copy->SetTexture(picture->GetTexture());
  }
}

Picture* BattleSceneSystem::GetBackground() const {
  return BG_Root ? BG_Root->GetInChildren<Picture>(true) : nullptr;
}

// Shows either the usual place or the one for effects, never both. It returns the usual root in
// both cases, or null if there is none.
Object* BattleSceneSystem::SetBGRoot(bool active) {
  if (BG_Root) BG_Root->SetActive(active);
  if (BG_Root_VFX) BG_Root_VFX->SetActive(!active);
  return BG_Root.Get();
}

// ---- Figures

Object& BattleSceneSystem::CreateNewUnit(const ShownUnit& unit) {
  Object& lane = ChooseLane(*unit);
  Object& root = Object::Create("CharRoot", &lane);
  root.SetLayer(lane.Layer());
  root.SetPosition(SpawnPlace(*unit, initBattleData->settings));
  CharacterSpineController& figure = MakeFigure(*unit, root);
  figure.observableBattleUnitData = unit;
  figure.idx = unit->idx;
  figure.SetOrientation(unit->faction != 0);
  figure.SetActive(true);
  figure.Idle();
  if (unit->isShadow) figure.SetupShadowCharacter();
  (unit->idx < kHeroineIndex ? battleCharCtrls : heroineCharCtrls)
      .push_back({root, figure, root.Position().x});
  // The follower has one target, so the unit that came into the lane last is the one it follows.
  if (auto* follower = lane.Get<ScalingLocalPosition>()) follower->SetTarget(root);
  return figure.Top();
}

// Nobody of the last wave lies about in the next.
void BattleSceneSystem::ResetCount() {
  // Lanes are handed out from the first again. Beaten figures are only hidden and not taken out of
  // the list, since Find uses the position in it as the unit's index.
  playerCount = enemyCount = 0;
  for (const Fighter& fighter : battleCharCtrls) {
    if (fighter.figure->IsBeaten()) fighter.figure->SetActive(false);
  }
}

Object& BattleSceneSystem::ChooseLane(const ObservableBattleUnitData& unit) {
  const std::vector<Ref<Object>>& lanes = unit.faction == 0 ? playerLanes : enemyLanes;
  const int count = static_cast<int>(lanes.size());
  if (count == 0) return GetObject();
  // Returns before the counters, so a heroine does not shift the lanes of those who come after
  // her.
  if (IsHeroineIndex(unit.idx)) return *lanes[kHeroineLane % count];
  const int next = unit.faction == 0 ? playerCount++ : enemyCount++;
  // Only enemies can bring a lane of their own, and it must exist. The counter has moved on even
  // then: with three lanes, enemies asking for -1, 0 and -1 get lanes 0, 0 and 2.
  const bool hasOwn = unit.faction != 0 && unit.laneIndex >= 0 && unit.laneIndex < count;
  return *lanes[hasOwn ? unit.laneIndex : next % count];
}

// Without a template an empty figure keeps the unit's place.
CharacterSpineController& BattleSceneSystem::MakeFigure(const ObservableBattleUnitData& unit,
                                                        Object& root) {
  const auto asset =
      CharacterSpineController::LoadTemplate(unit.battleUnit->data->infoRef.get(), unit.id);
  Object& figure =
      asset ? LaneSpace::CopyInto(asset->Original(), root) : Object::Create(unit.id, &root);
  root.SetScale(figure.Scale());
  // The offset moves the figure within its root. The root, which slides and positions go by, stays
  // where the battle puts it.
  figure.SetPosition(figure.Position() + unit.offset);
  return figure.GetOrAdd<CharacterSpineController>();
}

const BattleSceneSystem::Fighter* BattleSceneSystem::Find(int index) const {
  // Units must be created in the order of their indices, from 0 on, because the index is the place
  // in the list. The cast turns a negative index into a huge number, which fails the test.
  // Heroines have high indices and are searched for instead.
  if (static_cast<size_t>(index) < battleCharCtrls.size()) return &battleCharCtrls[index];
  for (const Fighter& heroine : heroineCharCtrls) {
    if (heroine.figure->idx == index) return &heroine;
  }
  return nullptr;
}

BattleSceneSystem::Fighter* BattleSceneSystem::Find(int index) {
  // Casting const away is allowed here, as this overload is only called on an object that is not
  // const.
  return const_cast<Fighter*>(std::as_const(*this).Find(index));
}

CharacterSpineController* BattleSceneSystem::GetCharacter(int index) const {
  const Fighter* fighter = Find(index);
  return fighter ? fighter->figure.Get() : nullptr;
}

Vec3 BattleSceneSystem::GetCharacterPosition(int index) const {
  const Fighter* fighter = Find(index);
  // The root's place includes the step back from StandApart. An unknown index gives the world's
  // origin, which a caller cannot tell from a real place.
  return fighter ? fighter->root->WorldPosition() : Vec3();
}

Vec3 BattleSceneSystem::GetCharacterTop(int index) const {
  const CharacterSpineController* figure = GetCharacter(index);
  return figure ? figure->Top().WorldPosition() : Vec3();
}

// ---- Moving

void BattleSceneSystem::Fighter::PutAt(float place) {
  // x is where the battle has the fighter, and the step back is added only to what is shown. With
  // x at 300 and behind at -90 the root stands at 210, while StandApart still reckons with 300.
  x = place;
  const Vec3 now = root->Position();
  root->SetPosition({x + behind, now.y, now.z});
}

void BattleSceneSystem::Place(const Entry& entry) {
  Fighter* fighter = Find(entry.actorIdx);
  if (!fighter) return;
  // Ends a slide that is still running, or MoveFighters would pull the fighter off this place in
  // the next frame.
  fighter->seconds = 0;
  fighter->PutAt(LaneSpace::XOf(entry.actorPos));
  // What a heroine logs has no facing at times.
  if (entry.forward != 0) fighter->figure->SetOrientation(entry.forward < 0);
}

// It takes the place of the slide before it.
void BattleSceneSystem::Slide(const Entry& entry) {
  Fighter* fighter = Find(entry.actorIdx);
  if (!fighter) return;
  fighter->from = LaneSpace::XOf(entry.actorPos);
  fighter->to = LaneSpace::XOf(entry.movingGoalPos);
  // The time comes from the log's ticks: setting off at 100 and arriving at 130 makes 30 ticks,
  // converted to seconds.
  fighter->seconds = BattlePlayer::ConvertToSec(entry.movingReachTime - entry.time);
  fighter->passed = 0;
  // A slide without duration goes straight to its goal. MoveFighters leaves it alone and so never
  // divides by zero.
  fighter->PutAt(fighter->seconds > 0 ? fighter->from : fighter->to);
}

void BattleSceneSystem::HandleStartMoving(const Entry& entry) {
  if (auto* figure = GetCharacter(entry.actorIdx)) figure->Run(false);
  Slide(entry);
}

void BattleSceneSystem::HandleEndMoving(const Entry& entry) {
  // Sets the logged end exactly, even if the slide is a frame behind. Without isIdle the figure
  // keeps its animation until a later entry changes it.
  Place(entry);
  if (auto* figure = GetCharacter(entry.actorIdx); figure && entry.isIdle) figure->Idle();
}

void BattleSceneSystem::HandleStartKnockback(const Entry& entry) {
  if (auto* figure = GetCharacter(entry.actorIdx)) figure->Wound(false);
  Slide(entry);
}

void BattleSceneSystem::HandleUnitStartSkillMove(const Entry& entry) {
  if (auto* figure = GetCharacter(entry.actorIdx)) figure->Run(true);
  Slide(entry);
}

// Those whose reaches are alike fight from one place and would hide each other. So each one is
// shown far enough behind the one before her.
void BattleSceneSystem::StandApart(int faction) {
  // Points away from the enemy: to the left for faction 0, to the right for the other.
  const float back = faction == 0 ? -1 : 1;
  std::vector<Fighter*> line;
  for (Fighter& fighter : battleCharCtrls) {
    const CharacterSpineController& figure = *fighter.figure;
    if (figure.GetFaction() == faction && figure.IsActive()) line.push_back(&fighter);
  }
  // The foremost comes first: for faction 0, x of 300 and 200 become -300 and -200. The index
  // settles ties, so that those in one place do not swap from frame to frame.
  std::ranges::sort(line, {}, [back](const Fighter* fighter) {
    return std::pair(fighter->x * back, fighter->figure->idx);
  });
  std::vector<float> behind;
  float farthest = kFarthestBehind;
  for (size_t i = 0; i < line.size(); ++i) {
    const float lead = i == 0 ? kApart : (line[i]->x - line[i - 1]->x) * back;
    // Each takes over the step of the one before, plus whatever her own distance lacks of kApart.
    // At 300, 300 and 250 the steps are 0, 90 and 130, which shows them at 300, 210 and 120.
    behind.push_back(std::max(0.f, (i == 0 ? 0 : behind[i - 1]) + kApart - lead));
    farthest = std::max(farthest, behind[i]);
  }
  // An exponential share makes the movement look alike at any frame rate. After kStepBackSeconds
  // about 63 percent of the way is done.
  const float share = 1 - std::exp(-Time::Delta() / kStepBackSeconds);
  for (size_t i = 0; i < line.size(); ++i) {
    // If the last would stand too far back, all steps shrink alike. Four in one place would need
    // 0, 90, 180 and 270, and get about 0, 67, 133 and 200. As farthest starts at the limit,
    // smaller steps are never stretched.
    const float wanted = behind[i] * back * kFarthestBehind / farthest;
    line[i]->behind += (wanted - line[i]->behind) * share;
    line[i]->PutAt(line[i]->x);
  }
}

// The beaten ones count as if they went along with those who are shown. Where they fell they would
// hold the camera back from the fight.
void BattleSceneSystem::MoveFighters() {
  Vec3 sum;
  int shown = 0;
  for (auto* fighters : {&battleCharCtrls, &heroineCharCtrls}) {
    for (Fighter& fighter : *fighters) {
      if (!isPaused_ && fighter.passed < fighter.seconds) {
        // Cut off at the full duration, so that the last step lands on the goal and not past it.
        fighter.passed = std::min(fighter.passed + Time::Delta(), fighter.seconds);
        fighter.PutAt(fighter.from +
                      (fighter.to - fighter.from) * fighter.passed / fighter.seconds);
      }
      if (!fighter.figure->IsActive()) continue;
      sum = sum + fighter.figure->GetObject().WorldPosition();
      ++shown;
    }
  }
  // With nobody shown the last centre stays, which also avoids dividing by zero.
  if (shown > 0) UnitCenter = sum * (1.f / static_cast<float>(shown));
}

void BattleSceneSystem::afterFrame() {
  if (!isPaused_) {
    for (int faction : {0, 1}) StandApart(faction);
  }
  // Runs during a pause as well, when it moves nobody but still renews UnitCenter. Coming after
  // StandApart, it counts the new steps back.
  MoveFighters();
}

void BattleSceneSystem::SetPause(bool toPause) {
  isPaused_ = toPause;
  const float speed = toPause ? 0 : 1;
  // Flights and animations have to be stopped one by one, while slides heed isPaused_ themselves.
  for (Motion& flight : tweenMotionHandles) flight.SetSpeed(speed);
  for (auto* fighters : {&battleCharCtrls, &heroineCharCtrls}) {
    for (Fighter& fighter : *fighters) fighter.figure->SetAnimSpeed(speed);
  }
}

// Nobody runs on the spot afterwards, and nothing hangs in the air. It may come in the middle of an
// ultimate skill.
void BattleSceneSystem::Shutdown() {
  SetPause(false);
  SetBGRoot(true);
  // The list is emptied before the flights are completed, so anything that completing sets off
  // finds it empty and cannot disturb this loop.
  for (Motion& flight : std::exchange(tweenMotionHandles, {})) flight.Complete();
  for (auto* fighters : {&battleCharCtrls, &heroineCharCtrls}) {
    for (Fighter& fighter : *fighters) {
      // Stops the slide where it is, without a jump to its goal.
      fighter.seconds = 0;
      if (fighter.figure->IsWalking()) fighter.figure->Idle();
    }
  }
}

// The cast is taken by value, so it lives in the coroutine for as long as the stage plays. A
// reference could outlast what the caller passed.
Routine BattleSceneSystem::HandleUltimateSkill(UltimateCast cast) {
  co_await ultimateStage->Play(cast);
}

}  // namespace RBattleSystem::Client
