// A card's wardrobe: her first look and every skin, to be tried on whether owned or not. She wears
// what is shown when it closes.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "masterdata/cards/CardData.h"
#include "masterdata/items/ItemData.h"
#include "ui/framework/lists/BaseScrollViewObject.h"
#include "ui/framework/lists/ListRows.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class Label;
class MyUnitSprite;
class Sprite;

struct SkinObjData {
  std::string Name() const;

  // Null for the first look.
  RecordPtr<ItemInformation> skinItemData;
  RecordPtr<CardInformation> cardData;
  bool isOwn = false, isPreview = false;
};

class UISkinInfo : public BaseScrollViewObject {
 public:
  void Setup(const SkinObjData& look, std::function<void()> clickCB);
  void OnClick_PreviewSkin();

 private:
  Ref<Sprite> icon;
  Ref<Label> skinName;
  Ref<Object> selectObj, lockObj;
  // Empty while the look is shown.
  std::function<void()> clickCB;

  FIELDS(UISkinInfo, BaseScrollViewObject, icon, skinName, selectObj, lockObj)
  OPERATIONS(UISkinInfo, OnClick_PreviewSkin)
};

class SkinPanel : public UIViewFlow {
 public:
  using Action = std::function<void()>;

  // The lobby's, still hidden; null when it cannot be opened.
  static SkinPanel* GetSkinPanelUI();

  // Shows it, with that skin or for 0 with what she wears. `updateCB` follows a change.
  void Setup(int cardID, int previewSkinItemID, Action updateCB);
  void Close() override;

 private:
  void UpdateSkinList();
  void Preview(size_t index, ListPlace place);
  void UpdateSkinInfo(const SkinObjData& look);

  Ref<BaseScrollView> scrollView;
  Ref<MyUnitSprite> myUnitSprite;
  Ref<Label> currentSkinName, currentSkinInfo;
  Ref<Object> NotOwnHint;

  int originalCardID = -1;
  // Her first look comes first.
  std::vector<SkinObjData> skinList;
  SkinObjData previewSkinData;
  Action updateCB;

  FIELDS(SkinPanel, UIViewFlow, scrollView, myUnitSprite, currentSkinName, currentSkinInfo,
         NotOwnHint)
};
