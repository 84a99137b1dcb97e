// The frame in which a screen that is kept opens again over another one, and lifts all that it
// draws: 1,000 cells of four widgets, as a list without recycling would have them for every card of
// a large account. Draw calls are built, not drawn.
#include "Figures.h"
#include "engine/loop/FrameLoop.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {
constexpr int kPanels = 20, kCells = 1000, kWidgets = 4;

UIViewFlow& Make(const char* name, Object& root) {
  Object& screen = Object::Create(name, &root);
  screen.SetActive(false);
  for (int i = 0; i < kPanels; ++i) {
    Object& panel = Object::Create("panel", &screen);
    panel.Add<Panel>().depth = i;
    for (int j = 0; j < kCells / kPanels; ++j) {
      Object& cell = Object::Create("cell", &panel);
      for (int k = 0; k < kWidgets; ++k) {
        Object& part = Object::Create("part", &cell);
        part.SetSize({90, 40});
        part.Add<Label>().SetText("12");
      }
    }
  }
  return screen.Add<UIViewFlow>();
}

void OpenAScreen(benchmark::State& state) {
  FrameLoop::Reset();
  Object& root = Object::Create("root");
  root.Add<InterfaceRoot>();
  UIViewFlow &below = Make("below", root), &screen = Make("screen", root);
  for (auto _ : state) {
    state.PauseTiming();
    UIViewFlow::CloseAllUI();
    UIViewFlow::ClearViewFlow(true);
    below.SetActive(true);
    FrameLoop::Step(0.016f);
    Painter::Build();
    state.ResumeTiming();
    screen.SetActive(true);
    FrameLoop::Step(0.016f);
    benchmark::DoNotOptimize(Painter::Build());
  }
  AtMost(state, 16);
}
BENCHMARK(OpenAScreen)->Unit(benchmark::kMillisecond);
}  // namespace

FIGURES_MAIN();
