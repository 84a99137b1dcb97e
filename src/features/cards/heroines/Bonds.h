// What a heroine has beyond her cards: the name that she calls the player by, what is said
// about her, and the scenes of her voyages.
#pragma once

#include <memory>
#include <string>

#include "features/cards/profile/CharaProfile.h"
#include "features/cards/profile/ProfilePage.h"
#include "masterdata/cards/CharGossipData.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class BaseScrollView;
class Button;
class Label;

class CharaGossipObject : public BaseScrollViewObject {
 public:
  struct Piece {
    RecordPtr<CharGossipInformation> info;
    // Among those of its card.
    int index = 0;
    bool isLock = false;
  };
  void Setup(Piece piece);
  void TriggerEvent();

 private:
  Ref<Label> label;
  Ref<Object> lockObject;
  Piece piece_;

  FIELDS(CharaGossipObject, BaseScrollViewObject, label, lockObject)
  OPERATIONS(CharaGossipObject, TriggerEvent)
};

// The gossip about one card, which opens piece by piece as she comes back from voyages.
class CharaGossip : public Component, public GossipScreen {
 public:
  void Setup(bool active, std::shared_ptr<Card> card) override;
  void Close() { SetActive(false); }

  void enabled() override { RefreshUI(); }

 private:
  void RefreshUI();

  Ref<BaseScrollView> scrollView;
  bool showLockedGossip = true, sortAscending = true;
  std::shared_ptr<Card> card;

  FIELDS(CharaGossip, Component, scrollView, showLockedGossip, sortAscending)
  OPERATIONS(CharaGossip, Close)
};

// The page of a heroine's own profile that has both.
class CharacterKizunaInfo : public ProfilePage {
 public:
  void Show() override;
  void ShowContent() override;
  void Forget() override { CancelSelectGossipEventCard(); }

  void SetNickName();
  void CancelSelectGossipEventCard() { Pick(nullptr); }

 private:
  Routine SendNickName(std::string key, std::string name);
  void UpdateExpeditionEventList();
  void UpdateGossipEventList();
  void Pick(std::shared_ptr<Card> card);

  Ref<Button> nickNameBtn;
  Ref<Label> nickNameHint;
  Ref<BaseScrollView> expeditionEventScrollView, gossipEventCardScrollView;
  Ref<CharaGossip> charaGossip;
  std::string pickedAssetID_;

  FIELDS(CharacterKizunaInfo, ProfilePage, nickNameBtn, nickNameHint, expeditionEventScrollView,
         gossipEventCardScrollView, charaGossip)
  OPERATIONS(CharacterKizunaInfo, SetNickName, CancelSelectGossipEventCard)
};
