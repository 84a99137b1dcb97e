// How often a frame paints each pixel, where players spend their time. That is what empties a
// phone's battery. It is added up from what the draw calls cover, so it is the same on any machine.
// The time is what it takes to leave out whatever nobody sees.
#include <algorithm>
#include <cmath>

#include "Figures.h"
#include "core/files/FileManager.h"
#include "core/settings/ProjectConfig.h"
#include "engine/graphics/CallTrimmer.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Texture.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Painter.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "player/PlayerOnQuests.h"
#include "player/Road.h"
#include "story/EventMode.h"

namespace {

// Brings the game to a place where players spend time, then measures what a frame there paints.
// Each benchmark sets up its scene and ends in Measure, which times the trimming of the draw calls
// and afterwards adds up the pixels of those that remain. Sheet turns world positions into pixels,
// and the two CountPixels split a call into triangles and count each one row by row. A pixel
// painted by several calls counts once for each of them.
constexpr double kMost = 2.5;

// What a camera draws on, in pixels.
struct Sheet {
  View view;
  Vec2 size;
  // Computed from view, so it must be declared after it.
  Affine toView = view.place.Inverse();

  Vec2 Place(Vec3 world) const {
    const Vec3 seen = toView.Point(world);
    // With perspective, a point at twice the view's distance is drawn at half its size. Depths
    // below nearest are raised to it, which keeps points at or behind the camera from dividing by
    // zero or flipping over.
    const float scale = view.IsFlat() ? 1 : view.distance / std::max(seen.z, view.nearest);
    // The middle of the view lands on the middle of the sheet: in a view 4 wide on 800 pixels, x =
    // 1 gives (0.25 + 0.5) * 800 = 600.
    return {(seen.x * scale / view.size.x + 0.5f) * size.x,
            (seen.y * scale / view.size.y + 0.5f) * size.y};
  }
};

// The pixels whose middles lie in the triangle, between two corners of a window.
double CountPixels(const std::array<Vec2, 3>& corners, Vec2 low, Vec2 high) {
  const auto [lowest, highest] = std::ranges::minmax(corners, {}, &Vec2::y);
  const float end = std::min(highest.y, high.y);
  double pixels = 0;
  // Starts at the first row whose middle is not below the lower bound: 2.3 gives 2.5, and 2.6
  // gives 3.5. The end is excluded, so two triangles that meet at a height do not both count that
  // row.
  for (float y = std::ceil(std::max(lowest.y, low.y) - 0.5f) + 0.5f; y < end; ++y) {
    // Starts the wrong way round, so that the first crossing sets both ends. A row without a
    // crossing gives a negative width, which is cut to 0 below.
    float from = high.x, to = low.x;
    for (size_t i = 0; i < 3; ++i) {
      const Vec2 a = corners[i], b = corners[(i + 1) % 3];
      // Skips edges that do not cross this row. Level edges are among them, so the division below
      // never has a zero height.
      if ((a.y <= y) == (b.y <= y)) continue;
      const float x = a.x + (b.x - a.x) * (y - a.y) / (b.y - a.y);
      from = std::min(from, std::max(x, low.x));
      to = std::max(to, std::min(x, high.x));
    }
    // Counts the middles between the two ends: from 1.2 to 4.6 it is 5 - 1 = 4, namely 1.5, 2.5,
    // 3.5 and 4.5.
    pixels += std::max(0.f, std::ceil(to - 0.5f) - std::ceil(from - 0.5f));
  }
  return pixels;
}

double CountPixels(const DrawCall& call, const Sheet& sheet) {
  Vec2 low, high = sheet.size;
  // A clipped call narrows the window to its clip rectangle, rounded to whole pixels and kept
  // within the sheet. The rectangle has no depth of its own, so it borrows that of the call's
  // origin.
  if (call.clipped) {
    const float z = call.place.origin.z;
    const Vec2 from = sheet.Place({call.clip.Left(), call.clip.Bottom(), z});
    const Vec2 to = sheet.Place({call.clip.Right(), call.clip.Top(), z});
    low = {std::max(std::round(from.x), 0.f), std::max(std::round(from.y), 0.f)};
    high = {std::min(std::round(to.x), high.x), std::min(std::round(to.y), high.y)};
  }
  auto corner = [&](size_t vertex) {
    const Vertex& v = call.mesh->vertices[vertex];
    return sheet.Place(call.place.Point({v.at.x, v.at.y, v.z}));
  };
  const std::vector<uint32_t>& indices = call.mesh->indices;
  double pixels = 0;
  // Without indices, every four vertices form a quad, cut into the triangles 0, 1, 2 and 0, 2, 3.
  // With indices, the loop below takes three at a time instead, and first and count then refer to
  // indices. Only one of the two loops runs.
  for (size_t i = call.first; indices.empty() && i < call.first + call.count; i += 4) {
    pixels += CountPixels({corner(i), corner(i + 1), corner(i + 2)}, low, high);
    pixels += CountPixels({corner(i), corner(i + 2), corner(i + 3)}, low, high);
  }
  for (size_t i = call.first; !indices.empty() && i < call.first + call.count; i += 3) {
    pixels += CountPixels({corner(indices[i]), corner(indices[i + 1]), corner(indices[i + 2])}, low,
                          high);
  }
  return pixels;
}

void Measure(benchmark::State& state) {
  // So that every picture is decoded, and those that cameras draw are there.
  Painter::Capture();
  const Vec2 screen = Painter::ScreenSize();
  std::vector<Scenery> sceneries;
  CallTrimmer trimmer;
  for (auto _ : state) {
    state.PauseTiming();
    // Trim changes the sceneries in place, so each round needs new ones, built off the clock.
    // Those of the last round stay trimmed for the count below.
    sceneries = Painter::Build();
    state.ResumeTiming();
    trimmer.Trim(sceneries, screen);
  }
  AtMost(state, 0.5);
  double pixels = 0;
  for (const Scenery& scenery : sceneries) {
    // A scenery with a target is counted in that texture's pixels, the others in the screen's.
    const Sheet sheet{scenery.view, scenery.target ? scenery.target->Size() : screen};
    for (const DrawCall& call : scenery.calls) pixels += CountPixels(call, sheet);
  }
  // Pixels painted into textures count too, but the sum is divided by the screen alone. On 1000 by
  // 500 pixels, 1,250,000 painted ones give 2.5, just the limit.
  AtMost(state, "times the screen", pixels / screen.x / screen.y, kMost);
}

void Title(benchmark::State& state) {
  Player player;
  GoToTitle(player);
  player.WaitFor("title_start", 40);
  player.Settle();
  Measure(state);
}

void Hall(benchmark::State& state) {
  PlayerInLobby player;
  player.Settle();
  Measure(state);
}

void HallWithAQuestion(benchmark::State& state) {
  PlayerInLobby player;
  player.PressBack();
  player.WaitFor("popup_no");
  player.Settle();
  Measure(state);
}

void Cards(benchmark::State& state) {
  PlayerInLobby player;
  player.Tap("lobby_cards");
  player.Settle();
  Measure(state);
}

void Story(benchmark::State& state) {
  const std::string line = "There's no oil at all!";
  const auto node = std::make_shared<EventNode>("Wenna", line, 10101);
  node->background = "places/quay-still";
  PlayerInLobby player;
  FileManager::OpenUI("lobbyui1", "EventMode", LobbyMode::instance->Screens().GetRootTransform())
      ->Get<EventMode>()
      ->ShowCustomEvent({node});
  // Waits for the very text given to the node, so the measuring starts only once the line can be
  // read.
  player.WaitFor(line);
  player.Wait(1);
  Measure(state);
}

void Battle(benchmark::State& state, BattlePlan plan) {
  PlayerOnQuests player([](Account& account) {
    account["flags"].Add(ProjectConfig::TUTORIAL_BATTLE_GUILD_SKILL);
    account["flags"].Add("TutorialGuildSkill_2");
    account.WinQuests(91003, 4);
  });
  LobbyMode::instance->Battle().EnterBattleInit(plan);
  player.WaitForBattle();
  // Lets the battle run for a while, so that the frame measured is not its very first.
  player.Wait(5);
  Measure(state);
}
void BattleOnTheLane(benchmark::State& state) { Battle(state, {.areaID = 90000, .questID = 5}); }
void BattleInTurns(benchmark::State& state) { Battle(state, {.areaID = 91003, .questID = 2}); }

void Draw(benchmark::State& state) {
  constexpr int kPhotographs = 2;
  PlayerInLobby player;
  CommandManager::Execute(CommandData(CommandType::GACHA, kPhotographs, -1));
  player.WaitFor("gacha_back");
  player.Tap("gacha_ten");
  player.Tap("popup_yes");
  player.WaitFor("draw_skip");
  player.Wait(3);
  Measure(state);
}

// The pixel count comes from the last round only, so the 200 rounds serve the time alone.
#define ON_SCREEN(where) \
  BENCHMARK(where)->Unit(benchmark::kMillisecond)->Iterations(200)->Repetitions(1)
ON_SCREEN(Title);
ON_SCREEN(Hall);
ON_SCREEN(HallWithAQuestion);
ON_SCREEN(Cards);
ON_SCREEN(Story);
ON_SCREEN(BattleOnTheLane);
ON_SCREEN(BattleInTurns);
ON_SCREEN(Draw);

}  // namespace

FIGURES_MAIN();
