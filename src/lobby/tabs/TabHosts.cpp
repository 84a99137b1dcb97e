// The screens whose toggles are tabs.
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Toggle.h"
#include "lobby/buttons/OpenLobbyUIButton.h"
#include "lobby/ports/FeaturePorts.h"
#include "lobby/tabs/UIOpenLibraryPanel.h"
#include "lobby/tabs/UIOpenPanel.h"
#include "ui/framework/cells/UITemplateCard.h"

REGISTER_COMPONENT(TabHost);
REGISTER_COMPONENT(UIOpenPanel);
REGISTER_COMPONENT(UIOpenLibraryPanel);

namespace {
// The task screen's tab of achievements.
constexpr int kAchievementTab = 4;

// A page that is a screen goes through its own Close, so that its override runs; a plain object is
// only switched off. Pages that are missing or already hidden are passed over, so closing twice
// does no harm.
void ClosePage(const Ref<Object>& page) {
  if (!page || !page->IsActive()) return;
  UIViewFlow* screen = page->Get<UIViewFlow>();
  screen ? screen->Close() : page->SetActive(false);
}
}  // namespace

// ---- Both

void TabHost::created() {
  // A host without toggles has no page to offer and closes at once.
  if (uiToggle.empty()) return Close();
  for (const Ref<Toggle>& toggle : uiToggle) toggle->group = static_cast<int>(group);
}

void TabHost::enabled() {
  UIViewFlow::enabled();
  const int active = GetActiveToggleIndex();
  // Reopening the host moves no toggle by itself, so the page of the one that is on has to be
  // shown from here.
  if (!isFirstTime && active >= 0) ShowPageOf(*uiToggle[static_cast<size_t>(active)]);
}

void TabHost::ClickToggleCB() {
  Toggle* toggle = Toggle::Current();
  // A toggle that has just gone off is ignored; the one that went on shows its page and sees to
  // the others.
  if (toggle && toggle->Value()) ShowPageOf(*toggle);
}

int TabHost::GetActiveToggleIndex() const {
  for (size_t i = 0; i < uiToggle.size(); ++i) {
    if (uiToggle[i] && uiToggle[i]->Value()) return static_cast<int>(i);
  }
  return -1;
}

// ---- Screens of the lobby as pages

void UIOpenPanel::ShowPageOf(Toggle& toggle) {
  auto* button = toggle.GetComponent<OpenLobbyUIButton>();
  if (!button) {
    // Returns before anything is closed, so the page that is open stays.
    return LogWarning("Didn't attach OpenLobbyUIButton. toggle: " + toggle.GetObject().Name());
  }
  ClosePages();
  isFirstTime = false;
  Object* page = button->TriggerGetGO(false);
  if (!page) return;
  // Bundle and name together stand for the page: "lobby" and "shop" give "lobby_shop". Choosing
  // the same page again overwrites its entry instead of adding a second one.
  const std::string key = button->bundleName + "_" + button->uiName;
  uiList[key] = page;
  UIViewFlow* screen = page->Get<UIViewFlow>();
  if (screen && !button->specifyDisplayType.empty()) {
    // Set before the page is activated, so that it is in place when the page's enabled() runs.
    screen->displayType = button->specifyDisplayType;
  }
  // "team" may stand anywhere in the key, in the bundle's name too. Showing such a page is left to
  // the port.
  if (key.find("team") != std::string::npos) return FeaturePorts::Current().showTeamPage(*page);
  page->SetActive(true);
}

void UIOpenPanel::ClosePages() {
  // The loop runs over a copy, so it stays valid even if closing a page leads to a change of
  // uiList.
  const auto pages = uiList;
  for (const auto& [key, page] : pages) ClosePage(page);
}

void UIOpenPanel::Close() {
  ClosePages();
  UIViewFlow::Close();
}

// ---- The collection

void UIOpenLibraryPanel::enabled() {
  TabHost::enabled();
  UpdateTabLabel();
}

void UIOpenLibraryPanel::ShowPageOf(Toggle& toggle) {
  PreparePages();
  // The others first: closing a screen also hides those that were opened after it.
  Ref<Object> chosen;
  // Toggle and page belong together by index, up to the end of the shorter list. With five toggles
  // and four pages, the fifth toggle closes all four and `chosen` stays empty.
  for (size_t i = 0; i < uiToggle.size() && i < uiList.size(); ++i) {
    if (uiToggle[i].Get() == &toggle) {
      chosen = uiList[i];
    } else {
      ClosePage(uiList[i]);
    }
  }
  SetShown(chosen, true);
  isFirstTime = false;
}

void UIOpenLibraryPanel::PreparePages() {
  const FeaturePorts& ports = FeaturePorts::Current();
  if (uiTaskPanel) ports.presetTaskTab(*uiTaskPanel, kAchievementTab);
  if (!equipmentPanel) return;
  // The catalogue may call back after this panel is gone, so the callback holds a Ref and tests it
  // first.
  ports.showEquipmentCatalogue(*equipmentPanel, [self = Ref(this)](const auto& assets) {
    if (self) self->ClickEquipmentCB(assets);
  });
}

void UIOpenLibraryPanel::ClickEquipmentCB(const std::vector<std::shared_ptr<Asset>>& assets) {
  // With an empty list the details keep what they showed before.
  if (equipmentInfo && !assets.empty()) equipmentInfo->Setup(0, assets.front());
}

void UIOpenLibraryPanel::UpdateTabLabel() {
  // Found and known. Nobody counts them here, so the captions leave them out.
  const std::vector<std::string> counts{"0", "0"};
  SetText(achivementTabLabel, Caption::Get("2_lobby_library_tab_achivement"));
  SetText(cardTabLabel, Caption::Get("2_lobby_library_tab_card", counts));
  SetText(monsterTabLabel, Caption::Get("2_lobby_library_tab_monster", counts));
  SetText(equipmentTabLabel, Caption::Get("2_lobby_library_tab_equipment", counts));
}

void UIOpenLibraryPanel::Close() {
  for (const Ref<Object>& page : uiList) {
    // Only pages that are screens are closed; plain objects keep their state.
    if (page && page->Get<UIViewFlow>()) ClosePage(page);
  }
  UIViewFlow::Close();
}
