// The pages that explain a feature, and what opens them: by themselves the first time that its
// screen is shown, and again by its help button.
//
//   "TutorialPageTrigger": { "Flag": "GACHA", "hasTex": true },
//   "Button": { "onClick": "TutorialPageTrigger.Trigger" }
#pragma once

#include <functional>
#include <string>

#include "engine/objects/ComponentType.h"
#include "lobby/HelpPages.h"

class Pager;

class TutorialPage : public Component, public HelpPage {
 public:
  // With the entries of the table "Helper"; without any, with its child for the player's language.
  void Open(const std::string& helperKey) override;
  void Close() { SetActive(false); }
  // For a page that opens by a button of its own.
  void SetPassiveFlag(const std::string& helperKey) { flag = helperKey; }
  void OnClk();

 private:
  std::string flag;
  Ref<Pager> page;

  FIELDS(TutorialPage, Component, flag, page)
  OPERATIONS(TutorialPage, OnClk, Close)
};

class TutorialPageTrigger : public Component, public HelpPageTrigger {
 public:
  void SetFlag(const std::string& flag) override { Flag = flag; }
  // Opens the page whether it has been seen or not.
  void Trigger() { OpenPage(); }
  // Opens it if it has not been seen.
  void CheckPageOpen();

  // Chooses the entries, and is the account's flag that says that they have been seen.
  std::string Flag;
  // The page does not open by itself before the account holds this one.
  std::string triggerAfterFlag;
  // Whether the pages have pictures.
  bool hasTex = false;
  Ref<TutorialPage> Page;
  // For a screen that is not ready for it yet: the check waits while this answers true.
  std::function<bool()> isTargetObjectOpening;

  void enabled() override;
  void started() override;
  void frame() override;

 private:
  void OpenPage();

  bool isStart = false, isPageAlreadyOpened = false;

  FIELDS(TutorialPageTrigger, Component, Flag, triggerAfterFlag, hasTex, Page)
  OPERATIONS(TutorialPageTrigger, Trigger)
};
