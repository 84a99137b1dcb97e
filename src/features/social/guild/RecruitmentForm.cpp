/*
 * Keeps a copy of a guild's recruitment settings, steps through them at each press and shows their
 * names, between a Show that brings them in and a Value that hands them out.
 */
#include "features/social/guild/RecruitmentForm.h"

#include <utility>

#include "core/texts/Caption.h"
#include "engine/widgets/Label.h"
#include "ui/framework/bound/ConditionUI.h"

REGISTER_COMPONENT(RecruitmentForm);

namespace {
// Among the settings, which count from 0 up to `Max`.
template <typename Setting>
void Step(Setting& setting, int by) {
  constexpr int kCount = static_cast<int>(Setting::Max);
  const int now = static_cast<int>(setting);
  // Adding the count keeps a step backwards from going below zero: of 4 settings, 0 with -1 gives
  // (0 - 1 + 4) % 4 = 3.
  if (now >= 0 && now < kCount) setting = static_cast<Setting>((now + by + kCount) % kCount);
}
}  // namespace

void RecruitmentForm::Show(KnightInfo::Recruit recruitment) {
  value_ = std::move(recruitment);
  if (isOpening) isOpening->Setup(value_.isOpening, "");
  Redraw();
}

KnightInfo::Recruit RecruitmentForm::Value() const {
  KnightInfo::Recruit value = value_;
  // The switch keeps its own state, so it is read here. Without one, the value from Show stands.
  if (isOpening) value.isOpening = isOpening->isReach;
  return value;
}

void RecruitmentForm::ChangeJoinWay() {
  Step(value_.mode, 1);
  Redraw();
}

void RecruitmentForm::ChangePolicy() {
  Step(value_.policy, policyStep);
  Redraw();
}

void RecruitmentForm::Redraw() {
  for (const Ref<Label>& label : modeLabels) {
    label->SetText(Caption::GetKnight_RecruitmentMode(static_cast<int>(value_.mode)));
  }
  for (const Ref<Label>& label : policyLabels) {
    label->SetText(Caption::GetKnight_RecruitmentPolicy(static_cast<int>(value_.policy)));
  }
}
