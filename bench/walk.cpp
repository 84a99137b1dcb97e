// A walk through all screens and ten battles, three times over, with the seasoned account. Draw
// calls are built, not sent. It ends with an error, and names what was slow, where one of these is
// broken:
//   no frame takes more than 8 ms of the main thread's processor time, but for changes of scene
//   behind their cover;
//   the third walk leaves no more than 2 % more memory in use than the first, besides pictures;
//   the pictures in use never take more than 256 MB.
#include <malloc.h>

#include <algorithm>
#include <climits>
#include <cstdio>
#include <ctime>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "Memory.h"
#include "core/scenes/AndroidBackManager.h"
#include "core/settings/ProjectConfig.h"
#include "engine/Log.h"
#include "engine/graphics/Texture.h"
#include "engine/loop/FrameLoop.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "player/PlayerOnQuests.h"
#include "player/Sight.h"
#include "player/Ways.h"
#include "ui/framework/screens/UILoading.h"

namespace {

constexpr double kLongestFrame = 8, kMostGrowth = 1.02;
constexpr size_t kMostPictures = 256 << 20;

double Milliseconds() {
  timespec now{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

// On a virtual machine the first touch of a page costs more than the work that is measured, so the
// heap gets its pages beforehand and keeps them. To be done after the game has told the allocator
// how to deal with them.
void TouchHeap() {
  constexpr size_t kPiece = 1 << 19, kPage = 4096;
  mallopt(M_TRIM_THRESHOLD, INT_MAX);
  std::vector<std::unique_ptr<char[]>> pieces(800);
  for (auto& piece : pieces) {
    piece.reset(new char[kPiece]);
    for (size_t at = 0; at < kPiece; at += kPage) static_cast<volatile char*>(piece.get())[at] = 0;
  }
}

// While one scene gives way to the next the screen is covered or black, and the back key locked. It
// is also locked while the server is asked, but then the player sees every frame.
bool IsCovered() { return AndroidBackManager::GetInstance().islock() > UILoading::Count(); }

// Measures every frame, part by part.
class Watch {
 public:
  Watch() {
    FrameLoop::onPart = [this](std::string_view part) { End(part); };
  }
  ~Watch() { FrameLoop::onPart = {}; }

  // What the player does now.
  std::string place;

  // False when something was too slow or too large.
  bool Report() const {
    std::printf("%zu frames, the longest took %.1f ms, %zu took more than %.0f ms\n", frames_,
                longest_, slow_, kLongestFrame);
    std::printf("the pictures in use took up to %zu MB\n", mostPictures_ >> 20);
    return slow_ == 0 && mostPictures_ <= kMostPictures;
  }

 private:
  void End(std::string_view part) {
    const double now = Milliseconds();
    if (part.empty()) {
      start_ = last_ = now;
      wasCovered_ = IsCovered();
      parts_.clear();
      return;
    }
    if (now - last_ > 1) {
      char text[64];
      std::snprintf(text, sizeof text, " %.*s %.1f", static_cast<int>(part.size()), part.data(),
                    now - last_);
      parts_ += text;
    }
    last_ = now;
    if (part == "scenes") EndFrame(now - start_);
  }

  void EndFrame(double taken) {
    mostPictures_ = std::max(mostPictures_, Texture::BytesInUse());
    if (wasCovered_ || IsCovered()) return;
    ++frames_;
    longest_ = std::max(longest_, taken);
    if (taken <= kLongestFrame) return;
    ++slow_;
    std::printf("  %.1f ms at %s:%s\n", taken, place.c_str(), parts_.c_str());
  }

  double start_ = 0, last_ = 0, longest_ = 0;
  bool wasCovered_ = false;
  std::string parts_;
  size_t frames_ = 0, slow_ = 0, mostPictures_ = 0;
};

// There they fight in turns.
constexpr int kQueue = 91003;

// Past the lessons, and with points for all battles.
void Prepare(Account& account) {
  account["flags"].Add(ProjectConfig::TUTORIAL_BATTLE_GUILD_SKILL);
  account["flags"].Add("TutorialGuildSkill_2");
  account["userdata"].Member("point").Set("ap", 100000);
  account.WinQuests(kQueue, 4);
  for (const char* help :
       {"lantern-week", "button-night", "the-queue", "the-big-wash", "the-wall-walks"}) {
    account["flags"].Add(std::string("help_") + help);
  }
}

class Walker : public PlayerOnQuests {
 public:
  Walker() : PlayerOnQuests(Prepare) {}

  void Walk() {
    for (const char* way : kWays) Go(way);
    for (int i = 0; i < 5; ++i) {
      Fight(kQuay, 5);
      Fight(kQueue, 2);
    }
  }

  Watch watch;
  bool hasLostItsWay = false;

 private:
  void Go(const std::string& way) {
    constexpr std::string_view kThen = " > ";
    try {
      for (size_t from = 0, to = 0; to != way.npos; from = to + kThen.size()) {
        to = way.find(kThen, from);
        watch.place = way.substr(0, to);
        const std::string step = way.substr(from, to - from);
        if (step[0] != '?') Use(step);
        if (step[0] == '?' && Sees(step.substr(1))) Use(step.substr(1));
        if (Sees("story_skip")) SkipStory();
      }
    } catch (const std::runtime_error& problem) {
      const std::string reason = problem.what();
      std::printf("%s: %s\n", way.c_str(), reason.substr(0, reason.find('\n')).c_str());
      hasLostItsWay = true;
    }
    GoHome();
  }

  void GoHome() {
    watch.place = "the way back from " + watch.place;
    while (!IsHome()) PressBack(), Settle();
  }

  bool IsHome() const {
    const Object* button = Find("lobby_setOut");
    return button && IsReached(*button);
  }

  void Fight(int area, int quest) {
    watch.place = "the battle " + std::to_string(area) + "_" + std::to_string(quest);
    // The quest has fewer tries a day.
    OnServer([](Account& account) { account["playLogs"] = Json::Array(); });
    LobbyMode::instance->Battle().EnterBattleInit({area, quest});
    WaitForBattle();
    Wait(5);
    if (Sees("turn_autoAll")) Tap("turn_autoAll");
    Wait(25);
    Win();
    GoHome();
  }
};

}  // namespace

int main() {
  std::setvbuf(stdout, nullptr, _IOLBF, 0);
  SetLogSink([](LogLevel, std::string_view) {});
  Walker walker;
  TouchHeap();
  double first = 0, last = 0;
  for (int round = 0; round < 3; ++round) {
    walker.Walk();
    last = HeapMegabytes();
    if (round == 0) first = last;
    std::printf("after walk %d: %.1f MB in use\n", round + 1, last);
  }
  const bool isSteady = last <= first * kMostGrowth;
  if (!isSteady) std::printf("that grows by more than 2 %%\n");
  return walker.watch.Report() && isSteady && !walker.hasLostItsWay ? 0 : 1;
}
