/*
 * Passes a fighter's state on to whichever widgets are set. Show fills in everything but name and
 * buffs, and the single setters keep it current afterwards. They share `idx`, `maxHP`, `mp` and
 * `isBeaten_`, so their order matters: index and maximum come before SetHP, and SetHP comes before
 * SetMP. ShowBuffs compares the icons on display with the buffs that reach the unit now, and moves
 * icons between `buffIcons` and `buffIconPool` instead of destroying them.
 */
#include "battle/session/hud/WidgetBattleUnitController.h"

#include <utility>

#include "battle/rules/BuffManager.h"
#include "battle/rules/lane/BattleUnit.h"
#include "battle/rules/lane/MasterDataAdapter.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/values/Contains.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/cards/CardData.h"
#include "ui/framework/widgets/RoleIconDisplayer.h"

namespace RBattleSystem::Client {

REGISTER_COMPONENT(WidgetBattleUnitController);

namespace {
using Data::MasterDataAdapter;
using Self = WidgetBattleUnitController;

constexpr float kHurtBelow = 0.3f;

// A whole of 0 or less gives 0 instead of a division by zero.
float Share(int part, int whole) {
  return whole > 0 ? static_cast<float>(part) / static_cast<float>(whole) : 0;
}
}  // namespace

// The unit must have its `battleUnit`, which is read without a check.
void Self::Show(const ObservableBattleUnitData& unit, Face face) {
  const Data::BattleUnit* fighter = unit.battleUnit.get();
  const auto picture = MasterDataAdapter::GetUnitIconAtlasAndIconName(fighter, face == Face::Small);
  const auto border =
      framePrefix.empty()
          ? MasterDataAdapter::GetUnitBorderAtlasAndIconName(fighter)
          : MasterDataAdapter::Icon{ProjectConfig::DEFAULT_ATLAS_KEY,
                                    framePrefix + std::to_string(fighter->data->rare)};
  SetIcon(picture.atlasName, picture.spriteName);
  SetFrame(border.atlasName, border.spriteName);
  SetElement(MasterDataAdapter::GetUnitElemntIconName(fighter));
  SetRole(MasterDataAdapter::GetUnitRole(fighter));
  SetLevel(fighter->data->level);
  const auto& card = fighter->data->infoRef;
  SetText(cardName, card ? card->GetName() : "");
  // SetHP reads both of these, so they have to be set before it.
  SetIdx(unit.idx);
  SetMaxHP(unit.maxHP);
  const bool canBeHurt = !IsHeroineIndex(unit.idx);
  SetShown(hpBar, canBeHurt);
  SetShown(shieldBar, canBeHurt);
  // A heroine has no bars here. Full hit points keep the hint of being hurt off as well.
  SetHP(canBeHurt ? unit.hp.Value() : maxHP);
  SetShield(unit.shield.Value());
  SetMP(unit.mp.Value());
}

// ---- Who it is

void Self::SetIcon(const std::string& atlasName, const std::string& spriteName) {
  MiscUtilities::ShowSprite(icon.Get(), atlasName, spriteName, false);
}

void Self::SetFrame(const std::string& atlasName, const std::string& spriteName) {
  MiscUtilities::ShowSprite(frameSprite.Get(), atlasName, spriteName, false);
}

void Self::SetElement(const std::string& spriteName) {
  MiscUtilities::ShowSprite(element.Get(), ProjectConfig::DEFAULT_ATLAS_KEY,
                            elem_prefix + spriteName, false);
}

void Self::SetRole(int role) {
  if (roleIconDisplayer) roleIconDisplayer->Show(role);
}

void Self::SetDetailButton(bool isShown) { SetShown(detailButtonObject, isShown); }

// Compares with the text that Show has put on the card's label, so call it after Show.
void Self::SetName(const std::string& name) {
  SetText(nameLabel, cardName && cardName->Text() == name ? "" : name);
}

void Self::SetLevel(int level) {
  if (levelLabel) levelLabel->SetText(Caption::Get("x_level_format", std::to_string(level)));
}

// ---- How she stands

float Self::ShareOf(int points) const { return Share(points, maxHP); }

void Self::SetHP(int hp) {
  // A heroine never counts as beaten, whatever her hit points.
  isBeaten_ = hp <= 0 && !IsHeroineIndex(idx);
  if (hpBar) hpBar->SetValue(ShareOf(hp));
  SetShown(deathMask, isBeaten_);
  // With a maximum of 100 the hint shows from 1 to 29 and is off at 30.
  SetShown(hurtHint, hp > 0 && ShareOf(hp) < kHurtBelow);
  // Being beaten only puts the hint out; lighting it is left to the setters that know `mp`.
  if (isBeaten_) SetUltButtonEnable(false);
}

void Self::SetShield(int value) {
  if (shieldBar) shieldBar->SetValue(ShareOf(value));
}

void Self::SetMP(int value) {
  mp = value;
  // `maxMP` is shared by all controllers. At 5 of 10 the bar is half full and the hint stays dark.
  SetUltButtonEnable(mp >= maxMP);
  if (mpBar) mpBar->SetValue(Share(mp, maxMP));
}

// Being beaten outweighs being ready, whoever calls.
void Self::SetUltButtonEnable(bool isReady) { SetShown(canUseSkillHint, isReady && !isBeaten_); }

void Self::SetAutoImmediatelyUseSkill(bool isOn) {
  SetShown(autoImmediatelyUseSkillHint, isOn);
  // Arming puts out the hint of being ready; disarming works it out again from the `mp` kept by
  // SetMP.
  SetUltButtonEnable(!isOn && mp >= maxMP);
}

void Self::SetButtonEvent(std::function<void()> click) {
  if (!skillButton) skillButton = GetComponent<Button>();
  // Adds a handler with each call, so set it once per button.
  if (skillButton) skillButton->onClick.Add(std::move(click));
}

Widget* Self::GetHPWidget() const { return overheadHPWidget.Get(); }
ProgressBar* Self::GetHPBarSlider() const { return hpBar.Get(); }
ProgressBar* Self::GetShieldBarSlider() const { return shieldBar.Get(); }
Object* Self::GetBuffsLayout() const { return buffsLayout ? &buffsLayout->GetObject() : nullptr; }

// ---- Buffs

void Self::ShowBuffs(const Data::BattleUnit* unit) {
  if (!buffsLayout) return;
  reaching_.clear();
  if (unit && !isBeaten_) {
    BuffManager::GetInstance().ForEachBuff(
        unit->data->Key(), unit->Faction(), unit->Pos(),
        [this](int buffID, const BuffInformation*, int) { reaching_.push_back(buffID); });
  }
  for (auto shown = buffIcons.begin(); shown != buffIcons.end();) {
    // Steps on before the removal, which takes the entry out of the map and would leave the
    // iterator pointing at nothing.
    const int buffID = (shown++)->first;
    if (!Contains(reaching_, buffID)) RemoveBuffIcon(buffID);
  }
  // Comes after the removals, so that icons just freed can be used again. A buff listed twice gets
  // one icon, because the first adds it to the map.
  for (int buffID : reaching_) {
    if (buffIcons.contains(buffID)) continue;
    AddBuffIcon(buffID, MasterDataAdapter::GetBuffIconAtlasName(buffID),
                MasterDataAdapter::GetBuffIconName(buffID));
  }
}

void Self::AddBuffIcon(int buffID, const std::string& atlasName, const std::string& spriteName) {
  // Returns before the map is touched, as the lookup below would create an entry without a sprite.
  if (atlasName.empty() || spriteName.empty() || buffIcons.contains(buffID)) return;
  Ref<Sprite>& sign = buffIcons[buffID];
  if (buffIconPool.empty()) {
    // Copied only when no spare icon is left. Copies stay under the layout for good, switched off
    // while they wait in the pool.
    sign = Object::Copy(buffIconPrefab->GetObject(), &buffsLayout->GetObject()).Get<Sprite>();
  } else {
    sign = buffIconPool.front();
    buffIconPool.erase(buffIconPool.begin());
  }
  MiscUtilities::ShowSprite(sign.Get(), atlasName, spriteName, false);
  sign->SetActive(true);
  buffsLayout->RepositionLater();
  CheckBuffDragScrollView();
}

void Self::RemoveBuffIcon(int buffID) {
  // An ID without an icon yields an empty handle and changes nothing.
  if (auto removed = buffIcons.extract(buffID)) {
    buffIconPool.emplace_back(removed.mapped())->SetActive(false);
    buffsLayout->RepositionLater();
  }
  CheckBuffDragScrollView();
}

void Self::ClearBuffIcon() {
  // The map is emptied first, and the loop runs over its old content.
  for (const auto& [buffID, sign] : std::exchange(buffIcons, {})) {
    buffIconPool.emplace_back(sign)->SetActive(false);
  }
  CheckBuffDragScrollView();
}

void Self::CheckBuffDragScrollView() {
  // Without a scroll view there is nothing to drag, so the object is switched off.
  if (buffDragScrollView) {
    buffDragScrollView->SetActive(buffsScrollView && buffsScrollView->ContentCanMove());
  }
}

void Self::ResetBuffScrollViewPosition() {
  if (buffsScrollView) buffsScrollView->ResetPosition();
  CheckBuffDragScrollView();
}

}  // namespace RBattleSystem::Client
