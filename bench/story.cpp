// A frame of a story, with two figures and a line that is being typed. Draw calls are built, not
// drawn.
#include "Figures.h"
#include "core/files/FileManager.h"
#include "engine/loop/FrameLoop.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Painter.h"
#include "lobby/LobbyMode.h"
#include "player/PlayerInLobby.h"
#include "story/EventMode.h"

namespace {

// Two lines take turns here, each the same 83 characters long, so that the text is still being
// typed in nearly all the frames that are measured.
void AFrameOfAStory(benchmark::State& state) {
  const std::string line =
      "I've looked in all the purses, and there's string, and a button, and no oil at all!";
  const Script<EventNode>::Nodes nodes = {std::make_shared<EventNode>("Wenna", line, 10101),
                                          std::make_shared<EventNode>("Marthe", line, 10104)};
  nodes[0]->background = "places/quay-still";
  // Joins the second node to the first, so that the story does not run out however many frames are
  // measured.
  nodes[1]->SetNext(nodes[0].get());

  PlayerInLobby player;
  EventMode& story = *FileManager::OpenUI("lobbyui1", "EventMode",
                                          LobbyMode::instance->Screens().GetRootTransform())
                          ->Get<EventMode>();
  story.ShowCustomEvent(nodes);
  player.WaitFor(line);

  Painter::Rest(true);
  size_t frame = 0, calls = 0;
  for (auto _ : state) {
    // One click for every 83 frames: at frames 0, 83, 166 and so on, each click asking the story
    // to go on.
    if (frame++ % line.size() == 0) story.ClickNext();
    FrameLoop::Step(1 / 60.f);
  }
  // Counted once after the loop, so the building of this last picture is not part of the measured
  // time.
  for (const Scenery& scenery : Painter::Build()) calls += scenery.calls.size();
  AtMost(state, 0.3);
  state.counters["draw calls"] = static_cast<double>(calls);
}
BENCHMARK(AFrameOfAStory)->Unit(benchmark::kMillisecond);

}  // namespace

FIGURES_MAIN();
