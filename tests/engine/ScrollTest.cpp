/*
 * Drives scroll views, bars, grids, tables and anchors with posted input and stepped frames, and
 * checks where things come to rest. The fixture builds a view of 400 by 500 under a hidden root; a
 * test fills the content and calls Show, which wakes the tree. Touches then go through Post or
 * Drag, Wait lets the movement play out, and Top tells how far the list has come. Later tests use
 * the same tree to check arrangements and anchors without any scrolling.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/Singleton.h"
#include "engine/input/Input.h"
#include "engine/loop/FrameLoop.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/CenterOnChild.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TableLayout.h"

namespace {
class Scrolling : public ::testing::Test {
 protected:
  Scrolling() { Painter::SetScreen({1920, 1080}); }
  ~Scrolling() override {
    FrameLoop::Reset();
    ResetSingletons();
  }

  Object& Make(std::string_view name, Object* parent, Vec2 size = {}) {
    Object& object = Object::Create(name, parent);
    object.SetSize(size);
    return object;
  }
  void Wait(float seconds) {
    for (float passed = 0; passed < seconds; passed += 1 / 60.f) FrameLoop::Step(1 / 60.f);
  }
  void Post(InputEvent::Kind kind, Vec2 at) {
    // Tests count from the middle of the 1920 by 1080 screen, so {0, 0} is posted as {960, 540}.
    // The frame after it lets the event take effect before the next one.
    Input::Main().Post({.kind = kind, .finger = 1, .position = at + Vec2{960, 540}});
    FrameLoop::Step(1 / 60.f);
  }
  // Leaves the finger down; the caller posts TouchUp. There is one frame per step, so fewer steps
  // over the same way make a faster flick: 200 in 4 steps are 50 a frame.
  void Drag(Vec2 from, Vec2 to, int steps = 5) {
    Post(InputEvent::TouchDown, from);
    for (int i = 1; i <= steps; ++i) {
      Post(InputEvent::TouchMove, from + (to - from) * (static_cast<float>(i) / steps));
    }
  }

  // Rows of 100 in a view of 500.
  void Fill(int rows) {
    for (int i = 0; i < rows; ++i) Make("row", &content, {400, 100}).Add<Button>();
    grid.cellHeight = 100;
    grid.maxPerLine = 1;
    Show();
  }
  void Show() {
    root.SetActive(true);
    FrameLoop::Step(0.01f);
  }
  // The view scrolls by moving its own object, so that position is added to the bounds. At the
  // start of the list this is 250, half the view's height, and it grows on the way down the list.
  float Top() { return view.Bounds().Top() + scroll.Position().y; }

  // Hidden from the outset, so a test can finish setting up the tree before Show activates it.
  static Object& MakeHidden(std::string_view name) {
    Object& object = Object::Create(name);
    object.SetActive(false);
    return object;
  }

  // These members are initialised in this order, and each one builds on those above it.
  Object& root = MakeHidden("root");
  InterfaceRoot& interface = root.Add<InterfaceRoot>();
  Object& scroll = Make("scroll", &root, {400, 500});
  Panel& panel = scroll.Add<Panel>();
  ScrollView& view = scroll.Add<ScrollView>();
  Object& content = Make("content", &scroll);
  Grid& grid = content.Add<Grid>();

  void SetUp() override {
    panel.clipping = true;
    // The first row is 100 high with its centre at the content's origin, so it reaches up to 250,
    // the upper edge of the view.
    content.SetPosition({0, 200});
  }
};
}  // namespace

TEST_F(Scrolling, AFlickGlidesOnAndComesToRestWithinTheContent) {
  Fill(30);
  int clicks = 0;
  for (Object* row : content.Children()) row->Get<Button>()->onClick.Add([&] { ++clicks; });
  Drag({0, 0}, {0, 200}, 4);
  EXPECT_GT(Top(), 250 + 150);
  // The panel stays where it is on the screen.
  EXPECT_EQ(panel.FinalClip().center + scroll.Position().XY(), Vec2());
  Post(InputEvent::TouchUp, {0, 200});
  const float released = Top();
  Wait(0.3f);
  EXPECT_GT(Top(), released + 200);
  // A finger catches it in its flight, without choosing the row.
  Post(InputEvent::TouchDown, {0, 0});
  const float caught = Top();
  Wait(0.2f);
  EXPECT_EQ(Top(), caught);
  Post(InputEvent::TouchUp, {0, 0});
  EXPECT_EQ(clicks, 0);

  // Twelve flicks of 400 go well beyond the 3000 - 500 = 2500 there is to scroll, so the list has
  // to stop at its end.
  for (int i = 0; i < 12; ++i) {
    Drag({0, -200}, {0, 200}, 3);
    Post(InputEvent::TouchUp, {0, 200});
  }
  Wait(3);
  // At the end the lower edge of the content lies at -250, with the top 3000 above it.
  EXPECT_NEAR(Top(), 30 * 100 - 250, 0.5f);
  EXPECT_EQ(view.Momentum(), Vec2());
  Post(InputEvent::TouchDown, {0, 0});
  Post(InputEvent::TouchUp, {0, 0});
  EXPECT_EQ(clicks, 1);
}

// As it does when its rows have changed: nobody has thrown it.
TEST_F(Scrolling, ATouchOnAListThatMovesByItselfChoosesTheRow) {
  Fill(30);
  int clicks = 0;
  for (Object* row : content.Children()) row->Get<Button>()->onClick.Add([&] { ++clicks; });
  view.SetDragAmount({0, 1});
  // Without its last five rows the list is 2500 high, while its top is still at 2750. Its lower
  // edge is thus at 250, just out of sight, and the view has to bring it back.
  for (size_t i = 25; i < 30; ++i) content.Children()[i]->SetActive(false);
  grid.Reposition();
  Wait(0.1f);
  ASSERT_GT(view.Momentum().Length(), 500);
  // Close to the upper edge, where the returning rows come into sight first.
  Post(InputEvent::TouchDown, {0, 220});
  Post(InputEvent::TouchUp, {0, 220});
  EXPECT_EQ(clicks, 1);
}

TEST_F(Scrolling, EdgesFadeWhereThereIsMoreToSee) {
  Fill(30);
  const Panel::Edges more = panel.softEdges;
  EXPECT_EQ(more.top, 0);
  EXPECT_GT(more.bottom, 20);
  view.MoveRelative({0, 5});
  view.UpdateScrollBars();
  // The upper edge fades over just the 5 that are hidden there, while the lower one keeps its full
  // width.
  EXPECT_EQ(panel.softEdges, (Panel::Edges{.bottom = more.bottom, .top = 5}));
  view.SetDragAmount({0, 1});
  EXPECT_EQ(panel.softEdges, Panel::Edges{.top = more.bottom});
}

TEST_F(Scrolling, ContentYieldsBeyondItsEndAndSpringsBack) {
  Fill(30);
  Drag({0, 0}, {0, -300}, 10);
  // The finger went 300 beyond the start, but the content follows by no more than 200.
  EXPECT_LT(Top(), 250 - 50);
  EXPECT_GT(Top(), 250 - 200);
  // Holds the finger still for a while, so that letting go is not a flick.
  Wait(0.2f);
  Post(InputEvent::TouchUp, {0, -300});
  Wait(1);
  EXPECT_NEAR(Top(), 250, 0.5f);

  // Hidden while it is pulled, it stands right at its next showing.
  Drag({0, 0}, {0, -300});
  scroll.SetActive(false);
  scroll.SetActive(true);
  Wait(1);
  EXPECT_NEAR(Top(), 250, 0.5f);
}

TEST_F(Scrolling, BarsWheelAndCodePlaceIt) {
  Object& track = Make("track", &root, {20, 500});
  auto& bar = track.Add<ScrollBar>();
  bar.knob = Make("knob", &track, {20, 20});
  view.verticalScrollBar = bar;
  view.wayWithoutBar = 16;
  Fill(20);
  EXPECT_TRUE(track.IsActiveSelf());
  EXPECT_EQ(scroll.Position().x, 0);
  // 500 in sight of 20 * 100.
  EXPECT_FLOAT_EQ(bar.BarSize(), 0.25f);

  // Rows that were added a moment ago count.
  for (int i = 0; i < 20; ++i) Make("more", &content, {400, 100});
  grid.RepositionLater();
  // Has to carry out the postponed arrangement first; with the old 20 rows it would stop at 1750
  // instead of 3750.
  view.SetDragAmount({0, 1});
  EXPECT_NEAR(Top(), 40 * 100 - 250, 0.5f);
  EXPECT_FLOAT_EQ(bar.Value(), 1);
  bar.SetValue(0.5f);
  // Half of the 3500 that can be scrolled, so 2000.
  EXPECT_NEAR(Top(), 250 + (40 * 100 - 500) * 0.5f, 0.5f);
  view.ResetPosition();
  EXPECT_NEAR(Top(), 250, 0.5f);
  EXPECT_FLOAT_EQ(bar.Value(), 0);

  // Moves the pointer over the view first, since a wheel event uses its position for the amount
  // turned.
  Input::Main().Post({.kind = InputEvent::PointerMove, .position = {960, 540}});
  FrameLoop::Step(0.01f);
  Input::Main().Post({.kind = InputEvent::Wheel, .position = {0, -2}});
  Wait(1.5f);
  EXPECT_NEAR(Top(), 250 + 2 * view.wheelStep, 0.5f);

  // What is too short now comes back into sight.
  view.SetDragAmount({0, 1});
  for (size_t i = 3; i < 40; ++i) content.Children()[i]->SetActive(false);
  grid.Reposition();
  Wait(1.5f);
  EXPECT_NEAR(Top(), 250, 0.5f);
  EXPECT_FALSE(track.IsActiveSelf());
  // Three rows of 100 fit into 500, so the bar hides and the view moves over by wayWithoutBar.
  EXPECT_EQ(scroll.Position().x, 16);

  // A copy finds the way back too.
  Object& copy = Object::Copy(scroll, &root);
  for (Object* row : copy.Find("content")->Children()) row->SetActive(true);
  copy.Get<ScrollView>()->UpdateScrollBars();
  // The copy was made while shifted by 16, so it must also know of that shift to take it back.
  EXPECT_EQ(copy.Position().x, 0);
}

TEST_F(Scrolling, PagesComeToRestInTheMiddle) {
  view.movement = ScrollMovement::Horizontal;
  grid.cellWidth = 400;
  for (int i = 0; i < 4; ++i) Make("page", &content, {400, 500}).Add<Button>();
  content.SetPosition({});
  auto& centering = content.Add<CenterOnChild>();
  Object* chosen = nullptr;
  int arrivals = 0;
  centering.onCenter = [&](Object& page) { chosen = &page; };
  centering.onFinished = [&] { ++arrivals; };
  Show();
  // Goes 140 of a page's 400, less than half, so it is the speed that has to carry it to another
  // page.
  Drag({100, 0}, {-40, 0}, 4);
  Post(InputEvent::TouchUp, {-40, 0});
  ASSERT_TRUE(chosen);
  EXPECT_NE(chosen, content.Children()[0]);
  Wait(1.5f);
  EXPECT_EQ(arrivals, 1);
  EXPECT_NEAR(chosen->WorldPosition().x, 0, 0.5f);

  const Object* before = chosen;
  Input::Main().Post({.kind = InputEvent::PointerMove, .position = {960, 540}});
  FrameLoop::Step(0.01f);
  Input::Main().Post({.kind = InputEvent::Wheel, .position = {0, 1}});
  Wait(1.5f);
  // One turn of the wheel goes one whole page back.
  EXPECT_EQ(chosen->SiblingIndex(), before->SiblingIndex() - 1);
  EXPECT_NEAR(chosen->WorldPosition().x, 0, 0.5f);
}

TEST_F(Scrolling, ArrangementsCountActiveChildrenInTheirOrder) {
  Fill(4);
  const auto rows = content.Children();
  const char* names[] = {"3", "10", "2", "1"};
  for (size_t i = 0; i < 4; ++i) rows[i]->SetName(names[i]);
  rows[2]->SetActive(false);
  grid.SetOrder(
      [](const Object& a, const Object& b) { return std::stoi(a.Name()) - std::stoi(b.Name()); });
  grid.Reposition();
  // By number, not by letter: 1, 3, 10. The hidden "2" takes no place, so "3" moves up to the
  // second row, at -100.
  EXPECT_EQ(grid.ChildList(), (std::vector<Object*>{rows[3], rows[0], rows[1]}));
  EXPECT_EQ(rows[0]->Position().y, -100);

  // Three in two columns, the pivot in the middle of the cells.
  grid.maxPerLine = 2;
  grid.pivot = {0.5f, 0.5f};
  grid.Reposition();
  // Two columns and two lines make a block of 400 by 200 around the origin. The third child starts
  // the second line.
  EXPECT_EQ(rows[3]->Position(), (Vec3{-100, 50}));
  EXPECT_EQ(rows[1]->Position(), (Vec3{-100, -50}));

  Object& holder = Make("table", &root);
  Object &small = Make("small", &holder, {100, 50}), &large = Make("large", &holder, {200, 80});
  auto& table = holder.Add<TableLayout>();
  table.gap = {0, 10};
  table.Reposition();
  EXPECT_EQ(small.Position(), (Vec3{50, -25}));
  // Below the first row's 50 and the gap of 10, its centre lies another 40 down, half its own
  // height.
  EXPECT_EQ(large.Position(), (Vec3{100, -50 - 10 - 40}));
  Show();
  table.pivot = {0.5f, 1};
  // Asked for now, done before the next drawing.
  table.RepositionLater();
  EXPECT_EQ(small.Position().x, 50);
  FrameLoop::Step(0.01f);
  EXPECT_EQ(small.Position().x, 0);
}

TEST_F(Scrolling, AnchorsHoldEdgesToTheParentSiblingsAndTheSafeArea) {
  // The safe area is given by centre and size, so it runs from 1010 - 910 = 100 to 1920 and leaves
  // out 100 at the left.
  Painter::SetScreen({1920, 1080}, {{1010, 540}, {1820, 1080}});
  Object& box = Make("box", &root, {600, 200});
  Object& name = Make("name", &box, {100, 40});
  Object& mark = Make("mark", &box, {30, 30});
  Object& back = Make("back", &root, {200, 100});
  auto& held = name.Add<Anchor>();
  // An edge is a share of the target's width and an offset. In a box from -300 to 300 these two
  // give -280 and 270, so the name becomes 550 wide with its centre at -5.
  held.left = {0, 20};
  held.right = {1, -30};
  auto& beside = mark.Add<Anchor>();
  beside.left = {1, 16};
  // Measured from the right edge of the name, 270 + 16, plus half the mark's own 30.
  beside.target = name;
  auto& corner = back.Add<Anchor>();
  corner.left = {0, 48};
  corner.top = {1, -48};
  corner.safeArea = true;
  Show();
  EXPECT_EQ(name.Size(), (Vec2{550, 40}));
  EXPECT_EQ(name.Position().x, -5);
  EXPECT_EQ(mark.Position().x, 270 + 16 + 15);
  EXPECT_EQ(back.Position(), (Vec3{-960 + 100 + 48 + 100, 540 - 48 - 50}));

  box.SetSize({500, 200});
  FrameLoop::Step(0.01f);
  EXPECT_EQ(name.Size().x, 450);
  // The name's right edge is now at 220. The mark has followed within the same frame, so the name
  // must be placed before it.
  EXPECT_EQ(mark.Position().x, 220 + 16 + 15);
}
