#include "app/Game.h"

#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "app/Scenes.h"
#include "core/settings/BuildSettings.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/device/DeepLinks.h"
#include "engine/device/Device.h"
#include "engine/device/LinkInbox.h"
#include "engine/device/LocalNotifications.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Window.h"
#include "engine/input/Focus.h"
#include "engine/input/Input.h"
#include "engine/input/SystemEvents.h"
#include "engine/loop/BesideFrame.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Quality.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/sound/AudioDevice.h"
#include "engine/widgets/Painter.h"
#include "lobby/LobbyStories.h"
#include "masterdata/lobby/DeviceInformationData.h"
#include "model/ClientData.h"
#include "startup/DownloadMode.h"

namespace {

Game* running = nullptr;

// Every screen is laid out for this shape or a wider one.
constexpr float kNarrowest = 16 / 9.f;
// As long as a frame may seem to last: after a sleep the game goes on where it was.
constexpr float kLongestFrame = 0.25f;
// Of the time between two pictures of the screen. Presenting waits for the screen; where it does
// not, as with a hidden window, the game waits by itself and leaves the processor to others.
constexpr double kShortestFrame = 0.9;

// Pictures come and go by the megabyte. Unless told, the allocator keeps what they leave for itself:
// half a gigabyte after an evening.
void ReturnFreeMemory() {
#ifdef __GLIBC__
  mallopt(M_MMAP_THRESHOLD, 1 << 20);
  mallopt(M_TRIM_THRESHOLD, 32 << 20);
#endif
}

double ShortestFrame(const Quality& quality) {
  const auto target = static_cast<float>(quality.targetFrameRate);
  const bool isHeldBack = target > 0 && target < quality.refreshRate;
  return isHeldBack ? 1 / target : kShortestFrame / quality.refreshRate;
}

// The table counts in units of the interface.
Window::Margins MarginsOfDevice() {
  const auto info =
      DeviceInformationData::GetInstance().GetDeviceModelInfo(Device::Current().model);
  if (!info) return {};
  const auto pixels = [](double units) { return static_cast<float>(units) * Painter::Density(); };
  return {pixels(info->paddingLeft), pixels(info->paddingTop), pixels(info->paddingRight),
          pixels(info->paddingBottom)};
}

}  // namespace

Game::Game(GameOptions options) : options_(std::move(options)) {
  ReturnFreeMemory();
  if (!options_.builtin.empty()) BuiltInContent::SetFolder(options_.builtin);
  if (!options_.server.empty()) {
    BuiltInContent::SetSetting("local_server", options_.server);
    BuiltInContent::SetSetting("config_url_root", options_.server + "config/");
    BuiltInContent::SetSetting("portal_url_root", options_.server + "portal/");
    for (const char* name : {"platform_api_url", "platform_site_url", "platform_dev_api_url",
                             "platform_dev_site_url"}) {
      BuiltInContent::SetSetting(name, options_.server + "platform/");
    }
  }
  Device::Current().deepLinks->launchLink = options_.link;
  DownloadMode::hasPrologue = options_.hasPrologue;
  LobbyStories::offersDebugPreview = options_.hasPreview;
  CheckBuildSettings();
  running = this;
  window_ =
      std::make_unique<Window>("Ninebells", options_.width, options_.height, options_.fullscreen);
  window_->SetNarrowest(kNarrowest);
  window_->safeMargins = MarginsOfDevice;
  Quality::Current().refreshRate = static_cast<float>(window_->RefreshRate());
  Painter::ShowOn(window_.get());
  AudioDevice::Main().Open();
  BuiltInContent::OpenPackages();
  SceneManager::SetBuildList(BuildScenes());
  SceneManager::SetSource([](const std::string& name) -> Object* {
    // Kept while it is the latest, because its copies are made after this returns.
    static std::shared_ptr<TemplateAsset> scene;
    scene = LoadAsset<TemplateAsset>("scenes/" + name);
    return scene ? &scene->Original() : nullptr;
  });
  // Its first use empties the event bus, to which the first scene's screens subscribe.
  ClientData::instance();
  if (!options_.loadsScene) return;
  SceneManager::Load(options_.scene.empty() ? BuildScenes().front() : options_.scene);
}

Game::~Game() {
  FrameLoop::Reset();
  ResetSingletons();
  Painter::ShowOn(nullptr);
  AudioDevice::Main().Close();
  running = nullptr;
}

void Game::Run() {
  using Clock = std::chrono::steady_clock;
  Clock::time_point last = Clock::now(), remindersLooked = last;
  while (!isOver_) {
    Clock::time_point now = Clock::now();
    std::chrono::duration<float> passed = now - last;
    last = now;
    ReadSystemEvents(Input::Main(), *window_);
    Step(std::min(passed.count(), kLongestFrame));
    AudioDevice::Main().Pause(!Input::Main().HasFocus());
    if (now - remindersLooked >= std::chrono::seconds(1)) {
      remindersLooked = now;
      Device::Current().notifications->Update();
    }
    // The window may have moved to another display.
    Quality& quality = Quality::Current();
    quality.refreshRate = static_cast<float>(window_->RefreshRate());
    std::this_thread::sleep_until(now + std::chrono::duration<double>(ShortestFrame(quality)));
  }
}

void Game::Step(float seconds) {
  for (const std::string& link : Singleton<LinkInbox>().Take()) {
    Device::Current().deepLinks->Deliver(link);
  }
  FrameLoop::Step(seconds);
  Focus::Main().Update(Input::Main().HasFocus());
  if (Input::Main().IsQuitAsked()) isOver_ = true;
}

void Game::Play(float seconds) {
  constexpr float kStep = 1 / 60.f;
  Painter::Rest(true);
  for (float passed = 0; passed < seconds && !isOver_; passed += kStep) {
    Texture::FinishAll();
    if (BesideFrame::Count() > 0) std::this_thread::sleep_for(std::chrono::milliseconds(2));
    Step(kStep);
  }
  Painter::Rest(false);
}

Pixels Game::Capture() const { return Painter::Capture(); }

void Game::Quit() {
  if (running) running->isOver_ = true;
}

const GameOptions& Game::Options() {
  static const GameOptions none;
  return running ? running->options_ : none;
}
