/*
 * Fills and shows help pages, and decides when a feature's page opens by itself. The trigger
 * checks when it starts and whenever it is enabled later, or once from frame if the screen first
 * has to get ready. Both this check and the help button end in OpenPage, but only the check reads
 * and sets the account's flag.
 */
#include "story/tutorial/TutorialPage.h"

#include "core/texts/LangMaintainData.h"
#include "engine/objects/Object.h"
#include "lobby/LobbyMode.h"
#include "masterdata/lobby/HelperData.h"
#include "model/ClientData.h"
#include "story/tutorial/TutorialSystem.h"
#include "ui/framework/screens/UIViewFlow.h"
#include "ui/framework/widgets/Pager.h"

REGISTER_COMPONENT(TutorialPage);
REGISTER_COMPONENT(TutorialPageTrigger);

void TutorialPage::OnClk() {
  if (!flag.empty()) Open(flag);
}

void TutorialPage::Open(const std::string& helperKey) {
  if (page && !helperKey.empty()) {
    if (const auto entries = HelperData::GetInstance().GetDataInfos(helperKey); !entries.empty()) {
      // The pager draws itself when it is shown.
      SetActive(false);
      page->SetupFromData(entries);
      return SetActive(true);
    }
  }
  SetActive(true);
  if (Object* inLanguage = GetObject().Find(LangMaintainData::GetLangTag())) {
    inLanguage->SetActive(true);
  }
}

void TutorialPageTrigger::started() {
  // An enabling before the start does nothing, so the first check is made up for here.
  isStart = true;
  enabled();
}

void TutorialPageTrigger::enabled() {
  if (isStart && !isTargetObjectOpening) CheckPageOpen();
}

void TutorialPageTrigger::frame() {
  if (isTargetObjectOpening && !isPageAlreadyOpened && !isTargetObjectOpening()) CheckPageOpen();
}

void TutorialPageTrigger::CheckPageOpen() {
  if (Flag.empty()) return;
  // Set before the tests, as it means that the check was made, not that a page came. It ends the
  // polling in frame.
  isPageAlreadyOpened = true;
  ClientData& account = ClientData::instance();
  if (!triggerAfterFlag.empty() && !account.HasFlag(triggerAfterFlag)) return;
  if (TutorialSystem::InTutorial() || account.HasFlag(Flag)) return;
  account.SetFlag(Flag);
  OpenPage();
}

void TutorialPageTrigger::OpenPage() {
  if (Flag.empty()) return;
  // The page is created once and used again for later openings.
  if (!Page) {
    const std::string key = hasTex ? "2_lobby_tutorial" : "2_lobby_tutorialNoTex";
    Page = LobbyMode::instance->Screens().OpenUIByConfig<TutorialPage>(key, false);
    if (!Page) return;
    UIViewFlow::PutUIToTheTop(Page->GetObject());
  }
  Page->Open(Flag);
}
