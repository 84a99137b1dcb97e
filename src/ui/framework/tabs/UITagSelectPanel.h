// The dialog in which the player chooses tags:
//
//   LobbyMode::instance->Panels().GetTagSelectUI()->Setup(offered, chosen, closed, hint, 3);
// Source: Tags.cpp
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/framework/lists/BaseScrollViewObject.h"
#include "ui/framework/lists/ListRows.h"
#include "ui/framework/screens/UIViewAnimate.h"

class Label;

class UITagSelectObject : public BaseScrollViewObject {
 public:
  // `cb` says whether the choice may change. False when there is no such tag.
  bool Setup(int id, std::function<bool(int id)> cb, bool isSelect);
  void RefreshUI();
  void OnClk();

  Ref<Label> tagNameLabel;
  Ref<Object> isSelectThis;
  bool isSelect = false;

 private:
  std::function<bool(int id)> cb;
  int id = 0;

  FIELDS(UITagSelectObject, BaseScrollViewObject, tagNameLabel, isSelectThis)
  OPERATIONS(UITagSelectObject, OnClk)
};

class UITagSelectPanel : public UIViewAnimate {
 public:
  // After a cancel it is given the choice as it was.
  using Closed = std::function<void(const std::vector<int>& chosen, bool isCancelled)>;
  static constexpr int kNoLimit = -1;

  // Also opens it.
  void Setup(std::vector<int> tagList, std::vector<int> selectList, Closed closeCB,
             const std::string& hint, int maxSelect = kNoLimit);
  void Open() { SetActive(true); }
  void Close();

  // Chooses the tag or lets go of it; false when no more can be chosen.
  bool SelectTag(int id);
  void DeSelectAll();
  void Ok();
  void Cancel();

  Ref<BaseScrollView> tagScrollView;
  Ref<Label> hintLabel, sizeHintLabel;

  void enabled() override;

 private:
  void ShowTags(ListPlace place);
  void UpdateSizeHint();

  Closed closeCB;
  std::vector<int> tagList, cacheTagList, selectTagList;
  bool initialize = false;
  int maxSelect = kNoLimit;

  FIELDS(UITagSelectPanel, UIViewAnimate, tagScrollView, hintLabel, sizeHintLabel)
  OPERATIONS(UITagSelectPanel, DeSelectAll, Ok, Cancel, Close)
};
