/*
 * Connects a battle in turns to its screen, the player's settings and the settlement. StartBattle
 * builds the TurnBattle from setup_ and starts Logic, which plays the opening story and the versus
 * screen and then awaits the battle's own loop. That loop calls back through TurnBattleHost for
 * intros, entering units and the result music. The exits all go through End, whose flag hasExited_
 * lets only the first outcome reach the settlement and keeps later calls off the time scale.
 */
#include "battle/classic/TurnBaseBattleController.h"

#include <algorithm>
#include <utility>

#include "battle/classic/TurnBattle.h"
#include "battle/rules/lane/BattleUnit.h"
#include "battle/session/BattleEnding.h"
#include "battle/session/BattleSettlement.h"
#include "battle/session/BattleTime.h"
#include "battle/session/ReplayCheck.h"
#include "battle/session/overlays/UIBattleStart.h"
#include "core/Ports.h"
#include "core/settings/ClientConfig.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/loop/Time.h"
#include "engine/models/MeshRenderer.h"
#include "engine/objects/Object.h"
#include "engine/values/Contains.h"
#include "lobby/LobbyStories.h"
#include "lobby/ScreenName.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/social/PlayerData.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUp_.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(TurnBaseBattleController);

namespace {
using Cache = BattleDataCache;
using Setting = ClientConfigKey::ForBool;

bool IsArena(const BattleAreaInformation* area) {
  return area && area->category == BattleAreaInformation::Category::PVP_ARENA;
}

// The asset ids of a side, for each sub-battle.
std::vector<UIBattleStart::AssetIDs> CrewsOf(const TurnField& field, bool allies) {
  // One list per sub-battle, so an index here is a battle_id, and a sub-battle without units keeps
  // its empty list. With three results, battle_id 2 fills the last list, while -1 and 3 are left
  // out.
  std::vector<UIBattleStart::AssetIDs> crews(field.GVGResultState.size());
  for (const auto& unit : field.OriginListUnitData) {
    if (unit->IsAlly() != allies || unit->battle_id < 0) continue;
    if (unit->battle_id < std::ssize(crews)) crews[unit->battle_id].push_back(unit->assetID);
  }
  return crews;
}

std::string FirstCardOf(const TurnField& field, bool allies) {
  for (const auto& unit : field.OriginListUnitData) {
    if (unit->IsAlly() == allies) return unit->assetID;
  }
  return {};
}

// Builds new BattleUnit objects from the field's units, so the ending holds its own. Allies are
// chosen by isOnField alone, enemies by IsFighting().
BattleEnding EndingOf(const TurnField& field) {
  BattleEnding ending{.turn = int{field.TurnCount}, .isCrewGiven = field.map->IsRolePlay()};
  for (const auto& unit : field.OriginListUnitData) {
    if (!(unit->IsAlly() ? unit->isOnField : unit->IsFighting())) continue;
    (unit->IsAlly() ? ending.crew : ending.standing)
        .push_back(std::make_shared<RBattleSystem::Client::ObservableBattleUnitData>(
            std::make_shared<RBattleSystem::Data::BattleUnit>(*unit)));
  }
  return ending;
}
}  // namespace

TurnBaseBattleController::TurnBaseBattleController() = default;
TurnBaseBattleController::~TurnBaseBattleController() = default;

bool TurnBaseBattleController::CanUseGuildSkill(int areaID) {
  const auto area = BattleAreaData::GetInstance().GetDataInfo(areaID);
  return area && !IsArena(area.get());
}

int TurnBaseBattleController::TurnCount() const {
  return battle_ ? int{battle_->field().TurnCount} : 0;
}

// ---- The start

void TurnBaseBattleController::created() {
  turnBaseBattleUI->SetActiveFadeOut(true);
  const Ref<TurnBaseBattleController> self = this;
  settlement->onSettled.Add([self] { self->turnBaseBattleUI->SetActiveUIPanel(false); });
  settlement->beforeLobby = [self] { return self->BeforeLobby(); };
}

void TurnBaseBattleController::started() {
  Instance = this;
  // Both choices are read before the base class starts, so they are in place for whatever it sets
  // going.
  isAuto = ClientConfig::Get<bool>(Setting::battle_autoMode);
  isSpeedUp = ClientConfig::Get<bool>(Setting::battle_isSpeedUp);
  BattleControllerBase::started();
}

void TurnBaseBattleController::StartBattle() {
  const BattleMapInformation& map = *setup_.map;
  TurnBaseBattleUIBase& ui = *turnBaseBattleUI;
  ui.SetStageLabel(map.GetName());
  ui.SetBGTexture(map.BG);
  ui.SetCommentary(IsArena(setup_.area.get()));
  if (map.forceBattle) ui.SetActiveSystemButton(false);

  // This list is static and outlives the controller, so it is emptied before Setup brings in the
  // first units.
  Cache::restPoint.clear();
  // Unscaled, so the play speed does not stretch the battle time in ExitBattle: 60 real seconds at
  // speed 1.5 count as 60, not 90.
  startTime_ = Time::UnscaledNow();
  // TurnBattleHost is a private base, so the conversion has to happen here; make_unique could not
  // do it from *this.
  TurnBattleHost& host = *this;
  battle_ = std::make_unique<TurnBattle>(TurnBattleInput::From(setup_), ui, host);
  // With battle_ empty, IsDecided() is true and TurnCount() is 0, so later calls find nothing to
  // act on.
  if (!battle_->Setup()) {
    battle_.reset();
    return BackToLobby();
  }
  StartRoutine(Logic());
}

// RecordPoints later asks for units by point number, which is an index into entered_. Keep one
// push for each AddPoint, in the same order.
void TurnBaseBattleController::OnUnitEntered(const TurnUnit& unit) {
  BattleSettlement::AddPoint(unit);
  entered_.push_back(&unit);
}

Routine TurnBaseBattleController::Logic() {
  const BattleMapInformation& map = *setup_.map;
  turnBaseBattleUI->SetEnableFadeOut(true);
  if (!map.story.empty() && !ReplayCheckPort::Current().returnToTool) {
    // The story runs at normal speed; AdjustSpeed below then sets the player's speed, so it has to
    // come after the wait.
    Time::SetScale(1);
    co_await _TriggerEvent(map.story, map.GetOutline(false));
  }
  AdjustSpeed();
  PlayBGM();
  // A GVG battle asks for its own intro through the host, in TurnBattle::Logic and again before
  // each further sub-battle.
  if (!battle_->field().IsGVG) co_await ShowVersusIntro();
  co_await battle_->Logic();
}

// The strings are taken by value because the coroutine goes on after its caller's expression has
// ended. Without a screen, or when the story does not load, it returns after a warning or a
// clean-up, and the battle carries on.
Routine TurnBaseBattleController::_TriggerEvent(std::string name, std::string outline) {
  const Ref<Object> screen = turnBaseBattleUI->OpenUI("lobbyui1", "EventMode", true);
  if (!screen) co_return LogWarning("Load resource in \"EventMode\" failed.");
  StoryPlayer* player = screen->Get<StoryPlayer>();
  if (!player) LogWarning("EventMode prefab didn't attach Script.");
  if (!player || !player->Load({.name = name, .outline = outline})) co_return screen->Destroy();
  // The Ref turns null once the screen is destroyed, which is the only thing that ends this wait.
  co_await Until([screen] { return !screen; });
}

// Hidden. Only players are introduced, so there is none without an opponent.
UIBattleStart* TurnBaseBattleController::OpenBattleStartUI(const std::string& asset) {
  if (!setup_.enemyData) return nullptr;
  // Both intros take their bundle from the same screen name; just the asset differs.
  Object* screen =
      turnBaseBattleUI->OpenUI(ScreenName::ByKey("bt_battleStart_pvp").bundle, asset, false);
  return screen ? screen->Get<UIBattleStart>() : nullptr;
}

Routine TurnBaseBattleController::ShowVersusIntro() {
  const Ref<UIBattleStart> intro = OpenBattleStartUI(ScreenName::ByKey("bt_battleStart_pvp").asset);
  if (!intro) co_return;
  co_await NextFrame();
  const TurnField& field = battle_->field();
  intro->SetActive(true);
  intro->Setup(setup_.myPlayerData, FirstCardOf(field, true), setup_.enemyData,
               FirstCardOf(field, false));
  co_await Until([intro] { return !intro; });
}

Routine TurnBaseBattleController::ShowGVGIntro() {
  const Ref<UIBattleStart> intro = OpenBattleStartUI("BattleStartGVG");
  if (!intro) co_return;
  co_await NextFrame();
  const TurnField& field = battle_->field();
  intro->SetActive(true);
  // The field is read at the time of the call, so each intro shows the sub-battle now due and the
  // results so far.
  intro->SetupGVG(setup_.myPlayerData, CrewsOf(field, true), setup_.enemyData,
                  CrewsOf(field, false), field.CurrentGVGIndex, field.GVGResultState);
  co_await Until([intro] { return !intro; });
}

// ---- While it runs

void TurnBaseBattleController::frame() {
  // Set again in each frame, so ToggleAuto needs no word to the screen.
  turnBaseBattleUI->SetAutoLabel(Caption::Get(isAuto ? "bt_automode_auto" : "bt_automode_manual"));
  MeshRenderer::SetAmbientLight({amb, amb, amb});
  // The light stays between 0.5 and 1. With the default values it rests at 1; an ambSpeed of -0.1
  // would take it down to 0.5 in five seconds.
  amb = std::clamp(amb + ambSpeed * Time::Delta(), 0.5f, 1.0f);
}

void TurnBaseBattleController::ChangeSpeed() {
  isSpeedUp = !isSpeedUp;
  ClientConfig::Set(Setting::battle_isSpeedUp, isSpeedUp);
  AdjustSpeed();
}

void TurnBaseBattleController::AdjustSpeed() {
  PlaySpeed = isSpeedUp ? GetMaxSpeed() : kNormalSpeed;
  turnBaseBattleUI->AdjustSpeed(PlaySpeed);
  // After the exit the time scale is left alone, though PlaySpeed and the screen still follow the
  // choice.
  if (!hasExited_) Time::SetScale(PlaySpeed);
}

float TurnBaseBattleController::GetMaxSpeed() const {
  return UserInfo::GetVIPParam(VIPCurveData::TYPE::BattleSpeed).param2;
}

void TurnBaseBattleController::ToggleAuto() {
  isAuto = !isAuto;
  ClientConfig::Set(Setting::battle_autoMode, isAuto);
}

void TurnBaseBattleController::ChooseAutomatically(TurnUnit& unit) {
  TurnCommands::ChooseAutomatically(unit);
}

void TurnBaseBattleController::ShowCommand() { turnBaseBattleUI->ShowCommand(); }

Routine TurnBaseBattleController::TeachGuildSkill() {
  const UserInfo* profile = setup_.myPlayerData->profile.get();
  // The lesson needs all three: the player owns the tutorial's skill, has not yet had the lesson,
  // and fights in an area that allows guild skills.
  if (!profile || !Contains(profile->guildSkills, ProjectConfig::TUTORIAL_GUILD_SKILL_ID) ||
      ClientData::instance().HasFlag("TutorialGuildSkill_2") ||
      !CanUseGuildSkill(setup_.map->areaID)) {
    co_return;
  }
  // In auto mode the units would choose for themselves. ToggleAuto also saves the setting, so auto
  // stays off after the lesson.
  if (isAuto) ToggleAuto();
  co_await BattleTime::Teach(
      [this] { return turnBaseBattleUI->OpenUI("lobbyui", "Tutorial_GuildSkill_2", true); });
  co_await Seconds(0.5f);
}

void TurnBaseBattleController::OpenSetting() {
  // Stop() stands last, so time is not halted when the screen is missing or the battle is over.
  if (!systemSetting || hasExited_ || !BattleTime::Stop()) return;
  // PlaySpeed is read on closing, not on opening, so a speed chosen in between counts. The Ref is
  // tested because the screen may close after the controller is gone.
  systemSetting->closeCB = [self = Ref(this)] {
    if (self && !self->hasExited_) Time::SetScale(self->PlaySpeed);
  };
  systemSetting->SetActive(true);
}

// ---- The end

bool TurnBaseBattleController::IsDecided() const {
  // The test for an empty battle_ has to precede the look at its field.
  return hasExited_ || !battle_ || battle_->field().IsDecided();
}

void TurnBaseBattleController::RetreatBattle() {
  if (IsDecided()) return;
  if (systemSetting && systemSetting->IsActive()) systemSetting->Close();
  StartRoutine(AskToRetreat());
}

// The battle goes on behind the question, and may be decided before it is answered.
Routine TurnBaseBattleController::AskToRetreat() {
  isAskingToRetreat_ = true;
  const bool leaves = co_await Confirm(Caption::Get("x_btSettle_info_retreat"),
                                       Caption::Get("4_battle_retreat_" + setup_.map->teamType()));
  isAskingToRetreat_ = false;
  // End would have stopped this routine, so this catches a battle that the field calls decided
  // while its exit is still to come.
  if (IsDecided()) co_return;
  // A refusal leads back to the settings, which halt the battle again.
  if (!leaves) co_return OpenSetting();
  Time::SetScale(1);
  ExitBattle(BATTLE_RESULT::RETREAT);
}

void TurnBaseBattleController::PlayResultMusic(BATTLE_RESULT result) {
  // Everything but a win, a retreat included, gets the losing music.
  MusicManager::play(
      result == BATTLE_RESULT::WIN ? ProjectConfig::BATTLE_WIN_BGM : ProjectConfig::BATTLE_LOSE_BGM,
      0.5f, 3.5f);
}

// Stops the battle. False when that was done before.
bool TurnBaseBattleController::End() {
  // Sets and tests the flag in one step, so a second call neither stops routines nor closes a
  // pop-up again.
  if (std::exchange(hasExited_, true)) return false;
  StopAllRoutines();
  // The routine that awaited the answer has just been stopped, so the question must be closed
  // here.
  if (isAskingToRetreat_) UIPopUp_::Close();
  return true;
}

void TurnBaseBattleController::ExitBattle(BATTLE_RESULT result) {
  // A replay that reaches any outcome has run through; its result is not recorded, only its log
  // compared.
  if (setup_.isReplay) return ExitReplay(true);
  // End comes before LeaveUnreported, so the battle is stopped even when nothing is reported.
  // battle_ itself is kept, as the lines below still read its field.
  if (!battle_ || !End() || settlement->LeaveUnreported()) return;
  BattleSettlement::RecordOutcome(result, *setup_.map, TurnCount());
  BattleSettlement::RecordPoints([this](size_t point) { return entered_[point]; });
  Cache::battleTurn = TurnCount();
  Cache::battleTime = Time::UnscaledNow() - startTime_;
  settlement->ending = std::make_shared<BattleEnding>(EndingOf(battle_->field()));
  settlement->Report(setup_.map, setup_.supporterData);
}

void TurnBaseBattleController::ExitReplay(bool isCheckSucceed) {
  if (!End()) return;
  if (isCheckSucceed) {
    ReplayCheck::CompareBattleLog(setup_.DecompressBattleLog);
  } else {
    ReplayCheckPort::Current().SaveFailedReplay();
  }
  BackToLobby();
}

void TurnBaseBattleController::BackToLobby() {
  // The answer is ignored: the way to the lobby is also taken when the battle was stopped before,
  // as by ExitReplay, or never came about.
  End();
  settlement->BackToLobby();
}

Routine TurnBaseBattleController::BeforeLobby() {
  turnBaseBattleUI->SetActiveBlacker(true);
  // The closing story belongs to a won battle, and then only if the settlement's flag asks for it.
  if (!settlement->isEndingWhenBackLobby || Cache::result != BATTLE_RESULT::WIN) co_return;
  const BattleMapInformation& map = *setup_.map;
  if (!map.endStory.empty()) co_await _TriggerEvent(map.endStory, map.GetOutline(true));
}
