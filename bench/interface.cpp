// A list cell of 13 objects with their widgets: copying it, showing and hiding a thousand of them,
// and a frame in which a thousand of the 13,000 objects move. Draw calls are built, not drawn.
#include <string>

#include "Figures.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/Texture.h"
#include "engine/loop/FrameLoop.h"
#include "engine/objects/Object.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Sprite.h"

namespace {
constexpr int kCells = 1000;

// The texture is made from blank pixels in memory, so no picture file is needed.
std::shared_ptr<Atlas> MakeAtlas() {
  auto atlas = std::make_shared<Atlas>();
  atlas->texture = Texture::FromPixels(Pixels(256, 256));
  atlas->sprites["row"] = {{0, 0, 128, 128}, {32, 32, 32, 32}};
  atlas->sprites["icon"] = {{128, 0, 96, 96}, {}};
  return atlas;
}

// Every third part, 2, 5, 8 and 11, is a label and the others are sprites. Part 0 is the row at
// depth 0, icons lie at 1 and labels at 2. The static atlas is shared by all parts, so they use
// one texture.
Object& AddWidget(Object& parent, int index) {
  static const std::shared_ptr<Atlas> atlas = MakeAtlas();
  Object& object = Object::Create("part" + std::to_string(index), &parent);
  object.SetPosition({static_cast<float>(index) * 40 - 240, 0});
  object.SetSize({96, 40});
  if (index % 3 == 2) {
    auto& label = object.Add<Label>();
    label.SetDepth(2);
    label.SetText("1,200");
  } else {
    auto& sprite = object.Add<Sprite>();
    sprite.SetDepth(index == 0 ? 0 : 1);
    sprite.SetAtlas(atlas);
    sprite.SetSpriteName(index == 0 ? "row" : "icon");
  }
  return object;
}

// The cell itself, and twelve widgets on three levels.
Object& MakeTemplate() {
  Object& cell = Object::Create("cell");
  cell.SetActive(false);
  cell.Add<Widget>();
  Object* group = &cell;
  for (int i = 0; i < 12; ++i) {
    Object& object = AddWidget(*group, i);
    // Part 0 is in the cell, parts 1 to 6 are in part 0, and parts 7 to 11 in part 6. Frame looks
    // for "part0/part5", so a change here must keep that path.
    if (i == 0 || i == 6) group = &object;
  }
  return cell;
}

// Starts from an empty loop, so only one stage can be in use: making another resets the objects
// that the pointers of the first lead to.
struct Stage {
  Object* list;
  Object* cell;
  std::vector<Object*> cells;

  Stage() {
    FrameLoop::Reset();
    Object& root = Object::Create("root");
    root.Add<InterfaceRoot>();
    list = &Object::Create("list", &root);
    list->Add<Panel>();
    cell = &MakeTemplate();
  }
  void Fill() {
    for (int i = 0; i < kCells; ++i) {
      cells.push_back(&Object::Copy(*cell, list));
      cells.back()->SetPosition({0, static_cast<float>(i)});
    }
  }
  void Show(bool active) {
    for (Object* object : cells) object->SetActive(active);
  }
};

void CopyCell(benchmark::State& state) {
  Stage stage;
  int copies = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(&Object::Copy(*stage.cell, stage.list));
    // Copies pile up in the list, so after every 10,000 a new stage is made while the clock stands
    // still. Otherwise later copies would go into an ever longer list.
    if (++copies % 10000 != 0) continue;
    state.PauseTiming();
    // The new stage clears the loop before the old pointers are overwritten, so nothing may use
    // them in between.
    stage = Stage();
    state.ResumeTiming();
  }
  AtMost(state, 25);
}
BENCHMARK(CopyCell)->Unit(benchmark::kMicrosecond);

void ShowOrHideThousand(benchmark::State& state) {
  Stage stage;
  stage.Fill();
  bool show = state.range(0) != 0;
  for (auto _ : state) {
    state.PauseTiming();
    // Puts the cells in the opposite state and plays a frame, both untimed, so that the timed call
    // changes every cell. For show:1 they are hidden first, and only showing them counts.
    stage.Show(!show);
    FrameLoop::Step(0.016f);
    state.ResumeTiming();
    stage.Show(show);
  }
  AtMost(state, 2);
}
BENCHMARK(ShowOrHideThousand)->ArgName("show")->Arg(1)->Arg(0)->Unit(benchmark::kMillisecond);

// Either one object in each cell moves, or some whole cells do.
void Frame(benchmark::State& state) {
  Stage stage;
  stage.Fill();
  stage.Show(true);
  // The first frame after showing everything is left out of the measure.
  FrameLoop::Step(0.016f);
  bool wholeCells = state.range(0) != 0;
  std::vector<Object*> moving;
  for (Object* cell : stage.cells) moving.push_back(wholeCells ? cell : cell->Find("part0/part5"));
  // 1000 / 13 gives 76 whole cells, or 988 objects, which is about as many as the thousand single
  // parts of the other case.
  if (wholeCells) moving.resize(kCells / 13);
  float shift = 0;
  for (auto _ : state) {
    // The shift grows in every round, so each object gets a position it did not have; repeating
    // the old one might cost nothing.
    shift += 0.25f;
    for (Object* object : moving) object->SetPosition({shift, 10});
    FrameLoop::Step(0.016f);
  }
  AtMost(state, 250);
}
BENCHMARK(Frame)->ArgName("wholeCells")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
}  // namespace

FIGURES_MAIN();
