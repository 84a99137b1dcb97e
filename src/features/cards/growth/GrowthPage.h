// The buttons by which a card grows, with their badges: level, limit break, rarity, awakening, and
// the ways to her potential and her clothes. Only the player's own card shows them.
#pragma once

#include <string>

#include "features/cards/growth/Growth.h"
#include "features/cards/profile/ProfilePage.h"

struct Card;
class Arrangement;
class Button;
class Label;
class UIItem;

class GrowthPage : public ProfilePage {
 public:
  void Show() override;

  // These three offer the next step after each success.
  void UpgradeCard();
  Routine LimitBreak();
  Routine RareUp();
  Routine ResetCardLevel();
  Routine AwakenCard();
  Routine AwakenSPCard();
  void OpenPotential();
  void OpenSkinPanel();

  void disabled() override;

 private:
  void ShowAwakening();
  void ShowMaterials();
  // For the card that is shown. With `after` the dialog compares her stats.
  Growth::Step StepOf(const std::string& dialogKey, const std::string& titleKey,
                      std::vector<Stuff> costs, const Card* after = nullptr) const;
  // Where the configuration wants it; the question is that caption with "_ask".
  void AddQuestion(Growth::Step& step, const char* configKey, const std::string& titleKey) const;
  Routine Feed(std::vector<Stuff> books);
  Routine OpenAwakenCheckUI(std::string qualify);

  // Any of these may be missing.
  Ref<Object> rightSideObj;
  Ref<Button> resetLevelBtn, awakenBtn, awakenSPBtn;
  Ref<Object> potentialBtn, skinBtn;
  std::vector<Ref<Arrangement>> tables;
  Ref<Object> hint_limitBreak, hint_upgradeLevel, hint_rareUp, hint_awaken, hint_awakenSP;
  Ref<Object> disableBtnReason_rareUp;
  Ref<Label> hint_awakenLock;
  // Her own pieces, and two materials whose items the layout names.
  Ref<UIItem> charaMemory, charaMemoryCrystal, charaAwakenStone;

  Ref<Object> handlingItemConsumerForCardExp;

  FIELDS(GrowthPage, ProfilePage, rightSideObj, resetLevelBtn, awakenBtn, awakenSPBtn, potentialBtn,
         skinBtn, tables, hint_limitBreak, hint_upgradeLevel, hint_rareUp, hint_awaken,
         hint_awakenSP, disableBtnReason_rareUp, hint_awakenLock, charaMemory, charaMemoryCrystal,
         charaAwakenStone)
  OPERATIONS(GrowthPage, UpgradeCard, LimitBreak, RareUp, ResetCardLevel, AwakenCard, AwakenSPCard,
             OpenPotential, OpenSkinPanel)
};
