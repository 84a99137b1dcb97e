/*
 * Runs a video from its source to its screen. Prepare starts a download or a Worker; frame() then
 * moves the clock, collects what the worker has finished and asks it for the next picture. The
 * clock decides which frame is due, so decoding never holds the time back. Player and worker share
 * the worker's public members without a lock of their own: the player touches them only after
 * IsIdle() has answered true, and Decode gives them back to the thread.
 */
#include "engine/video/VideoPlayer.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/loop/BesideFrame.h"
#include "engine/loop/Time.h"
#include "engine/video/VideoDecoder.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Picture.h"

REGISTER_COMPONENT(VideoPlayer);

// Does one thing at a time on a thread of its own: first it opens the video, then it decodes the
// frames that it is asked for. Its members are the player's to use whenever it is idle.
class VideoPlayer::Worker {
 public:
  std::shared_ptr<const VideoClip> clip;
  std::string problem;
  // What `pixels` holds; -1 for nothing.
  int frame = -1;
  Pixels pixels;

  // A clip, or a file that holds one.
  Worker(std::shared_ptr<const VideoClip> given, std::string file)
      : clip(std::move(given)), thread_(&Worker::Run, this, std::move(file)) {}

  // The thread finishes the opening or decoding it is busy with before it sees `ends_`, so the
  // join can take that long.
  ~Worker() {
    Tell([this] { ends_ = true; });
    thread_.join();
  }

  bool IsIdle() {
    const std::lock_guard lock(mutex_);
    return !busy_;
  }

  // Only for an idle worker. `frame` names the wanted picture at once, but `pixels` holds it only
  // when the worker is idle again.
  void Decode(int wanted) {
    Tell([&] {
      frame = wanted;
      busy_.emplace();
    });
  }

 private:
  // The change is made under the lock, or the thread could miss it between its test and its wait.
  void Tell(auto change) {
    const std::lock_guard lock(mutex_);
    change();
    told_.notify_one();
  }

  void Run(std::string file) {
    // The exchange lets the file's bytes go as soon as the clip has been read.
    if (!clip) clip = VideoClip::FromFile(std::exchange(file, {}), problem);
    std::optional<VideoDecoder> decoder;
    if (clip) decoder.emplace(clip);
    // Without a clip there is no decoder, but then `problem` is set, and TakeFrame fails before it
    // asks for a frame.
    while (AwaitWork()) {
      if (!decoder->Decode(frame, pixels))
        problem = "frame " + std::to_string(frame) + " is damaged";
    }
  }

  bool AwaitWork() {
    std::unique_lock lock(mutex_);
    // Marks the worker idle. The lock makes what the thread has written visible to the player that
    // sees this.
    busy_.reset();
    told_.wait(lock, [this] { return busy_ || ends_; });
    return !ends_;
  }

  std::mutex mutex_;
  std::condition_variable told_;
  // Set from the start, because opening the clip counts as work.
  std::optional<BusyThread> busy_{std::in_place};
  bool ends_ = false;
  // Last, so that all the members Run uses exist before the thread starts.
  std::thread thread_;
};

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::SetClip(std::shared_ptr<VideoClip> clip) {
  Stop();
  clip_ = std::move(clip);
  url_.clear();
}

void VideoPlayer::SetUrl(std::string url) {
  SetClip(nullptr);
  // After SetClip, which clears the address.
  url_ = std::move(url);
}

void VideoPlayer::Prepare() {
  if (worker_ || download_) return;
  if (clip_) {
    worker_ = std::make_unique<Worker>(clip_, "");
  } else if (!url_.empty()) {
    download_ = WebRequest::Get(url_);
    download_->Send();
  } else {
    // Only noted here; frame() reports it.
    hasNoSource_ = true;
  }
}

void VideoPlayer::Play() {
  if (isPrepared_ && time_ >= Length()) time_ = 0;
  plays_ = true;
  Prepare();
}

void VideoPlayer::Stop() {
  download_.reset();
  // Waits for the worker's thread to end.
  worker_.reset();
  playing_.reset();
  firstFrame_.reset();
  time_ = 0;
  shown_ = -1;
  isPrepared_ = plays_ = hasNoSource_ = false;
  // Cleared but kept, so that the screen shows nothing of the old video and the texture can serve
  // the next.
  if (texture_) texture_->Clear({0, 0, 0, 0});
}

double VideoPlayer::Length() const { return isPrepared_ ? playing_->Length() : 0; }

void VideoPlayer::SetTime(double seconds) {
  firstFrame_.reset();
  // Written so that NaN gives 0 too. The upper end is unknown until there is a clip; TakeFrame
  // then sets the time once more.
  time_ = seconds > 0 ? seconds : 0;
  if (playing_) time_ = std::min(time_, playing_->Length());
}

void VideoPlayer::SetFrame(int64_t frame) {
  if (playing_) return SetTime(static_cast<double>(frame) / playing_->FrameRate());
  firstFrame_ = frame;
}

void VideoPlayer::enabled() { wasJustEnabled_ = true; }

void VideoPlayer::disabled() {
  Pause();
  if (!IsActive()) time_ = 0;
}

// Everything is told from here, so that no listener runs inside a call of its own.
void VideoPlayer::frame() {
  // The exchange stands first so that the flag is cleared even without playOnEnable.
  if (std::exchange(wasJustEnabled_, false) && playOnEnable) Play();
  if (hasNoSource_) return Fail("there is neither a clip nor an address");
  if (download_ && download_->IsDone()) TakeDownload();
  if (IsPlaying()) Advance();
  if (worker_ && worker_->IsIdle()) TakeFrame();
  FitScreen();
}

void VideoPlayer::TakeDownload() {
  if (!download_->Succeeded()) return Fail(download_->Error());
  worker_ = std::make_unique<Worker>(nullptr, download_->TakeBody());
  download_.reset();
}

void VideoPlayer::Advance() {
  // SetTime stops at the length, so a loop starts again at exactly 0 and drops what ran over.
  SetTime(time_ + Time::UnscaledDelta() * playbackSpeed);
  if (time_ < Length()) return;
  if (loops) time_ = 0;
  plays_ = loops;
  // Comes last, because a listener may stop or restart the player.
  onEnd();
}

int VideoPlayer::DueFrame() const {
  // A time made from a frame number can come back as 6.9999999, which would be cut to 6 instead of
  // 7.
  constexpr double kSlack = 1e-4;
  const auto frame = static_cast<int64_t>(time_ * playing_->FrameRate() + kSlack);
  return static_cast<int>(std::min<int64_t>(frame, playing_->FrameCount() - 1));
}

// The worker is kept one frame ahead of the one that is shown.
void VideoPlayer::TakeFrame() {
  if (!worker_->problem.empty()) return Fail(worker_->problem);
  if (!playing_) {
    playing_ = worker_->clip;
    firstFrame_ ? SetFrame(*firstFrame_) : SetTime(time_);
  }
  const int due = DueFrame();
  // A frame that is late is still shown, so that a slow machine sees some movement; one that is
  // early waits for its time.
  if (worker_->frame >= 0 && worker_->frame <= due && due != shown_) {
    shown_ = std::exchange(worker_->frame, -1);
    Show(worker_->pixels);
  }
  // If 11 was shown while 14 is due, 14 comes next, and 12 and 13 are left out.
  const int next = due == shown_ ? due + 1 : due;
  if (next != worker_->frame && next < playing_->FrameCount()) worker_->Decode(next);
  // Told last, because a listener may call Stop, which destroys the worker.
  if (shown_ >= 0 && !std::exchange(isPrepared_, true)) onPrepared();
}

void VideoPlayer::Show(Pixels& pixels) {
  if (!texture_ || texture_->Width() != pixels.width || texture_->Height() != pixels.height) {
    texture_ = std::make_shared<RenderTexture>(pixels.width, pixels.height,
                                               RenderTextureOptions{.depth = false});
  }
  texture_->Swap(pixels);
  if (screen && screen->GetTexture() != texture_) screen->SetTexture(texture_);
}

void VideoPlayer::FitScreen() {
  if (fit == Fit::AsAuthored || !screen || !texture_) return;
  const InterfaceRoot* root = screen->GetObject().GetInParents<InterfaceRoot>();
  // A scene that is loaded into another's interface has none of its own.
  if (!root) root = InterfaceRoot::First();
  const Vec2 whole = root ? root->GetObject().Size() : Painter::ScreenSize();
  const Vec2 own = texture_->Size();
  // One factor for both sides: 1280 x 720 on a height of 1080 grows by 1.5 to 1920 x 1080.
  const Vec2 size = own * (fit == Fit::ScreenHeight ? whole.y / own.y : whole.x / own.x);
  if (size != screen->GetObject().Size()) screen->SetSize(size);
}

// Takes the text by value, because Stop destroys the worker or download it may have come from.
void VideoPlayer::Fail(std::string problem) {
  Stop();
  onError(problem);
}
