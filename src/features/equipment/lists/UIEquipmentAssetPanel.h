// The list of equipment that other screens embed. It reports every tap to its host, whose rules say
// what may be picked, and keeps its picks whatever the filter shows:
//
//   panel->Setup({.list = pieces, .picked = {worn}, .selectedCB = ...});
//
// Its template is gear/picker: a Shelf's board with the sort bar.
#pragma once

#include <functional>

#include "engine/objects/EventList.h"
#include "features/equipment/lists/PieceList.h"

class Button;

class UIEquipmentAssetPanel : public Component {
 public:
  struct Offer {
    Pieces::List list;
    int selectMax = 1;
    Pieces::List picked;
    // Also for a piece that may not be picked.
    std::function<void(Pieces::Piece piece)> clickAssetCB;
    std::function<void(const Pieces::List& picks)> selectedCB;
    PieceList::Rules rules;
    bool active = true;
    // Picks the first piece when nothing is picked.
    bool clickFirstAsset = false;
    // For a choice of many among what happens to be one: it is ticked, and can be dropped.
    bool marksOnePick = false;
  };
  void Setup(Offer offer);
  void Open();
  void Close();
  void RefreshUI(ListPlace place = kListToStart);
  void SelectAll();
  void DeselectAll();

  void enabled() override { RefreshUI(); }

  EventList onClose;
  // What "all" leaves out.
  PieceList::Rule SelectAllFilter;

 private:
  void Fill(ListPlace place);
  void ClickAssetCB(Pieces::Piece piece);
  void PressAssetCB(Pieces::Piece piece);
  void Choose(Pieces::Piece piece);
  void Updated();
  void Report();
  void ShowPicks();

  Ref<PieceList> list;
  // Either may be missing.
  Ref<Button> selectAllButton, removeAllButton;
  bool focusClickItem = true;
  Offer offer_;

  FIELDS(UIEquipmentAssetPanel, Component, list, selectAllButton, removeAllButton, focusClickItem,
         onClose)
  OPERATIONS(UIEquipmentAssetPanel, Close, SelectAll, DeselectAll)
};
