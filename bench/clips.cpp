// A frame of 200 clips that each move, turn, scale and dim a lamp.
#include "Figures.h"
#include "engine/clips/ClipPlayer.h"
#include "engine/loop/FrameLoop.h"
#include "engine/objects/Object.h"

namespace {
// Gives the clip a field of a component to change: its track "Lamp.brightness" names this class
// and this field.
class Lamp : public Component {
 public:
  float brightness = 0;
  FIELDS(Lamp, Component, brightness)
};
REGISTER_COMPONENT(Lamp);

// Each key is a time, a value and sometimes an easing. Every track ends on the value it began
// with, so the loop has no jump.
constexpr const char* kSwing = R"({"loop": true, "keys": {
  ".": {"at": [[0, [0, 0]], [0.5, [0, 80], "outQuad"], [1, [0, 0], "inQuad"]]},
  "lamp": {"turn": [[0, -20], [0.5, 20, "inOutSine"], [1, -20, "inOutSine"]],
           "scale": [[0, 1], [0.5, 1.2], [1, 1]],
           "Lamp.brightness": [[0, 0], [0.5, 1], [1, 0]]}}})";

void TwoHundredClips(benchmark::State& state) {
  const auto clip = AnimationClip::FromAsset({.path = "bench/swing", .data = kSwing});
  for (int i = 0; i < 200; ++i) {
    Object& object = Object::Create("post");
    Object::Create("lamp", &object).Add<Lamp>();
    ClipPlayer& player = object.Add<ClipPlayer>();
    player.AddClip("swing", clip);
    // The starts are spread out, from 0 for the first to 0.995 for the last, so that the clips are
    // not all at the same key in one frame.
    player.PlayFrom("swing", static_cast<float>(i) / 200);
  }
  for (auto _ : state) FrameLoop::Step(1 / 60.f);
  AtMost(state, 0.2);
  // The library may call this function several times, and each call makes 200 posts of its own;
  // those of the last call must not be played along.
  FrameLoop::Reset();
}
BENCHMARK(TwoHundredClips)->Unit(benchmark::kMillisecond);
}  // namespace

FIGURES_MAIN();
