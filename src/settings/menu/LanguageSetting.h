// The choice of language: by a button that opens the options dialog, or in a list that stands in
// the panel and is confirmed. The panel speaks the marked language at once; to confirm another than
// before starts the game anew at the title. Any of the widgets may be missing.
#pragma once

#include <vector>

#include "core/texts/LangMaintainData.h"
#include "engine/objects/ComponentType.h"

class BaseUITable;
class Label;
class UIPopUpNoReply;
class UIPopUpOptions_selection;

class LanguageSetting : public Component {
 public:
  // Those that players are offered, in the order of their table.
  static std::vector<LangMaintainInformation> Languages();

  void ChangeLanguage() { StartRoutine(AskForLanguage()); }
  void SelectLanguage(int index);
  // Takes the marked one. Whoever has left it as it was has asked for nothing, and is told nothing.
  void ChangeLauguageByOption();

  void enabled() override;

 private:
  Routine AskForLanguage();
  void ChangeLangOptCB(int index);
  void Mark(int index);
  void ShowList();
  void ShowOption(UIPopUpOptions_selection& option, int index);
  bool IsListed(int index) const { return index >= 0 && index < std::ssize(langList); }

  Ref<Object> switchLanguageBtn;
  Ref<Label> nowLanguageLabel;
  // The list: buttons that stand there already, or else a table that makes them.
  std::vector<Ref<UIPopUpOptions_selection>> languageOptions;
  Ref<BaseUITable> languageOptionsTable;
  Ref<Object> selectLanguageHint;
  // Where the scene has no default one.
  Ref<UIPopUpNoReply> toast;

  std::vector<LangMaintainInformation> langList;
  int selectLanguage_uiIdx = -1;
  int idBefore_ = -1;

  FIELDS(LanguageSetting, Component, switchLanguageBtn, nowLanguageLabel, languageOptions,
         languageOptionsTable, selectLanguageHint, toast)
  OPERATIONS(LanguageSetting, ChangeLanguage, ChangeLauguageByOption)
};
