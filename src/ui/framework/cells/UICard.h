// The cell of a character's card. Beyond what every cell shows it has her level, element, class,
// role and tags, her place in a team, and bars that count what she gained in a battle:
//
//   cell.SetExpAdder(gained);
//   cell.Setup(index, card);
//
// Any of its widgets may be missing. `cells/card` and its kin are the usual layouts.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "ui/framework/cells/TagLabels.h"
#include "ui/framework/cells/UITemplateCard.h"

class ExpAnimation;
class HintUI;
class LongPressDetector;
class ProgressBar;
class RoleIconDisplayer;
class SwitchGOButton;
namespace AbilityStatus {
struct ForInt;
}

class UICard : public UITemplateCard {
 public:
  using UITemplateCard::Setup;
  bool Setup(const std::string& specifyUUID) override;
  // A screen's general reset leaves it as it is; one that uses the cell again calls the second.
  void ResetAllData() override {}
  void OriginResetAllData() { UITemplateCard::ResetAllData(); }

  // Before Setup. The gains stay, and each redraw counts them again. "kizuna" is the bond.
  void SetExpAdder(int addExp);
  void SetAttributeAdder(const std::string& key, int add);

  // -1 for a card that is not in the team.
  void UpdateCorrectTeamHint(int position);
  // A line for each of those stats, "HP" to "MDEF", that the block has any of.
  void SetMemoryCardAbility(const std::vector<std::string>& keys,
                            const AbilityStatus::ForInt& status);
  // Explains the tag of that label.
  void WatchInfo(Ref<Object> tag);

  static void InitializeSpriteContent(Sprite* sprite, const std::string& name);
  // An empty name hides it.
  static void ResetSpriteContent(Sprite* sprite, const std::string& name);

  Ref<Label> levelLabel;
  Ref<ProgressBar> expBar;
  // Her place in the team that is being edited; whether she is in the first normal team.
  Ref<Label> correctTeamHint;
  Ref<Object> isTeamMemberHint;
  Ref<Object> spriteBG;
  Ref<ExpAnimation> ExpAdder, AttributeKizunaAdder;
  Ref<TableLayout> tagTable;
  // A hidden label that is copied for each tag.
  Ref<Object> tagPrefab;
  Ref<SwitchGOButton> infoBtn;
  Ref<Label> infoLabel;
  // A sign's name is its prefix and the number of the element or class.
  std::string elemS_prefix, elemS_emptyName, elemB_prefix, elemB_emptyName;
  std::string jobS_prefix, jobS_emptyName;
  Ref<Sprite> elemS, elemB, jobS;
  Ref<RoleIconDisplayer> roleIconDisplayer;
  // These two are the screen's to use.
  Ref<HintUI> hintUI;
  Ref<LongPressDetector> longPressDetector;
  Ref<Button> doubleClickForCharaProfile;
  std::vector<Ref<Label>> abilityList;
  bool checkOwnThisCard = false;
  Ref<Object> notOwnHint;

 protected:
  void ResetUI(const std::string& specifyUUID) override;
  void RefreshUI(const std::string& specifyUUID) override;

 private:
  void ShowLevel(int level);
  void ShowTeams();
  void ShowGains(const Card& card);
  void NameButtonForTutorial();

  int addExp = 0;
  std::map<std::string, int> addAttribute;
  std::vector<Ref<Label>> tagList;
  TagLabels::Explanations infoList;

  FIELDS(UICard, UITemplateCard, levelLabel, expBar, correctTeamHint, isTeamMemberHint, spriteBG,
         ExpAdder, AttributeKizunaAdder, tagTable, tagPrefab, tagList, infoBtn, infoLabel,
         elemS_prefix, elemS_emptyName, elemS, elemB_prefix, elemB_emptyName, elemB, jobS_prefix,
         jobS_emptyName, jobS, roleIconDisplayer, hintUI, doubleClickForCharaProfile,
         longPressDetector, abilityList, checkOwnThisCard, notOwnHint)
  OPERATIONS(UICard, WatchInfo)
};
