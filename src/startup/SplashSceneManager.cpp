/*
 * Shows the enabled pictures in turn and then loads the next scene. Next() picks the picture,
 * frame() counts its time down, and an index of -1, set by Next() at the end or by Skip(), makes
 * frame() load the scene. ClearStaticData stands apart: on starting, it empties caches and queues
 * that outlive a scene and unlocks the server API.
 */
#include "startup/SplashSceneManager.h"

#include <algorithm>

#include "core/files/LocalDatabase.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "masterdata/SerialDataInfo.h"
#include "masterdata/quests/BattleMapData.h"
#include "net/ServerAPI.h"
#include "ui/framework/Ports.h"
#include "ui/framework/screens/UIPopManager.h"

REGISTER_COMPONENT(SplashSceneManager);
REGISTER_COMPONENT(ClearStaticData);

void SplashSceneManager::Next() {
  int count = static_cast<int>(splashList.size());
  // From -1 with the first picture disabled, index passes 0 and stops at 1. Pictures beyond the
  // end of splashDisabledList count as enabled.
  do {
    ++index;
  } while (index < count && static_cast<size_t>(index) < splashDisabledList.size() &&
           splashDisabledList[static_cast<size_t>(index)]);
  if (index >= count) index = -1;
}

void SplashSceneManager::started() {
  Next();
  for (size_t i = 0; i < splashList.size(); ++i) {
    splashList[i]->SetActive(static_cast<int>(i) == index);
  }
}

bool SplashSceneManager::IsTouched() const {
  const Input& input = Input::Main();
  auto isKey = [](const InputEvent& event) { return event.kind == InputEvent::KeyDown; };
  auto begins = [](const Touch& touch) { return touch.phase == TouchPhase::Began; };
  return std::any_of(input.Keyboard().begin(), input.Keyboard().end(), isKey) ||
         std::any_of(input.Touches().begin(), input.Touches().end(), begins);
}

void SplashSceneManager::frame() {
  if (IsTouched()) Skip();
  if (index < 0) {
    // Disabled before loading, so that later frames don't ask for the scene again.
    SetEnabled(false);
    SceneManager::Load(nextSceneName);
    return;
  }
  auto shown = static_cast<size_t>(index);
  // Counts down in the list itself, which therefore needs an entry for each picture that is shown.
  float& rest = splashTimeList[shown];
  rest = std::max(rest - Time::Delta(), 0.f);
  if (rest > 0) return;
  Next();
  if (index >= 0) splashList[static_cast<size_t>(index)]->SetActive(true);
  // Without a next picture the last one stays visible until the new scene comes, unless
  // isInactiveLastSplash is set.
  if (index >= 0 || isInactiveLastSplash) splashList[shown]->SetActive(false);
}

void ClearStaticData::started() {
  BattleMapData::GetInstance().ForgetMaps();
  UIPopManager::ClearInstance();
  UIPorts::Current().clearUnlockQueue();
  LocalDatabase::ClearStaticData();
  ServerAPI::UnlockAPI();
  SerialDataInfo::ClearStaticData();
}
