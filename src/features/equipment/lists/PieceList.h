// The list under every screen that offers equipment: it filters, sorts, draws the rows in view and
// keeps what is picked. Picks and the highlight are ids, so they outlast scrolling and newer
// records. While it is shown it follows the account. Its template is gear/list.
#pragma once

#include <functional>
#include <string>
#include <unordered_set>
#include <vector>

#include "core/scenes/EventNote.h"
#include "engine/objects/Component.h"
#include "features/equipment/pieces/Pieces.h"
#include "ui/framework/lists/TypedList.h"

class BaseScrollView;
class UIEquipmentInfo;
class UISortNFilterHint;

class PieceList : public Component {
 public:
  using Piece = Pieces::Piece;
  using Rule = std::function<bool(const Asset& piece)>;

  // Any of them may be missing.
  struct Rules {
    Rule canSelect, isGreyed, pinToTop, pinToEnd;
  };

  // Takes a new offer; Fill shows it.
  void Offer(Pieces::List pieces, int most, const Pieces::List& picked, Rules rules = {});
  void Fill(ListPlace place = kListToStart);
  // Reads the pieces from the account again, and drops the picks that the rules no longer allow.
  void Update();
  void DrawMarks();
  void Focus(const Asset& piece);

  const Pieces::List& Offered() const { return offered_; }
  // What the filter lets through, in order.
  const Pieces::List& Listed() const { return listed_; }
  Piece FindListed(const std::string& assetID) const;

  // ---- Picks, in the order in which they were made.
  const Pieces::List& Picks() const { return picks_; }
  bool IsPicked(const Asset& piece) const { return picked_.contains(piece.assetID); }
  int Most() const { return most_; }
  bool HasRoom() const { return static_cast<int>(picks_.size()) < most_; }
  void SetPicks(const Pieces::List& picks);
  // Each answers whether it has changed anything.
  bool Pick(const Piece& piece);
  bool Toggle(const Piece& piece);
  void PickAll(const Rule& skips);
  void DropListed();
  // Whether these two would change anything.
  bool CanPickAll(const Rule& skips) const;
  bool CanDropListed() const;

  void enabled() override;
  void disabled() override;
  void afterFrame() override;

  Ref<BaseScrollView> scrollView;
  Ref<UISortNFilterHint> sfoHint;
  std::function<void(Piece piece)> clicked, pressed;
  // After each Update.
  std::function<void()> updated;
  std::string highlightedID;
  // Off where the highlight says it all.
  bool marksPicks = true;
  // What an empty list says, if not the layout's own words.
  std::string emptyHint;

 private:
  void Arrange();
  void Draw(UIEquipmentInfo& cell, const Piece& piece, int index);
  void Mark(UIEquipmentInfo& cell) const;
  bool CanPick(const Asset& piece) const;
  void AccountChanged(const EventNote::IEventData*) { isStale_ = true; }

  // For the collection, whose pieces nobody owns.
  bool isLibrary = false;
  Pieces::List offered_, listed_, picks_;
  std::unordered_set<std::string> picked_;
  Rules rules_;
  int most_ = 0;
  bool isStale_ = false;

  FIELDS(PieceList, Component, scrollView, sfoHint, isLibrary)
};
