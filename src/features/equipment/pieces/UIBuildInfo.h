// The sets that pieces belong to: the block of one (gear/build), and the list of those that a card
// wears (screens/UIBuildInfoList).
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "masterdata/equipment/BuildData.h"

class Label;
class Sprite;
class TypedList;
class UIBuffInfoList;
struct BuffInformation;

class UIBuildInfo : public Component {
 public:
  using Build = RecordPtr<BuildInformation>;

  // `state` is how many worn pieces share it; -1 for no count, which reads as active. The stats are
  // drawn for `hashKey`, the piece's id.
  void Setup_byID(int buildID, int buildID_suffix, int state, const std::string& hashKey);
  void Setup_byInfo(Build info, Build info_suffix, int state, const std::string& hashKey);
  void RestUI();
  void RefreshUI();
  std::vector<int> MergeBuffIDs() const;
  void ShowDetail();

  // How many effects it has; 0 without a build.
  int buildAbilityCounter = 0;

 private:
  std::vector<Build> Parts() const;
  void ShowName(bool isActive);
  void ShowBuffs();
  void ShowStats();

  Ref<Label> buildName, buildText, buffList, stateHint, matchNumber, conditionHint;
  Ref<Sprite> icon;
  Ref<Object> build_none, build_have, reachHint;
  Ref<UIBuffInfoList> uiBuffList;
  Ref<TypedList> extraInfo_uiTable;
  // The name says how many are worn and needed.
  bool isSimpleUI = false;
  std::string hashKey;
  int buildState = -1;
  Build buildInfo_prefix, buildInfo_suffix;
  std::vector<RecordPtr<BuffInformation>> buffInfos;

  FIELDS(UIBuildInfo, Component, buildName, buildText, buffList, stateHint, matchNumber,
         conditionHint, icon, build_none, build_have, reachHint, uiBuffList, extraInfo_uiTable,
         isSimpleUI)
  OPERATIONS(UIBuildInfo, ShowDetail)
};

class UIBuildInfoList : public Component {
 public:
  using Infos = std::vector<UIBuildInfo::Build>;

  // `builds` has an id for each worn piece. Without `infos` the records are looked up.
  static void OpenList(const std::vector<int>& builds, const Infos& infos = {});
  void Setup(std::vector<int> builds, Infos infos = {});
  void UpdateList();
  void ShowDetail() { OpenList(builds, infos); }
  void Close();

 private:
  Ref<TypedList> scrollView;
  std::vector<int> builds;
  Infos infos;

  FIELDS(UIBuildInfoList, Component, scrollView)
  OPERATIONS(UIBuildInfoList, ShowDetail, Close)
};
