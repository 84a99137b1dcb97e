// The lobby's strip of campaigns, with the shortcuts of held passes, the way to the task groups and
// the benefits. It only reads the account; the lobby has it drawn anew after each refresh.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"

class BaseUITable;
class Label;
class Picture;
class ProgressBar;
class Sprite;
class UIBenefitList;
struct CampaignInfo;

// The way into one campaign. It hides while there is none to be seen under its key.
class CampaignButton : public Component {
 public:
  // Which variant of the banner it shows.
  enum class LobbyType { None, Main, Sub };

  // Also shows it.
  void Setup(std::string key, LobbyType variant = LobbyType::None);
  void RefreshUI();
  void DisableButton() { SetActive(false); }
  void OnClk();

  void enabled() override { RefreshUI(); }

 private:
  void ShowBanner(const CampaignInfo& info);
  // The name and the message have one place.
  Routine TakeTurns();

  std::string type;
  LobbyType lobbyType = LobbyType::None;
  // ---- Any of these may be missing.
  Ref<Sprite> icon;
  Ref<Label> iconName, displayMsg;
  // When it ends, and how long that is from now: "5 days".
  Ref<Label> restTime, timeLeft;
  Ref<Picture> texture;
  Ref<ProgressBar> progress;

  Ref<Object> banner;
  RoutineHandle turns_;

  FIELDS(CampaignButton, Component, type, icon, iconName, restTime, timeLeft, displayMsg, texture,
         progress)
  OPERATIONS(CampaignButton, OnClk, DisableButton)
};

class LobbyCampaignUI : public Component {
 public:
  // An entrance that has its own place in the layout.
  struct Campaign {
    std::string type;
    Ref<CampaignButton> ui;
    FIELDS(Campaign, void, type, ui)
  };

  void RefreshUI();

  void enabled() override { RefreshUI(); }

 private:
  void ShowCampaigns();
  void ShowPasses();
  void SetTaskGroupEntranceState();

  // ---- Any of these may be missing.
  std::vector<Campaign> campaignUI;
  // The first of the listed campaigns; the table has the others.
  Ref<CampaignButton> autoCampaign_main;
  Ref<BaseUITable> autoCampaign_table, qualify_table;
  // Lies under both, and hides with them.
  Ref<Object> autoCampaign_ground;
  Ref<Object> taskGroupEntrance;
  Ref<UIBenefitList> benefitList;

  FIELDS(LobbyCampaignUI, Component, campaignUI, autoCampaign_main, autoCampaign_table,
         autoCampaign_ground, qualify_table, taskGroupEntrance, benefitList)
  OPERATIONS(LobbyCampaignUI, RefreshUI)
};
