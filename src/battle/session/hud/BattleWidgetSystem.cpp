/*
 * Keeps the widgets over a lane battle in step with its units. SetBattleDataRef has to come first,
 * since the skill list and the lessons read the data that it stores. The setup calls then give a
 * unit her widget and tie it to her values, while buffs are read anew from the battle state when
 * an event is reported. Requests for ultimate skills go the other way, by touch or by auto mode,
 * through the callback given at setup. The cut-in and the cover between waves each keep something
 * until they end: the panels' alpha, and a callback.
 */
#include "battle/session/hud/BattleWidgetSystem.h"

#include <algorithm>
#include <cmath>

#include "battle/rules/lane/BattleData.h"
#include "battle/rules/lane/MasterDataAdapter.h"
#include "battle/session/BattleController.h"
#include "battle/session/BattlePlayer.h"
#include "battle/session/BattleSettlement.h"
#include "battle/session/BattleTime.h"
#include "battle/session/hud/BattleControls.h"
#include "battle/session/hud/FloatingTexts.h"
#include "battle/session/hud/PositionTrackers.h"
#include "battle/session/hud/WidgetBattleUnitController.h"
#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/loop/Time.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "model/ClientData.h"
#include "story/tutorial/TutorialSystem.h"

namespace RBattleSystem::Client {

REGISTER_COMPONENT(BattleWidgetSystem);

namespace {
using Cache = BattleDataCache;
using Data::MasterDataAdapter;
using std::to_string;

constexpr char const* kAutoMode = ClientConfigKey::ForBool::battle_autoMode;
constexpr float kBannerSeconds = 0.5f;
// What has no alpha at all takes no touches, and those on the plates count also in a cut-in.
constexpr float kOutOfSight = 0.001f;

// TriggerTutorial compares its lesson with this pointer, not with the text, so the table in
// DueLesson has to use this very constant.
constexpr char const* kFirstLesson = "Tutorial_1_battle";

// Null when none is due. Nobody is taught in a battle that is only watched.
const char* DueLesson(const Data::BattleData& battle) {
  constexpr int kFirstArea = 90000;
  constexpr std::pair<int, const char*> kLessons[] = {
      {1, kFirstLesson}, {3, "Tutorial_2_battle"}, {12, "Tutorial_7_battle"}};
  if (Cache::isLobbyMode || Cache::replayMode()) return nullptr;
  for (const auto& [quest, lesson] : kLessons) {
    if (Cache::areaID == kFirstArea && Cache::questID == quest) return lesson;
  }
  // The quests in the table come first and ask for no flag here. Only the lesson on guild skills
  // depends on what the player already knows.
  const bool hasStamps = battle.heroineUnit && !battle.heroineUnit->data->SkillList.empty();
  const bool knowsThem = ClientData::instance().HasFlag(ProjectConfig::TUTORIAL_BATTLE_GUILD_SKILL);
  return hasStamps && !knowsThem ? "Tutorial_guildSkill_battle" : nullptr;
}
}  // namespace

std::string CountdownText(float seconds) {
  // For -75.4 this is 75, which gives "01:15"; for 3725 it is 125, which gives "02:05".
  const int whole = static_cast<int>(std::fmod(std::abs(seconds), 3600.f));
  return Format("{0:00}:{1:00}", whole / 60, whole % 60);
}

// ---- Setting up

void BattleWidgetSystem::created() {
  Instance = this;
  if (!battleController) battleController = GetObject().GetInParents<BattleController>();
  if (autoUltButton) autoUltButton->onClick.Add([this] { SetAutoUlt(!isAutoUlt.Value()); });
  const auto showSwitch = [this](bool isOn) {
    SetText(autoUltLabel, Caption::Get(isOn ? "4_battle_ultHint_on" : "4_battle_ultHint_off"));
    SetShown(autoUltHint, isOn);
  };
  isAutoUlt.Set(ClientConfig::Get<bool>(kAutoMode));
  isAutoUlt.OnValueChangedTo.Add(showSwitch);
  // The stored mode was set before the listener was added, so the first look has to be drawn by a
  // direct call.
  showSwitch(isAutoUlt.Value());
  if (!battleController) return;
  battleController->settlement->onSettled.Add([self = Ref(this)] { self->SetActive(false); });
}

void BattleWidgetSystem::SetAutoUlt(bool isOn) {
  isAutoUlt.Set(isOn);
  ClientConfig::Set(kAutoMode, isOn);
}

void BattleWidgetSystem::SetBattleDataRef(std::shared_ptr<const Data::BattleData> battleData) {
  initBattleData = std::move(battleData);
  // The maximum is static and so holds for all plates. Auto mode also uses it as the mark at which
  // an ultimate skill is due.
  UnitWidget::maxMP = initBattleData->settings.MaxMP;
  // Only a negative limit means none; a limit of zero still shows the clock.
  SetShown(countdownObject, initBattleData->timeLimit >= 0);
  if (battleController) SetText(questLabel, battleController->Setup().map->GetName());
  StartRoutine(TriggerTutorial());
}

Camera* BattleWidgetSystem::GetUICamera() { return Camera::ForLayer(GetObject().Layer()); }

void BattleWidgetSystem::Bind(Ref<UnitWidget> widget, const ShownUnit& unit) {
  widget->Show(*unit);
  const auto follow = [&](Observable<int>& value, void (UnitWidget::*show)(int)) {
    // A widget can be bound more than once, as the boss's bar is when another boss comes. The old
    // listeners stay on the old unit, and the comparison with the index taken here drops their
    // news once the widget shows another one.
    value.OnValueChangedTo.Add([widget, show, index = unit->idx](int now) {
      if (widget && widget->Idx() == index) (*widget.*show)(now);
    });
  };
  follow(unit->hp, &UnitWidget::SetHP);
  follow(unit->shield, &UnitWidget::SetShield);
  follow(unit->mp, &UnitWidget::SetMP);
  widget->SetActive(true);
}

void BattleWidgetSystem::SetupUIForUnit(const ShownUnit& unit, IndexCallback useUltimate) {
  const bool isHeroine = IsHeroineIndex(unit->idx);
  UnitWidget& plate = isHeroine && heroineUI ? *heroineUI : MakePlate();
  if (isHeroine) SetShown(heroineControls, true);
  if (const auto& card = unit->battleUnit->data->infoRef) plate.SetName(card->GetName());
  if (auto* button = plate.GetComponent<Button>()) {
    // The ID is set before it is registered, so each plate's button goes in under its own name:
    // index 2 becomes "button_unitUtl_2".
    button->buttonID = "button_unitUtl_" + to_string(unit->idx);
    button->RegisterID();
  }
  Bind(&plate, unit);
  ServeUltimate(plate, unit, useUltimate);
  battleUnitUIs.emplace_back(&plate);
}

WidgetBattleUnitController& BattleWidgetSystem::MakePlate() {
  Object& row = *battleUnitUIPrefab->GetObject().Parent();
  Object& plate = Object::Copy(battleUnitUIPrefab->GetObject(), &row);
  if (auto* grid = row.Get<Grid>()) grid->RepositionLater();
  // The template is one of the children.
  const float scale =
      std::min(1.f, static_cast<float>(platesInRow) / static_cast<float>(row.ChildCount() - 1));
  // The new plate is already in the row, so the divisor is at least one. Seven children mean six
  // plates, and with four to a row the scale is 4/6, about 0.67; up to four plates keep the full
  // size.
  row.SetScale({scale, scale, 1});
  return *plate.Get<UnitWidget>();
}

void BattleWidgetSystem::ServeUltimate(UnitWidget& plate, const ShownUnit& unit,
                                       const IndexCallback& useUltimate) {
  const auto use = [useUltimate, index = unit->idx] { useUltimate(index); };
  // One who is armed uses it inside the simulation.
  const auto useIfFull = [use, known = std::weak_ptr(unit)] {
    // This listener is stored in the unit's own MP. A strong pointer there would make her keep
    // herself alive, so it is locked only for the moment of use.
    const ShownUnit she = known.lock();
    if (she && she->mp.Value() >= UnitWidget::maxMP && !she->autoImmediately.Value()) use();
  };
  plate.SetButtonEvent(use);
  isAutoUlt.OnValueChanged.Add(useIfFull);
  // In auto mode a change of MP is what sets off the request. With a maximum of 1000, a change to
  // 999 does nothing, and one to 1000 asks for the skill unless she is armed.
  unit->mp.OnValueChangedTo.Add([self = Ref(this), useIfFull](int) {
    if (self && self->isAutoUlt.Value()) useIfFull();
  });
  unit->autoImmediately.OnValueChangedTo.Add([plate = Ref(&plate)](bool isArmed) {
    if (plate) plate->SetAutoImmediatelyUseSkill(isArmed);
  });
}

void BattleWidgetSystem::SetupUIForBoss(const ShownUnit& unit) {
  if (!bossStatusUI) return;
  bossStatusUI->SetName(MasterDataAdapter::GetUnitName(*unit->battleUnit, false, 0, {}));
  // One bar serves all bosses in turn, so the icons of the one before must go first.
  bossStatusUI->ClearBuffIcon();
  Bind(bossStatusUI, unit);
}

void BattleWidgetSystem::SetupWorldSpaceHPBar(const ShownUnit& unit, Object& head) {
  Object& original = hpBarPrefab->GetObject();
  // The copy is made inactive, so it is not seen before it has a target and values.
  Object& object = Object::Copy(original, {original.Parent(), Object::CopyOptions::Active::No});
  object.Get<WidgetPositionTracker>()->trackingTarget = head;
  UnitWidget& bar = *object.Get<UnitWidget>();
  bar.Show(*unit);
  // Unlike a plate, this bar is not tied to the unit by Bind; the unit and the parts of the bar
  // are handed to hpBarObjs together.
  hpBarObjs.Add(unit, {&object, bar.GetHPWidget(), bar.GetHPBarSlider(), bar.GetShieldBarSlider()});
}

void BattleWidgetSystem::SetupPlayerSkillListUI(const std::vector<int>& skillIDs, IndexCallback) {
  playerSkillIDs_ = skillIDs;
  // The icon is hidden first because the call below returns early when the index lies outside the
  // list, and it then stays hidden. The list has to be stored before that call, which reads it.
  currentIconImg->SetActive(false);
  PlayerSkillButtonSelectCallback(initBattleData->heroineSkillIndex);
}

void BattleWidgetSystem::PlayerSkillButtonSelectCallback(int index) {
  if (index < 0 || index >= std::ssize(playerSkillIDs_)) return;
  const auto icon = MasterDataAdapter::GetSkillAtlasNameAndIconName(playerSkillIDs_[index]);
  MiscUtilities::ShowSprite(currentIconImg.Get(), icon.atlasName, icon.spriteName, false);
}

// ---- While they fight

// Whoever only has to hold out sees one clock for all waves.
float BattleWidgetSystem::SecondsOfLaterWaves() const {
  const bool holdsOut = initBattleData && initBattleData->winType == Data::BattleData::kSurvive;
  if (!holdsOut || !battleController) return 0;
  const BattlePlayer& player = *battleController->battlePlayer;
  // Waves count from zero. With three waves, two more limits are added during wave 0, one during
  // wave 1 and none during the last.
  return BattlePlayer::ConvertToSec(initBattleData->timeLimit *
                                    (player.TotalWave() - 1 - player.CurrentWave()));
}

void BattleWidgetSystem::CountdownUpdateCallback(float secondsLeft) {
  secondsLeft += SecondsOfLaterWaves();
  const int second = static_cast<int>(secondsLeft);
  // The text is written only when the whole second changes: 12.9 and then 12.1 both give 12, and
  // the second call ends here. The field starts at -1, so a first call with zero seconds or more
  // is written.
  if (std::exchange(shownSecond_, second) == second) return;
  countdownLabel->SetText(CountdownText(secondsLeft));
}

void BattleWidgetSystem::PopDamageText(Vec3 position, int number, int colorIndex) {
  // An index outside the colour table throws here.
  popUpTextPool->SpawnText_Dmg(position, CountText(number), textColorConfig.at(colorIndex));
}

void BattleWidgetSystem::PopEffectResultText(Vec3 position, int number, EffectResultType type,
                                             float size) {
  if (effectResultObjectPool) effectResultObjectPool->SpawnText_Dmg(position, number, type, size);
}

void BattleWidgetSystem::PopSkillText(Vec3 position, const std::string& text) {
  skillTextPool->SpawnText_Skill(position, text);
}

void BattleWidgetSystem::RefreshUnitBuff(const ShownUnit& unit) {
  if (!unit) return;
  // The boss's bar is refreshed in addition to any other widget of the same unit, so the search
  // goes on. A bar over the head ends it, and the plates are searched only when there is none.
  if (bossStatusUI && bossStatusUI->Idx() == unit->idx) RefreshUnitBuff(*bossStatusUI);
  if (Object* bar = hpBarObjs.Find(unit->idx)) return RefreshUnitBuff(*bar->Get<UnitWidget>());
  for (const Ref<UnitWidget>& plate : battleUnitUIs) {
    if (plate->Idx() != unit->idx) continue;
    // The plate may not have heard yet that she is beaten.
    return unit->hp.Value() > 0 ? RefreshUnitBuff(*plate) : plate->ClearBuffIcon();
  }
  LogWarning(Format("Unit UI of idx {0} not found", unit->idx));
}

void BattleWidgetSystem::RefreshUnitBuff(UnitWidget& widget) const {
  const auto* state = battleController ? battleController->GetCurrentBattleState() : nullptr;
  // Without a battle state the icons stay as they are.
  if (state) widget.ShowBuffs(state->GetUnit(widget.Idx()));
}

void BattleWidgetSystem::RefreshAllBuffs() const {
  for (const Ref<UnitWidget>& plate : battleUnitUIs) RefreshUnitBuff(*plate);
  hpBarObjs.ForEach([this](Object& bar) { RefreshUnitBuff(*bar.Get<UnitWidget>()); });
  if (bossStatusUI) RefreshUnitBuff(*bossStatusUI);
}

// ---- An ultimate skill

void BattleWidgetSystem::PlayUltPreloadVFX(Vec3 position) {
  if (!USkillPreloadVFX) return;
  // Switching it off first gives a fresh activation even if it is still on from the last skill,
  // and it is moved while it cannot be seen.
  USkillPreloadVFX->SetActive(false);
  USkillPreloadVFX->SetWorldPosition(position);
  USkillPreloadVFX->SetActive(true);
}

void BattleWidgetSystem::ShowUltText(const std::string& text) {
  // The alpha drops to zero before the label is switched on, or the banner could flash up at its
  // former strength before it fades in.
  ultLabel->SetGroupAlpha(0);
  ultLabel->SetActive(true);
  ultLabel->SetText(text);
  ultLabel->SwitchGroup(true, kBannerSeconds);
}

void BattleWidgetSystem::HideUltText() { ultLabel->SetActive(false); }

void BattleWidgetSystem::HideUIWhenUlt() {
  for (const Ref<Panel>& panel : hideWhenUltPanelList) {
    // A panel that is already out of sight must not be noted again. A second call would otherwise
    // store 0.001 as the alpha to return to, and the panel would stay invisible afterwards.
    if (!panel || panel->alpha <= kOutOfSight) continue;
    hidingPanelWhenUltDic.emplace_back(panel, std::exchange(panel->alpha, kOutOfSight));
  }
}

void BattleWidgetSystem::ShowUIWhenUltOver() {
  // The list is emptied as it is read, so a second call changes nothing and the next cut-in starts
  // with a new one.
  for (const auto& [panel, alpha] : std::exchange(hidingPanelWhenUltDic, {})) panel->alpha = alpha;
}

// ---- Waves, and the end

void BattleWidgetSystem::WaveTransitionFadeIn(std::function<void()> fadedIn) {
  // The callback is stored before anything else, because without a cover the next lines finish the
  // fade at once and take it from here.
  waveTransitionFadeInEndCallback = std::move(fadedIn);
  if (!battleWaveTransitionPanel || !battleWaveTransitionPanel->animator) {
    return WaveTransitionFadeInEnd();
  }
  if (battleController) {
    const BattlePlayer& player = *battleController->battlePlayer;
    // The current wave counts from zero, so wave 0 of 3 is given to the caption as 1 and 3.
    SetText(waveLabel, Caption::Get("4_battle_wave", {to_string(player.CurrentWave() + 1),
                                                      to_string(player.TotalWave())}));
  }
  battleWaveTransitionPanel->SetActive(true);
  battleWaveTransitionPanel->FadeIn();
}

void BattleWidgetSystem::WaveTransitionFadeInEnd() {
  // The callback is taken out before it runs. A second report of the end then does nothing, and a
  // callback that starts another fade can store its own without losing it.
  if (const auto fadedIn = std::exchange(waveTransitionFadeInEndCallback, {})) fadedIn();
}

void BattleWidgetSystem::WaveTransitionFadeOut() {
  // A boss of the last wave is beaten; one of this wave brings the bar back.
  SetShown(bossStatusUI, false);
  if (battleWaveTransitionPanel) battleWaveTransitionPanel->FadeOut();
}

void BattleWidgetSystem::WaveTransitionFadeOutEnd() { SetShown(battleWaveTransitionPanel, false); }

void BattleWidgetSystem::Shutdown() {
  HideUltText();
  // With a blocker the plates stay in view beneath it; without one they are hidden instead.
  if (inputBlocker) return inputBlocker->SetActive(true);
  for (const Ref<UnitWidget>& plate : battleUnitUIs) plate->SetActive(false);
}

// ---- Lessons

Routine BattleWidgetSystem::TriggerTutorial() {
  co_await NextFrame();
  if (!DueLesson(*initBattleData)) co_return;
  if (Cache::questID == 1) {
    // With auto mode on, the skill would be used as soon as MP is full, and the lesson could not
    // ask for the touch.
    SetAutoUlt(false);
    battleSpeedUp->SetSpeedIdx(0);
  }
  if (!battleController) co_return;
  co_await Seconds(battleController->GetBattleStartAnimation().seconds);
  // The question is asked again because the answer may have changed during the start animation.
  const char* name = DueLesson(*initBattleData);
  if (!name) co_return;
  const BattlePlayer& player = *battleController->battlePlayer;
  // The touch that it asks for is to be granted at once.
  while (name == kFirstLesson && !player.HasEnded() && !player.IsReadyForUltimateSkill(0)) {
    co_await NextFrame();
  }
  // The battle may end before the lesson opens, so the callback looks once more and then opens
  // nothing.
  const Ref<Object> lesson = co_await BattleTime::Teach([this, &player, name]() -> Object* {
    if (player.HasEnded()) return nullptr;
    return FileManager::OpenUI("tutorialforce", name, &GetObject(), false);
  });
  if (!lesson) co_return;
  // The pause begins only once there is a lesson, so the early returns above cannot leave the
  // battle standing still. It lasts until IsTutorial no longer holds for this object.
  battleController->SetBattlePause(true);
  lesson->SetName(name);
  lesson->SetActive(true);
  while (TutorialSystem::IsTutorial(lesson.Get())) co_await NextFrame();
  battleController->SetBattlePause(false);
}

}  // namespace RBattleSystem::Client
