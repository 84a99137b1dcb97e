// The voyages: the list of them, the chosen one with its team, and setting out, collecting and
// calling back, with the scenes that go with these. With `isOnlyDisplayStarted` it is the overview
// of those that are out.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/values/DateTime.h"
#include "lobby/commands/Destinations.h"
#include "masterdata/quests/ExpeditionData.h"
#include "ui/framework/screens/UIViewFlow.h"

class AutoTeamForExpedition;
class BaseScrollView;
class Button;
class CardAnimate;
class Label;
class OpenWebviewButton;
class Toggle;
class UIExpeditionMission;
class UITeamForIndependent;
class UITemplateCard;
struct Expedition;
struct TeamDraft;

class ExpeditionSelector : public UIViewFlow, public ExpeditionScreen {
 public:
  // Opens the list for the heroine whose mission that is.
  static void JumpToDetailList(int missionID);
  void SpecifyCharacterID(int baseCardID) override;
  void Close() override;
  void OnFocus() override;

  // ---- For the chosen mission.
  Routine GoExpedition();
  Routine BackExpedition();
  Routine ReceivedAndContinueExpd();

  Routine ReceiveExpeditionAll();
  void SkipGoAnimation();
  void OnSkipEventValueChanged();

  void enabled() override;
  void AccountFetched() override { ShowList(Occasion::Entering); }
  void frame() override;

 private:
  enum class Occasion { Entering, Returning };
  enum class Then { Stop, Continue };

  // ---- The list (ExpeditionSelector.cpp).
  Routine Fetch(bool isQuiet);
  void ShowList(Occasion occasion);
  void ShowRows();
  void ShowFilter();
  void ShowProcessHint();
  void ResetDetail();
  void ClickMissionCB(int id);
  void ShowTeam();
  void SetMissionInfo();

  // ---- The requests (ExpeditionSelectorRequests.cpp).
  Routine ShowDeparture(std::vector<int> cardIDs);
  // Settles after a yes.
  Routine AskToStop(std::string question, std::vector<int> ids);
  Routine Settle(std::vector<int> ids, Then then);
  void ShowFigures(bool shown);
  void MsgBoxResponse();

  bool isOnlyDisplayStarted = false, refreshOnUIFocus = false;
  Ref<BaseScrollView> missionScrollView;
  Ref<UITeamForIndependent> prepareUI;
  Ref<UIExpeditionMission> selectMission;
  Ref<UITemplateCard> fakeCard;
  Ref<Label> processHint, cannotExpeditionHint;
  Ref<Object> infoRoot, buttonRoot;
  Ref<Button> goMissionBtn, backMissionBtn, receivedAndContinueBtn;
  Ref<Toggle> skipEventToggle;
  // ---- Any of these may be missing.
  Ref<Button> receiveAllBtn;
  Ref<UITemplateCard> baseCard;
  Ref<Label> filterCardTitle, noSelectHint;
  // Says whether stopping brings anything.
  Ref<Label> backLabel;
  // Shown with the filter of a heroine, and without one.
  Ref<Object> filterRoot, unfilteredRoot;
  Ref<OpenWebviewButton> missionInfoBtn;
  Ref<Object> infoBtn, skipCutInBtn;
  Ref<AutoTeamForExpedition> autoTeam;
  // Shown while the chosen mission runs, and while its team can be changed.
  std::vector<Ref<Object>> DontShowAfterGO, exchangeButtonList;
  std::vector<Ref<Object>> inactiveWhenMissionListEmpty;
  EventList emptyOverviewEvent_enter, emptyOverviewEvent_back;

  bool isFirstTime = true;
  int selectBaseCardID = -1;
  std::vector<int> filterCardList;
  int selectorMissionID = -1;
  RecordPtr<ExpeditionInformation> mission_;
  // A copy of the player's record, and the team as it is being chosen.
  std::shared_ptr<Expedition> selectMissionData;
  std::shared_ptr<TeamDraft> team_;
  ExpeditionData::Infos currentExpeditionInfos;
  // When the next of those that are out will have found something.
  std::optional<DateTime> nextFind_;
  Ref<CardAnimate> cardAnimate;

  FIELDS(ExpeditionSelector, UIViewFlow, isOnlyDisplayStarted, refreshOnUIFocus, missionScrollView,
         prepareUI, selectMission, fakeCard, processHint, cannotExpeditionHint, infoRoot,
         buttonRoot, goMissionBtn, backMissionBtn, receivedAndContinueBtn, receiveAllBtn,
         skipEventToggle, baseCard, filterCardTitle, noSelectHint, backLabel, filterRoot,
         unfilteredRoot, missionInfoBtn, infoBtn, skipCutInBtn, autoTeam, DontShowAfterGO,
         exchangeButtonList, inactiveWhenMissionListEmpty, emptyOverviewEvent_enter,
         emptyOverviewEvent_back)
  OPERATIONS(ExpeditionSelector, GoExpedition, BackExpedition, ReceivedAndContinueExpd,
             ReceiveExpeditionAll, SkipGoAnimation, OnSkipEventValueChanged)
};
