// Buffs in words: a row for one that a fighter bears, and the screen that explains any of them.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "battle/rules/BuffManager.h"
#include "engine/objects/ComponentType.h"

class Label;
class Sprite;
class TypedList;

// Any of its widgets may be missing.
class UIBuffInfo : public Component {
 public:
  // A row for each of them that players may know of.
  static void ShowAll(TypedList& list, std::vector<Buff> buffs);
  void Setup(const BuffInformation& info, const Buff& buff);

 private:
  Ref<Sprite> BuffIcon;
  Ref<Label> BuffName, BuffInfo, Trun, Stack;

  FIELDS(UIBuffInfo, Component, BuffIcon, BuffName, BuffInfo, Trun, Stack)
};

class UIBuffInfoList : public Component {
 public:
  using Infos = std::vector<std::shared_ptr<const BuffInformation>>;

  // In the lobby. The records go before the ids; with neither nothing opens.
  static void OpenList(const std::optional<std::vector<int>>& buffIDs,
                       const std::optional<Infos>& infos = {});
  void Setup_byIDs(const std::vector<int>& ids);
  void Setup_byInfos(Infos infos);
  void Close() { SetActive(false); }

 private:
  // Its rows are BattleBuff.
  Ref<TypedList> uitable;

  FIELDS(UIBuffInfoList, Component, uitable)
  OPERATIONS(UIBuffInfoList, Close)
};
