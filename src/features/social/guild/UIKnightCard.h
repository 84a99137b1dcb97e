// A guild's flag and its card: a row of the guild finder, or the plate on the guild's own page. Any
// of their widgets may be missing.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "masterdata/account/KnightFlagData.h"
#include "model/social/KnightInfo.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Arrangement;
class Label;
class Sprite;

// A sign on a ground, each in a colour. The arrows step through the tables while one is designed.
class UIKnightFlagIcon : public Component {
 public:
  void Setup(const KnightInfo::Flag& flag);
  const KnightInfo::Flag& GetFlag() const { return flagInfo; }

  // An id without a record is kept, and changes nothing that is seen.
  void SetBaseID(int id);
  void SetMainID(int id);
  // An id without a record makes its layer invisible.
  void SetBaseColor(int id);
  void SetMainColor(int id);

  void SetBaseID_prev() { StepPart(KnightFlagType::background, -1); }
  void SetBaseID_next() { StepPart(KnightFlagType::background, 1); }
  void SetMainID_prev() { StepPart(KnightFlagType::main, -1); }
  void SetMainID_next() { StepPart(KnightFlagType::main, 1); }
  void SetBaseColor_prev() { SetBaseColor(ColorBeside(flagInfo.backgroundColor, -1)); }
  void SetBaseColor_next() { SetBaseColor(ColorBeside(flagInfo.backgroundColor, 1)); }
  void SetMainColor_prev() { SetMainColor(ColorBeside(flagInfo.iconColor, -1)); }
  void SetMainColor_next() { SetMainColor(ColorBeside(flagInfo.iconColor, 1)); }

 private:
  static int ColorBeside(int id, int step);
  void StepPart(KnightFlagType type, int step);

  Ref<Sprite> baseFlagSprite, mainFlagSprite;
  KnightInfo::Flag flagInfo;
  // Where the parts that are seen stand among those of their type.
  int baseIndex = 0, mainIndex = 0;

  FIELDS(UIKnightFlagIcon, Component, baseFlagSprite, mainFlagSprite)
  OPERATIONS(UIKnightFlagIcon, SetBaseID_prev, SetBaseID_next, SetMainID_prev, SetMainID_next,
             SetBaseColor_prev, SetBaseColor_next, SetMainColor_prev, SetMainColor_next)
};

class UIKnightCard : public BaseScrollViewObject {
 public:
  using ClickCallback = std::function<void(const std::string& knightUID)>;
  // A button shows when it has something to call.
  struct Action {
    ClickCallback click;
    std::string captionID;
  };
  void Setup(std::shared_ptr<const KnightInfo> guild, Action apply = {}, Action reject = {});

  void ClickApply() { Report(applyCB); }
  void ClickReject() { Report(rejectCB); }

  std::shared_ptr<const KnightInfo> knightInfo;
  Ref<Label> hireBoard;
  Ref<UIKnightFlagIcon> flagIcon;

 private:
  void Report(ClickCallback callback) const;

  Ref<Label> knightName, knightLv, knightRank, knightLeader, memberCount, policy, joinWay;
  Ref<Label> bulletinBoard, applyLabel, rejectLabel;
  Ref<Object> applyBtn, rejectBtn;
  Ref<Arrangement> btnTable;
  ClickCallback applyCB, rejectCB;

  FIELDS(UIKnightCard, BaseScrollViewObject, knightName, knightLv, knightRank, knightLeader,
         memberCount, policy, joinWay, hireBoard, bulletinBoard, flagIcon, applyBtn, applyLabel,
         rejectBtn, rejectLabel, btnTable)
  OPERATIONS(UIKnightCard, ClickApply, ClickReject)
};
