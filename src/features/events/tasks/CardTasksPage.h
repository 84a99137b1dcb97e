// The page of a card's profile with what can be earned through her: the tasks of her page in the
// library, and for a card of the player's own those for her bond and her last limit.
#pragma once

#include <vector>

#include "features/cards/profile/ProfilePage.h"
#include "masterdata/quests/TaskData.h"

class UITask;
class UITaskPanel;
namespace EventNote {
struct IEventData;
}

class CardTasksPage : public ProfilePage {
 public:
  void Show() override;
  void ShowContent() override;

  void enabled() override;
  void disabled() override;

 private:
  struct Tasks {
    TaskData::Infos library, limit, bond;
  };
  Tasks TasksOfCard() const;
  void ShowRows(const std::vector<Ref<UITask>>& rows, const TaskData::Infos& tasks);
  void OnTasksChanged(const EventNote::IEventData*);
  Routine ClickCardTaskCB(int taskID);

  std::vector<Ref<UITask>> limitFullTask, cardKizunaTask;
  Ref<UITaskPanel> taskPanel;
  // The way to the page, and its badge.
  Ref<Object> tab, news;

  FIELDS(CardTasksPage, ProfilePage, limitFullTask, cardKizunaTask, taskPanel, tab, news)
};
