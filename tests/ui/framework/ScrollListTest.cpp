/*
 * Runs the same kind of checks on two lists, one that scrolls and a table, through a fixture
 * template that wires either of them to a grid with rows 100 high. ShowList gives back a routine,
 * which Run starts and carries through four frames, so results are read after the fill has ended.
 * Callbacks give rows their uids, which become the names that Shown returns in visible order.
 * Further tests merge and remove rows by uid, move the scroll position, and hide or destroy the
 * list in the middle of its work.
 */
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "ui/framework/ListFixture.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/BaseUITable.h"
#include "ui/framework/lists/BaseUITableObject.h"

namespace {
using Texts = std::vector<std::string>;

// Both kinds of list over rows of 100.
template <typename List, typename Row>
class ListOf : public ListFixture {
 protected:
  void SetUp() override {
    rows.SetPosition({0, 200});
    grid.maxPerLine = 1;
    grid.cellHeight = 100;
    list.ScrollView = view;
    list.Grid = grid;
    Object& hint = Make("hint", screen);
    list.HintEmptyLabel = hint.Add<Label>();
    list.HintEmptyLabel->SetText("Nothing here");
    Object& prefab = Make("prefab", rows, {400, 100});
    list.ObjectPrefab = prefab.Add<Row>();
    // Shown last, when the list already has its view, grid, hint and prefab.
    screen.SetActive(true);
  }

  void Run(Routine routine) {
    StartRoutine(std::move(routine));
    Frames(4);
  }
  // The rows that are seen, from above.
  Texts Shown() const {
    std::vector<Object*> sorted = list.GetSortObjects();
    for (size_t i = 1; i < sorted.size(); ++i) {
      // Each row must lie exactly one cell height under the one before, so a refused or removed
      // row that left a gap would fail here.
      EXPECT_EQ(sorted[i - 1]->Position().y - 100, sorted[i]->Position().y);
    }
    Texts names;
    for (const Object* row : sorted) names.push_back(row->Name());
    return names;
  }
  // Grows as the list moves towards its end: 0 at the first row.
  float Scrolled() const { return holder.Position().y; }

  // The next two initialisers build on this one, so the order of these members matters.
  Object& rows = Make("rows", holder);
  Grid& grid = rows.Add<Grid>();
  List& list = holder.Add<List>();
};

class ScrollList : public ListOf<BaseScrollView, BaseScrollViewObject> {
 protected:
  void Fill(const Texts& names, int toTop = 0, float toValue = -1) {
    Run(list.ShowList(
        names,
        [](int, const std::string& name, BaseScrollViewObject& row, bool& res) {
          row.SetupUID(name);
          // A name of "-" stands for a row that the callback refuses.
          res = name != "-";
        },
        {}, toTop, toValue));
  }
  // Makes rows outside a fill, as the merging functions take them.
  std::vector<BaseScrollViewObject*> NewRows(const Texts& names) {
    std::vector<BaseScrollViewObject*> made;
    for (const std::string& name : names) {
      made.push_back(list.CreateObject());
      made.back()->SetupUID(name);
    }
    return made;
  }
};
class TableList : public ListOf<BaseUITable, BaseUITableObject> {};
}  // namespace

TEST_F(ScrollList, RowsAreSortedUsedAgainAndCounted) {
  list.SetSort(BaseScrollView::SortByNumericNameAscending);
  Fill({"10", "9", "-", "x", "2"});
  // Numbers are compared by value, so 9 comes before 10, and a name that is no number follows
  // them. The refused row is neither shown nor counted.
  EXPECT_EQ(Shown(), (Texts{"2", "9", "10", "x"}));
  EXPECT_EQ(list.counter(), 4);
  EXPECT_EQ(list.GetObject(std::string("x")), list.GetObject(3));
  const BaseScrollViewObject* first = list.GetObject(0);

  list.SetSort(BaseScrollView::SortByNumericNameDesc);
  Fill({"1", "7"});
  EXPECT_EQ(Shown(), (Texts{"7", "1"}));
  EXPECT_EQ(list.GetObject(0), first);
  // The first fill made five rows, including the refused one. The second needs two, takes them
  // from those five and keeps the rest for later.
  EXPECT_EQ(list.GetObjects().size(), 5u);
  EXPECT_FALSE(list.HintEmptyLabel->IsActive());
  Fill({});
  EXPECT_TRUE(list.HintEmptyLabel->IsActive());
  EXPECT_EQ(list.HintEmptyLabel->Text(), "Nothing here");
}

TEST_F(ScrollList, RowsWithoutAUidAreAllKept) {
  list.SetSort(BaseScrollView::SortByNumericNameAscending);
  const auto hideSecond = [](int index, const int&, BaseScrollViewObject&, bool& res) {
    res = index != 1;
  };
  Run(list.ShowList(std::vector<int>{1, 2, 3, 4}, hideSecond));
  // Rows without a uid are named by a running number. The refused one doesn't use up a number, or
  // the last name would be 000003.
  EXPECT_EQ(Shown(), (Texts{"000000", "000001", "000002"}));
  EXPECT_EQ(list.GetObjects().size(), 4u);
  Run(list.ShowList(std::vector<int>{}));
  EXPECT_EQ(Shown(), Texts{});
}

TEST_F(ScrollList, RowsAreMergedAndRemovedByTheirUids) {
  list.SetSort(BaseScrollView::SortByNumericNameAscending);
  Fill({"1", "2", "3", "4"});
  const Ref<BaseScrollViewObject> old = list.GetObject(std::string("2"));
  list.MergeUpdate(NewRows({"2", "5"}), 0);
  EXPECT_TRUE(list.refreshing);
  Frames(2);
  EXPECT_FALSE(list.refreshing);
  // The new row with uid 2 replaces the old one, which is destroyed, while 5 is added.
  EXPECT_FALSE(old);
  EXPECT_EQ(Shown(), (Texts{"1", "2", "3", "4", "5"}));

  // One unknown uid makes the whole call fail without removing the known one: 1 is still there for
  // the next RemoveList to succeed.
  EXPECT_FALSE(list.RemoveList({"1", "9"}));
  EXPECT_FALSE(list.Remove("9"));
  EXPECT_TRUE(list.RemoveList({"1", "5"}));
  EXPECT_TRUE(list.Remove("4"));
  Frames(2);
  EXPECT_EQ(Shown(), (Texts{"2", "3"}));
  const auto kept = NewRows({"3"});
  // Keeps the rows whose uids occur in the given list, here 3, and removes the others.
  list.RemoveOld(kept, 0);
  Frames(2);
  EXPECT_EQ(Shown(), Texts{"3"});
  list.RemoveOldest();
  // The list is empty by now, and asking once more must do no harm.
  list.RemoveOldest();
  EXPECT_EQ(list.GetLastObject(), nullptr);
}

TEST_F(ScrollList, TheListStandsWhereTheFillWantsIt) {
  Texts names;
  for (int i = 0; i < 20; ++i) names.push_back(std::to_string(i));
  Fill(names, kListToEnd);
  // Twenty rows are 2000 high and the end is at 1500, so 500 of them are visible at a time.
  EXPECT_NEAR(Scrolled(), 1500, 0.5f);
  // The default of 0 leaves the position alone; going back to the start needs kListToStart.
  Fill(names);
  EXPECT_NEAR(Scrolled(), 1500, 0.5f);
  Fill(names, kListToStart);
  EXPECT_NEAR(Scrolled(), 0, 0.5f);

  list.FocusItem(*list.GetSortObjects()[7], false, 8);
  // Row 7 ends at 800, and 800 - 500 = 300 is the shortest way to bring it into view.
  EXPECT_NEAR(Scrolled(), 300, 0.5f);
  list.FocusItem(*list.GetSortObjects()[5], true, 8);
  Frames(60);
  // Row 5 spans 500 to 600, inside the visible 300 to 800, so nothing moves.
  EXPECT_NEAR(Scrolled(), 300, 0.5f);
  list.FocusItem(*list.GetSortObjects()[1], true, 8);
  Frames(90);
  // Row 1 lies above the visible part, so its upper edge at 100 becomes the top. This move is
  // animated, hence the frames before the check.
  EXPECT_NEAR(Scrolled(), 100, 0.5f);
}

TEST_F(ScrollList, HidingItEndsARefreshForWhoeverWaits) {
  list.isTweenAlpha = true;
  panel.alpha = 0.8f;
  Fill({"1"});
  Frames(30);
  // The fade ends at the panel's own alpha and not at 1.
  EXPECT_FLOAT_EQ(panel.alpha, 0.8f);
  list.Refresh();
  EXPECT_EQ(panel.alpha, 0);
  screen.SetActive(false);
  EXPECT_FALSE(list.refreshing);
  // Hiding cuts the fade short, so the alpha must be restored at once or the panel would stay
  // invisible when shown again.
  EXPECT_EQ(panel.alpha, 0.8f);
  list.Refresh();
  EXPECT_FALSE(list.refreshing);

  // A fill on the persistent host outlives the list without harm.
  bool ended = false;
  StartRoutine(list.ShowList(Texts{"1", "2"}, {}, [&] { ended = true; }));
  // Destroyed before another frame is stepped. The fill must then stop without calling its end
  // callback and without logging an error.
  screen.Destroy();
  Frames(3);
  EXPECT_FALSE(ended);
  EXPECT_EQ(log, "");
}

TEST_F(ScrollList, SaysWhyItCannotMakeRows) {
  list.ObjectPrefab->GetObject().Destroy();
  Fill({"1"});
  EXPECT_TRUE(log.starts_with("ObjectPrefab is missing. The list is ")) << log;
  EXPECT_EQ(list.counter(), 0);
  // One name was asked for, but no row could be made, so the list counts as empty.
  EXPECT_TRUE(list.HintEmptyLabel->IsActive());
}

TEST_F(TableList, ShowsEveryRowWhateverTheCallbackAnswers) {
  Object& more = Make("more", screen);
  // The empty reference beside the real one has to be tolerated.
  list.HintEmptyObject = {more, Ref<Object>()};
  list.SetSort(BaseScrollView::SortByNumericNameAscending);
  const auto setup = [](int, const std::string& name, BaseUITableObject& row, bool&) {
    EXPECT_TRUE(row.IsActive());
    row.SetupUID(name);
  };
  Run(list.ShowListWithInfo(Texts{"c", "a", "b", "e", "d"}, setup));
  EXPECT_EQ(Shown(), (Texts{"a", "b", "c", "d", "e"}));
  EXPECT_EQ(list.counter(), 5);
  EXPECT_FALSE(more.IsActive());
  Run(list.ShowListWithInfo(Texts{"z", "y"}, setup));
  EXPECT_EQ(Shown(), (Texts{"y", "z"}));
  EXPECT_EQ(list.GetAllObjects().size(), 5u);

  const Ref<BaseUITableObject> old = list.GetObject(0);
  list.Clear();
  // Unlike a shorter fill, which keeps spare rows, Clear destroys them, and the reference is empty
  // without waiting for a frame.
  EXPECT_FALSE(old);
  Run(list.ShowList(Texts{"", "", ""}));
  EXPECT_EQ(Shown(), (Texts{"000000", "000001", "000002"}));
  Run(list.ShowList(Texts{}));
  EXPECT_TRUE(more.IsActive());
  // A count above zero hides the hint objects, yet the label still takes the new text.
  list.SetEmptyHint(3, "Still nothing");
  EXPECT_FALSE(more.IsActive());
  EXPECT_EQ(list.HintEmptyLabel->Text(), "Still nothing");
}

TEST_F(TableList, UidsReachTheOtherRowOnTheSameObject) {
  Object& object = Make("row", screen);
  auto& row = object.Add<BaseUITableObject>();
  auto& other = object.Add<BaseScrollViewObject>();
  row.SetupUID("1");
  EXPECT_EQ(other.GetUID(), "");
  row.checBaseScrollViewObject = true;
  row.SetupUID("2");
  EXPECT_EQ(other.GetUID(), "2");
  // Switched off before the opposite direction is tried, so that each test of passing on a uid has
  // one sender.
  row.checBaseScrollViewObject = false;
  other.checkBaseUITableObject = true;
  other.SetupUID("3");
  EXPECT_EQ(row.GetUID(), "3");
  EXPECT_EQ(object.Name(), "3");
}
