// A video without sound, as an Ogg Theora file holds it: still compressed, but taken apart into its
// frames, so that a VideoDecoder can begin at any of them.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/packages/Asset.h"

class VideoClip {
 public:
  // None for damaged bytes; `problem` then says what is wrong.
  static std::shared_ptr<VideoClip> FromFile(std::string_view file, std::string& problem);
  static constexpr AssetKind kAssetKind = AssetKind::Video;
  static std::shared_ptr<VideoClip> FromAsset(AssetBytes bytes);

  int Width() const { return width_; }
  int Height() const { return height_; }
  double FrameRate() const { return frameRate_; }
  // At least one.
  int FrameCount() const { return static_cast<int>(frames_.size()); }
  // In seconds.
  double Length() const { return FrameCount() / frameRate_; }

 private:
  friend class VideoDecoder;

  int width_ = 0, height_ = 0;
  double frameRate_ = 0;
  std::vector<std::string> headers_, frames_;
};
