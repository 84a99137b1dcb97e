/*
 * Opens, finds and closes the screens of all features, kept by key in `uiList_`. OpenUI settles
 * the key, reuses a screen that is not covered or loads one, and hands those with a UIViewFlow to
 * OpenInStages, which also notes how to close them in `closeCBList_`. Close uses that action, or
 * else just hides the screen. OpenScreen and OpenByConfig only turn a name into a package and
 * asset and end in OpenUI.
 */
#include "lobby/LobbyScreens.h"

#include <algorithm>
#include <memory>

#include "core/Ports.h"
#include "core/files/FileManager.h"
#include "core/scenes/AndroidBackManager.h"
#include "core/scenes/CoRoutineHub.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/LangMaintainData.h"
#include "core/texts/ReplaceAll.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyMode.h"
#include "lobby/popups/LevelUpUI.h"
#include "lobby/ports/StoryPorts.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(LobbyScreens);

namespace {

// Stays when all screens close, as does a notice of a gained level under any other name.
constexpr std::string_view kLevelUpKey = "lobbyui_LevelUp_player";

struct ScreenRow {
  LobbyScreen screen;
  const char* configKey;
  // Tutorials wait for it.
  bool tellsTutorial = false;
};
constexpr ScreenRow kScreens[] = {
    {LobbyScreen::CharaProfile, "2_lobby_charaProfile", true},
    {LobbyScreen::BaseCharaProfile, "2_lobby_baseCharaProfile", true},
    {LobbyScreen::CharaPotential, "2_lobby_charaPotentail"},
    {LobbyScreen::CharaEquipment, "2_lobby_charaEquipment"},
    {LobbyScreen::EquipmentRefine, "2_lobby_equipmentRefine"},
    {LobbyScreen::EquipmentSell, "2_lobby_equipmentSell"},
    {LobbyScreen::EquipmentLimitBreak, "2_lobby_equipmentLimitBreak"},
    {LobbyScreen::CharaProfileLibrary, "2_lobby_cardLibraryProfile", true},
    {LobbyScreen::LibrarySpecific, "2_lobby_CardLibrary_Specific"},
    {LobbyScreen::CardSelector, "2_lobby_cardSelector"},
    {LobbyScreen::TagSelect, "2_lobby_TagSelect"},
    {LobbyScreen::MemoryCardProfile, "2_lobby_memoryCardProfile", true},
    {LobbyScreen::MemoryCardProfileLibrary, "2_lobby_memoryCardLibraryProfile", true},
    {LobbyScreen::SkinPanel, "2_lobby_skinPanel"},
    {LobbyScreen::SortNFilter, "2_lobby_sortNFilter"},
};
// The result of the search is used unchecked, so every value of LobbyScreen needs a row in
// `kScreens`.
const ScreenRow& RowOf(LobbyScreen screen) {
  return *std::find_if(std::begin(kScreens), std::end(kScreens),
                       [screen](const ScreenRow& row) { return row.screen == screen; });
}

// Entrances are screens that open in the dark.
struct Entrance {
  std::string_view key;
  bool needCloseBlocker;
};
constexpr Entrance kEntrances[] = {{"lobbyui_CastleEntrance", true},
                                   {"lobbyui_GachaEntrance", false}};
constexpr float kEntranceSeconds = 1.45f;

std::string KeyOf(const std::string& bundleName, const std::string& uiName) {
  return bundleName + "_" + uiName;
}

bool IsShown(const Ref<Object>& screen) { return screen && screen->IsActive(); }

// A screen without a UIViewFlow never counts as covered, so it is always reused and never gets a
// second copy.
bool IsCovered(const Object& screen) {
  const auto* flow = screen.Get<UIViewFlow>();
  return flow && flow->IsCovered();
}
// Of a screen that is opened again, the next one's key.
std::string NextKey(const std::string& key) { return key + "+"; }

// Tutorials and the loading overlay are not closed along with the others.
bool StaysOpen(const Object& screen) {
  return StoryPorts::Current().isTutorial(screen) || UILoading::IsUILoading(&screen);
}

}  // namespace

// ---- Opening

Object* LobbyScreens::OpenUI(std::string bundleName, const std::string& uiName, bool active,
                             bool isRoot, Object* overwriteRoot) {
  if (!LobbyMode::IsInLobby() || bundleName.empty() || uiName.empty()) return nullptr;
  std::string langTag;
  if (bundleName.find(ProjectConfig::KeyWord::LANGUAGE) != std::string::npos) {
    bundleName = ReplaceAll(bundleName, ProjectConfig::KeyWord::LANGUAGE, "");
    langTag = LangMaintainData::GetLangTag();
  }
  const std::string name = KeyOf(bundleName, uiName);
  if (isRoot) {
    // Null here means "already there" and not a failure, so a caller that needs the object must
    // have kept it. Without this check CloseOthers would close the very screen that is asked for.
    if (name == lastSelectUIKey_ && ::IsShown(uiList_.Get(name))) return nullptr;
    lastSelectUIKey_ = name;
    // Comes before the search below, which then sees what is still covered once the others have
    // closed.
    CloseOthers();
  }
  // Follows the copies of one screen until one is free or missing. Example: if "a_b" and "a_b+"
  // are both covered, the key becomes "a_b++", and a new screen is loaded if there is none under
  // it.
  std::string key = name;
  Object* screen = uiList_.Get(key).Get();
  while (screen && IsCovered(*screen)) screen = uiList_.Get(key = NextKey(key)).Get();
  if (!screen) {
    screen = FileManager::OpenUI(
        bundleName, uiName, overwriteRoot ? overwriteRoot : GetRootTransform(), false, langTag);
    if (!screen) return nullptr;
    uiList_[key] = screen;
    // ReleaseUI leaves the close action of a destroyed screen behind. It holds that screen's flow,
    // and OpenInStages would not replace it, so it has to go before the new screen is set up.
    closeCBList_.Remove(key);
  }
  // Copies get the plain name without any "+", and OpenInStages compares this name with the
  // entrances, so it is set first.
  screen->SetName(name);
  if (screen->Get<UIViewFlow>()) {
    OpenInStages(key, *screen, active);
  } else {
    screen->SetActive(active);
  }
  return screen;
}

void LobbyScreens::OpenInStages(const std::string& key, Object& screen, bool active) {
  Ref<UIViewFlow> flow = screen.Get<UIViewFlow>();
  // The flow is told first whether it is to show; the end of the fade and PrepareState build on
  // that.
  flow->FirstSetting(active);
  auto entrance = std::find_if(std::begin(kEntrances), std::end(kEntrances),
                               [&](const Entrance& entry) { return entry.key == screen.Name(); });
  if (entrance == std::end(kEntrances)) {
    // With no fade to wait for, its end is reported at once.
    flow->FadeOutFinished();
  } else {
    // The lock lives in the `end` action, so it lasts as long as the blocker keeps that action.
    // The flow hears of the end of the fade only then.
    auto lock = std::make_shared<BackKeyLock>();
    GetObject().GetOrAdd<LobbyBlocker>().CustomBlockerStart(
        {.toBlack = true,
         .closes = entrance->needCloseBlocker,
         .duration = kEntranceSeconds,
         .end = [flow, lock] { flow->FadeOutFinished(); }});
  }
  CoRoutineHub::GetInstance().StartRoutine(flow->PrepareState());
  // A reused screen already has its action, so this happens once for each loaded screen.
  if (!closeCBList_.Contains(key)) closeCBList_[key] = [flow] { flow->Close(); };
}

Object* LobbyScreens::OpenByConfig(const std::string& key, bool active, bool isRoot) {
  auto& config = ConfigStringData::GetInstance();
  return OpenUI(config.GetConfig(key + "_uiBundle"), config.GetConfig(key + "_uiAsset"), active,
                isRoot);
}

Object* LobbyScreens::OpenScreen(LobbyScreen screen, bool active) {
  const ScreenRow& row = RowOf(screen);
  // The message goes out before the screen opens, and it is the same text for every row marked
  // `tellsTutorial`.
  if (row.tellsTutorial && CorePorts::Current().inTutorial()) {
    CorePorts::Current().tellTutorial("GetCharaProfileUI");
  }
  return OpenByConfig(row.configKey, active, false);
}

// ---- Closing

void LobbyScreens::Close(const std::string& key) {
  // A copy of the reference, because the entry itself may move while the screen closes. Unknown
  // and hidden screens end at the next line, so closing twice does no harm.
  const Ref<Object> screen = uiList_.Get(key);
  if (!::IsShown(screen) || StaysOpen(*screen)) return;
  // The action may ask for other screens, which moves the list's entries.
  if (const Action close = closeCBList_.Get(key)) return close();
  screen->SetActive(false);
}

void LobbyScreens::CloseOthers() {
  // Walks over a copy, since a close action may open further screens and change `uiList_` during
  // the loop.
  const auto screens = uiList_;
  for (const auto& [key, screen] : screens) Close(key);
}

void LobbyScreens::CloseAllUI() {
  const auto screens = uiList_;
  for (const auto& [key, screen] : screens) {
    if (key == kLevelUpKey || (screen && screen->Get<LevelUpUI>())) continue;
    // Found out before Close, after which the screen would no longer count as shown. Such a screen
    // is still closed, by hiding it; the warning only names it.
    const bool isPlain = ::IsShown(screen) && !StaysOpen(*screen) && !closeCBList_.Contains(key);
    if (isPlain) LogWarning("[CloseAll] NoCloseCB:" + key);
    Close(key);
  }
  // Comes last, since the close actions above still work on their flows.
  UIViewFlow::ClearViewFlow(false);
}

void LobbyScreens::ReleaseUI(const std::string& bundleName, const std::string& uiName) {
  // Takes only the copy in front: with "a_b" and "a_b+" both shown, "a_b+" goes and "a_b" stays.
  const std::string key = FrontKey(KeyOf(bundleName, uiName));
  if (const Ref<Object> screen = uiList_.Get(key)) screen->Destroy();
  uiList_.Remove(key);
}

// ---- Finding

Object* LobbyScreens::GetUI(const std::string& bundleName, const std::string& uiName) const {
  return uiList_.Get(FrontKey(KeyOf(bundleName, uiName))).Get();
}

// Goes on only while the next copy is shown. If "a_b+" is hidden the answer is "a_b", even when
// that one is hidden or was never loaded, so callers must still expect null from the list.
std::string LobbyScreens::FrontKey(std::string key) const {
  while (::IsShown(uiList_.Get(NextKey(key)))) key = NextKey(key);
  return key;
}

std::vector<Object*> LobbyScreens::GetActiveUIs() const {
  std::vector<Object*> shown;
  for (const auto& [key, screen] : uiList_) {
    if (::IsShown(screen)) shown.push_back(screen.Get());
  }
  return shown;
}

Object* LobbyScreens::GetRootTransform() const { return WidgetCamera.Get(); }

bool LobbyScreens::IsShown(LobbyScreen screen) const {
  auto& config = ConfigStringData::GetInstance();
  const std::string key = RowOf(screen).configKey;
  return ::IsShown(GetUI(config.GetConfig(key + "_uiBundle"), config.GetConfig(key + "_uiAsset")));
}
