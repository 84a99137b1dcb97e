// Turns the frames of a clip into pixels. It belongs to one thread, whichever that is.
#pragma once

#include <memory>

#include "engine/graphics/Pixels.h"
#include "engine/video/VideoClip.h"

struct th_dec_ctx;

class VideoDecoder {
 public:
  explicit VideoDecoder(std::shared_ptr<const VideoClip> clip);
  ~VideoDecoder();
  VideoDecoder(const VideoDecoder&) = delete;
  VideoDecoder& operator=(const VideoDecoder&) = delete;

  // Quickest for the frame after the last; others are reached from the whole picture before them.
  // False where the clip is damaged.
  bool Decode(int frame, Pixels& pixels);
  // Whether every frame can be decoded. Takes a while.
  bool IsSound();

 private:
  friend class VideoClip;
  struct Headers;

  bool Reach(int frame);

  std::shared_ptr<const VideoClip> clip_;
  std::unique_ptr<Headers> headers_;
  th_dec_ctx* context_ = nullptr;
  int last_ = -1;
};
