// A button that fetches a list anew, but not too often: it shows the time that is left and answers
// an early press with a notice. Its owner tells it when the list was last fetched:
//
//   refresh->Setup([] { return true; }, {}, [this] { Fetch(); }, true, "2_lobby_pvp_refresh");
//   refresh->UpdateRefreshTime();
// Source: Timers.cpp
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/values/TimeSpan.h"

class Button;
class Label;
class Sprite;

class RefreshButton : public Component {
 public:
  using Check = std::function<bool()>;

  // `updateCheck` says whether the time is shown now, `refreshCheck` may refuse a press. The pause
  // is the configuration's `key` + "sec", the notice the caption `key` + "ing".
  void Setup(Check updateCheck, Check refreshCheck, std::function<void()> refreshCB, bool canUseBtn,
             std::string key);
  // After Setup, where the configuration does not count in seconds.
  void SetPause(TimeSpan pause) { refreshGap = pause.ticks; }
  void RefreshUI(bool canUseBtn);
  void ClickBtnRefresh();
  bool CanRefresh() const { return Elapsed() > refreshGap; }
  void UpdateRefreshTime(TimeSpan ago = {});

  Ref<Button> btn_refresh;
  // Both may be missing.
  Ref<Sprite> refreshCountDown;
  Ref<Label> refreshCountDownHint;
  // By the SteadyClock.
  int64_t lastRefreshTicks = 0;

  void enabled() override;
  void frame() override;

 private:
  static constexpr int64_t kUsualGap = TimeSpan::kPerMinute;
  int64_t Elapsed() const;

  int64_t refreshGap = kUsualGap;
  // Since the ring was last drawn.
  float refreshCountDownSec = 1;
  std::string gapKey;
  Check canUpdateCD, canRefresh;
  std::function<void()> refreshCB;

  FIELDS(RefreshButton, Component, btn_refresh, refreshCountDown, refreshCountDownHint)
  OPERATIONS(RefreshButton, ClickBtnRefresh)
};
