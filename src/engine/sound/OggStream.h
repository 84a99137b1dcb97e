// Decodes an Ogg Vorbis file that lies in memory.
#pragma once

#include <vorbis/vorbisfile.h>

#include <cstdint>
#include <memory>
#include <string>

class OggStream {
 public:
  explicit OggStream(std::shared_ptr<const std::string> bytes);
  ~OggStream();
  OggStream(const OggStream&) = delete;
  OggStream& operator=(const OggStream&) = delete;

  bool IsOpen() const { return open_; }
  int Rate() const { return rate_; }
  int Channels() const { return channels_; }
  int64_t Frames() { return ov_pcm_total(&file_, -1); }

  // Points `planes` at one run of samples for each channel; 0 at the end or at damage that cannot
  // be skipped, after which nothing more is read.
  int Read(float**& planes, int frames);
  void Seek(int64_t frame);

 private:
  std::shared_ptr<const std::string> bytes_;
  size_t at_ = 0;
  OggVorbis_File file_{};
  bool open_ = false;
  // The decoder must not be used again once it has failed: seeking would divide by zero.
  bool hasFailed_ = false;
  int rate_ = 0, channels_ = 0;

  static ov_callbacks Callbacks();
};
