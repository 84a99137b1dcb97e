// The arena of single bouts. The first visit begins with a story.
#pragma once

#include "features/social/arena/ArenaPage.h"

class UIPvP : public ArenaPage {
 public:
  static bool IsOpening() { return instance && instance->IsActive(); }

  void Close() override;
  void created() override;

 private:
  Rules GetRules() const override;
  void RefreshUI() override;
  void SetupHelperAndInfo() override;
  Routine TellFirstStory();

  static inline Ref<UIPvP> instance;
  // The help pages wait for the story.
  bool needDelayOpenHelper = false;
  bool isFirstEventOpened = false;

  FIELDS(UIPvP, ArenaPage)
};
