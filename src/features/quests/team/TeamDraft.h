// A team while it is edited, and the rules of who may stand in it. Memory card i goes with member
// i; an empty text is an empty place.
#pragma once

#include <string>
#include <vector>

#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"

struct TeamDraft {
  using AssetIDs = std::vector<std::string>;
  static constexpr int kPageSize = 4, kManyPlaces = 12;
  static constexpr int kAnyCost = -1;

  // Empty beyond the end.
  static std::string At(const AssetIDs& list, int position);
  // Deals the strongest cards over the battles in turn, where there are too few for all places.
  static AssetIDs Deal(AssetIDs strongestFirst, int places, int battles);
  // Who may take the place of `inSlot`, which may be null, in that list.
  static AssetIDs Candidates(const Card* inSlot, const AssetIDs& team, CardType kind);
  static AssetIDs CandidatesWithin(int costMax, const Card* inSlot, const AssetIDs& team);

  // One who stands elsewhere changes places, with her memory card. Nobody takes it away too.
  void PlaceMember(int position, const std::string& assetID);
  void PlaceMemoryCard(int position, const std::string& assetID);
  void Pad(int places);
  // Whether there was anything to cut.
  bool Trim(int places);
  // Memory cards stay where they are, and so does the place that is lent to a friend; -1 for none.
  void SortMemberListByInitPos(int lent = -1);
  // The same where each page is a battle of its own: nobody leaves hers.
  void SortEachPage(int lent = -1);

  bool operator==(const TeamDraft&) const = default;

  AssetIDs memberList, memoryCardList;
};
