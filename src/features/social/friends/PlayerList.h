// A list of players as cards, with its sort bar and the ticking of several of them. It stands on
// the object of its BaseScrollView, and sorts itself anew when the bar is used.
//
//   list->Show({.players = ClientData::instance().GetPlayerInfoByType("mylist"),
//               .displayType = "SocialPanel",
//               .emptyKey = "2_lobby_social_empty_mylist",
//               .offer = [this](const PlayerData& player) { return UISocialCard::Offer{...}; }});
//
// Every row opens its player's profile.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/session/players/UISocialCard.h"
#include "ui/framework/lists/ListRows.h"

class BaseScrollView;
class UIPlayCycleManual;
class UISortNFilterHint;

class PlayerList : public Component {
 public:
  using Players = std::vector<std::shared_ptr<PlayerData>>;

  // The functions are optional, and are called again at each sorting.
  struct Contents {
    Players players;
    // The kind of list by which the sort bar keeps its choice.
    std::string displayType;
    std::string emptyKey;
    // A row's buttons.
    std::function<UISocialCard::Offer(const PlayerData& player)> offer;
    // Writes what the card does not know itself.
    std::function<void(UISocialCard& row, const PlayerData& player)> decorate;
    // These stand behind all others, in either order.
    std::function<bool(const PlayerData& player)> comesLast;
    // With fewer rows the sort bar cannot be used.
    int leastToSort = 0;
    // Another layout than the list's own row.
    Ref<BaseScrollViewObject> row;
    // Takes the place of sorting these players anew.
    std::function<void()> sorted;
  };
  // Also ends a selection.
  void Show(Contents contents, ListPlace place = kListToStart);
  int Count() const { return static_cast<int>(contents_.players.size()); }

  // ---- Ticking several.
  static constexpr int kNoLimit = -1;
  void BeginSelection(int limit = kNoLimit);
  void EndSelection();
  // In the rows' order and up to the limit, but for the player's own.
  void SelectAll();
  bool IsSelecting() const { return isSelecting_; }
  const std::vector<std::string>& Selected() const { return selected_; }
  // Told of each tick.
  std::function<void()> selectionChanged;
  // Told when a selection has ended, however.
  std::function<void()> selectionEnded;

 private:
  Players Sorted() const;
  void UseRow(const Ref<BaseScrollViewObject>& row);
  void Fill(ListPlace place);
  void FillRow(UISocialCard& row, const std::shared_ptr<PlayerData>& player);
  void SwitchTicks(bool areShown);
  void SelectSocialCardCB(const std::string& UID, UISocialCard& row);

  Ref<BaseScrollView> scrollView;
  // Both may be missing.
  Ref<UISortNFilterHint> sortNFilter;
  Ref<UIPlayCycleManual> playCycleManual;

  Contents contents_;
  Ref<BaseScrollViewObject> ownRow_;
  bool isSelecting_ = false;
  int limit_ = kNoLimit;
  std::vector<std::string> selected_;

  FIELDS(PlayerList, Component, scrollView, sortNFilter, playCycleManual)
  OPERATIONS(PlayerList, EndSelection, SelectAll)
};
