/*
 * Lets the player pick a language and stores its ID in ClientConfig. Opening the panel fills
 * langList, remembers the current ID in idBefore_ and draws the options; the other steps depend on
 * that. Indexes are positions in langList, not language IDs. A pick in the list is stored at once
 * by SelectLanguage and confirmed later, whereas the dialog goes straight to ChangeLangOptCB. Both
 * ways end there, and the comparison with idBefore_ decides whether the game restarts.
 */
#include "settings/menu/LanguageSetting.h"

#include <algorithm>
#include <string>

#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/Localizer.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/widgets/Optional.h"
#include "settings/menu/UISystem.h"
#include "ui/framework/lists/BaseUITable.h"
#include "ui/framework/screens/Questions.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/screens/UIPopUpOptions.h"
#include "ui/framework/screens/UIViewAnimate.h"

REGISTER_COMPONENT(LanguageSetting);

namespace {
constexpr const char* kKey = ClientConfigKey::ForNumber::system_language;

int CurrentID() { return ClientConfig::Get<int>(kKey); }
}  // namespace

std::vector<LangMaintainInformation> LanguageSetting::Languages() {
  // A copy, so that dropping entries leaves the shared table whole.
  std::vector<LangMaintainInformation> languages = LangMaintainData::GetInstance().GetTable();
  std::erase_if(languages, [](const LangMaintainInformation& language) {
    const std::string key = "x_language_visible_controller_" + language.tag;
    // Either the table or the configuration can hide a language. The configuration does so with
    // exactly 0; other numbers leave it in the list.
    return language.invisible || ConfigIntData::GetInstance().GetConfig(key) == 0;
  });
  return languages;
}

void LanguageSetting::enabled() {
  SetShown(switchLanguageBtn, ProjectConfig::CAN_SWITCH_LANGUAGE);
  if (!ProjectConfig::CAN_SWITCH_LANGUAGE) return;
  langList = Languages();
  // SelectLanguage overwrites the stored ID, so this copy is what later tells whether the language
  // differs from the one at opening.
  idBefore_ = CurrentID();
  SetText(nowLanguageLabel, LangMaintainData::GetInstance().GetDataInfo(CurrentID()).lang);
  ShowList();
}

void LanguageSetting::ShowList() {
  // Hidden first, because Mark brings it back only if the current language is among the options.
  SetShown(selectLanguageHint, false);
  // The table is used while there are no buttons yet. Its callback fills languageOptions, so later
  // openings take the loop below.
  if (languageOptions.empty() && languageOptionsTable) {
    return languageOptionsTable->Show<UIPopUpOptions_selection>(
        langList, [this](UIPopUpOptions_selection& option, const auto&, int index) {
          // Has to come before ShowOption, as Mark looks the button up in this vector. From the
          // second row on the size is already right and nothing changes.
          languageOptions.resize(langList.size());
          languageOptions[static_cast<size_t>(index)] = &option;
          ShowOption(option, index);
        });
  }
  // There may be more buttons than languages: with five buttons and three languages, indexes 3 and
  // 4 are hidden. The count also advances past missing buttons, to stay in step with langList.
  for (int index = 0; const auto& option : languageOptions) {
    SetShown(option, IsListed(index));
    if (option && IsListed(index)) ShowOption(*option, index);
    ++index;
  }
}

void LanguageSetting::ShowOption(UIPopUpOptions_selection& option, int index) {
  const LangMaintainInformation& language = langList[static_cast<size_t>(index)];
  option.Setup(
      index, [self = Ref(this)](int chosen) { self->SelectLanguage(chosen); }, language.lang);
  if (language.id == CurrentID()) Mark(index);
}

void LanguageSetting::SelectLanguage(int index) {
  if (!IsListed(index)) return;
  Mark(index);
  // Stored before the texts are refreshed, so that they can come up in the new language.
  ClientConfig::Set(kKey, langList[static_cast<size_t>(index)].id);
  const auto* panel = GetObject().GetInParents<UIViewAnimate>();
  if (!panel) return;
  for (Localizer* text : panel->GetObject().GetAllInChildren<Localizer>()) {
    // A text without a key has nothing to look up and keeps its wording.
    if (!text->key.empty()) text->Refresh();
  }
}

void LanguageSetting::Mark(int index) {
  // Remembered even if there is no hint to move, since ChangeLauguageByOption confirms this index.
  selectLanguage_uiIdx = index;
  if (!selectLanguageHint || index >= std::ssize(languageOptions)) return;
  selectLanguageHint->SetParent(&languageOptions[static_cast<size_t>(index)]->GetObject());
  // The hint has a new parent, so its old offset is cleared to place it on the marked button.
  MiscUtilities::ResetLocalTransformation(*selectLanguageHint);
  selectLanguageHint->SetActive(true);
}

Routine LanguageSetting::AskForLanguage() {
  std::vector<std::string> names;
  for (const LangMaintainInformation& language : langList) names.push_back(language.lang);
  const auto index = co_await AskForOption(
      Caption::Get("uipop_system"), Caption::Get("2_lobby_system_changeLanguage_msg"), names);
  if (index) ChangeLangOptCB(*index);
}

void LanguageSetting::ChangeLauguageByOption() {
  const int index = selectLanguage_uiIdx;
  // The index starts at -1, which IsListed rejects, so confirming with nothing marked has no
  // effect.
  if (IsListed(index) && langList[static_cast<size_t>(index)].id != idBefore_) {
    ChangeLangOptCB(index);
  }
}

void LanguageSetting::ChangeLangOptCB(int index) {
  if (!IsListed(index)) return;
  const int id = langList[static_cast<size_t>(index)].id;
  // Reached with the same ID from the dialog; ChangeLauguageByOption filters that case out
  // beforehand.
  if (id == idBefore_) {
    const std::string same = Caption::Get("2_lobby_system_changeLanguage_same");
    return toast ? toast->QuickMsg(same) : UIPopUpNoReply::Quick(same);
  }
  ClientConfig::Set(kKey, id);
  UISystem::RestartAtTitle();
}
