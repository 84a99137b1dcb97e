// A player, shown by one of their cards: the row of every list of players, a message of the chat,
// a side of a bout. It has a button for each callback that it is given, and only reports its
// player's id. Any of its widgets may be missing.
//
//   row.Setup(player, {.watchDetail = ProfilePersonal::Show, .apply = invite});
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/values/OrderedMap.h"
#include "model/account/SupportTime.h"
#include "model/social/SocialListType.h"
#include "ui/framework/cells/UICard.h"

class Arrangement;
class ConditionUIReach;
class RefreshButton;
class UIPlayCycle;
class UIPlayerTitle;
struct PlayerData;

class UISocialCard : public UICard {
 public:
  using PlayerPtr = std::shared_ptr<const PlayerData>;
  using UIDCallback = std::function<void(const std::string& UID)>;
  struct Offer {
    UIDCallback watchDetail, apply, reject, send, sendGift;
    std::function<void(const std::string& UID, UISocialCard& row)> multiSelect;
    // Which of the player's cards is shown, and whose rest is counted.
    SupportTime timing = SupportTime::represents_profile;
    SocialListType socialType = SocialListType::none;
  };

  using UICard::Setup;
  void Setup(PlayerPtr player, Offer offer);
  // Without buttons, by that card.
  void Setup(PlayerPtr player, const std::string& cardAssetID,
             SocialListType socialType = SocialListType::none);
  // The signed-in player.
  void SetupOwn(Offer offer);

  // An empty text leaves its caption as it is.
  void SetCBButtonLabel(const std::string& apply, const std::string& reject);
  // Shows the tick box, unticked, or hides it.
  void SwitchMultiSelectMode(bool open);

  void ClickMultiSelector();
  void WatchPlayerDetail() { Report(offer_.watchDetail); }
  void Apply() { Report(offer_.apply); }
  void Reject() { Report(offer_.reject); }
  void SendMsg() { Report(offer_.send); }

  PlayerPtr playerInfo;
  std::string myUID;

  // These are its list's to use as well.
  Ref<Label> introduction, knightLatestRankingPoint;
  Ref<ConditionUIReach> multiSelecter;
  Ref<UIPlayCycle> playCycleInfo;

 protected:
  void ResetUI(const std::string& specifyUUID) override;
  void RefreshUI(const std::string& specifyUUID) override;

 private:
  void Take(PlayerPtr player, Offer offer, std::shared_ptr<Card> card);
  void Report(UIDCallback callback) const;
  void ShowPlayer();
  void ShowProfile(const UserInfo& profile);
  void ShowButtons();
  void ShowRest();
  void SetCustomUI();

  Ref<UIPlayerTitle> playerTitle;
  Ref<Label> playerName, playerLevel, loginTime, applyMsg, amount_charLvSum, amount_friend;
  Ref<Label> knightContribute, knightPosition, knightJoinTime;
  Ref<Arrangement> btnGrid;
  Ref<Object> applyBtn, rejectBtn, sendMsgBtn, watchDetailBtn;
  Ref<Label> applyLabel, rejectLabel;
  Ref<Object> sendGift_wasSended, sendGift_wasReceived;
  Ref<RefreshButton> selectCDBtn;
  Ref<UICard> memoryCard;
  // What is shown only in one kind of list, by its name: "mylist".
  OrderedMap<std::string, std::vector<Ref<Object>>> extraUIs;

  Offer offer_;

  FIELDS(UISocialCard, UICard, playerTitle, playerName, playerLevel, loginTime, introduction,
         applyMsg, amount_charLvSum, amount_friend, knightContribute, knightPosition,
         knightJoinTime, knightLatestRankingPoint, btnGrid, applyBtn, applyLabel, rejectBtn,
         rejectLabel, sendMsgBtn, watchDetailBtn, sendGift_wasSended, sendGift_wasReceived,
         multiSelecter, selectCDBtn, memoryCard, playCycleInfo, extraUIs)
  OPERATIONS(UISocialCard, ClickMultiSelector, WatchPlayerDetail, Apply, Reject, SendMsg)
};
