/*
 * Turns plain numbers and pictures into the look of one fighter's widget. SetHP measures against
 * her own maximum and SetMP against one that all these widgets share, so both have to be set
 * before the first values arrive. Buff signs are copies of a template, kept by buff ID so that the
 * end of a buff finds the sign which its start made.
 */
#include "battle/session/canvas/UIBattleUnitController.h"

#include <utility>

#include "engine/widgets/Button.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ProgressBar.h"

namespace RBattleSystem::Client {

REGISTER_COMPONENT(UIBattleUnitController);

namespace {
using Self = UIBattleUnitController;

// A part of 30 in a whole of 120 gives 0.25; integer division would give 0. With a whole of zero
// the bar stays as it was.
void Fill(const Ref<ProgressBar>& bar, int part, int whole) {
  if (bar && whole > 0) bar->SetValue(static_cast<float>(part) / static_cast<float>(whole));
}
}  // namespace

void Self::SetIcon(Icon picture) { icon->SetTexture(std::move(picture)); }
void Self::SetFrame(Icon picture) { frameImage->SetTexture(std::move(picture)); }
void Self::SetName(const std::string& name) { nameTxt->SetText(name); }

void Self::SetHP(int hp) {
  Fill(hpBar, hp, maxHP);
  if (hp <= 0) deathMask->SetActive(true);
}

void Self::SetMP(int mp) {
  Fill(mpBar, mp, maxMP);
  SetUltButtonEnable(mp >= maxMP);
}

Button* Self::SkillButton() const {
  return skillButton ? skillButton.Get() : GetComponent<Button>();
}

void Self::SetUltButtonEnable(bool isReady) {
  if (Button* button = SkillButton()) button->SetInteractable(isReady);
}

void Self::SetButtonEvent(std::function<void()> click) {
  if (Button* button = SkillButton()) button->onClick.Add(std::move(click));
}

void Self::AddBuffIcon(int buffID, Icon picture) {
  // A buff that is already shown keeps its single sign, so a repeated start adds nothing.
  if (!picture || buffIcons.contains(buffID)) return;
  Object& sign = Object::Copy(buffIconPrefab->GetObject(), GetBuffsLayout());
  sign.Get<Picture>()->SetTexture(std::move(picture));
  sign.SetActive(true);
  buffIcons[buffID] = sign;
  buffsLayout->RepositionLater();
}

void Self::RemoveBuffIcon(int buffID) {
  // An ID without a sign yields an empty handle, and nothing happens.
  if (auto removed = buffIcons.extract(buffID)) {
    removed.mapped()->Destroy();
    buffsLayout->RepositionLater();
  }
}

Widget* Self::GetHPCanvasGroup() const { return overheadHPCanvasGroup.Get(); }
ProgressBar* Self::GetHPBarSlider() const { return hpBar.Get(); }
Object* Self::GetBuffsLayout() const { return &buffsLayout->GetObject(); }

}  // namespace RBattleSystem::Client
