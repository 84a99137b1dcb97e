/*
 * Keeps what the holding screen sets up, opens the dialog with it when tapped and passes a
 * finished purchase on to the stored callback.
 */
#include "features/gacha_shop/points/UIPlayLogConsumeButton.h"

#include "features/gacha_shop/points/UIPlayLogConsume.h"

REGISTER_COMPONENT(UIPlayLogConsumeButton);

void UIPlayLogConsumeButton::Setup(std::vector<int> parameters, Action cb) {
  paramList = std::move(parameters);
  recoverCB = std::move(cb);
  defPointInfo = DefPointData::GetInstance().GetDataInfo(type);
  isInitializeFinished = defPointInfo != nullptr;
}

void UIPlayLogConsumeButton::RecoverPoint() {
  if (type == DefPointData::Type::none || !defPointInfo) return;
  UIPlayLogConsume::Open(
      type,
      [self = Ref(this)] {
        // The button may be gone by the time the purchase is done.
        if (self) self->RecoverCallback();
      },
      paramList);
}

void UIPlayLogConsumeButton::RecoverCallback() {
  // Called through a copy, so that a callback which runs `Setup` again does not replace itself
  // while running.
  if (const Action callback = recoverCB) callback();
}
