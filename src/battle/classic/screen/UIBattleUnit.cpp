/*
 * Shows one unit of a turn battle and lets the player pick it as a target. AddUnit copies the
 * template, ties the copy to its TurnUnit and enters it in the shared List, where FindUnit looks
 * it up until Remove takes it out. After the setup in UpdateOneTime, frame reads numbers, pose and
 * hints from the unit again and again, so nobody has to report a change of hp; the buff row is
 * rebuilt only when RefreshBuff is called. Actions are counted in actions_, which BeginAction
 * raises and Rest or StandDown lowers.
 */
#include "battle/classic/screen/UIBattleUnit.h"

#include <algorithm>
#include <utility>

#include "battle/classic/FixedIDs.h"
#include "battle/classic/TurnBaseBattleController.h"
#include "battle/classic/TurnBaseBattleUIBase.h"
#include "battle/classic/TurnBattle.h"
#include "battle/classic/TurnUnit.h"
#include "battle/classic/screen/Actors.h"
#include "battle/classic/screen/BattleCutController.h"
#include "battle/classic/screen/Notices.h"
#include "battle/session/overlays/UIBattleStatus.h"
#include "battle/session/scene/CharacterSpineController.h"
#include "battle/session/ultimate/CutinControllor.h"
#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/CountText.h"
#include "engine/figures/Figure.h"
#include "engine/loop/Time.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/tweens/PlaceTweens.h"
#include "engine/tweens/TweenShake.h"
#include "engine/values/Random.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/skills/BuffData.h"
#include "masterdata/skills/SkillData.h"
#include "model/social/PlayerData.h"
#include "ui/display/audio/CVManager.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/bound/BattleBuff.h"

REGISTER_COMPONENT(UIBattleUnit);

namespace {
constexpr Object::CopyOptions::Active kShown = Object::CopyOptions::Active::Yes;
constexpr float kLungeSeconds = 0.051f, kGrowSeconds = 0.15f;

std::string Configured(const std::string& key) {
  return ConfigStringData::GetInstance().GetConfig(key);
}

// Null while there is no controller or it has no screen, so callers have to check.
TurnBaseBattleUIBase* Screen() {
  const auto& controller = TurnBaseBattleController::Instance;
  return controller ? controller->turnBaseBattleUI.Get() : nullptr;
}

// Moves the bar towards the goal by at most `most`. From 0.8 with goal 0.2 and most 0.025 it goes
// to 0.775, and it never overshoots.
void Glide(ProgressBar& bar, float goal, float most) {
  bar.SetValue(bar.Value() + std::clamp(goal - bar.Value(), -most, most));
}

}  // namespace

// ---- Coming and going

UIBattleUnit& UIBattleUnit::AddUnit(const Object& module, Object& position,
                                    std::shared_ptr<TurnUnit> btData) {
  Object& object =
      Object::Copy(module, {.parent = &position, .active = kShown, .resetPlace = true});
  // UpdateOneTime uses this name as the button's ID, so it must be set first. It also reads
  // btData, which is moved away just below.
  object.SetName(Format(btData->IsAlly() ? "Ally_{0}" : "Enemy_{0}", btData->Key()));
  UIBattleUnit& widget = *object.Get<UIBattleUnit>();
  widget.Data = std::move(btData);
  widget.UpdateOneTime();
  List.emplace_back(&widget);
  return widget;
}

// Compares addresses, so an equal copy of the unit's data is not found. Entries whose widget is
// gone are skipped, and the answer is null if none fits.
UIBattleUnit* UIBattleUnit::FindUnit(const BattleUnitData& bu) {
  const auto found = std::ranges::find_if(
      List, [&bu](const Ref<UIBattleUnit>& widget) { return widget && widget->Data.get() == &bu; });
  return found == List.end() ? nullptr : found->Get();
}

// Leaves the list first, so FindUnit cannot hand out a widget that is being destroyed.
void UIBattleUnit::Remove() {
  std::erase_if(List, [this](const Ref<UIBattleUnit>& widget) { return widget.Get() == this; });
  SetActive(false);
  GetObject().Destroy();
}

void UIBattleUnit::UpdateOneTime() {
  SetText(TitleLabel, Data->infoRef ? Data->infoRef->GetTitle() : "");
  SetText(NameLabel, Data->Name);
  Lv->SetText(Format("Lv.{0}", Data->level));
  Elemental->SetSpriteName(std::to_string(Data->elem));
  ShowBorder();
  if (auto* button = TargetToken->Get<Button>()) {
    button->buttonID = GetObject().Name();
    button->RegisterID();
  }
  if (actionObject) actionObject->BattleUnitData = Data;
  if ((StatusPanel = GetObject().GetInChildren<UIBattleStatus>(true))) {
    // Kept as the fixed starting point: frame adds its offset to this place, so the offset does
    // not pile up from frame to frame.
    statusPlace_ = StatusPanel->GetObject().Position();
    // The panel gets its own share of the unit and does not depend on this widget to keep it
    // alive.
    StatusPanel->Unit = [unit = Data] { return unit; };
    StatusPanel->TurnCount = [] { return TurnBaseBattleController::Instance->TurnCount(); };
  }

  if (const auto look = Data->GetSkinInfoOverride()) {
    const auto avatar = Data->playerDataRef ? Data->playerDataRef->profile : nullptr;
    // A look with a 3D model comes first, then a figure if the template has a root for one, and
    // last the flat picture.
    if (!look->bt3DAsset.empty()) {
      ShowModel(*look);
    } else if (figureRoot) {
      ShowFigure(*look);
    } else {
      Sprite->Setup_small(look, avatar);
      ::StartRoutine(Sprite->Setup_big(look, avatar, false, {}, 0));
    }
  }
  // A step of 1 is a whole bar, so the bars stand at their true values at once and do not glide up
  // from the template's.
  ShowNumbers(1);
  RefreshBuff();
}

// Tries three sources in order: the template's own prefix, the card's border, then the configured
// sprite for the rarity. With the prefix "frame_" and rarity 4 the sprite is "frame_4".
void UIBattleUnit::ShowBorder() const {
  if (!Border) return;
  const std::string rarity = std::to_string(Data->rare);
  if (!borderPrefix.empty()) {
    Border->SetSpriteName(borderPrefix + rarity);
  } else if (Data->infoRef && !Data->infoRef->borderName.empty()) {
    Data->infoRef->GetBorder(Border.Get());
  } else {
    SerialDataInfo::GetSprite(Border.Get(), Configured("ui_border_rare_atlas_" + rarity),
                              Configured("ui_border_rare_sprite_" + rarity));
  }
}

void UIBattleUnit::ShowModel(const CardInformation& look) {
  const auto model = FileManager::Load3D(look.bt3DBundle, look.bt3DAsset);
  // If the model cannot be loaded, Actor3D stays unset and PlayActionUntilHit takes the way of
  // figures and pictures.
  if (!model) return;
  Object& copy = Object::Copy(model->Original(), Actor3DRoot.Get());
  copy.SetPosition(copy.Position() + Vec3{0, look.bt3DOffsetHeight, 0});
  Actor3D = copy.Get<::Actor3D>();
}

void UIBattleUnit::ShowFigure(const CardInformation& look) {
  const auto fighter = CharacterSpineController::LoadTemplate(&look, std::to_string(Data->id));
  if (!fighter) return;
  figure_ = Object::Copy(fighter->Original(), figureRoot.Get()).Get<CharacterSpineController>();
  figure_->SetOrientation(!Data->IsAlly());
  figure_->Idle();
  // Those of one kind do not breathe in step.
  figure_->SetAnimSpeed(Random::Shared().Range(0.9f, 1.1f));
  if (overhead) overhead->SetPosition({0, figure_->Top().Position().y, 0});
}

void UIBattleUnit::ShowOverhead(bool isShown) const { SetShown(overhead, isShown); }

// ---- What it reads

void UIBattleUnit::frame() {
  // A full bar takes two thirds of a second to empty; in a frame of 1/60 second it moves by at
  // most 0.025.
  constexpr float kBarsPerSecond = 1.5f;
  if (!Data) return;
  ShowNumbers(Time::Delta() * kBarsPerSecond);
  ShowPose();
  const auto& overlay = UIBattleStatusManager::ins;
  SetShown(StatusPanel, UIBattleStatusManager::IsShow && overlay && overlay->IsActive());
  if (StatusPanel) {
    // Units with a larger z get their status panel higher up: with z 2 and a rise of 10 it is
    // moved by 20.
    const float row = GetObject().Position().z;
    StatusPanel->GetObject().SetPosition(statusPlace_ + Vec3{0, row * backStatusRise, 0});
  }
  TargetToken->SetActive(CanBeSelected());
  const TurnBaseBattleUIBase* screen = Screen();
  // True while the wheel is open or a target is sought for the unit's own skill. A guild skill is
  // not the unit's, so choosing its target lights no turn hint.
  const bool isAsking =
      screen && (screen->BattleCommandIsShow() || (screen->TargetSelectPanelIsShow() &&
                                                   !screen->GetTargetSelectPanelIsGuildSkill()));
  // isAsking can be true only if there is a screen, so screen is not null where it is used here.
  SetShown(turnHint, actions_ > 0 || (isAsking && screen->GetBattleCommandCurrent() == Data));
}

void UIBattleUnit::ShowNumbers(float glide) {
  const int hp = Data->hp, maxHp = Data->maxHp, mp = Data->mp;
  // A beaten unit shows no shield, even if the buff is still on it.
  const int shield = hp > 0 ? Data->BuffCount(FixedBuff::kShield) : 0;
  shield > 0 ? Shield->Open() : Shield->Close();
  Shield->Label->SetText(CountText(shield));
  HP->SetText(Format("{0:N0} / {1:N0}", hp, maxHp));
  // The casts keep the fraction, so 300 of 1200 gives 0.25 where whole numbers would give 0. A
  // maxHp of 0 shows an empty bar and avoids the division.
  Glide(*HPBar, maxHp > 0 ? static_cast<float>(hp) / static_cast<float>(maxHp) : 0, glide);
  const bool hasUltimate = Data->UltimateID() != 0;
  MPBar->SetActive(hasUltimate);
  Glide(*MPBar, static_cast<float>(mp) / TurnUnit::kFullMP, glide);
  SetShown(MpFull, hasUltimate && mp >= TurnUnit::kFullMP);
}

// A figure reels while it cannot act, and while it waits to be revived.
void UIBattleUnit::ShowPose() {
  const bool reels = isHeld_ || !Data->IsLiving();
  // The exchange stores the new state and returns the old one, so Stun and EndStun are called only
  // on a change, not in each frame. Without a figure the state is left untouched.
  if (!figure_ || std::exchange(isReeling_, reels) == reels) return;
  reels ? figure_->Stun() : figure_->EndStun();
}

// Builds the row anew from the unit's buffs, and finds out on the way whether one of them holds
// the unit.
void UIBattleUnit::RefreshBuff() {
  for (BuffObject* cell : Buffs->GetObject().GetAllInChildren<BuffObject>()) {
    cell->SetActive(false);
    cell->GetObject().Destroy();
  }
  isHeld_ = false;
  for (const Buff& buff : Data->Buffs()) {
    // Must stand before the check below, since an invisible buff can hold the unit too. Only a
    // block chance of kAlways counts; a lower one does not make the figure reel.
    isHeld_ |= FixedBuff::BlockChance(buff.BuffID) == FixedBuff::kAlways;
    if (!buff.record || buff.record->invisible) continue;
    Object& object =
        Object::Copy(buffObj->GetObject(),
                     {.parent = &Buffs->GetObject(), .active = kShown, .resetPlace = true});
    object.SetName(Format("buff_{0}", buff.BuffID));
    const BuffObject& cell = *object.Get<BuffObject>();
    cell.stack->SetText(std::to_string(buff.Stack));
    // A single stack shows no number; it appears from 2 on.
    cell.stack->SetActive(buff.Stack > 1);
    BattleBuff::ShowSign(*cell.Icon, buff.record);
  }
  Buffs->Reposition();
}

Vec3 UIBattleUnit::GetPosition() const {
  // Takes the figure's middle, else the middle set in the template, else the widget itself.
  return (figure_ ? figure_->Middle() : middle ? *middle : GetObject()).WorldPosition();
}

// Over the unit's middle, wherever the row begins.
Vec3 UIBattleUnit::GetBuffRowPosition() const {
  return {GetPosition().x, Buffs->GetObject().WorldPosition().y, 0};
}

// ---- Being aimed at

bool UIBattleUnit::CanBeSelected() const {
  // The panel must be open for an acting unit and ask for this unit's team, and this unit must be
  // living. frame uses it to show the token, and OnSelect asks again because things may have
  // changed since that frame.
  const TurnBaseBattleUIBase* screen = Screen();
  return screen && screen->GetBattleCommandCurrent() && screen->TargetSelectPanelIsShow() &&
         screen->GetTargetSelectPanelTeam() == Data->Team && Data->IsLiving();
}

void UIBattleUnit::OnSelect() {
  if (!CanBeSelected()) return;
  SystemSFX::GetInstance().Play(SystemSFX::ClipName::click);
  TurnBaseBattleUIBase& screen = *Screen();
  if (screen.GetTargetSelectPanelIsGuildSkill()) {
    TurnBaseBattleController::Instance->battle()->field().guildCommand.target = Data.get();
  } else {
    screen.SetBattleCommandCurrentNextTarget(Data.get());
  }
  // Closed only after the target is stored, so the answer is in place once the panel is gone.
  screen.CloseTargetSelectPanel();
}

// ---- Acting

void UIBattleUnit::BeginAction() {
  // Counts actions that overlap. With two begun the count is 2; the first Rest only lowers it to
  // 1, and the second calls StandDown, which sets it to 0.
  ++actions_;
  SetShown(actionObject, !ClientConfig::Get<bool>(ClientConfigKey::ForBool::system_shadowMode));
}

// Returns at the moment of the hit, not at the end of the animation. The skill must not be null.
Routine UIBattleUnit::PlayActionUntilHit(const SkillInformation* skill) {
  if (!skill->bt3DAsset.empty()) {
    const auto scene = FileManager::LoadPrefab(skill->bt3DBundle, skill->bt3DAsset);
    // Without a scene this is null, the loop below ends at once and the caller goes on without a
    // wait.
    const Ref<CutinControllor> cutIn =
        scene ? Object::Copy(scene->Original()).Get<CutinControllor>() : nullptr;
    while (cutIn && !cutIn->IsHit) co_await NextFrame();
  } else if (Actor3D) {
    // The actor runs the animation itself, so it can play on after this routine returns at the
    // hit. If the animation ends without a hit, the wait ends too.
    const RoutineHandle action = Actor3D->StartRoutine(Actor3D->DoAnimate("Action"));
    while (action.IsRunning() && !Actor3D->IsHit) co_await NextFrame();
  } else {
    // Only a target above 0 is played as an attack; a skill on the user, with -1, gets the "win"
    // animation.
    const bool isBlow = skill->target > 0;
    const std::string animation = isBlow ? "attack_f" : "win";
    if (figure_) {
      figure_->Attack(animation);
    } else if (const auto& pictures = BattleCutController::instance) {
      pictures->Perform(isBlow ? "angry" : "smile", animation);
    }
    // This branch watches for no hit, so a fixed time stands in for it, even if there was nothing
    // to animate.
    co_await Seconds(blowSeconds);
  }
}

Routine UIBattleUnit::Lunge() {
  // The step is relative to the present place, so a second overlapping action would carry an ally
  // 200 forward, not 100.
  if (actions_ > 1) co_return;
  const Vec3 way{0, Data->IsAlly() ? 100.f : -40.f, 0};
  TweenPosition::Begin(GetObject(), kLungeSeconds, GetObject().Position() + way);
  // An ally's step is only started here and nobody waits for it. An enemy also grows to 1.35 and
  // holds the caller for 0.15 seconds.
  if (Data->IsAlly()) co_return;
  SetFigureOrder(1);
  TweenScale::Begin(Sprite->GetObject(), kGrowSeconds, {1.35f, 1.35f, 1.35f}).ease = Ease::OutQuad;
  co_await Seconds(kGrowSeconds);
}

Routine UIBattleUnit::Rest() {
  if (actions_ > 1) {
    --actions_;
  } else {
    co_await StandDown();
  }
}

Routine UIBattleUnit::StandDown() {
  // Drops all running actions at once, whatever the count was.
  actions_ = 0;
  SetShown(actionObject, false);
  IdleAnimation();
  if (Data->IsAlly()) co_return;
  TweenScale::Begin(Sprite->GetObject(), kGrowSeconds, {1, 1, 1});
  co_await Seconds(kGrowSeconds);
  // Only after the shrinking, so the enemy stays in front while it is still larger than the
  // others.
  SetFigureOrder(0);
}

void UIBattleUnit::IdleAnimation() {
  Sprite->IdleAnimation();
  // A reeling figure is left alone, or the idle animation would replace its stun.
  if (figure_ && !isReeling_) figure_->Idle();
}

void UIBattleUnit::SetFigureOrder(int order) const {
  Sprite->SetOrder(order);
  if (figure_) figure_->spineAnim->SetSortingOrder(order);
}

// ---- Being hit

void UIBattleUnit::Shake(float seconds, float radius) {
  TweenShake::Begin(*body, seconds, radius, 1);
}

Routine UIBattleUnit::PlayBeenAttacked() {
  // Switched off and on again, since a hint still shown from the last hit would otherwise not
  // change.
  SetShown(hitHint, false);
  SetShown(hitHint, true);
  if (figure_) figure_->Wound(false);
  // Only a 3D actor makes the caller wait; with a figure or a picture the routine ends at once.
  if (Actor3D) co_await Actor3D->DoAnimate("BeenAttacked");
}

void UIBattleUnit::ShowDeath() {
  constexpr Color kGrey{0.5f, 0.5f, 0.5f, 1};
  Sprite->SetColor(kGrey, 1, 1, 0);
  for (Widget* widget : std::initializer_list<Widget*>{
           Elemental.Get(), Border.Get(), HP.Get(), Lv.Get(), NameLabel.Get(), TitleLabel.Get()}) {
    // A template may lack some of these, such as the border, so each one is checked.
    if (widget) widget->SetColor(kGrey);
  }
  SetShown(beatenHint, true);
  if (figure_) figure_->Wound(true);
  RefreshBuff();
}

void UIBattleUnit::SlideDown(float seconds) {
  auto& slide =
      TweenPosition::Begin(GetObject(), seconds, GetObject().Position() - Vec3{0, 500, 0});
  slide.ease = Ease::InCubic;
  // Both tweens follow the time scale, so the fall and the fade keep in step and end together when
  // the battle's speed changes.
  slide.ignoreTimeScale = false;
  TweenAlpha::Begin(GetObject(), seconds, 0).ignoreTimeScale = false;
}

// ---- Voices

void UIBattleUnit::PlayCVAttack() {
  constexpr const char* kCries[] = {"voice-02", "voice-03", "voice-05"};
  // Draws 0, 1 or 2; the upper bound is left out, and it must match the number of cries.
  Speak(kCries[Random::Shared().Range(0, 3)]);
}

void UIBattleUnit::PlayCVWound() {
  // Draws 0 or 1, so about every second wound is heard.
  if (Random::Shared().Range(0, 2) == 0) Speak("voice-04");
}

// Stays silent if the unit has no voice or the clip cannot be loaded.
void UIBattleUnit::Speak(const std::string& clip) const {
  if (Data->cv.empty()) return;
  if (const auto voice = FileManager::LoadCV(Data->cv, clip)) {
    CVManager::GetManager().PlayVoice(voice);
  }
}
