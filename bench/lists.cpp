// A frame in which the player scrolls a list of 10,000 rows by a row, and one in which the list is
// filled anew. Draw calls are built, not drawn.
#include <string>

#include "Figures.h"
#include "engine/loop/FrameLoop.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "ui/framework/lists/BaseScrollViewObject.h"
#include "ui/framework/lists/UIRecycleGrid.h"

namespace {
// Measures one frame of a recycling grid under two loads, a scroll by one row and a complete
// refill. Both benchmarks build the same List, whose constructor leaves the grid already showing
// its rows. An iteration then disturbs the grid and ends in List::Frame, which steps the loop
// before it builds the draw calls. The grid calls Fill with a data index and a cell, and the
// labels in that cell take on the number of the row.
constexpr int kRows = 10000, kWidgets = 8;

void Fill(const DataList& datas, int index, UIRecycleObjectBase& cell, Panel*) {
  const int number = EntryOf<int>(datas, index);
  for (Object* part : cell.GetObject().Children()) {
    part->Get<Label>()->SetText(std::to_string(number));
  }
}

struct List {
  ScrollView* view;
  UIRecycleGrid* grid;
  std::shared_ptr<DataList> datas;

  List() {
    FrameLoop::Reset();
    Object& root = Object::Create("root");
    root.Add<InterfaceRoot>();
    Object& holder = Object::Create("view", &root);
    holder.SetSize({800, 800});
    holder.Add<Panel>().clipping = true;
    view = &holder.Add<ScrollView>();
    grid = &Object::Create("grid", &holder).Add<UIRecycleGrid>();
    grid->cellHeight = 100;
    grid->asyncLoad = false;
    Object& cell = Object::Create("cell", &holder);
    cell.Add<BaseScrollViewObject>().InitPopupAnimation = false;
    for (int i = 0; i < kWidgets; ++i) {
      Object& part = Object::Create("part", &cell);
      part.SetSize({90, 40});
      // The eight parts stand 100 apart, from -350 for the first to 350 for the last, so the row
      // is symmetric about the cell. At a width of 90 they leave gaps of 10.
      part.SetPosition({static_cast<float>(i) * 100 - 350, 0});
      part.Add<Label>();
    }
    grid->itemTemplate = cell;
    std::vector<int> numbers;
    for (int i = 0; i < kRows; ++i) numbers.push_back(i);
    datas = MakeDataList(numbers);
    Show();
  }
  void Show() { grid->CreateScrollView(datas, ComponentTypeOf<BaseScrollViewObject>(), Fill); }
  void Frame() {
    FrameLoop::Step(0.016f);
    benchmark::DoNotOptimize(Painter::Build());
  }
};

void ScrollByARow(benchmark::State& state) {
  List list;
  for (auto _ : state) {
    // Goes back to the top once the last index passes 9,900, so that however many iterations run,
    // there are rows left to scroll into.
    if (list.grid->m_lastDataIndex > kRows - 100) list.grid->ResetToBegin();
    // The step equals cellHeight, which makes it exactly one row.
    list.view->MoveRelative({0, 100});
    list.Frame();
  }
  AtMost(state, 500);
}
BENCHMARK(ScrollByARow)->Unit(benchmark::kMicrosecond);

void FillAnew(benchmark::State& state) {
  List list;
  for (auto _ : state) {
    list.Show();
    list.Frame();
  }
  AtMost(state, 8000);
}
BENCHMARK(FillAnew)->Unit(benchmark::kMicrosecond);
}  // namespace

FIGURES_MAIN();
