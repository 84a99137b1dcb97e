// The small icon of a reward or a price: what it is, how many, and whether the player has enough.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/values/VectorFields.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Grid;
class Label;
class Picture;
class ScrollView;
class Sprite;
class StarAnimation;
struct Asset;
struct ItemInformation;
struct SerialDataInfo;
struct Stuff;

class UIStuff : public BaseScrollViewObject {
 public:
  using AssetPtr = std::shared_ptr<Asset>;
  using Callback = std::function<void(UIStuff& cell, AssetPtr asset)>;

  // Drawn at once, or when it is next shown.
  void Setup(const Stuff& stuff, bool needInitial = true);
  void Setup(AssetPtr asset, Callback click, Callback press, bool needInitial = true);
  void Setup();
  void Clear();

  // The box with the info text.
  void ShowInfo();
  // Where the thing can be had.
  void ShowSpeedAccess();
  void SelectThis(bool yes);
  void OnClk();
  void OnLongPress();

  void enabled() override;

  Ref<Sprite> cardIcon, stuffIcon, stuffIcon_small;
  std::vector<Ref<Sprite>> decorateIcon;
  Ref<Picture> stuffTexture;
  Ref<Label> StuffNum;
  Ref<Object> StuffNumKey;
  bool needCheckNumEnough = false;
  Color StuffNumOriginColor, StuffNumNotEnoughColor{1, 0, 0, 1};
  Ref<Label> StuffName, StuffOwnNum;
  Ref<Object> StuffOwnNumKey;
  Ref<Label> StuffInfo;
  Ref<ScrollView> infoView;
  Ref<Object> selectorUI;
  Ref<Grid> starsGrid;
  std::vector<Ref<StarAnimation>> stars;
  Ref<Sprite> rareIcon, borderIcon;
  // With this the frame is that of its rarity in the sprite's own atlas: "tile-" and 3.
  std::string borderPrefix;
  std::vector<Ref<Sprite>> secondIcon;
  bool disableNumWhenZero = false;
  // The info text begins with the name.
  bool infoNeedName = false;

  int idx = -1;
  int id = -1;
  // -1 hides the number.
  int amount = -1;
  AssetPtr asset;
  Callback clkCB, pressCB;

 private:
  void ShowPictures(const SerialDataInfo& info);
  void ShowNumbers(int held, const ItemInformation* item);

  bool isSetup_ = false;
  std::map<int, int> decorateIcon_originDepth_;

  FIELDS(UIStuff, BaseScrollViewObject, cardIcon, stuffIcon, stuffIcon_small, decorateIcon,
         stuffTexture, StuffNum, StuffNumKey, needCheckNumEnough, StuffNumOriginColor,
         StuffNumNotEnoughColor, StuffName, StuffOwnNum, StuffOwnNumKey, StuffInfo, infoView,
         selectorUI, starsGrid, stars, rareIcon, borderIcon, borderPrefix, secondIcon,
         disableNumWhenZero, infoNeedName, id, amount)
  OPERATIONS(UIStuff, ShowInfo, ShowSpeedAccess, OnClk, OnLongPress)
};
