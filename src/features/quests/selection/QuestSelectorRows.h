// An area and a quest, as rows of a list or as a banner. Any of their widgets may be missing.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/widgets/Label.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Arrangement;
class Button;
class ConditionUIStar;
class Picture;
class Sprite;
class UITag;

class QuestSelectorArea : public BaseScrollViewObject {
 public:
  // Who chooses an area.
  enum class By { Screen, Row };
  using Callback = std::function<void(int areaID, By by)>;

  // False when there is no such area.
  bool Initialize(int id, Callback cb);
  void SelectThis(bool isSelect);
  void TriggerThis();
  void CheckPlayLogLimitInfo();

  int areaID = -1;

 private:
  void ShowPictures();

  Ref<Label> areaNameLabel, areaInfoLabel, lockHint, playLogLimit;
  Ref<Sprite> selectedSprite, locker, iconSprite;
  Ref<Picture> bgTexture, logoTexture;
  Ref<Button> button;
  Ref<Object> playLogInfoBtn;
  // What gives way to the lock.
  Ref<Object> openRoot;
  RecordPtr<BattleAreaInformation> areaInfo;
  Callback OnClickAreaCB;

  FIELDS(QuestSelectorArea, BaseScrollViewObject, areaNameLabel, areaInfoLabel, lockHint,
         playLogLimit, selectedSprite, locker, iconSprite, bgTexture, logoTexture, button,
         playLogInfoBtn, openRoot)
  OPERATIONS(QuestSelectorArea, TriggerThis, CheckPlayLogLimitInfo)
};

class QuestSelectorQuest : public BaseScrollViewObject {
 public:
  using Quest = RecordPtr<BattleMapInformation>;
  using Callback = std::function<void(int areaID, int questID)>;

  // "12_005", by which lists sort it.
  static std::string NameOf(const BattleMapInformation& quest);

  virtual bool Initialize(Quest mapInfo, Callback cb);
  const Quest& GetMapInfo() const { return _mapInfo; }
  void SetSelected(bool selected);
  void TriggerThis();
  void CheckPlayLogLimitInfo();

 private:
  void ShowKind();
  void ShowStars();
  void ShowReward();

  Ref<Label> questNameLabel, questInfoLabel, subName, lockHint, questLevel, playLogLimit;
  Ref<Sprite> locker;
  Ref<Object> BG2, isStory, isBattle, hasBoss, Checked, isSelected, playLogInfoBtn;
  // What gives way to the lock.
  Ref<Object> openRoot;
  Ref<Button> button;
  // The first gift.
  Ref<Sprite> Icon;
  Ref<Label> IconAmount;
  std::vector<Ref<ConditionUIStar>> star;
  std::vector<Ref<Arrangement>> uiTable;
  Ref<UITag> uiTag;
  // The floors of a tower take turns among three sprites, where the size is above 0.
  Ref<Sprite> questTowerBG;
  int questTowerRandomSize = 0;
  std::string questTowerBGName;
  // How the name of a mere story looks.
  bool isOverwritePureStoryAppearance = true;
  Color pureStoryAppear_color;
  float pureStoryAppear_effectDistance = 2;
  TextEffect pureStoryAppear_effectStyle = TextEffect::Outline;

  // The name's own, for when the row is used for a battle again.
  std::optional<Color> nameColor_;
  Quest _mapInfo;
  Callback OnClickQuestCB;

  FIELDS(QuestSelectorQuest, BaseScrollViewObject, questNameLabel, questInfoLabel, subName,
         lockHint, questLevel, playLogLimit, locker, BG2, isStory, isBattle, hasBoss, Checked,
         isSelected, playLogInfoBtn, openRoot, button, Icon, IconAmount, star, uiTable, uiTag,
         questTowerBG, questTowerRandomSize, questTowerBGName, isOverwritePureStoryAppearance,
         pureStoryAppear_color, pureStoryAppear_effectDistance, pureStoryAppear_effectStyle)
  OPERATIONS(QuestSelectorQuest, TriggerThis, CheckPlayLogLimitInfo)
};
