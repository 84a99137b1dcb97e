// Named choices of equipment, which the server keeps. A card's profile opens the screen to save
// what she wears, or to dress her:
//
//   if (auto* presets = UIPresetPanel::GetInstance()) presets->Setup_savePreset(card.reference);
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/values/OrderedMap.h"
#include "masterdata/skills/AbilityStatus.h"
#include "ui/framework/lists/BaseScrollViewObject.h"
#include "ui/framework/screens/UIViewFlow.h"

class Button;
class DataSource;
class Label;
class SwitchGOButton;
class TypedList;
class UITab;
class UITabObject;
struct Asset;
struct Preset;

namespace Presets {
// "tab_0" ... and then "tabvip_0" ...
std::vector<std::string> Pages();
std::vector<int> IDsOn(const std::string& page);
// 0 for a page that is open to all.
int VIPLevelOf(const std::string& page);
// The slot for each of its pieces that is still owned and that this card can wear there.
OrderedMap<std::string, int> Bindings(const Preset& preset, const Asset& card);
}  // namespace Presets

class UIPresetCard : public BaseScrollViewObject {
 public:
  using SelectCallback = std::function<void(const Preset& preset)>;
  using StatusCallback = std::function<void(const AbilityStatus::ForInt& ability)>;

  void Setup(int presetId, SelectCallback selectCallback, StatusCallback showStatusCallback);
  void EditName();
  void ClearAll();
  void SelectThis();
  void ShowStatus();

 private:
  void Show();
  Routine SetPresetAPI(Preset changed);

  Ref<Label> presetName, equipBP;
  // A cell for each slot; one without a piece shows its empty look.
  Ref<TypedList> equipList;
  Ref<Button> btn_clearAll, btn_showStatus;
  int presetId = 0;
  SelectCallback selectCallback;
  StatusCallback showStatusCallback;
  AbilityStatus::ForInt ability;

  FIELDS(UIPresetCard, BaseScrollViewObject, presetName, equipBP, equipList, btn_clearAll,
         btn_showStatus)
  OPERATIONS(UIPresetCard, EditName, ClearAll, SelectThis, ShowStatus)
};

class UIPresetPanel : public UIViewFlow {
 public:
  using Reference = OrderedMap<std::string, std::string>;

  // Hidden until it is set up; null when there is none.
  static UIPresetPanel* GetInstance();

  // Of the card's references only the slots are kept.
  void Setup_savePreset(const Reference& reference);
  void Setup_selectPresetToCard(std::string cardAssetID, std::function<void()> setFinishedCallback);

  void enabled() override;

 private:
  void Initialize();
  void SetupTabCallback(UITabObject& tabObj, const std::string& tabKey);
  void ShowAbilityCallback(const AbilityStatus::ForInt& stats);
  Routine SaveToPreset(Preset preset);
  Routine SaveIntoCard(Preset preset);
  std::string AboutCard(const char* caption) const;

  Ref<Label> hint;
  Ref<UITab> uiTab;
  Ref<TypedList> view;
  Ref<SwitchGOButton> abilityUI;
  Ref<DataSource> ability;
  // Empty while it saves.
  std::string cardAssetID;
  std::function<void()> setFinishedCallback;
  Reference reference;

  FIELDS(UIPresetPanel, UIViewFlow, hint, uiTab, view, abilityUI, ability)
};
