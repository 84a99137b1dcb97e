// Copying, showing and stepping many objects, as long lists and full screens do.
#include <benchmark/benchmark.h>

#include "engine/loop/FrameLoop.h"
#include "engine/objects/Object.h"
#include "engine/objects/Template.h"

namespace {

// Stands in for a widget: a few authored fields, a reference, and what most of them react to.
class Part : public Component {
 public:
  // The count is shared by all parts, so showing and hiding have an effect outside the object
  // itself.
  void enabled() override { ++shown; }
  void disabled() override { --shown; }
  static inline int shown = 0;
  std::string text = "lantern", picture = "button";
  float width = 10, height = 20;
  int depth = 3;
  Ref<Part> next;
  FIELDS(Part, Component, text, picture, width, height, depth, next)
};
REGISTER_COMPONENT(Part);

// Builds the cell on the first call and returns the same object from then on. It has a root, three
// rows and three children in each row, which makes 13 objects with a Part each. A hundred copies
// are thus 1,300 objects, a thousand are 13,000.
Object& Cell() {
  static Object& cell = [] -> Object& {
    Json json = Json::Parse(R"({"name": "cell", "size": [300, 100], "Part": {"next": "row0"}})");
    for (int row = 0; row < 3; ++row) {
      Json part = Json::Parse(R"({"Part": {}, "children": [{"name": "a", "Part": {}},
          {"name": "b", "Part": {}}, {"name": "c", "Part": {}}]})");
      // The rows become row0 to row2, and the root's Part names row0 as its next.
      part.Set("name", "row" + std::to_string(row));
      json.Member("children").Add(part);
    }
    std::vector<TemplateProblem> problems;
    return ReadTemplate(json, {}, problems);
  }();
  return cell;
}

void CopyHidden(benchmark::State& state) {
  Object& parent = Object::Create("parent");
  for (auto _ : state) {
    for (int i = 0; i < 100; ++i) {
      Object::Copy(Cell(), {.parent = &parent, .active = Object::CopyOptions::Active::No});
    }
    // Clearing up stays off the clock, and each round starts with an empty parent. The loop ends
    // only because Destroy lowers ChildCount at once.
    state.PauseTiming();
    while (parent.ChildCount()) parent.Children().back()->Destroy();
    FrameLoop::Step(0);
    state.ResumeTiming();
  }
  // Counts single copies, so the reported rate is per cell and not per batch of 100.
  state.SetItemsProcessed(state.iterations() * 100);
  FrameLoop::Reset();
}
BENCHMARK(CopyHidden)->Unit(benchmark::kMicrosecond);

void ShowAndHideThousand(benchmark::State& state) {
  Object& parent = Object::Create("parent");
  for (int i = 0; i < 1000; ++i) Object::Copy(Cell(), &parent);
  for (auto _ : state) {
    // One iteration is a hiding and a showing together, and it leaves the cells shown for the next
    // one.
    parent.SetActive(false);
    parent.SetActive(true);
  }
  FrameLoop::Reset();
}
BENCHMARK(ShowAndHideThousand)->Unit(benchmark::kMillisecond);

void FrameWithThousandMoving(benchmark::State& state) {
  Object& parent = Object::Create("parent");
  for (int i = 0; i < 1000; ++i) Object::Copy(Cell(), &parent);
  float x = 0;
  for (auto _ : state) {
    // A new x in each frame means that the position set differs from the one before. Only the
    // first child of the first row moves, one object in each cell.
    x += 1;
    for (Object* cell : parent.Children())
      cell->Children()[0]->Children()[0]->SetPosition({x, 0, 0});
    FrameLoop::Step(0.016f);
  }
  FrameLoop::Reset();
}
BENCHMARK(FrameWithThousandMoving)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
