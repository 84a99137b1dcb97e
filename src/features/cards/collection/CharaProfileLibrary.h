// The profile of any record, owned or not, as the card would be at her best. Her stories can be
// seen again there; nothing is sent.
//
//   profile->InitialData({.id = chosen, .idList = all, .isOpenFromLiraryList = true});
//   profile->Open();
#pragma once

#include <memory>
#include <vector>

#include "features/cards/profile/CharaProfile.h"

class CharaProfileLibrary : public CharaProfile {
 public:
  // The lobby's, still hidden. Null when they cannot be opened.
  static CharaProfileLibrary* GetCharaProfileLibraryUI();
  static CharaProfileLibrary* GetMemoryCardProfileLibraryUI();

  struct Listing {
    int id = -1;
    // The records to page through.
    std::vector<int> idList;
    bool isEnemy = false;
    bool isOpenFromLiraryList = false;
    // Shows `targetCard`, or without one the card as she is first met.
    bool isByTarget = false;
    std::shared_ptr<Card> targetCard;
    Action closeCB;
  };
  using CharaProfile::InitialData;
  void InitialData(Listing listing);
  void Close() override;

  void Next() override { Turn(1); }
  void Prev() override { Turn(-1); }
  bool CanPage() const override { return listing_.idList.size() > 1; }

  bool OffersGossip() const override { return !isEnemy && listing_.isOpenFromLiraryList; }
  std::shared_ptr<const Card> CardOfBaseInfo() const override;
  Stories GetStories() const override;

 protected:
  CardView PresetCard() override;
  virtual void Turn(int step);

 private:
  // Null for one that the player lacks, and for an opponent.
  std::shared_ptr<Card> OwnCard() const;

  Listing listing_;

  FIELDS(CharaProfileLibrary, CharaProfile)
};

// The same for given cards, as they are.
class CharaProfileByTarget : public CharaProfileLibrary {
 public:
  using CharaProfileLibrary::InitialData;
  void InitialData(std::shared_ptr<Card> card, CardList cards);
  bool CanPage() const override { return targetList.size() > 1; }

 private:
  void Turn(int step) override;

  CardList targetList;

  FIELDS(CharaProfileByTarget, CharaProfileLibrary)
};
