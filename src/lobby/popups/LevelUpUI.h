// Tells the player what a new level has brought. It gives way to a tutorial.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/framework/animated/SuccessUI.h"

class LevelUpUI : public SuccessUI {
 public:
  using Callback = std::function<void()>;

  // Shows it, after Setup. `extraHint` are captions for the labels under the rows.
  void Initialize(const std::vector<std::string>& extraHint, Callback cb);
  void Close();

  std::vector<Ref<Label>> hint;

  void enabled() override { frame(); }
  void frame() override;

 private:
  Callback closeCB;

  FIELDS(LevelUpUI, SuccessUI, hint)
  OPERATIONS(LevelUpUI, Close)
};
