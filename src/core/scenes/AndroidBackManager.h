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
  // Neither locked nor in a tutorial.
  bool CanExcuateManager() const;

  // Each handler enters by itself when it is shown, and counts for as long as it is.
  void Push(AndroidBackComponent& handler);
  // Null when none is shown.
  AndroidBackComponent* Top() const;
  // Does what the topmost one says.
  void ApplyAndroidBack();

  void created() override;
  void frame() override;

 private:
  int islock_ = 0;
  // In the order in which they were shown.
  std::vector<Ref<AndroidBackComponent>> list_;

  FIELDS(AndroidBackManager, Component)
};

// The back key does nothing while one of these is held.
class BackKeyLock {
 public:
  BackKeyLock() : manager_(AndroidBackManager::GetInstance()) { manager_->LockBack(); }
  ~BackKeyLock() {
    if (manager_) manager_->unlockBack();
  }
  BackKeyLock(const BackKeyLock&) = delete;

 private:
  Ref<AndroidBackManager> manager_;
};
