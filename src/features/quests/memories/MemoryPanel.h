// The stories of quests, to read again, and battles to fight again for nothing. The server hears of
// neither. With auto-play one story follows the other, up to the next battle.
#pragma once

#include <vector>

#include "features/quests/selection/QuestSelector.h"

class SwitchButton;
class Toggle;

// Any of its widgets may be missing.
class MemoryPanelQuest : public QuestSelectorQuest {
 public:
  bool Initialize(Quest mapInfo, Callback cb) override;

 private:
  // Shown with a picture of the quest, and without one.
  std::vector<Ref<Object>> previewList, noPreviewList;
  Ref<Picture> preview;
  Ref<Label> previewName;
  Ref<Object> hasBattleHint;

  FIELDS(MemoryPanelQuest, QuestSelectorQuest, previewList, noPreviewList, preview, previewName,
         hasBattleHint)
};

class MemoryPanel : public QuestSelector {
 public:
  void SwitchSutoPlayStoryMode();
  bool PlayBGM() override;

  void Close() override;
  void OnFocus() override {}
  void created() override;
  void enabled() override;

 protected:
  Routine ProcessSelectorUI() override;
  void SelectArea(int areaID, By by) override;
  Routine SetupQuestList() override;
  void SelectQuest(int areaID, int questID) override;

 private:
  using Quest = RecordPtr<BattleMapInformation>;

  void ShowAutoPlay();
  Routine PlayStories(Quest quest);
  // Null where the chain ends.
  Quest NextInChain(const BattleMapInformation& quest) const;
  void PrepareBattle(const Quest& quest);

  // Either may be missing.
  Ref<Toggle> autoPlayStoryMode;
  Ref<SwitchButton> autoPlayStoryMode_btn;
  bool autoPlayStoryModeActive = false;
  std::vector<RecordPtr<BattleAreaInformation>> memory_list;
  BattleMapData::Infos quest_list;
  RoutineHandle stories_;

  FIELDS(MemoryPanel, QuestSelector, autoPlayStoryMode, autoPlayStoryMode_btn)
  OPERATIONS(MemoryPanel, SwitchSutoPlayStoryMode)
};
