// What a ranking gives: for the ranks that points reach, and for the places at its end. Both lists
// are pages of the reward dialog, and can be opened by themselves.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/framework/lists/BaseScrollViewObject.h"

class BaseScrollView;
class BaseUITable;
class Label;
class Sprite;
struct RewardPointInformation;
struct RewardRankInformation;

class UIRewardPointObject : public BaseScrollViewObject {
 public:
  void Setup(const RewardPointInformation& pointReward, bool isReceived);

 private:
  Ref<Label> rank, point;
  Ref<Sprite> rankIcon;
  Ref<BaseUITable> rewardTable;
  Ref<Object> isRecivedTag;

  FIELDS(UIRewardPointObject, BaseScrollViewObject, rank, point, rankIcon, rewardTable,
         isRecivedTag)
};

class UIRewardPointList : public Component {
 public:
  using Rows = std::vector<std::shared_ptr<const RewardPointInformation>>;

  // `levelLog` has the levels whose rewards were received; they stand last.
  static void Open(const std::string& type, const std::vector<int>& levelLog);
  static void Open(Rows rewardList, const std::vector<int>& levelLog);
  void Initialize(Rows rewardList, const std::vector<int>& levelLog);
  void Close() { SetActive(false); }

 private:
  Ref<BaseScrollView> scrollView;

  FIELDS(UIRewardPointList, Component, scrollView)
  OPERATIONS(UIRewardPointList, Close)
};

class UIRewardRankObject : public BaseScrollViewObject {
 public:
  void Setup(const RewardRankInformation& rankReward);

 private:
  Ref<Label> ranking;
  Ref<BaseUITable> uiTable;

  FIELDS(UIRewardRankObject, BaseScrollViewObject, ranking, uiTable)
};

class UIRewardRankList : public Component {
 public:
  using Rows = std::vector<std::shared_ptr<const RewardRankInformation>>;

  static void Open(const std::string& type);
  static void Open(Rows rewardList);
  void Initialize(Rows rewardList);
  void Close() { SetActive(false); }

 private:
  Ref<BaseScrollView> scrollView;

  FIELDS(UIRewardRankList, Component, scrollView)
  OPERATIONS(UIRewardRankList, Close)
};
