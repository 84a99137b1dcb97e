// What a character display says.
#include <algorithm>

#include "core/utilities/MiscUtilities.h"
#include "engine/widgets/Label.h"
#include "ui/display/character/MyUnitSprite.h"

namespace {
// The face that she returns to when she has spoken.
constexpr char kRestingFace[] = "00";
}  // namespace

// The pending close of the line before is cancelled first, or it would shut the new bubble too
// early.
void MyUnitSprite::CV_TriggerSpeak(CVManager::Type type, int param, std::vector<int> paramList) {
  cvCoroutine.Stop();
  CVManager& voices = CVManager::GetManager();
  voices.Stop();
  const CVManager::Line line =
      voices.PlayCV(unitID_cv, type, {.param = param, .paramList = std::move(paramList)});

  // The face changes if this line brings one or the last line left one behind. In the second case
  // both values are empty, and ChangeSkinAndAnimate goes back to the defaults.
  const bool hadFace =
      std::exchange(cv_needToResetFace, !line.faceID.empty() || !line.faceAnimation.empty());
  if (hadFace || cv_needToResetFace) ChangeSkinAndAnimate(line.faceID, line.faceAnimation);
  if (line.text.empty()) {
    if (CVPopUpWidget) bubble_.Hide(*CVPopUpWidget);
    return;
  }
  if (CVPopUpMessage) CVPopUpMessage->SetText(line.text);
  if (CVPopUpName) CVPopUpName->SetText(MiscUtilities::RegText(unitName_cv));
  if (CVPopUpWidget) bubble_.Open(*CVPopUpWidget);
  if (CVCloseManual) return;
  // A voice may be shorter than the text.
  const float seconds = std::max(line.endSec, SpeechBubble::ReadingTime(line.text));
  cvCoroutine = CallAfter(seconds, [self = Ref(this)] {
    if (self) self->CV_Close(false);
  });
}

// Forced, it also cancels the timer, silences the voice and hides the bubble at once. Otherwise
// the bubble fades and a voice still playing may finish.
void MyUnitSprite::CV_Close(bool force) {
  if (std::exchange(cv_needToResetFace, false)) ChangeSkinAndAnimate(kRestingFace, {});
  if (force) {
    cvCoroutine.Stop();
    CVManager::GetManager().Stop();
  }
  if (!CVPopUpWidget) return;
  if (force) {
    bubble_.Hide(*CVPopUpWidget);
  } else {
    bubble_.FadeOut(*CVPopUpWidget);
  }
}
