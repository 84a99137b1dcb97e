// The cost dialogs of a card's growth. The first also serves for equipment: without a card it hides
// the card's parts, and shows the piece in her place.
#pragma once

#include "features/equipment/consume/ItemConsumer.h"

class BaseUITable;
class StarAnimation;
class UITemplateCard;
class UISkillInfo;
struct CardInformation;

class ItemConsumerForCard : public ItemConsumer {
 public:
  void Setup(Consumption cost) override;
  void Ok() override;
  // For one that is a row of a list.
  void Ok_withoutClose();
  void OkAvailible(bool availible);
  void SetOKVisible(bool isVisible);

 protected:
  void ShowList() override { OkAvailible(ShowCosts()); }

  std::shared_ptr<Card> card;

 private:
  void ShowSkills(const std::string& statsAfter);

  // Any of these may be missing.
  Ref<UICard> cardUI;
  Ref<UITemplateCard> pieceUI;
  // Each of the seven stats as "120+5".
  Ref<DataSource> changeAbility;
  // Her skills as they will be, a UISkillInfo each.
  Ref<BaseUITable> skill_uiTable;
  Ref<Object> skillPowerGroupObj;

  FIELDS(ItemConsumerForCard, ItemConsumer, cardUI, pieceUI, changeAbility, skill_uiTable,
         skillPowerGroupObj)
  OPERATIONS(ItemConsumerForCard, Ok_withoutClose)
};

// The star that the card is to gain blinks.
class ItemConsumerForCardRareUp : public ItemConsumerForCard {
 public:
  void Setup(Consumption cost) override;

 private:
  std::vector<Ref<StarAnimation>> stars;
  Ref<Arrangement> msgTable;
  // Holds the second line.
  Ref<Object> levelMaxRoot;

  FIELDS(ItemConsumerForCardRareUp, ItemConsumerForCard, stars, msgTable, levelMaxRoot)
};

// With the level that an awakening asks for, its artwork and the passive skill that it brings.
class ItemConsumerForCardAwaken : public ItemConsumer {
 public:
  void Setup(Consumption cost) override;
  void Ok() override;

  // A Card::QualifyKey; to be set before the dialog is shown.
  std::string cardQualify;

 private:
  void ShowList() override;
  void ShowArtwork(const CardInformation& cardInfo);
  void ShowPassiveSkill(const CardInformation& cardInfo);

  Ref<UICard> cardUI;
  Ref<Object> CGRoot;
  Ref<Label> otherConditionUIPrefab;
  Ref<UISkillInfo> extraSkillPrefab;
  std::shared_ptr<Card> card;
  Ref<Object> artwork_;

  FIELDS(ItemConsumerForCardAwaken, ItemConsumer, cardUI, CGRoot, otherConditionUIPrefab,
         extraSkillPrefab)
};
