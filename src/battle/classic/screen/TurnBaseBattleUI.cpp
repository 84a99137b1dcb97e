/*
 * Puts a battle in turns on the screen. Units become widgets in two grids and are found again
 * through UIBattleUnit; numbers, log lines, effects and cut-ins are copies of templates; commands
 * are handed on to the two panels that own their state. Calls that return a Routine let the caller
 * wait until a step has been seen, while the plain ones start something and return. `created`
 * notes where the field, the opponents' grid and the background rest, and later movements are
 * measured from there, so that shifts don't add up.
 */
#include "battle/classic/screen/TurnBaseBattleUI.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "battle/classic/TurnBaseBattleController.h"
#include "battle/classic/TurnUnit.h"
#include "battle/classic/screen/Actors.h"
#include "battle/classic/screen/BattleCutController.h"
#include "battle/classic/screen/Notices.h"
#include "battle/classic/screen/OperatorManager.h"
#include "battle/classic/screen/Ranks.h"
#include "battle/classic/screen/UIBattleCommand.h"
#include "battle/classic/screen/UIBattleUnit.h"
#include "battle/session/AtEnd.h"
#include "battle/session/overlays/UIBattleStatus.h"
#include "battle/session/ultimate/CutinControllor.h"
#include "core/files/FileManager.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/loop/Time.h"
#include "engine/objects/Layers.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/tweens/PlaceTweens.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Renderer.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/cards/CardData.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

REGISTER_COMPONENT(TurnBaseBattleUI);

namespace {
Object& ShowCopy(const Object& original, Object& parent) {
  return Object::Copy(
      original,
      {.parent = &parent, .active = Object::CopyOptions::Active::Yes, .resetPlace = true});
}

// The rules wait in game time, so what they wait for moves in game time too.
void InGameTime(Tweener& tween, Ease ease = Ease::Linear) {
  tween.ignoreTimeScale = false;
  tween.ease = ease;
}

// Above the numbers that still stand there.
Vec3 FreePlace(const Object& board, Vec3 place) {
  constexpr float kWidth = 160, kHeight = 88, kHighest = 440;
  std::vector<Object*> others = board.Parent()->Children();
  // From the lowest up, so that a place raised above one number is still compared with those
  // higher. With numbers at 0 and 88, a new one at 0 goes to 88 and then to 176.
  std::ranges::sort(others, {}, [](const Object* other) { return other->Position().y; });
  for (const Object* other : others) {
    const Vec3 taken = other->Position();
    if (other == &board || !other->IsActiveSelf()) continue;
    const bool isThere =
        std::abs(taken.x - place.x) < kWidth && std::abs(taken.y - place.y) < kHeight;
    // Places never rise above kHighest; once the stack is that high, numbers overlap.
    if (isThere) place.y = std::min(taken.y + kHeight, kHighest);
  }
  return place;
}
}  // namespace

// The lists of log lines and unit widgets are static and outlive a screen, so what an earlier
// battle left in them is dropped first.
void TurnBaseBattleUI::created() {
  ::LogObject::Logs.clear();
  UIBattleUnit::ResetList();
  EnemyCamera = EnemyGrid->GetObject().Parent();
  enemyGridOriginPos = EnemyGrid->GetObject().Position();
  fieldOriginPos = field->Position();
  if (BG) BGOriginPos = BG->GetObject().Position();
}

void TurnBaseBattleUI::frame() {
  constexpr float kEagerness = 8;
  const bool isCommanding = BattleCommandIsShow() || TargetSelectPanelIsShow();
  EnemyGrid->SetCrowded(isCommanding);
  // The field moves aside while either panel asks for a command, and returns to its resting place
  // afterwards.
  const Vec3 goal = fieldOriginPos + Vec3{isCommanding ? commandShift : 0, 0, 0};
  const bool isThere = std::abs(goal.x - field->Position().x) < 1;
  // The remaining distance shrinks by the same share per second at any frame rate: a frame of 0.1
  // s covers about 55% of it. Unscaled time keeps this going at any play speed. Within 1 unit it
  // snaps to the goal.
  const float share = isThere ? 1 : 1 - std::exp(-kEagerness * Time::UnscaledDelta());
  field->SetPosition(Mix(field->Position(), goal, share));
  const auto& controller = TurnBaseBattleController::Instance;
  SetShown(autoHint, controller && controller->isAuto);
}

// ---- The units

void TurnBaseBattleUI::AddUnit(std::shared_ptr<TurnUnit> unit) {
  const bool isAlly = unit->IsAlly();
  if (const auto& pictures = BattleCutController::instance; pictures && isAlly) {
    // The key must be in the unit before it is moved into its widget below, since it is by
    // `cacheKey` that the standing picture is found when she acts.
    unit->cacheKey = pictures->AddNewSpine(unit->GetSkinInfoOverride(), unit->playerDataRef.get());
  }
  Grid& grid = isAlly ? *AllyGrid : *EnemyGrid;
  UIBattleUnit::AddUnit((isAlly ? AllyObject : EnemyObject)->GetObject(), grid.GetObject(),
                        std::move(unit));
  grid.RepositionLater();
}

void TurnBaseBattleUI::RemoveUnit(const TurnUnit& unit) {
  if (UIBattleUnit* widget = UIBattleUnit::FindUnit(unit)) widget->Remove();
}

TurnUnitView& TurnBaseBattleUI::GetUnit(const TurnUnit& unit) {
  UIBattleUnit* widget = UIBattleUnit::FindUnit(unit);
  // A unit without a widget gets the base class's answer, so callers need no check for null.
  return widget ? *widget : TurnBaseBattleUIBase::GetUnit(unit);
}

// The distance between opponents follows from this: Ranks takes the cell's width times
// `closeness`, so 300 gives 150 at the default of 0.5, or less when the group is full.
void TurnBaseBattleUI::SetEnemyCellWidth(float width) { EnemyGrid->cellWidth = width; }

// Arranges both sides at once, where AddUnit only asks for it to be done later.
void TurnBaseBattleUI::Reposition() {
  AllyGrid->Reposition();
  EnemyGrid->Reposition();
}

void TurnBaseBattleUI::EnemyFocus(const TurnUnit* focused) {
  const UIBattleUnit* widget = focused ? UIBattleUnit::FindUnit(*focused) : nullptr;
  // Without a focused unit, or without its widget, x is 0 and both movements lead back to the
  // resting places.
  const float x = widget ? widget->GetObject().Position().x : 0, seconds = widget ? 0.15f : 0.2f;
  // The grid goes against the unit's side and the background a little with it, which gives depth.
  // For a unit at x = 300 the grid shifts by -60 and the background by 22.5.
  TweenPosition::Begin(EnemyGrid->GetObject(), seconds, enemyGridOriginPos + Vec3{x * -0.2f, 0, 0});
  if (BG) TweenPosition::Begin(BG->GetObject(), seconds, BGOriginPos + Vec3{x * 0.075f, 0, 0});
}

// ---- What stands around them

void TurnBaseBattleUI::SetAutoLabel(const std::string& text) { AutoLabel->SetText(text); }

void TurnBaseBattleUI::AdjustSpeed(float playSpeed) {
  SetShown(SpeedIcon, playSpeed != TurnBaseBattleController::kNormalSpeed);
}

void TurnBaseBattleUI::PrintLog(const std::string& msg, Color color) {
  constexpr size_t kMostLines = 7;
  auto& lines = ::LogObject::Logs;
  // Room is made before the new line comes, so no more than seven stand. Remove takes the line out
  // of `Logs` as well, so the front is the next oldest again.
  if (lines.size() >= kMostLines) {
    lines.front()->SetActive(false);
    lines.front()->Remove();
  }
  // The member `LogObject` is the template and hides the class of that name, hence the `::`.
  auto& line = *ShowCopy(LogObject->GetObject(), Logs->GetObject()).Get<::LogObject>();
  line.Text->SetText(msg);
  line.Back->SetColor({color.r / 2, color.g / 2, color.b / 2, 0.67f});
  lines.emplace_back(&line);
  Logs->Reposition();
}

void TurnBaseBattleUI::SetActiveFadeOut(bool active) { SetShown(fadeOut, active); }

void TurnBaseBattleUI::SetEnableFadeOut(bool enable) {
  if (!fadeOut) return;
  // Switching it on waits for the painter, while switching it off works at once. The check above
  // lets RaiseCurtain use `fadeOut` without one of its own.
  enable ? void(StartRoutine(RaiseCurtain())) : fadeOut->SetEnabled(false);
}

Routine TurnBaseBattleUI::RaiseCurtain() {
  // The curtain has to stay off until the painter has completed.
  co_await Painter::Completion();
  fadeOut->SetEnabled(true);
}

void TurnBaseBattleUI::SetActiveSystemButton(bool active) { SystemButton->SetActive(active); }

void TurnBaseBattleUI::SetActiveBlacker(bool active) { SetShown(blacker, active); }

void TurnBaseBattleUI::SetStageLabel(const std::string& text) { SetText(StageLabel, text); }
void TurnBaseBattleUI::SetTurnPanelLabel(const std::string& text) { TurnPanelLabel->SetText(text); }

// A single wave has no text, and leaves its line to the quest's name.
void TurnBaseBattleUI::SetWaveLabel(const std::string& text) {
  WaveLabel->SetText(text);
  WaveLabel->SetActive(!text.empty());
  if (auto* lines = WaveLabel->GetObject().Parent()->Get<Grid>()) lines->RepositionLater();
}

void TurnBaseBattleUI::SetActiveLogs(bool active) {
  Logs->SetActive(active);
  SetShown(noLogsHint, !active);
}

void TurnBaseBattleUI::SetActiveUIPanel(bool active) {
  uiPanel->SetActive(active);
  // Hiding the panel also ends a turn's announcement or a transition in progress. Showing it again
  // doesn't bring them back; TurnBegin and Cover do that themselves.
  if (!active) {
    TurnPanel->SetActive(false);
    TransitionPanel->SetActive(false);
  }
  for (const auto& widget : UIBattleUnit::List) {
    widget->ShowOverhead(active);
    // The battle may have ended in the middle of an opponent's action.
    if (!active && widget->IsActive()) widget->StartRoutine(widget->StandDown());
  }
  if (const auto& overlay = UIBattleStatusManager::ins) {
    // Comes back only if the player's switch for the overlay is on.
    overlay->SetActive(active && UIBattleStatusManager::IsShow);
  }
}

void TurnBaseBattleUI::SetBGTexture(const std::string& mapBG) {
  if (!BG || mapBG.empty()) return;
  // A name with "bg3d" in it is looked up in the package of that name; any other has to name its
  // package itself.
  const FileManager::Path path = mapBG.find("bg3d") != mapBG.npos
                                     ? FileManager::Path{"bg3d", mapBG}
                                     : FileManager::AnalysisPath(mapBG);
  // What is no screen of a package is loaded as a flat picture.
  if (path.package.empty() || !FileManager::HasUI(path.package, path.asset)) {
    return BG->SetTexture(FileManager::LoadBG(mapBG));
  }
  FileManager::OpenUI(path.package, path.asset, &BG->GetObject());
  // Only the flat picture is switched off. Its object stays active, because the scene just opened
  // is its child.
  BG->SetEnabled(false);
}

void TurnBaseBattleUI::ShowSkillNameLabel(const std::string& text) {
  SkillNameLabel->SetText(text);
  SkillNameLabel->GetObject().Parent()->SetActive(true);
}

void TurnBaseBattleUI::CloseSkillNameLabel() {
  SkillNameLabel->GetObject().Parent()->SetActive(false);
}

// The text is taken by value, since a routine may still run when the caller's string is gone.
Routine TurnBaseBattleUI::ShowHintObject(std::string text, float time) {
  HintLabel->SetText(text);
  HintObject->SetActive(true);
  co_await Seconds(time);
  HintObject->SetActive(false);
}

Routine TurnBaseBattleUI::QuickMsg() {
  co_await NextFrame();
  const int counter = BattleDataCache::autoContinuousCounter;
  // Outside a series of automatic battles the counter is not positive, and the routine ends
  // without the second's wait.
  if (!popUpNoReply || counter <= 0) co_return;
  PopUpNoReplyQuickMsg(Caption::Get("4_battle_autoContinuousCounter", std::to_string(counter)));
  co_await Seconds(1);
  co_await NextFrame();
}

void TurnBaseBattleUI::PopUpNoReplyQuickMsg(const std::string& msg) { popUpNoReply->QuickMsg(msg); }

void TurnBaseBattleUI::SetCommentary(bool isPVP) {
  if (OperatorManager::ins) OperatorManager::ins->isPVP = isPVP;
}

void TurnBaseBattleUI::Talk(const std::string& type) {
  if (OperatorManager::ins) OperatorManager::ins->Talk(type);
}

// ---- Turns, waves and sub-battles

void TurnBaseBattleUI::StartTurn(int turnCount) {
  // Undoes what a transition left behind: the cover fades and the camera's scale returns to 1.
  // Both take 1 s and are over before TurnBegin, which waits 2 s, switches the cover off.
  InGameTime(TweenAlpha::Begin(TransitionPanel->GetObject(), 1, 0));
  InGameTime(TweenScale::Begin(*EnemyCamera, 1, {1, 1, 1}), Ease::OutCubic);
  TurnLabel->SetText(std::to_string(turnCount));
  Talk(turnCount == 1 ? "stage" : "command");
}

Routine TurnBaseBattleUI::TurnBegin() {
  TurnPanel->SetActive(true);
  co_await Seconds(2);
  TurnPanel->SetActive(false);
  TransitionPanel->SetActive(false);
}

// Leaves the cover standing when it ends, so that the field can change unseen behind it. StartTurn
// fades it out afterwards.
Routine TurnBaseBattleUI::Cover(std::string caption) {
  SetText(TransitionLabel, Caption::Get(caption));
  // Set before the panel is shown, or it would flash at its old alpha.
  TransitionPanel->alpha = 0;
  TransitionPanel->SetActive(true);
  // The fade takes 1.25 s of the 3 s, so the screen is fully covered for the remaining 1.75 s.
  InGameTime(TweenAlpha::Begin(TransitionPanel->GetObject(), 1.25f, 1), Ease::InQuad);
  co_await Seconds(3);
}

// No coroutine itself: the zoom starts with the call, and what is returned is the wait of Cover.
// The 2 s of the zoom fit into its 3 s.
Routine TurnBaseBattleUI::EnemyNextWaveTransition() {
  InGameTime(TweenScale::Begin(*EnemyCamera, 2, {2, 2, 2}), Ease::InQuad);
  return Cover("turn_nextWave");
}

Routine TurnBaseBattleUI::GVGNextBattleTransition() {
  InGameTime(TweenScale::Begin(*EnemyCamera, 2, {2, 2, 2}), Ease::InQuad);
  return Cover("turn_nextBout");
}

Routine TurnBaseBattleUI::AllyNextWaveTransition() { return Cover("turn_nextCrew"); }

// ---- Numbers and effects

DamageBoard& TurnBaseBattleUI::MakeBoard(Vec3 position, float scale, Vec3 offset) const {
  const Object& original = DamageObject->GetObject();
  Object& board = ShowCopy(original, *original.Parent());
  // The world position comes first, because the offset and the search for a free place work in the
  // coordinates of the parent, which the boards share.
  board.SetWorldPosition(position);
  board.SetPosition(FreePlace(board, board.Position() + offset));
  board.SetScale({scale, scale, scale});
  return *board.Get<DamageBoard>();
}

void TurnBaseBattleUI::ShowDamageObject(const DamageNumber& number) {
  DamageBoard& board = MakeBoard(number.position, number.scale, number.offset);
  // Setup starts the count; the text is empty until the board's next frame.
  board.Setup(number.value);
  board.Damage->SetColor(number.color);
  board.Elemental->SetText(number.elementalText);
  board.Elemental->SetColor(number.elementalColor);
  board.CriticalObject->SetActive(number.isCritical);
  // Only a critical hit has a sound and a remark of its own.
  if (!number.isCritical) return;
  SystemSFX::GetInstance().Play("critical");
  Talk("critical");
}

void TurnBaseBattleUI::ShowDamageObjectMiss(Vec3 position, Vec3 offset) {
  MakeBoard(position, 1, offset).SetupMiss();
}

// Waits until the scene is over. An empty name shows nothing, and a scene that can't be loaded is
// replaced by the unit's picture.
Routine TurnBaseBattleUI::CustomCameraCutInFX(std::string fxFileName, const TurnUnit* unit,
                                              int overrideUnitID) {
  if (fxFileName.empty()) co_return;
  const auto scene = FileManager::LoadCutScene(fxFileName);
  if (!scene) co_return co_await ShowPictureCutIn(unit);

  const Ref<Object> instance = ShowCopy(scene->Original(), *uiRoot);
  // It is seen through this screen's camera for cut-ins, and through no other.
  for (Camera* own : instance->GetAllInChildren<Camera>(true)) own->SetEnabled(false);
  // Stands before the camera is switched on, so that scene and camera are put away however the
  // routine ends. The scene may have destroyed itself by then, hence the check.
  const AtEnd end([instance, camera = CameraCutInFX] {
    if (instance) instance->Destroy();
    SetShown(camera, false);
  });
  CameraCutInFX->SetActive(true);
  if (auto* cutIn = instance->Get<CutinControllor>()) InitCutIn(*cutIn, unit, overrideUnitID);
  // After InitCutIn, so that whatever this has added to the scene is put on the camera's layer
  // too.
  SetLayerOfAll(*instance, CameraCutInFX->GetObject().Layer());
  // The scene decides its own length: the wait ends when it destroys or deactivates itself.
  for (; instance && instance->IsActive(); co_await NextFrame()) {
    CameraCutInFX->SetEnabled(!CutinControllor::HidesAMenu());
  }
}

void TurnBaseBattleUI::InitCutIn(CutinControllor& cutIn, const TurnUnit* unit,
                                 int overrideUnitID) const {
  LogWarning("Get cutin controller!");
  const auto look = unit ? unit->GetSkinInfoOverride() : nullptr;
  // An override of -1 means none, and the unit's look is used. If there is no look either, the id
  // stays -1 and Init is skipped, but the skill's name is still shown.
  const int id = overrideUnitID == -1 && look ? look->id : overrideUnitID;
  if (id != -1) cutIn.Init(id, -1, nullptr, false, {});
  // Takes the name from the label, so ShowSkillNameLabel has to be called before the cut-in.
  cutIn.ShowSkillName(SkillNameLabel->Text());
}

Routine TurnBaseBattleUI::ShowPictureCutIn(const TurnUnit* unit) {
  const UIBattleUnit* widget = unit ? UIBattleUnit::FindUnit(*unit) : nullptr;
  const Picture* picture = widget ? widget->Sprite->texture.Get() : nullptr;
  // With nothing to show it ends at once, without the second's wait.
  if (!picture || !picture->GetTexture()) co_return;
  cutin->Sprite->texture->SetTexture(picture->GetTexture());
  co_await NextFrame();
  cutin->Sprite->texture->SetActive(true);
  cutin->SetActive(true);
  const AtEnd end([cutIn = cutin] { SetShown(cutIn, false); });
  co_await Seconds(1);
}

// Null when the effect can't be loaded. The caller gets a plain pointer, which does not keep the
// effect alive.
Object* TurnBaseBattleUI::CreateFX(const std::string& fxFileName, Vec3 position, Vec3 scale) {
  const auto effect = FileManager::LoadFX(fxFileName);
  if (!effect) return nullptr;
  Object& copy = ShowCopy(effect->Original(), FXPanel->GetObject());
  // DeleteFX finds the effect by this name.
  copy.SetName(fxFileName);
  copy.SetWorldPosition(position);
  copy.SetScale(scale);
  for (Renderer* part : copy.GetAllInChildren<Renderer>(true)) {
    // Raises all parts by the panel's order and keeps their order among themselves: 1 and 3 become
    // 11 and 13 in a panel at 10.
    part->SetSortingOrder(part->SortingOrder() + FXPanel->Order());
  }
  return &copy;
}

void TurnBaseBattleUI::DeleteFX(const std::string& fxName) {
  // Goes through a copy of the list, because destroying a child may change the original. Every
  // effect of that name goes, not just the first.
  for (Object* effect : std::vector(FXPanel->GetObject().Children())) {
    if (effect->Name() == fxName) effect->Destroy();
  }
}

Object* TurnBaseBattleUI::OpenUI(const std::string& bundleName, const std::string& uiName,
                                 bool active) {
  // Each screen is opened once and afterwards only shown or hidden. An entry that is empty, as on
  // the first call or once the screen is destroyed, is opened anew.
  Ref<Object>& screen = uiList[bundleName + "_" + uiName];
  if (screen) {
    screen->SetActive(active);
  } else {
    screen = FileManager::OpenUI(bundleName, uiName, uiRoot.Get(), active);
  }
  return screen.Get();
}

// ---- Commands

void TurnBaseBattleUI::ShowCommand() { BattleCommand->SetActive(true); }
// Gives the panel a unit to command, whereas ShowCommand only makes the panel visible again.
void TurnBaseBattleUI::ShowBattleCommand(std::shared_ptr<TurnUnit> unit) {
  BattleCommand->Show(std::move(unit));
}
bool TurnBaseBattleUI::BattleCommandIsShow() const { return BattleCommand->IsShow(); }
bool TurnBaseBattleUI::BattleCommandIsBack() const { return BattleCommand->isBack; }
void TurnBaseBattleUI::SetBattleCommandIsBack(bool value) { BattleCommand->isBack = value; }
void TurnBaseBattleUI::CloseBattleCommand() { BattleCommand->Close(); }
std::shared_ptr<TurnUnit> TurnBaseBattleUI::GetBattleCommandCurrent() const {
  return BattleCommand->current;
}
// The panel must have a unit in `current` when this is called.
void TurnBaseBattleUI::SetBattleCommandCurrentNextTarget(TurnUnit* target) {
  BattleCommand->current->NextTarget = target;
}

// The team, the skill and the way back are kept by the panel; the getters below read them from
// there.
void TurnBaseBattleUI::ShowTargetSelectPanel(bool isToEnemy, std::shared_ptr<TurnUnit> unit,
                                             int skillID, bool isGuildSkill) {
  TargetSelectPanel->Show(isToEnemy, std::move(unit), skillID, isGuildSkill);
}
bool TurnBaseBattleUI::TargetSelectPanelIsShow() const { return TargetSelectPanel->IsShow(); }
bool TurnBaseBattleUI::TargetSelectPanelIsBack() const { return TargetSelectPanel->isBack; }
void TurnBaseBattleUI::SetTargetSelectPanelIsBack(bool value) { TargetSelectPanel->isBack = value; }
void TurnBaseBattleUI::CloseTargetSelectPanel() { TargetSelectPanel->Close(); }
int TurnBaseBattleUI::GetTargetSelectPanelTeam() const { return TargetSelectPanel->Team; }
bool TurnBaseBattleUI::GetTargetSelectPanelIsGuildSkill() const {
  return TargetSelectPanel->isGuildSkill;
}
