/*
 * Checks UIRecycleGrid, which shows a long list with a few cells that are moved and filled again
 * as it scrolls, together with its scroll bars and the ObjectPool. A test hands over a list with
 * Show, then scrolls, jumps or changes the entries. After that ExpectRightCells works out from the
 * list alone what should be in sight and compares it with the cells that are really there. Both
 * sides read `datas`, so it always has to be the list that the grid was given.
 */
#include <cmath>
#include <map>

#include "engine/values/Random.h"
#include "engine/widgets/Widget.h"
#include "ui/framework/ListFixture.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/UIBar.h"
#include "ui/framework/lists/UIRecycleScrollBar.h"

namespace {
class RecycleGrid : public ListFixture {
 protected:
  void SetUp() override {
    Object& prefab = Make("cell", screen, {100, 90});
    prefab.Add<BaseScrollViewObject>().InitPopupAnimation = false;
    grid.itemTemplate = prefab;
    grid.cellWidth = 100;
    grid.cellHeight = 90;
    // Cells are made at once, so a test can look at them without waiting for frames. One test
    // below turns this on again.
    grid.asyncLoad = false;
    // The middle of the first cell. The list is 400 × 500, so its left edge is at -200 and its top
    // at 250; half a cell further in gives -150 and 205.
    gridObject.SetPosition({-150, 205});
  }

  static std::shared_ptr<DataList> Numbers(int count) {
    std::vector<int> numbers;
    for (int i = 0; i < count; ++i) numbers.push_back(i);
    return MakeDataList(numbers);
  }
  // Whatever is not a number is called "title", so the comparison tells that a title stands there
  // but not which one.
  static std::string NameOf(const std::any& entry) {
    const int* number = std::any_cast<int>(&entry);
    return number ? std::to_string(*number) : "title";
  }
  // The entry becomes the name of the cell, and ExpectRightCells reads that name back to learn
  // what the cell shows.
  static void Fill(const DataList& datas, int index, UIRecycleObjectBase& cell, Panel*) {
    static_cast<BaseScrollViewObject&>(cell).SetupUID(NameOf(datas[static_cast<size_t>(index)]));
  }
  void Show(std::shared_ptr<DataList> list) {
    screen.SetActive(true);
    datas = list;
    grid.CreateScrollView(list, ComponentTypeOf<BaseScrollViewObject>(), Fill);
  }

  bool IsSeen(Vec2 place) const {
    const Rect seen = panel.FinalClip();
    // Half a cell is 50 wide and 45 high. A cell that only touches the edge is not in sight.
    return place.y - 45 < seen.Top() && place.y + 45 > seen.Bottom() &&
           place.x - 50 < seen.Right() && place.x + 50 > seen.Left();
  }

  // What the player sees is exactly what belongs there.
  void ExpectRightCells(std::string_view when) {
    // The key is the place, rounded to whole units so that small errors of the floats don't
    // matter. Names are added up: two cells at the same place would read "55" instead of "5" and
    // be noticed.
    std::map<std::pair<int, int>, std::string> wanted, shown;
    const auto place = [](Vec2 at) {
      return std::pair(static_cast<int>(std::lround(at.x)), static_cast<int>(std::lround(at.y)));
    };
    const Vec2 origin = gridObject.Position().XY();
    for (int i = 0; i < static_cast<int>(datas->size()); ++i) {
      const std::any& entry = (*datas)[static_cast<size_t>(i)];
      const int row = i / grid.maxPerLine, position = i % grid.maxPerLine;
      const Vec2 at = grid.PlaceOfCell(row, position);
      std::any title;
      // An empty place in a row shows nothing, unless it is the first one and the row carries a
      // title.
      const bool isShown = entry.has_value() || (position == 0 && grid.TryGetTitleData(row, title));
      if (IsSeen(origin + at) && isShown) wanted[place(at)] += NameOf(entry);
    }
    for (const Object* cell : gridObject.Children()) {
      const Vec2 at = cell->Position().XY();
      // Spare cells beyond the edge may hold anything, so they are left out.
      if (cell->IsActiveSelf() && IsSeen(origin + at)) shown[place(at)] += cell->Name();
    }
    ASSERT_EQ(shown, wanted) << when;
  }

  void ScrollAtRandom(std::string_view what) {
    // The fixed seed makes the same moves on every run, so a failing step can be found again by
    // its number.
    Random random(3);
    for (int i = 0; i < 300; ++i) {
      // About one step in ten is a leap of up to 6000 units, far more than the live cells cover.
      // The others are at most 300, or some three rows.
      const bool jumps = random.Range(0, 10) == 0;
      const float way = static_cast<float>(random.Range(-300, 300)) * (jumps ? 20.0f : 1.0f);
      const bool isFlat = view.movement == ScrollMovement::Horizontal;
      view.MoveRelative(isFlat ? Vec2{way, 0} : Vec2{0, way});
      // At most as far beyond the ends as a finger can pull.
      if (std::fabs(way) > 250) view.RestrictWithinBounds(true);
      ExpectRightCells(std::string(what) + ", step " + std::to_string(i));
      // A failed ASSERT leaves only the function it stands in, so without this the remaining steps
      // would fail as well.
      if (HasFatalFailure()) return;
    }
  }

  Object& gridObject = Make("grid", holder);
  UIRecycleGrid& grid = gridObject.Add<UIRecycleGrid>();
  std::shared_ptr<DataList> datas;
};
}  // namespace

TEST_F(RecycleGrid, FewCellsShowEveryPartOfALongList) {
  grid.maxPerLine = 3;
  Show(Numbers(1000));
  // 333 full rows and one for the last entry.
  EXPECT_EQ(grid.m_dataArrangeNum, 334);
  // 6 rows fit, 3 are spare.
  EXPECT_EQ(gridObject.ChildCount(), 27u);
  ScrollAtRandom("down");
  // However far it went, no cell was added.
  EXPECT_EQ(gridObject.ChildCount(), 27u);

  // The same grid now runs sideways, with three cells in each column. The scrolling has shifted
  // the holder and the clip, so both go back to zero before the second list starts.
  view.movement = ScrollMovement::Horizontal;
  gridObject.SetPosition({-150, 100});
  grid.InvalidatePanel();
  holder.SetPosition({});
  panel.SetClipOffset({});
  Show(Numbers(100));
  ScrollAtRandom("to the right");
}

TEST_F(RecycleGrid, APullBeyondTheStartFillsTheFirstRow) {
  Show(Numbers(50));
  // First more than a row of 90 down, then back past the start: 95 - 200 leaves the list pulled
  // 105 beyond it. The first row has to be filled again on the way.
  view.MoveRelative({0, 95});
  view.MoveRelative({0, -200});
  ExpectRightCells("pulled");
  // A second start keeps no memory of where the list was.
  grid.MoveRelative(10);
  grid.MoveRelative(9);
  grid.ResetToBegin();
  view.MoveRelative({0, 95});
  view.MoveRelative({0, -95});
  ExpectRightCells("started again");
}

TEST_F(RecycleGrid, GoesToARowAndBackToIt) {
  grid.maxPerLine = 3;
  Show(Numbers(300));
  grid.MoveToIndex(4);
  // The grid answers with the first entry of a row, so with three in a row the indices here are
  // multiples of 3.
  EXPECT_EQ(grid.GetCurrentDataIndex(), 6);
  grid.ResetToBegin();
  grid.RestoreToDataIndex(0);
  EXPECT_EQ(grid.GetCurrentDataIndex(), 0);
  grid.RestoreToDataIndex(150);
  EXPECT_EQ(grid.GetCurrentDataIndex(), 150);
  ExpectRightCells("restored");
  grid.RestoreToDataIndex(5000);
  // Entry 5000 does not exist. The grid stops where the last of the 100 rows are still filled
  // instead of running past them.
  EXPECT_EQ(grid.m_lastDataIndex, 100 - grid.m_fillCount);
  ExpectRightCells("at the end");
}

TEST_F(RecycleGrid, FollowsAListThatChanges) {
  grid.maxPerLine = 2;
  Show(Numbers(100));
  grid.RestoreToDataIndex(90);
  // The entries are changed inside the list that the grid already holds, so it learns of it only
  // through RefreshData. Each size is checked at rest, after a small move and after being drawn
  // back within its bounds.
  const auto resize = [&](int count) {
    *datas = *Numbers(count);
    grid.RefreshData();
    ExpectRightCells(std::to_string(count));
    // However short it has become, some of it is in sight.
    EXPECT_LT(grid.GetCurrentDataIndex(), std::max(count, 1));
    view.MoveRelative({0, 60});
    ExpectRightCells(std::to_string(count) + " moved");
    view.RestrictWithinBounds(true);
    ExpectRightCells(std::to_string(count) + " restricted");
  };
  // With two in a row the sizes reach the edges: 101 begins a new row, 60 and 59 both need 30, and
  // 18 fill just the 9 rows that can be live. At 0 nothing is left, and 40 has to recover from
  // that.
  for (int count : {101, 103, 60, 59, 19, 18, 17, 3, 0, 40}) resize(count);
  EXPECT_EQ(grid.m_dataArrangeNum, 20);
  grid.ClearAll();
  EXPECT_EQ(grid.m_dataArrangeNum, 0);
  // The cells are kept for later use, only hidden.
  for (const Object* cell : gridObject.Children()) EXPECT_FALSE(cell->IsActive());
}

TEST_F(RecycleGrid, AListThatIsFilledAnewStaysWhereItWasReadTo) {
  // 6 rows fit, and 9 are live at most.
  for (const int count : {7, 9, 12}) {
    Show(Numbers(count));
    // Seven rows are 630 high and the view 500, so even the shortest list can move by 130. At 125
    // it is within its bounds, and nothing gives the refresh a reason to move it.
    view.MoveRelative({0, 125});
    const Vec3 place = holder.Position();
    grid.RefreshData();
    EXPECT_EQ(holder.Position(), place) << count;
    ExpectRightCells(std::to_string(count));
  }
}

TEST_F(RecycleGrid, SectionsStandUnderTheirTitles) {
  const std::any fruit = std::string("fruit"), fish = std::string("fish"),
                 rope = std::string("rope");
  const auto list = [](int from, int count) {
    DataList entries;
    for (int i = 0; i < count; ++i) entries.emplace_back(from + i);
    return entries;
  };
  // With a padding above 0 a title needs no row to itself; at 0 or below it takes one.
  for (float padding : {40.0f, 0.0f, -20.0f}) {
    for (int perLine : {1, 3}) {
      grid.maxPerLine = perLine;
      *FindMember<float>(grid, "m_splitePadding") = padding;
      screen.SetActive(true);
      datas = grid.CreateScrollView({{fruit, list(0, 20)}, {fish, {}}, {rope, list(100, 31)}},
                                    ComponentTypeOf<BaseScrollViewObject>(), Fill);
      // The row where "fish" is named. The fruit takes 20 rows, or 7 with three in a row, and
      // without padding its own title adds one before them.
      const int rows = (20 + perLine - 1) / perLine + (padding > 0 ? 0 : 1);
      std::any title;
      ASSERT_TRUE(grid.TryGetTitleData(rows, title)) << padding << " " << perLine;
      EXPECT_EQ(std::any_cast<std::string>(title), "fish");
      // "fish" has no entries. With padding its row is therefore blank, otherwise the title itself
      // stands in it.
      EXPECT_EQ(grid.CheckAllLineDataNull(rows), padding > 0);
      int next = 0;
      EXPECT_TRUE(grid.TryGetNextTitleData(rows, next));
      // Nothing lies between the empty section and the next, so "rope" follows in the very next
      // row.
      EXPECT_EQ(next, rows + 1);
      ExpectRightCells("sections at the start");
      ScrollAtRandom("sections");
    }
  }
}

TEST_F(RecycleGrid, MakesItsFirstCellsOneByOneUnlessThePlayerScrolls) {
  grid.asyncLoad = true;
  Show(Numbers(100));
  // One cell comes at once and one more with each frame, which makes 4 after three frames.
  EXPECT_EQ(gridObject.ChildCount(), 1u);
  Frames(3);
  EXPECT_EQ(gridObject.ChildCount(), 4u);
  EXPECT_FALSE(grid.IsAsyncLoading());
  view.MoveRelative({0, 100});
  // Scrolling can't wait for the frames, so the cells needed are made immediately. The answer is
  // false while they still come one by one and true after this hurry.
  EXPECT_TRUE(grid.IsAsyncLoading());
  ExpectRightCells("in a hurry");
  grid.ResetToBegin();
  EXPECT_EQ(gridObject.ChildCount(), 9u);

  // A list may go while its cells are being made.
  grid.ResetChild();
  Show(Numbers(100));
  // The screen goes while cells are still due. The frames that follow must not touch what has been
  // destroyed, or complain in the log.
  screen.Destroy();
  Frames(3);
  EXPECT_EQ(log, "");
}

TEST_F(RecycleGrid, AnEntryThatCannotBeDrawnLeavesTheOthersAlone) {
  auto list = Numbers(100);
  (*list)[20] = std::string("odd");
  screen.SetActive(true);
  int failures = 0;
  datas = list;
  grid.CreateScrollView(list, ComponentTypeOf<BaseScrollViewObject>(),
                        [&](const DataList& entries, int index, UIRecycleObjectBase& cell, Panel*) {
                          // Counted before the entry is read as a number, so the count includes
                          // the one that fails.
                          failures += entries[static_cast<size_t>(index)].type() != typeid(int);
                          static_cast<BaseScrollViewObject&>(cell).SetupUID(
                              std::to_string(EntryOf<int>(entries, index)));
                        });
  view.SetMomentum({0, 3000});
  // Momentum and spring carry the list on in later frames, so the odd entry comes up during a
  // frame and not within a call of the test.
  view.SpringWithinBounds({0, 5000}, 8);
  Frames(120);
  // The failed cell was tried once and not again in each frame.
  EXPECT_EQ(failures, 1);
  ExpectRightCells("past the odd one");
}

TEST_F(RecycleGrid, OddSettingsShowNothingAndHarmNobody) {
  // Neither a height nor a row length of 0 can be used to divide by. ExpectRightCells is not
  // called in this test, because it divides by the row length itself.
  grid.cellHeight = 0;
  Show(Numbers(20));
  view.MoveRelative({0, 50});
  grid.cellHeight = 90;
  grid.maxPerLine = 0;
  Show(Numbers(20));
  grid.MoveToIndex(5);
  EXPECT_EQ(grid.GetCurrentDataIndex(), 0);
  EXPECT_EQ(grid.GetObjects().size(), 0u);
  EXPECT_EQ(log, "");
}

TEST_F(RecycleGrid, TheThumbMovesTheListAndTheListTheThumb) {
  auto& list = holder.Add<BaseScrollView>();
  list.IsRecycleObjectPool = true;
  list.RecycleGrid = grid;
  list.ScrollView = view;
  Object& track = Make("track", screen, {30, 500});
  track.SetPosition({300, 0});
  Object& thumb = Make("thumb", track, {30, 500});
  auto& bar = track.Add<UIBar>();
  bar.movement = UIBar::Movement::Vertical;
  bar.bar = thumb;
  list.scrollViewBar = bar;
  auto& mark = Make("mark", screen).Add<UIRecycleScrollBar>();
  mark.movement = UIRecycleScrollBar::Movement::Vertical;
  mark.bar = Make("markThumb", screen, {10, 10}).Add<Widget>();
  mark.defaultSize = {0, 200};
  grid.scrollBarForView = mark;

  screen.SetActive(true);
  const auto show = [&](int count) {
    datas = Numbers(count);
    list.CreateRecycle(datas, ComponentTypeOf<BaseScrollViewObject>(), Fill);
    Frames();
  };
  // 100 rows of 90 are 9000 high, so an exact share of the track would be about 28; the thumb is
  // 50 long nevertheless. In a track of 500 its middle can go from 225 down to -225.
  show(100);
  EXPECT_EQ(thumb.Size().y, 50);
  EXPECT_EQ(thumb.Position().y, 225);
  // 6 of 100 rows fit, and the mark is 200 long in full: 200 × 6 / 100 is 12. For the same reason
  // each row moves it by 2, and the 94 rows above the end make 188.
  EXPECT_EQ(mark.bar->Size().y, 12);
  // Held at its middle and pulled to the lower end.
  Drag({300, 225}, {300, -225});
  Frames();
  EXPECT_EQ(thumb.Position().y, -225);
  EXPECT_NEAR(holder.Position().y, 100 * 90 - 500, 0.5f);
  EXPECT_NEAR(mark.bar->GetObject().Position().y, -94 * 2, 0.1f);
  ExpectRightCells("pulled to the end");

  // The end is at 8500, so this goes back to the middle, where the thumb is at 0.
  view.MoveRelative({0, -4250});
  Frames();
  EXPECT_NEAR(thumb.Position().y, 0, 0.1f);
  // The place on the bar is enough to find the spot again after the list has been made anew.
  const float place = bar.GetLastPosition();
  show(100);
  EXPECT_EQ(thumb.Size().y, 50);
  bar.GoPosition(place);
  EXPECT_EQ(bar.GetLastPosition(), place);
  EXPECT_NEAR(holder.Position().y, 4250, 0.5f);
  ExpectRightCells("back where it was");

  // Three rows are 270 high and fit into the view, so there is nothing to scroll and both bars
  // disappear.
  show(3);
  EXPECT_FALSE(track.IsActiveSelf());
  EXPECT_FALSE(mark.bar->IsActive());
  show(0);
  EXPECT_EQ(mark.bar->Size().y, 0);
}

TEST(ObjectPool, HandsOutWhatWasStoredLastAndNeverFails) {
  int made = 0;
  std::string story;
  // The pool makes 1 and 2 in advance and hands out the last one first. When it is empty it makes
  // another, 3, instead of failing.
  ObjectPool<int> pool(
      2, [&] { return ++made; }, [&](int& object) { story += std::to_string(object) + " "; });
  EXPECT_EQ(pool.Count(), 2);
  EXPECT_EQ(pool.GetObject(), 2);
  EXPECT_EQ(pool.GetObject(), 1);
  EXPECT_EQ(pool.GetObject(), 3);
  // The second function is called for objects that come out of the store, but not for the newly
  // made 3, nor for the two made in advance. Below it also runs when something is stored, so 8 is
  // told twice.
  EXPECT_EQ(story, "2 1 ");
  pool.Store(7);
  pool.Store(8);
  EXPECT_EQ(*pool.GetIter().begin(), 8);
  EXPECT_EQ(pool.GetObject(), 8);
  EXPECT_EQ(story, "2 1 7 8 8 ");

  ObjectPool<std::shared_ptr<int>> pointers;
  // Null is not kept, so whoever takes from the pool never gets one that was stored.
  pointers.Store(nullptr);
  EXPECT_EQ(pointers.Count(), 0);
}
