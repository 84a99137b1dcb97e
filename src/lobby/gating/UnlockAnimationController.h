// The screen that announces a feature which has just opened. Locks show it through the lobby's
// queue of pop-ups; it has a plain queue of its own besides.
#pragma once

#include <functional>
#include <optional>

#include "engine/objects/ComponentType.h"
#include "lobby/gating/UnlockAnnouncement.h"

class Label;

class UnlockAnimationController : public Component, public UnlockAnnouncement {
 public:
  using UnlockParameter = ::UnlockParameter;

  // Sets the parameter's flag.
  void Show(const UnlockParameter& parameter, std::function<void()> closed) override;
  // Also destroys it.
  void Close();

  // ---- Its own queue. The names of a screen are read as a lock's are (ScreenName.h).
  static void Enqueue(UnlockParameter parameter);
  static std::optional<UnlockParameter> Dequeue();
  static void Clear();
  // Shows the first that can be shown, unless one is showing; false when none is left.
  static bool ShowNext();
  static bool IsPlaying();

  // May be missing.
  Ref<Label> hintLabel;

 private:
  std::function<void()> closeCB;

  FIELDS(UnlockAnimationController, Component, hintLabel)
  OPERATIONS(UnlockAnimationController, Close)
};
