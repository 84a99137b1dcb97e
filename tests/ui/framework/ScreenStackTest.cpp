/*
 * Checks how screens pile up when they are activated, and what closing does to the pile. Make
 * builds a hidden screen from pairs of sorting order and depth, SetActive(true) puts it on the
 * stack and lifts it, and Places reads the pairs back for comparison. The list of opened screens
 * and the index of the current one are static in UIViewFlow, so the order of activation within a
 * test decides the expected numbers. The later tests close screens one by one and together, with
 * callbacks that call back into the stack or throw.
 */
#include "ui/framework/Ports.h"
#include "ui/framework/ScreenFixture.h"
#include "ui/framework/screens/Liftable.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {
// Has sorting orders but no panel, to show that a Liftable on a screen is raised along with the
// panels.
class Figures : public Component, public Liftable {
 public:
  std::vector<int> orders{1, 2};
  std::vector<int> SortingOrders() const override { return orders; }
  void SetSortingOrders(const std::vector<int>& lifted) override { orders = lifted; }

 private:
  FIELDS(Figures, Component)
};
REGISTER_COMPONENT(Figures);

class FocusedScreen : public UIViewFlow {
 public:
  // Counts the calls of OnFocus, so that a test can tell one return to the screen from several.
  int focused = 0;
  void OnFocus() override { ++focused; }

 private:
  FIELDS(FocusedScreen, UIViewFlow)
};
REGISTER_COMPONENT(FocusedScreen);

struct ScreenStack : ScreenFixture {
  // A hidden screen with a panel for each pair of sorting order and depth.
  FocusedScreen& Make(const std::string& name, std::vector<std::pair<int, int>> places) {
    Object& object = Object::Create(name, &root);
    // Hidden before the panels and the screen component are added, so that a place on the stack is
    // taken when the test calls SetActive and not while the screen is being built.
    object.SetActive(false);
    for (auto [order, depth] : places) AddPanel(object, order, depth);
    return object.Add<FocusedScreen>();
  }
  static Panel& AddPanel(Object& object, int order, int depth) {
    Panel& panel = Object::Create("panel", &object).Add<Panel>();
    panel.sortingOrder = order;
    panel.depth = depth;
    return panel;
  }
  static std::vector<std::pair<int, int>> Places(const UIViewFlow& screen) {
    std::vector<std::pair<int, int>> places;
    for (const Panel* panel : screen.GetObject().GetAllInChildren<Panel>(true)) {
      places.emplace_back(panel->sortingOrder, panel->depth);
    }
    return places;
  }
  using PlaceList = std::vector<std::pair<int, int>>;
};

TEST_F(ScreenStack, AScreenIsLiftedAboveTheOneBelowAsOneBlock) {
  auto& below = Make("below", {{0, 0}, {5, 10}});
  auto& above = Make("above", {{0, 0}, {3, 4}});
  auto& figures = above.GetObject().Add<Figures>();
  auto& high = Make("high", {{100, 100}});
  below.SetActive(true);
  above.SetActive(true);
  // The highest order and depth below are 5 and 10, so this screen starts at 6 and 11. The whole
  // block moves by that much: {3, 4} becomes {9, 15}, and the figures' 1 and 2 become 7 and 8.
  EXPECT_EQ(Places(above), (PlaceList{{6, 11}, {9, 15}}));
  EXPECT_EQ(figures.orders, (std::vector<int>{7, 8}));
  high.SetActive(true);
  // Its 100 is already above the 9 and 15 underneath, so nothing is added.
  EXPECT_EQ(Places(high), (PlaceList{{100, 100}}));

  // Lifted again it starts from what was authored.
  UIViewFlow::CloseAllUI();
  UIViewFlow::ClearViewFlow(true);
  above.SetActive(true);
  EXPECT_EQ(Places(above), (PlaceList{{0, 0}, {3, 4}}));
  EXPECT_EQ(figures.orders, (std::vector<int>{1, 2}));
}

TEST_F(ScreenStack, GroupsShareAPlaceAndMarkedPartsKeepTheirs) {
  Make("below", {{10, 10}}).SetActive(true);
  auto& screen = Make("screen", {});
  for (int order : {4, 7}) {
    AddPanel(screen.GetObject(), order, 0).GetObject().Add<UIViewFlowGroupID>().groupID = 1;
  }
  AddPanel(screen.GetObject(), 2, 0).GetObject().Add<IgnoreUIViewFlow>();
  Object& held = AddPanel(screen.GetObject(), 3, 0).GetObject();
  held.Add<IgnoreUIViewFlowGroup>();
  AddPanel(held, 5, 0);
  screen.SetActive(true);
  // The screen below ends at 10, so the lowest authored order, 4, goes to 11, a shift of 7. The
  // group's other member would come to 14 by itself but shares the 11. A panel marked with
  // IgnoreUIViewFlow keeps its numbers, and IgnoreUIViewFlowGroup also spares the panel beneath
  // it.
  EXPECT_EQ(Places(screen), (PlaceList{{11, 11}, {11, 11}, {2, 0}, {3, 0}, {5, 0}}));

  // What comes later stands at the same height, also as one more of a group.
  AddPanel(screen.GetObject(), 6, 1);
  AddPanel(screen.GetObject(), 0, 0).GetObject().Add<UIViewFlowGroupID>().groupID = 1;
  // The refresh uses the shift found at opening, 7 for orders and 11 for depths: {6, 1} becomes
  // {13, 12}. The new group member has the order 0, yet it joins the others at 11 and does not
  // pull the screen down.
  screen.RefreshViewFlowPanels();
  EXPECT_EQ(Places(screen),
            (PlaceList{{11, 11}, {11, 11}, {2, 0}, {3, 0}, {5, 0}, {13, 12}, {11, 11}}));
}

TEST_F(ScreenStack, ClosingAScreenHidesThoseAboveItAndShowsTheOneBelow) {
  auto &a = Make("a", {{0, 0}}), &b = Make("b", {{0, 0}}), &c = Make("c", {{0, 0}});
  for (auto* screen : {&a, &b, &c}) screen->SetActive(true);
  int closed = 0;
  b.closeCB = [&] { ++closed; };
  b.Close();
  EXPECT_FALSE(b.IsActive() || c.IsActive());
  EXPECT_EQ(UIViewFlow::GetTop(), &a);
  EXPECT_EQ(a.focused, 1);
  EXPECT_EQ(closed, 1);
  // Closed screens stay in the list, which is what lets b return to its old place below.
  EXPECT_EQ(UIViewFlow::openingViewFlowList().size(), 3u);

  // Back in its old place, and then out of the way of another one.
  b.SetActive(true);
  EXPECT_EQ(UIViewFlow::GetTop(), &b);
  EXPECT_EQ(UIViewFlow::openingViewFlowList().size(), 3u);
  b.Close();
  c.SetActive(true);
  // Opening c drops the closed entries above a, leaving a and c. So c stands directly over a, at 1
  // rather than the 2 it would have above b.
  EXPECT_EQ(UIViewFlow::openingViewFlowList().size(), 2u);
  EXPECT_EQ(Places(c), (PlaceList{{1, 1}}));
}

TEST_F(ScreenStack, ClosingAllSurvivesScreensThatAskForItThemselves) {
  int returned = 0, switched = 0;
  CorePorts::Current().hasLobby = [] { return true; };
  UIPorts::Current().isGachaOpen = [] { return true; };
  // Adds one for a call with true and nothing for a call with false.
  UIPorts::Current().switchLobbyUI = [&](bool shown) { switched += shown; };
  UIPorts::Current().returnToLobby = [&] {
    ++returned;
    // Clears the stack again from within CloseAllUI, as c's callback does too. Together with the
    // exception from b, this must neither stop the closing nor send the player back twice.
    UIViewFlow::ClearViewFlow(false);
  };
  auto &a = Make("a", {{0, 0}}), &b = Make("b", {{0, 0}}), &c = Make("c", {{0, 0}});
  for (auto* screen : {&a, &b, &c}) screen->SetActive(true);
  c.closeCB = [] { UIViewFlow::ClearViewFlow(false); };
  b.closeCB = [] { throw std::runtime_error("something is missing"); };
  UIViewFlow::CloseAllUI();
  EXPECT_FALSE(a.IsActive() || c.IsActive());
  EXPECT_EQ(returned, 1);
  EXPECT_EQ(switched, 2);
  EXPECT_EQ(UIViewFlow::openingIndex(), -1);
  EXPECT_EQ(UIViewFlow::GetTop(), nullptr);
}

TEST_F(ScreenStack, OtherThingsAreLiftedToo) {
  Make("below", {{10, 10}}).SetActive(true);
  Object& page = Object::Create("page", &root);
  Panel& panel = AddPanel(page, 0, 0);
  EXPECT_TRUE(UIViewFlow::PutUIToTheTop(page));
  EXPECT_EQ(panel.sortingOrder, 11);
  // An object that is itself a screen is refused with a message in the log; its place comes from
  // being activated.
  EXPECT_FALSE(UIViewFlow::PutUIToTheTop(Make("screen", {}).GetObject()));
  EXPECT_NE(log.find("Don't use PutUIToTheTop when object is UIViewFlow"), log.npos);
}
}  // namespace
