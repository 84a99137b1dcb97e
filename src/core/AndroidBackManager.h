// The back key closes whatever the player sees on top: the handler in the panel that is drawn last.
// With nothing left to close it offers to quit.
#pragma once

#include <vector>

#include "engine/objects/ComponentType.h"

class AndroidBackComponent;

class AndroidBackManager : public Component {
 public:
  static AndroidBackManager& GetInstance();

  // While anyone holds a lock the key does nothing. A surplus unlock is ignored.
  void LockBack() { ++islock_; }
  void unlockBack();
  int islock() const { return islock_; }
  bool CanExcuateManager() const;

  // Handlers enter and leave the stack by themselves as they are shown and hidden.
  void Push(AndroidBackComponent& handler);
  void Pop(AndroidBackComponent* handler = nullptr);
  bool HasList() const { return !list_.empty(); }
  // Runs the topmost handler.
  void ApplyAndroidBack();

  void created() override;
  void frame() override;

 private:
  AndroidBackComponent* Top();

  int islock_ = 0;
  // In the order in which they were shown.
  std::vector<Ref<AndroidBackComponent>> list_;

  FIELDS(AndroidBackManager, Component)
};
