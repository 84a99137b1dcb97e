// Panels of the lobby that many screens and buttons ask for:
//
//   LobbyMode::instance->Panels().ShowProfile(card->id);
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Object.h"

class LobbyScreens;
class UISortNFilter;
class UITagSelectPanel;

class LobbyPanels : public Component {
 public:
  using Action = std::function<void()>;

  // The details of a card, an item or a kind of equipment; `idList` are the cards to page through.
  void ShowProfile(int id, std::vector<int> idList = {}, Action uiCloseCB = {},
                   Action profileCloseCB = {});
  void OpenMyProfile();
  void ShowGemInfo();
  void ChatWithWorld();
  void CopyClipboardAndNotice(const std::string& input);

  // ---- The story map. Without a place: where the idle game has come to.
  void OpenQuestMap();
  void OpenQuestMap(int areaID, int questID);
  void RefreshQuestMap();
  bool IsQuestMapShown() const { return questMapPanel && questMapPanel->IsActive(); }
  int GetMain_PlayerAreaID() const;
  int GetMain_PlayerQuestID() const;

  // ---- Dialogs. Still hidden; their caller sets them up and shows them.
  // The common one where the names are empty or open nothing.
  UISortNFilter* GetSortNFilterUI(const std::string& bundleName, const std::string& assetName);
  UITagSelectPanel* GetTagSelectUI();

 private:
  LobbyScreens& Screens() const;

  Ref<Object> questMapPanel;

  FIELDS(LobbyPanels, Component)
  OPERATIONS(LobbyPanels, ShowGemInfo)
};
