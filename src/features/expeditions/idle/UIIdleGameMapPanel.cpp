/*
 * Shows the idle expeditions of one group by area and lets the player pick one. Setup sorts the
 * group's rounds into infoList and the areas that can be opened into areaList; from then on the
 * screen is drawn from three ids: the chosen area, the chosen round and the round under way. A
 * dropdown entry goes through SelectArea, which lays out the nodes anew, while a click on a node
 * changes just the chosen round, and both end in UpdateUI. The main button hands the chosen id on
 * and leaves currentExpeditionID alone until Setup or Refresh sets it.
 */
#include "features/expeditions/idle/UIIdleGameMapPanel.h"

#include <algorithm>
#include <any>
#include <utility>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/values/Contains.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "features/expeditions/ExpeditionClock.h"
#include "features/expeditions/ExpeditionRewards.h"
#include "features/expeditions/collection/ExpeditionCollectionPanel.h"
#include "features/expeditions/idle/IdleGame.h"
#include "features/expeditions/idle/QuickIdleGamePanel.h"
#include "features/quests/selection/AreaPictures.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "lobby/buttons/OpenLobbyUIButton.h"
#include "masterdata/quests/ExpeditionAreaData.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/UIDropdown.h"
#include "ui/framework/screens/Dialogs.h"

REGISTER_COMPONENT(UIIdleGameMapPanel);

namespace {
using Node = NodeMap::IdleGameMapIconNode;

ExpeditionData& Rounds() { return ExpeditionData::GetInstance(); }
ExpeditionAreaData& Areas() { return ExpeditionAreaData::GetInstance(); }

// The one that every player is sent on first; its group is that of all idle expeditions.
RecordPtr<ExpeditionInformation> FirstRound() {
  return Rounds().GetDataInfo(ConfigIntData::GetInstance().GetConfig("1_forceGoExpeditionID"));
}

bool IsUnderWay(const RecordPtr<ExpeditionInformation>& round) {
  const auto record = FindExpedition(round->id);
  return record && record->isStarted;
}
}  // namespace

// ---- Setting it up

bool UIIdleGameMapPanel::Setup(int selectExpedID, Opening opening) {
  // Taken over ahead of the checks, so a call that returns false has replaced the callback all the
  // same, though not the selection.
  StartExpeditionCB = std::move(opening.StartExpeditionCB);
  const auto selected = Rounds().GetDataInfo(selectExpedID);
  if (!selected || selected->areaID < 1) return false;
  const auto running = FindRunningExpedition(selected->group);
  currentExpeditionID = opening.currentExpeditionID;
  // Stays -1 when nothing in the group is running, and then no valid round counts as the current
  // one.
  if (currentExpeditionID == -1 && running) currentExpeditionID = running->id;
  selectAreaID = selected->areaID;
  selectExpeditionID = selected->id;
  areaList.clear();
  infoList.clear();
  for (const auto& round : selected->group > 0 ? Rounds().GetDataInfosByGroup(selected->group)
                                               : ExpeditionData::Infos()) {
    if (round->areaID < 1 || (opening.onlySelectArea && round->areaID != selectAreaID)) continue;
    // Rounds of areas that cannot be opened are kept here too, while areaList leaves those areas
    // out. Three rounds in one open area make three entries here and a single id there.
    infoList[round->areaID].push_back(round);
    const auto area = Areas().GetDataInfo(round->areaID);
    if (!area) LogError(Format("找不到探索區域資料({0})", round->areaID));
    if (area && area->CanOpenArea() && !Contains(areaList, area->id)) areaList.push_back(area->id);
  }
  SetupArea();
  return true;
}

// A command that names none leads to where the crew is.
void UIIdleGameMapPanel::Setup(int expeditionID) {
  if (Setup(expeditionID, Opening())) return;
  const auto first = FirstRound();
  // With nothing running in the first round's group either, the selection stays as it was before
  // the call.
  const auto running = first ? FindRunningExpedition(first->group) : nullptr;
  if (running) Setup(running->id, Opening());
}

bool UIIdleGameMapPanel::SetupByQuestArea(int questAreaID) {
  const auto first = FirstRound();
  const auto area = Areas().GetDataInfoByQuestArea(questAreaID);
  // This way in needs a round of the first one's group to be running already, whichever area that
  // round lies in.
  if (!first || !area || !FindRunningExpedition(first->group)) return false;
  const auto rounds = Rounds().GetDataInfosByAreaGroup(area->id, first->group);
  return !rounds.empty() && Setup(rounds.front()->id, Opening());
}

void UIIdleGameMapPanel::Refresh(int currentExpeditionID) {
  this->currentExpeditionID = currentExpeditionID;
  if (const auto round = Rounds().Find(currentExpeditionID)) selectAreaID = round->areaID;
  UpdateUI();
}

void UIIdleGameMapPanel::AccountFetched() {
  const auto round = Rounds().Find(selectExpeditionID);
  const auto running = round ? FindRunningExpedition(round->group) : nullptr;
  if (running) Refresh(running->id);
}

void UIIdleGameMapPanel::enabled() {
  UIViewFlow::enabled();
  // Makes up for ShowNodes, which starts no centring while the panel is inactive.
  StartRoutine(DelayCenterOnNode());
}

// ---- Areas

void UIIdleGameMapPanel::SetupArea() {
  UpdateUI();
  if (!menuDropdown) return;
  std::vector<UIDropdownItem::Data> entries;
  for (int areaID : areaList) {
    // The id has to come back as an int, since any_cast throws on any other type.
    entries.push_back({Areas().GetAreaName(areaID), areaID,
                       [this](const std::any& id) { SelectArea(std::any_cast<int>(id)); }});
  }
  const auto found = std::ranges::find(areaList, selectAreaID);
  // The dropdown wants a position, not an id: with areas 4, 7 and 9, area 7 gives 1. An area that
  // is not in the list falls back to 0.
  menuDropdown->Setup(std::move(entries),
                      found == areaList.end() ? 0 : static_cast<int>(found - areaList.begin()));
}

void UIIdleGameMapPanel::SelectArea(int areaID) {
  // Without this check the lookup below would add an empty list for an unknown area, and front()
  // needs at least one round. Lists made in Setup are never empty, as each is created by its first
  // push_back.
  if (!infoList.contains(areaID)) return;
  selectAreaID = areaID;
  const ExpeditionData::Infos& rounds = infoList[areaID];
  const auto running = std::ranges::find_if(rounds, IsUnderWay);
  // A round under way is preferred; otherwise the area's first one is chosen, whatever was chosen
  // before.
  selectExpeditionID = (running == rounds.end() ? rounds.front() : *running)->id;
  ShowNodes(rounds);
  UpdateUI();
}

void UIIdleGameMapPanel::ShowNodes(const ExpeditionData::Infos& rounds) {
  std::vector<NodeMap::NodeData> nodes;
  for (const auto& round : rounds) {
    nodes.push_back(std::make_shared<NodeMap::IdleGameMapIconNodeData>(round));
  }
  // Chart and list share this handler, so a choice acts the same in both. It does not call
  // ShowNodes, so the nodes stay as they are and only their marks change.
  const auto click = [this](const NodeMap::NodeData& data) {
    selectExpeditionID = data->ID();
    UpdateUI();
  };
  if (mapController) mapController->Setup(nodes, click);
  if (mapScrollView) {
    mapScrollView->Show<Node>(nodes,
                              [click](Node& node, const auto& data) { node.Setup(data, click); });
  }
  if (IsActive()) StartRoutine(DelayCenterOnNode());
}

Routine UIIdleGameMapPanel::DelayCenterOnNode() {
  co_await EndOfFrame();
  // Read after the wait, so a choice made during the same frame is the one that gets centred.
  // Without a chart there is nothing to centre.
  auto* node = mapController ? mapController->GetNode(selectExpeditionID) : nullptr;
  if (node) node->CenterOnThis();
}

// ---- Drawing

void UIIdleGameMapPanel::UpdateUI() {
  const auto area = Areas().GetDataInfo(selectAreaID);
  const auto round = Rounds().Find(selectExpeditionID);
  areaNameLabel->SetText(area ? area->GetName() : "");
  expedNameLabel->SetText(round ? round->GetName() : "");
  if (area) {
    ShowAreaPictures(*area, areaBGTexture.Get(), areaLogoTexture.Get(), areaBGTexture_defaultName);
  }
  ExpeditionRewards::ShowPredicted(*predictedStuff_ScrollView, selectExpeditionID);

  const bool isOpen = round && round->CanOpenExpedition();
  const bool isCurrent = selectExpeditionID == currentExpeditionID;
  startBtn->SetInteractable(isOpen);
  SetText(startLabel, Caption::Get(isCurrent ? "round_collect" : "round_send"));
  // Being closed outweighs being current: a closed round shows the first text even if the crew is
  // on it.
  statusLabel->SetText(Caption::Get(!isOpen     ? "2_lobby_idleGame_cannotExpedition"
                                    : isCurrent ? "2_lobby_idleGame_isCurrent"
                                                : "2_lobby_idleGame_isNotCurrent"));
  quickIdleGameBtn->SetActive(isCurrent);
  if (mapController) mapController->SelectNode(selectExpeditionID, currentExpeditionID);
  for (Node* node : mapScrollView ? mapScrollView->Rows<Node>() : std::vector<Node*>()) {
    node->Select(node->Data().ID() == selectExpeditionID);
    node->SetCurrentNodeHint(node->Data().ID() == currentExpeditionID);
  }
  UpdateExpdStatus();
}

// Runs every frame and at the end of UpdateUI. The time belongs to the current round, so the block
// is hidden while another one is chosen.
void UIIdleGameMapPanel::UpdateExpdStatus() {
  const auto record = FindExpedition(currentExpeditionID);
  statusRoot->SetActive(record && selectExpeditionID == currentExpeditionID);
  if (!record) return;
  const auto clock = ExpeditionClock::OfIdle(record->id);
  const int seconds = clock.Elapsed(record->startDateTime());
  cumulativeTime->SetText(ExpeditionClock::Text(seconds));
  // Reaching the cap is enough: with a cap of 3600, the hint is hidden at 3599 seconds and shown
  // at 3600.
  SetShown(idleGameReachHint, seconds >= clock.cap);
}

// ---- Buttons

Routine UIIdleGameMapPanel::StartExpedition() {
  // Copied before the question is asked, so the round that is sent is the one the player was asked
  // about, even if the choice changes while the dialog is open.
  const int id = selectExpeditionID;
  if (id < 1) co_return;
  if (id != currentExpeditionID &&
      !co_await Confirm(Caption::Get("2_lobby_idleGame_warning_title"),
                        Caption::Get("2_lobby_idleGame_warning_content"))) {
    co_return;
  }
  // The local copy keeps the function alive while it runs, even if it leads to another Setup that
  // replaces the member.
  if (const auto start = StartExpeditionCB) {
    start(id);
  } else if (IdleGame* idle = IdleGame::OfLobby()) {
    idle->SelectCallback(id);
  }
}

void UIIdleGameMapPanel::GoQuestMap() {
  const auto area = Areas().GetDataInfo(selectAreaID);
  if (!area) return;
  Close();
  LobbyMode::instance->Panels().OpenQuestMap(area->questAreaID, -1);
}

void UIIdleGameMapPanel::GoQuickIdleGame() {
  // Goes by the round under way, not the chosen one, which matches the button being shown only
  // when the two are the same.
  if (const auto round = Rounds().Find(currentExpeditionID)) {
    QuickIdleGamePanel::Open({}, round->group, round->id);
  }
}

void UIIdleGameMapPanel::GoCollection() {
  const auto round = Rounds().Find(selectExpeditionID);
  auto* panel = round ? ExpeditionCollectionPanel::Open(collectionLobbyUIBtn.Get()) : nullptr;
  if (!panel) return;
  panel->SetExpedition(round->id, round->group);
  // The collection may be closed after this panel is gone, hence the Ref that is tested first.
  panel->AddCloseCallback([self = Ref(this)](int expeditionID) {
    const auto shown = Rounds().Find(expeditionID);
    if (!self || !shown) return;
    // Just the area of the returned id counts, as SelectArea picks the round itself. SetupArea has
    // to come second, because it places the dropdown by the selectAreaID set here.
    self->SelectArea(shown->areaID);
    self->SetupArea();
  });
}
