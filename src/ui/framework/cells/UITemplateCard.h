// The one cell that shows a thing in nearly every list, reward and price: a card, an item, a piece
// of equipment, a qualification. It fills whatever widgets its layout has:
//
//   cell.Setup(index, Stuff(itemID, 3));
//   cell.Setup(index, card, [this](UITemplateCard& cell, auto asset) { Choose(asset); });
//
// A cell with a list's sort-and-filter bar hides what the filter rejects and takes its place by the
// bar's order, unless it is given a place of its own (`specifyUUID`).
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "ui/framework/lists/BaseScrollViewObject.h"

class Button;
class CardFace;
class Grid;
class Label;
class RankingRow;
class ScrollView;
class Sprite;
class StarAnimation;
class TableLayout;
class TweenAlpha;
class UISortNFilterHint;
class WidgetContainer;
struct Asset;
struct Benefit;
struct Card;
struct CardInformation;
struct EquipmentInformation;
struct Item;
struct ItemInformation;
struct QualificationInformation;
struct SerialDataInfo;
struct Stuff;
struct UserInfo;

class UITemplateCard : public BaseScrollViewObject {
 public:
  using AssetPtr = std::shared_ptr<Asset>;
  using Callback = std::function<void(UITemplateCard& cell, AssetPtr asset)>;
  using Action = std::function<void()>;
  template <typename T>
  using InfoPtr = std::shared_ptr<const T>;

  // ---- Giving it something to show.
  virtual void Setup(int index, std::shared_ptr<Card> card, Callback click = {},
                     std::shared_ptr<const UserInfo> profile = nullptr,
                     const std::string& specifyUUID = {});
  // Whether there was something to show.
  virtual bool Setup(int index, std::shared_ptr<Item> item, Callback click = {},
                     const std::string& specifyUUID = {});
  virtual void Setup(int index, const Stuff& stuff, Callback click = {},
                     const std::string& specifyUUID = {});
  // One that the player owns, by its instance id.
  virtual void Setup(int index, const std::string& assetID, Callback click = {},
                     const std::string& specifyUUID = {});
  virtual void Setup(int index, AssetPtr asset, Callback click = {},
                     const std::string& specifyUUID = {});
  // Draws `id` anew.
  virtual bool Setup(const std::string& specifyUUID);
  // Before the cell is used for something else.
  virtual void ResetAllData();
  // Where the bonus that it shows applies; -1 for anywhere.
  virtual void SetAreaQuestIDForBonus(int areaID, int questID);

  // ---- Marks.
  // `selectOrder` counts from 0; -1 for no number.
  void SetSelector(bool isSelected, int selectOrder = -1);
  void SetSelecting(bool isSelecting);
  void SetOwnHint(bool active);
  virtual void UpdateExtraHintUI(const std::vector<bool>& shown);
  virtual void SetRareStar(int rare_orig, int rare_now, int rare_max);
  virtual void SetBorderIcon(int rare_orig, int rare_now, int rare_max);

  void UpdateSkin();
  void OpenTweener();
  void RefreshWidget();
  // Into labels that stand elsewhere.
  void ForceSetDetail(Label* name, Label* info) const;
  static std::shared_ptr<Benefit> FindBonusBenefit(int cardID, int areaID, int questID);

  // ---- Touches.
  void ClickThis();
  void LongPressThis();
  void LongPressThis_ShowRankDetail();

  void enabled() override;

  // ---- What the layout has.
  Ref<UISortNFilterHint> sfoHint;
  Ref<Label> sfoAbilityNameLabel, sfoAbilityValueLabel;
  std::vector<Ref<Object>> sfoAbilityEmptyOpen;
  Ref<CardFace> cardFace;
  Ref<Sprite> cardIcon, stuffIcon, stuffIcon_small;
  std::vector<Ref<Sprite>> decorateIcon;
  Ref<TweenAlpha> stuffTweener;
  Ref<Sprite> rareIcon, borderIcon;
  // With this the frame is that of the present rarity in the sprite's own atlas: "tile-" and 3.
  std::string borderPrefix;
  std::vector<Ref<Sprite>> secondIcon;
  Ref<Sprite> blockerIcon;
  Ref<Label> namePrefix, stuffName;
  Ref<Object> bonusIconHint;
  bool needClarifyGem = false;
  Ref<Label> stuffInfo;
  Ref<ScrollView> stuffInfoView;
  Ref<Label> stuffAmount, ItemParam2;
  // Room for the stars that can still be gained.
  bool previewMaximumStar = false;
  Ref<Grid> stuffStarGrid;
  std::vector<Ref<StarAnimation>> stuffStars;
  Ref<Grid> stuffLimitGrid;
  std::vector<Ref<StarAnimation>> stuffLimits;
  Ref<Label> stuffOwnStatus;
  int stuffOwnStatus_version = 0;
  Ref<Object> alreadyOwnCard;
  std::vector<Ref<Object>> extraHint;
  std::string amountPrefix = "x";
  // An amount of one is left out, unless one of these says otherwise; the second shows any amount.
  bool invisibleAmountOne = false, invisibleAmountAll = false;
  Ref<Button> clickContainer;
  Ref<Object> selectingUI, selectorUI;
  Ref<Label> selectorOrder;
  std::vector<Ref<WidgetContainer>> widgets;
  // The small face, not the standing picture.
  bool isSmallCard = true;
  Ref<TableLayout> bonusItemTable;
  Ref<Sprite> bonusItemSprite;
  Ref<RankingRow> rankPlayerObject;
  Ref<Object> obj_OwnHint;

  // ---- What it shows.
  int index = -1;
  int id = -1;
  int amount = 0;
  AssetPtr thisAsset;
  std::shared_ptr<Card> thisCard;
  std::shared_ptr<Item> thisItem;
  InfoPtr<SerialDataInfo> info;
  InfoPtr<CardInformation> info_card;
  InfoPtr<ItemInformation> info_item;
  InfoPtr<EquipmentInformation> info_equip;
  // The card that a converted thing was drawn as, and the one whose face is shown.
  InfoPtr<CardInformation> origin_card_info, info_skin_card;

  // ---- What its owner wants.
  Callback clickCB;
  // What a long press does, if not opening the details.
  Callback longPressCB;
  Action refreshPanelCB, updateSkinCB;
  std::shared_ptr<const UserInfo> mainProfile;
  // An affix that is yet to be drawn shows as such.
  bool zeroIsRandom = false;
  int questID = -1, areaID = -1;

 protected:
  virtual void ResetUI(const std::string& specifyUUID);
  virtual void RefreshUI(const std::string& specifyUUID);
  bool IsSetUp() const { return isInitialComplete_; }

 private:
  bool Resolve();
  bool PassesFilter() const;
  void ShowFace();
  void ShowCardFace();
  void ShowBonus();
  void ShowBonusItem(const std::vector<int>& items);
  void ShowAmount();
  std::string AmountText(bool& isVisible) const;
  void ShowRarity();
  void ShowSortValue(const std::string& specifyUUID);
  void ShowOwnStatus();
  void ShowStuff(const Stuff& stuff);

  bool isInitialComplete_ = false;
  // Made of a mere line of things, so that a long press can show them.
  std::shared_ptr<Card> fake_card_;
  AssetPtr fake_asset_;
  std::map<int, int> decorateIcon_originDepth_;

  FIELDS(UITemplateCard, BaseScrollViewObject, sfoHint, sfoAbilityNameLabel, sfoAbilityValueLabel,
         sfoAbilityEmptyOpen, cardFace, cardIcon, stuffIcon, stuffIcon_small, decorateIcon,
         stuffTweener, rareIcon, borderIcon, borderPrefix, secondIcon, blockerIcon, namePrefix,
         stuffName, bonusIconHint, needClarifyGem, stuffInfo, stuffInfoView, stuffAmount,
         ItemParam2, previewMaximumStar, stuffStarGrid, stuffStars, stuffLimitGrid, stuffLimits,
         stuffOwnStatus, stuffOwnStatus_version, alreadyOwnCard, extraHint, amountPrefix,
         invisibleAmountOne, invisibleAmountAll, clickContainer, selectingUI, selectorUI,
         selectorOrder, widgets, isSmallCard, bonusItemTable, bonusItemSprite, rankPlayerObject,
         obj_OwnHint)
  OPERATIONS(UITemplateCard, ClickThis, LongPressThis, LongPressThis_ShowRankDetail, OpenTweener,
             RefreshWidget)
};
