// The characters' stories, which their cards open one by one.
#pragma once

#include <string>
#include <vector>

#include "core/settings/ProjectConfig.h"
#include "core/texts/LanguageTable.h"
#include "masterdata/GroupedTable.h"

struct Card;
struct CardInformation;

struct CharEventInformation {
  enum class CHAR_EVENT_TYPE { STORY, BATTLE };
  using EVENT_TYPE = ProjectConfig::EVENT_TYPE;

  std::string GetTitle() const;
  std::string GetOutline() const;
  int GetOwnItemCount() const;

  // Whether that card has opened the story, and a text that tells what is asked for. `notOwn` says
  // that the player has no such card.
  bool CanWatch(const Card& card) const;
  std::string GetCannotWatchCondition(const CardInformation& cardInfo, const Card* card,
                                      bool notOwn) const;

  int id = 0;
  int cardID = 0;
  LanguageTable title;
  CHAR_EVENT_TYPE type = CHAR_EVENT_TYPE::STORY;
  // The story scene.
  std::string eventName;
  LanguageTable outline;
  std::vector<int> tag;
  EVENT_TYPE isAdult = EVENT_TYPE::NORMAL;
  int order = 0;
  // What the card needs: its level, bond experience and rarity.
  int level = 0;
  int kizuna = 0;
  int rare = 0;
  // An item that the player must have, and how many; -1 for none.
  int ownItemID = -1;
  int ownItemCount = -1;
  // The materials that open a memory story, and the attribute by which the card then has it.
  int refineType_unlock = 0;
  std::string cardAttributeKey;
  // Given for the first viewing.
  int rewardID = 0;
  int rewardAmount = 0;
  std::string previewBundle, previewAsset;
  FIELDS(CharEventInformation, void, id, cardID, title, type, eventName, outline, tag, isAdult,
         order, level, kizuna, rare, ownItemID, ownItemCount, refineType_unlock, cardAttributeKey,
         rewardID, rewardAmount, previewBundle, previewAsset)
};

class CharEventData : public GroupedTable<CharEventInformation, int> {
 public:
  static CharEventData& GetInstance() { return Singleton<CharEventData>(); }
  CharEventData()
      : GroupedTable("CharEventData",
                     [](const CharEventInformation& info) { return info.cardID; }) {}

  // The stories of a card, without those for adults in an edition that has none.
  std::vector<RecordPtr<CharEventInformation>> GetDataInfos(int cardID) const;
  // The one that is open from the start.
  RecordPtr<CharEventInformation> GetStartedEvent(int cardID) const;
};
