// The places of the team editor: a member, the memory card beside her, and a friend's supporter.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "masterdata/cards/CardData.h"

class Button;
class Label;
class UICard;
class UITeam;
struct Card;

class UIMember : public Component {
 public:
  // Without such a card the place is empty.
  void Show(UITeam& editor, int teamIdx, std::string assetID);
  void DisableMember();
  void Exchange();
  void OnLongPress();
  virtual CardType Kind() const { return CardType::Unit; }

  Ref<UICard> card;
  Ref<Button> changeMemberBtn;
  Ref<Label> waveHint;
  std::shared_ptr<Card> myCard;

  void frame() override;

 private:
  void Fill();

  Ref<Object> bonusIconHint;
  // Shown while the place is empty.
  std::vector<Ref<Object>> disableHintList;
  Ref<UITeam> teamUI;
  int teamIdx = -1;
  std::string assetID;
  // Until it looks again whether the card has changed, in seconds.
  float pumpingTime = 0;

  FIELDS(UIMember, Component, card, changeMemberBtn, waveHint, bonusIconHint, disableHintList)
  OPERATIONS(UIMember, Exchange, OnLongPress)
};

class UIMemberMemoryCard : public UIMember {
 public:
  CardType Kind() const override { return CardType::MemoryCard; }
  void SetHasMember(bool hasMember);

 private:
  // Shown beside an empty place.
  Ref<Object> emptyCardView;

  FIELDS(UIMemberMemoryCard, UIMember, emptyCardView)
};

class UIMember_friend : public Component {
 public:
  // It closes for a player of whom nothing is known.
  void Setup(const std::string& UID, int teamIdx);
  void Close() { SetActive(false); }

 private:
  Ref<UICard> card, uiMemoryCard;

  FIELDS(UIMember_friend, Component, card, uiMemoryCard)
};
