/*
 * Runs a cut-in from a prefab and, separately, fades the battlefield's background. PlayCutscene
 * prepares the copy while it is hidden, starts it and then looks once per frame whether it has
 * reported its end or is gone; meanwhile it switches the cut-in's cameras off while a menu or
 * pause must stay visible. Transition works on the background picture alone and needs no cut-in.
 */
#include "battle/session/ultimate/CutscenePlayer.h"

#include <algorithm>

#include "battle/session/AtEnd.h"
#include "battle/session/scene/BattleSceneSystem.h"
#include "battle/session/scene/LaneSpace.h"
#include "battle/session/ultimate/CutinControllor.h"
#include "engine/Log.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/tweens/Tweener.h"
#include "engine/video/VideoPlayer.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Picture.h"

namespace RBattleSystem::Client {

REGISTER_COMPONENT(CutscenePlayer);

Routine CutscenePlayer::PlayCutscene(int unitID, int skillID, Vec3 vfxPos,
                                     std::shared_ptr<TemplateAsset> vfxPrefab) {
  if (!vfxPrefab) co_return LogError("???");
  Object& object = LaneSpace::CopyInto(vfxPrefab->Original(), GetObject());
  const Ref<CutinControllor> cutIn = object.Get<CutinControllor>();
  if (!cutIn) {
    object.Destroy();
    co_return LogError("CutinControllor not found");
  }
  object.SetPosition(vfxPos);
  object.SetRotation({});
  object.SetScale({1, 1, 1});
  const std::vector<Ref<Camera>> cameras = ArrangeCameras(object);
  object.SetActive(true);
  // Shared rather than a plain local, because the cut-in can outlive this routine and call its
  // callback once more when its own time is up.
  const auto isPlaying = std::make_shared<bool>(true);
  const AtEnd end([cutIn, isPlaying] {
    // Destroys the cut-in only if the routine is dropped before the end was reported. After that
    // report the cut-in is left to finish and destroy itself.
    if (cutIn && *isPlaying) cutIn->GetObject().Destroy();
  });
  cutIn->Init(unitID, skillID, nullptr, false, [isPlaying] { *isPlaying = false; });
  std::vector<Ref<Camera>> paused;
  for (; cutIn && *isPlaying; co_await NextFrame()) {
    if (!CutinControllor::HidesAMenu()) {
      // Taking the list empties it, so the cameras are switched on once, in the first frame after
      // the menu has gone.
      for (const Ref<Camera>& camera : std::exchange(paused, {})) camera->SetEnabled(true);
      continue;
    }
    for (const Ref<Camera>& camera : cameras) {
      // A camera that is already off is not noted, so one that the cut-in itself keeps off is not
      // switched on afterwards.
      if (!camera->IsEnabled()) continue;
      camera->SetEnabled(false);
      paused.push_back(camera);
    }
  }
}

// They draw over the display, and a video begins in black.
std::vector<Ref<Camera>> CutscenePlayer::ArrangeCameras(Object& cutIn) const {
  std::vector<Ref<Camera>> cameras;
  const Camera* display = battleSceneSystem ? battleSceneSystem->uiCam.Get() : nullptr;
  for (Camera* camera : cutIn.GetAllInChildren<Camera>(true)) {
    // The mask has one bit per layer: for layer 5 it is 32, and the camera sees nothing else.
    camera->layers = 1 << cutIn.Layer();
    // With the display at order 3, a camera at 1 is raised to 4, while one at 7 keeps its 7.
    if (display) camera->order = std::max(camera->order, display->order + 1);
    cameras.emplace_back(camera);
  }
  for (VideoPlayer* video : cutIn.GetAllInChildren<VideoPlayer>(true)) {
    if (const auto& texture = video->TargetTexture()) texture->Clear({0, 0, 0, 1});
  }
  return cameras;
}

Routine CutscenePlayer::Transition(bool transIn, float durationSec) {
  constexpr float kDark = 0.2f;
  if (!bgSprite) bgSprite = battleSceneSystem->GetBackground();
  if (transIn && uiTransEffect) {
    uiTransEffect->SetActive(true);
    uiTransEffect->PlayForward();
    // Rewound each time, so a second transition does not go on from where the effect last stood.
    uiTransEffect->ResetToBeginning();
  }
  const auto tint = [picture = bgSprite](float c) { picture->SetColor({c, c, c, 1}); };
  // Going dark runs from 1 to 0.2, coming back from 0.2 to 1. The start value is set at once,
  // whatever tint the picture had before.
  const float from = transIn ? 1 : kDark, to = transIn ? kDark : 1;
  tint(from);
  const Motion change = Motion::Between<float>(from, to, durationSec, tint)
                            .SetEase(Ease::InOutQuad)
                            .TieTo(bgSprite.Get());
  while (change.IsActive()) co_await NextFrame();
  if (!transIn && uiTransEffect) uiTransEffect->SetActive(false);
}

}  // namespace RBattleSystem::Client
