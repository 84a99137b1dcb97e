/*
 * Joins a campaign's front page with its quests and switches between the two layers. Enabling it
 * ties the page to this screen, shows the front layer and starts the page, whose record then
 * decides whether the quests can be opened. A quest chosen in the list comes back to SelectQuest,
 * which sends the campaign's own quests through the page's EnterPVE. Page and screen point at each
 * other, and whichever closes first takes the other along.
 */
#include "features/events/campaigns/UICampaignQuest.h"

#include <algorithm>
#include <utility>

#include "engine/widgets/Optional.h"
#include "features/events/campaigns/MapSelector.h"
#include "features/events/campaigns/UICampaignInfo.h"
#include "features/quests/map/QuestMapPanel.h"
#include "model/features/CampaignInfo.h"

REGISTER_COMPONENT(UICampaignQuest);

void UICampaignQuest::SetupCampaign(const std::string& campaign) {
  for (const Ref<UICampaignInfo>& page : allCampaign) {
    if (page) page->Setup(campaign);
  }
}

QuestScreen* UICampaignQuest::Map() { return questUI.Get(); }

bool UICampaignQuest::IsRefreshing() const { return campaignUI && campaignUI->IsRefreshing(); }

bool UICampaignQuest::PlayBGM() { return campaignUI && campaignUI->PlayBGM(); }

// ---- Coming and going

bool UICampaignQuest::HasLayers() const {
  return campaignUI && (showQuestByNode ? bool(questMapPanel) : bool(questUI));
}

void UICampaignQuest::enabled() {
  UIViewFlow::enabled();
  if (!HasLayers()) return Close();
  // Set before the page becomes active, because its Close needs the pointer to close this screen
  // too.
  campaignUI->uICampaignQuest = this;
  ShowFirstLayer(true);
  campaignUI->SetActive(true);
  // Taken out before the call, so it runs once. It may also hide the screen, hence the check of
  // IsActive below.
  if (const auto once = std::exchange(enableCB, nullptr)) once();
  if (isOpenQuestOnStart && IsActive()) StartRoutine(OpenQuestOnStart());
}

// It begins on the front page the next time, also after it was merely hidden.
void UICampaignQuest::disabled() {
  UIViewFlow::disabled();
  SetShown(questUI, false);
  SetShown(questMapPanel, false);
}

void UICampaignQuest::Close() {
  if (campaignUI) {
    campaignUI->uICampaignQuest = nullptr;
    campaignUI->Close();
  }
  UIViewFlow::Close();
}

// The page's request keeps the screen covered meanwhile.
Routine UICampaignQuest::OpenQuestOnStart() {
  co_await Until([this] { return !IsRefreshing(); });
  EnterMapMode();
}

// ---- The layers

void UICampaignQuest::ShowFirstLayer(bool isShown) {
  isOnFirstLayer = isShown;
  campaignUI->SwitchActive(isShown);
}

void UICampaignQuest::EnterMapMode() {
  if (!IsActive() || !isOnFirstLayer || !campaignUI->campaignInfo) return;
  const int areaID = campaignUI->campaignInfo->areaID;
  ShowFirstLayer(false);
  if (questUI) {
    // The list gives up by itself when the server does not answer.
    questUI->closeCB = [this] { ShowFirstLayer(true); };
    questUI->Setup(areaID, [this](int area, int quest, const MapSelector::Selection& usual) {
      SelectQuest(area, quest, usual);
    });
  }
  if (questMapPanel) {
    questMapPanel->PresetData(areaID, -1);
    questMapPanel->SetActive(true);
  }
  RefreshViewFlowPanels();
}

void UICampaignQuest::BackActivityMode() {
  SetShown(questUI, false);
  SetShown(questMapPanel, false);
  ShowFirstLayer(true);
  // Fetched again, since playing quests may have changed the record.
  campaignUI->UpdateCampaign();
}

void UICampaignQuest::RefillQuests() {
  if (questUI) questUI->RefillQuests();
}

void UICampaignQuest::SelectQuest(int areaID, int questID, const MapSelector::Selection& usual) {
  const auto& campaign = campaignUI->campaignInfo;
  if (campaign && std::ranges::count(campaign->questIDs, questID) > 0) {
    campaignUI->EnterPVE(questID);
  } else if (usual) {
    usual(areaID, questID);
  }
}
