// What a video of 1280 x 720 at 30 frames a second costs. The main thread takes each picture over
// and hands it to the graphics card; the decoding goes on
// beside it. Run it from the root of the project.
#include <cstdlib>
#include <thread>

#include "Figures.h"
#include "Timing.h"
#include "engine/files/Files.h"
#include "engine/graphics/Window.h"
#include "engine/loop/BesideFrame.h"
#include "engine/loop/FrameLoop.h"
#include "engine/video/VideoDecoder.h"
#include "engine/video/VideoPlayer.h"

namespace {
std::shared_ptr<VideoClip> Stairs() {
  return VideoClip::FromAsset(
      {.data = ReadFile("content/packages/lobbyui2/video/stairs.ogv").value()});
}

// Every frame here brings a new picture; in the game every other one does.
void TheMainThreadsFrame(benchmark::State& state) {
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  const Window window("", 64, 64);
  auto& player = Object::Create("movie").Add<VideoPlayer>();
  player.SetClip(Stairs());
  player.loops = true;
  player.Play();
  while (!player.IsPrepared()) FrameLoop::Step(0);
  for (auto _ : state) {
    while (BesideFrame::Count() > 0) std::this_thread::yield();
    const double start = ProcessorSeconds();
    FrameLoop::Step(1 / 30.f);
    player.TargetTexture()->Bind();
    state.SetIterationTime(ProcessorSeconds() - start);
  }
  AtMost(state, 1);
  FrameLoop::Reset();
}
BENCHMARK(TheMainThreadsFrame)->UseManualTime()->Iterations(360)->Unit(benchmark::kMillisecond);

void DecodeAPicture(benchmark::State& state) {
  const auto clip = Stairs();
  VideoDecoder decoder(clip);
  Pixels pixels;
  int frame = 0;
  for (auto _ : state) decoder.Decode(frame++ % clip->FrameCount(), pixels);
  AtMost(state, 33);
}
BENCHMARK(DecodeAPicture)->Iterations(180)->Unit(benchmark::kMillisecond);
}  // namespace

FIGURES_MAIN();
