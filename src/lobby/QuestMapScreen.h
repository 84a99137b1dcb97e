// What the lobby asks of the map on which quests are chosen.
#pragma once

class QuestMapScreen {
 public:
  virtual ~QuestMapScreen() = default;
  virtual void PresetData(int areaID, int questID) = 0;
  virtual void RefreshUI(int areaID, int questID) = 0;
};
