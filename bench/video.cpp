// What a video of 1280 x 720 at 30 frames a second costs. The main thread takes each picture over
// and hands it to the graphics card, which has to stay under 1 ms a frame; the decoding goes on
// beside it and has 33 ms for a picture. Run it from the root of the project.
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>
#include <thread>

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
    const auto start = std::chrono::steady_clock::now();
    FrameLoop::Step(1 / 30.f);
    player.TargetTexture()->Bind();
    state.SetIterationTime(
        std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
  }
  FrameLoop::Reset();
}
BENCHMARK(TheMainThreadsFrame)->UseManualTime()->Iterations(360)->Unit(benchmark::kMillisecond);

void DecodeAPicture(benchmark::State& state) {
  const auto clip = Stairs();
  VideoDecoder decoder(clip);
  Pixels pixels;
  int frame = 0;
  for (auto _ : state) decoder.Decode(frame++ % clip->FrameCount(), pixels);
}
BENCHMARK(DecodeAPicture)->Iterations(180)->Unit(benchmark::kMillisecond);
}  // namespace

BENCHMARK_MAIN();
